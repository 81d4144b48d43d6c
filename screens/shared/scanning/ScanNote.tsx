import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface ScanNoteProps {
  readonly text: string;
  readonly onClose: () => void;
}

const noteStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  note: { flex: 1 },
  close: { marginRight: -space[3] },
}));

/**
 * Names scanned codes that were not added. The message does not disappear by itself, because the user looks at the goods
 * while scanning, not at the screen.
 */
export function ScanNote({ text, onClose }: ScanNoteProps) {
  const styles = useStyles(noteStyles);
  const t = useT();
  return (
    <View accessibilityRole="alert" style={styles.row}>
      <View style={styles.note}>
        <Note icon="barcode" tone="danger">
          {text}
        </Note>
      </View>
      <Button variant="ghost" icon="x" accessibilityLabel={t('close')} style={styles.close} onPress={onClose} />
    </View>
  );
}
