import { Text } from '@/ui/Text';
import { Touchable } from '@/ui/Touchable';
import { themed, useStyles } from '@/ui/useStyles';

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
