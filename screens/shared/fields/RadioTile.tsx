import type { StyleProp, ViewStyle } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface RadioTileProps {
  readonly label: string;
  readonly icon: IconName;
  readonly chosen: boolean;
  readonly disabled?: boolean;
  readonly onPress: () => void;
  readonly style?: StyleProp<ViewStyle>;
}

const CHOSEN_BORDER = 2;

const tileStyles = themed(({ borderWidth, colors, fontWeight, radius, space, target }) => ({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: target.min,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    borderWidth: CHOSEN_BORDER,
    borderRadius: radius.md,
  },
  // The margin makes up for the thinner border, so that nothing moves when the choice changes.
  open: {
    margin: CHOSEN_BORDER - borderWidth,
    borderWidth,
    borderColor: colors.borderStrong,
    backgroundColor: colors.surface,
  },
  chosen: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
  disabled: { opacity: 0.45 },
  label: { flexShrink: 1, fontWeight: fontWeight.medium },
  chosenLabel: { color: colors.onPrimarySoft },
}));

/** A radio button drawn as a tile, for a few options that all stay visible. */
export function RadioTile({ label, icon, chosen, disabled, onPress, style }: RadioTileProps) {
  const styles = useStyles(tileStyles);
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityState={{ checked: chosen, disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.tile, chosen ? styles.chosen : styles.open, disabled && styles.disabled, style]}
    >
      <Icon name={icon} size={20} color={chosen ? colors.onPrimarySoft : colors.textMuted} />
      <Text style={[styles.label, chosen && styles.chosenLabel]}>{label}</Text>
    </Touchable>
  );
}
