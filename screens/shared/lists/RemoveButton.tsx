import { Touchable } from '@/ui/controls/Touchable';
import { DOUBLE_TAP_MS } from '@/ui/sheets/doubleTap';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const buttonStyles = themed(({ radius, target }) => ({
  button: {
    width: target.min,
    height: target.min,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
  pressed: { opacity: 0.7 },
}));

let lastPressMs = Number.NEGATIVE_INFINITY;

/**
 * Ignores the second half of a double tap. The next row has moved up under the finger by then, and would be removed,
 * too.
 */
function ignoringDoubleTap(press: () => void) {
  const nowMs = performance.now();
  if (nowMs - lastPressMs < DOUBLE_TAP_MS) return;
  lastPressMs = nowMs;
  press();
}

/** The bin at the end of a row. Its label is only for screen readers. */
export function RemoveButton({ label, onPress }: { readonly label: string; readonly onPress: () => void }) {
  const styles = useStyles(buttonStyles);
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={() => ignoringDoubleTap(onPress)}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Icon name="trash" size={20} color={colors.danger} />
    </Touchable>
  );
}
