import { View } from 'react-native';
import type { UserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { useTheme } from '@/ui/theme/ThemeProvider';

interface RetryNoteProps {
  readonly error: UserError | null;
  /** Said in place of an error: the service is out of reach. */
  readonly offline?: string;
  readonly retry: () => void;
}

/** Stands where the service's answer would, on a page whose other parts go on without it. */
export function RetryNote({ error, offline, retry }: RetryNoteProps) {
  const t = useT();
  return (
    <View accessibilityRole="alert" style={{ gap: useTheme().space[3] }}>
      <Note icon={error ? 'alert' : 'cloud-off'} tone={error ? 'danger' : 'neutral'}>
        {error ? t(error.message) : offline}
      </Note>
      <Wrap>
        <Button variant="secondary" icon="refresh" label={t('retry')} onPress={retry} />
      </Wrap>
    </View>
  );
}
