import { useWindowDimensions, View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { breakpoints } from '@/core/theme/tokens';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';
import { Touchable } from './Touchable';

export interface SegmentOption<Id extends string | number = string | number> {
  readonly id: Id;
  readonly label: string;
  readonly icon?: IconName;
}

export interface SegmentedProps<Id extends string | number> {
  readonly value: Id;
  readonly options: readonly SegmentOption<Id>[];
  /** Called only when another option than the current one is pressed. */
  readonly onChange: (id: Id) => void;
  readonly disabled?: boolean;
  /** The choice's name for a screen reader. */
  readonly label: string;
}

/**
 * Longest label, in letters, with which three options fit side by side on a phone, at normal text size. The text of
 * each label may wrap to three lines. If one of the three labels is longer, the third option gets a row of its own.
 */
const THIRD_MAX = 30;

const segmentStyles = themed(({ borderWidth, colors, fontWeight, radius, space, target }) => ({
  track: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: space[1],
    padding: space[1] - borderWidth,
    borderWidth,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.surfaceMuted,
  },
  disabled: { opacity: 0.6 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[2],
    minHeight: target.min - 4,
    paddingHorizontal: space[2],
    paddingVertical: space[1],
    borderWidth,
    borderColor: 'transparent',
    borderRadius: radius.sm,
  },
  stacked: { flexDirection: 'column', gap: 2 },
  inLine: { flexGrow: 1, flexBasis: 0 },
  // Two options on each line. If their number is odd, the last option fills its line.
  wrapped: { flexGrow: 1, flexBasis: '45%' },
  thirds: { flexGrow: 1, flexBasis: '30%' },
  chosen: { backgroundColor: colors.surface, borderColor: colors.primary },
  pressed: { opacity: 0.7 },
  label: { flexShrink: 1, textAlign: 'center', color: colors.textMuted },
  chosenLabel: { color: colors.text, fontWeight: fontWeight.semibold },
}));

export function Segmented<Id extends string | number>({
  value,
  options,
  onChange,
  disabled = false,
  label,
}: SegmentedProps<Id>) {
  const styles = useStyles(segmentStyles);
  const { colors } = useTheme();
  const large = useLargeText();
  const wide = useWindowDimensions().width >= breakpoints.medium;
  const many = options.length > 4 && !large;
  const long = !wide && options.some((option) => option.label.length > THIRD_MAX);
  const fits = options.length <= (large || long ? 2 : 3) || (many && wide);
  const stacked = options.length >= 3 && options.some(({ icon }) => icon);
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={label} style={[styles.track, disabled && styles.disabled]}>
      {options.map(({ id, label: text, icon }) => {
        const chosen = id === value;
        return (
          <Touchable
            key={id}
            accessibilityRole="radio"
            accessibilityState={{ checked: chosen, disabled }}
            disabled={disabled}
            onPress={() => chosen || onChange(id)}
            style={({ pressed }) => [
              styles.option,
              stacked && styles.stacked,
              fits ? styles.inLine : many ? styles.thirds : styles.wrapped,
              chosen ? styles.chosen : pressed && styles.pressed,
            ]}
          >
            {icon && <Icon name={icon} size={18} color={chosen ? colors.primary : colors.textMuted} />}
            <Text variant="label" numberOfLines={3} style={[styles.label, chosen && styles.chosenLabel]}>
              {text}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
