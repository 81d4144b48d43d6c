import { View } from 'react-native';
import { toUserError } from '@/core/api/userError';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { Note } from '@/ui/text/Note';
import { themed, useStyles } from '@/ui/theme/useStyles';

const problemStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  note: { flex: 1 },
  close: { marginRight: -space[3] },
}));

/**
 * Lists the scanned codes that could not be added to the bill. The message does not disappear by itself, because the
 * user looks at the goods while scanning, not at the screen.
 */
export function ScanProblems({ scans: { notFound, failed, inText, clear } }: Pick<DocumentEditor, 'scans'>) {
  const styles = useStyles(problemStyles);
  const t = useT();
  const codes = notFound.join(', ');
  const lines = [
    notFound.length === 1 && t('sales_scanNotFound', { code: codes }),
    notFound.length > 1 && t('bs_scanNotFound', { codes }),
    ...inText.map(({ name }) => t('sales_scanInText', { name })),
    failed && `${failed.codes.join(', ')}: ${t(toUserError(failed.error).message)}`,
  ].filter(Boolean);
  if (lines.length === 0) return null;
  return (
    <View accessibilityRole="alert" style={styles.row}>
      <View style={styles.note}>
        <Note icon="barcode" tone="danger">
          {lines.join('\n')}
        </Note>
      </View>
      <Button variant="ghost" icon="x" accessibilityLabel={t('close')} style={styles.close} onPress={clear} />
    </View>
  );
}
