import { View } from 'react-native';
import { useInFront } from '@/core/navigation/inFront';
import { useLayoutClass } from '@/core/theme/accessors';
import { Dialog, type DialogProps } from '@/ui/sheets/Dialog';
import { EDITOR_WIDTH } from '@/ui/theme/pageWidth';
import { themed, useStyles } from '@/ui/theme/useStyles';

const overlayStyles = themed(({ colors, radius, space }) => ({
  backdrop: { flex: 1, alignItems: 'center', backgroundColor: colors.overlay },
  margin: { padding: space[6] },
  panel: { flex: 1, width: '100%', maxWidth: EDITOR_WIDTH, overflow: 'hidden' },
  rounded: { borderRadius: radius.lg },
}));

/**
 * Shows an `EditorFrame` as a dialog. Keep the editor's state outside of it: while another page is in front, the dialog
 * is unmounted.
 */
export function EditorOverlay({ children, ...dialog }: DialogProps) {
  const styles = useStyles(overlayStyles);
  const wide = useLayoutClass() !== 'compact';
  if (!useInFront()) return null;
  return (
    <Dialog {...dialog}>
      <View style={[styles.backdrop, wide && styles.margin]}>
        <View style={[styles.panel, wide && styles.rounded]}>{children}</View>
      </View>
    </Dialog>
  );
}
