import { View } from 'react-native';
import type { UserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { useTheme } from '@/ui/theme/ThemeProvider';

interface RetryNoteProps {
  readonly error: UserError | null;
  /** Text to show without an error, when the service can't be reached. */
  readonly offline?: string;
  readonly retry: () => void;
}

/** Shown in place of data that the service did not deliver, while the rest of the page works. Offers to try again. */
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
