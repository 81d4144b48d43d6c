import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface NotAnsweredProps {
  readonly message: PlainMessageId;
  readonly offline?: boolean;
  readonly retry: () => void;
}

const failureStyles = themed(({ space }) => ({ block: { gap: space[2] }, retry: { alignSelf: 'center' } }));

/**
 * Shown when the service has not answered. Show it alone: a zero or "Nothing here" beside it would look like the
 * answer.
 */
export function NotAnswered({ message, offline = false, retry }: NotAnsweredProps) {
  const styles = useStyles(failureStyles);
  const t = useT();
  return (
    <View accessibilityRole="alert" style={styles.block}>
      <Note icon={offline ? 'cloud-off' : 'alert'} tone={offline ? 'neutral' : 'danger'}>
        {t(message)}
      </Note>
      <Button variant="ghost" icon="refresh" label={t('retry')} style={styles.retry} onPress={retry} />
    </View>
  );
}
