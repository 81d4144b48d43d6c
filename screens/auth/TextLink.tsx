/*
 * Shows a text in the primary colour that is announced as a link, with a touch area 12 larger on
 * each side; `onPress` decides where it leads.
 */
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const linkStyles = themed(({ colors, fontWeight }) => ({
  label: { color: colors.primary, fontWeight: fontWeight.semibold },
}));

export function TextLink({ label, onPress }: { readonly label: string; readonly onPress: () => void }) {
  const styles = useStyles(linkStyles);
  return (
    <Touchable accessibilityRole="link" hitSlop={12} onPress={onPress}>
      <Text style={styles.label}>{label}</Text>
    </Touchable>
  );
}
