import type { IconName } from '@/core/theme/icons';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { Touchable } from './Touchable';

/** Extra touch margin above and below a chip. A scrolling row needs this much padding, or it cuts the margin off. */
export const CHIP_SLOP = 4;

interface ChipProps {
  readonly on: boolean;
  readonly label: string;
  readonly icon?: IconName;
  readonly onPress?: () => void;
  /** For a screen reader, where the label alone is unclear, e.g. because the row has no name. */
  readonly accessibilityLabel?: string;
  /** Draws an arrow: the chip shows the chosen value, and a tap on it opens the other choices. */
  readonly opens?: boolean;
  /** The chip is one of a group in which only one can be on. */
  readonly radio?: boolean;
  readonly disabled?: boolean;
}

const chipStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[1] + 2,
    maxWidth: '100%',
    minHeight: target.min - 2 * CHIP_SLOP,
    paddingHorizontal: space[3] + 2,
    paddingVertical: space[1],
    borderWidth,
    borderRadius: radius.full,
  },
  on: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
  off: { borderColor: colors.border, backgroundColor: colors.surface },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1 },
}));

const slop = { top: CHIP_SLOP, bottom: CHIP_SLOP };

export function Chip({
  on,
  label,
  icon,
  onPress,
  accessibilityLabel,
  opens = false,
  radio,
  disabled = false,
}: ChipProps) {
  const styles = useStyles(chipStyles);
  const { colors } = useTheme();
  const color = on ? colors.onPrimarySoft : colors.textMuted;
  return (
    <Touchable
      accessibilityRole={radio ? 'radio' : 'button'}
      accessibilityLabel={accessibilityLabel}
      accessibilityState={radio ? { checked: on, disabled } : { selected: on, disabled }}
      disabled={disabled}
      hitSlop={slop}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        on ? styles.on : styles.off,
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {icon && <Icon name={icon} size={15} color={color} />}
      <Text variant="label" style={[styles.label, { color }]}>
        {label}
      </Text>
      {opens && <Icon name="chevron-down" size={14} color={color} />}
    </Touchable>
  );
}
