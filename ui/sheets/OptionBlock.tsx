/*
 * Draws options as one bordered block of touchable rows and keeps no selection of its own. For
 * each option it asks the caller's `row` function for the press handler, the accessibility role
 * and state, the tint and the nodes around the texts. `OptionSheet` and `MultiOptionSheet` work
 * these out from their own props, so a new selection shows when they render again.
 */
import type { ReactNode, Ref } from 'react';
import { type PressableInstance, type StyleProp, type TextStyle, View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Touchable, type TouchableProps } from '../controls/Touchable';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';

export interface SheetOption {
  /**
   * Must be unique within a list, because it is also the React key of the row.
   */
  readonly value: string;
  readonly label: string;
  readonly subtitle?: string;
  /** Words that also find the option in a search, besides its label and subtitle. */
  readonly foundBy?: readonly string[];
  readonly icon?: IconName;
  readonly danger?: boolean;
}

interface OptionBlockProps {
  readonly options: readonly SheetOption[];
  readonly labelStyle?: StyleProp<TextStyle>;
  /** The ref of the first row. */
  readonly first?: Ref<PressableInstance>;
  /**
   * Runs for every option on each render, so it must have no side effects: changes belong in
   * `onPress`.
   */
  readonly row: (option: SheetOption) => Pick<
    TouchableProps,
    'accessibilityRole' | 'accessibilityState' | 'onPress'
  > & {
    readonly tinted?: boolean;
    readonly before?: ReactNode;
    readonly after?: ReactNode;
  };
}

/**
 * `row` sets the background first, so `tinted` and then `pressed` override it; a selected row
 * still shows a press. The block clips its rows to the rounded corners.
 */
const blockStyles = themed(({ borderWidth, colors, radius, space }) => ({
  block: { borderWidth, borderColor: colors.border, borderRadius: radius.lg, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 56,
    paddingHorizontal: space[4],
    paddingVertical: space[2],
    backgroundColor: colors.surface,
  },
  line: { borderTopWidth: borderWidth, borderTopColor: colors.border },
  tinted: { backgroundColor: colors.primarySoft },
  pressed: { backgroundColor: colors.surfaceMuted },
  texts: { flex: 1 },
  // More contrast than the usual colour of a caption, which would be hard to read on a tinted row.
  subtitle: { color: colors.textMuted },
}));

/** The rows of a sheet with options. */
export function OptionBlock({ options, labelStyle, first, row }: OptionBlockProps) {
  const styles = useStyles(blockStyles);
  const { colors } = useTheme();
  // Rows are keyed by value but ruled by position. If a search cuts A, B, C down to B, C, then B
  // keeps its instance, loses its top line and receives the `first` ref.
  return (
    <View style={styles.block}>
      {options.map((option, index) => {
        const { tinted, before, after, ...press } = row(option);
        return (
          <Touchable
            key={option.value}
            ref={index === 0 ? first : undefined}
            framed
            style={({ pressed }) => [
              styles.row,
              index > 0 && styles.line,
              tinted && styles.tinted,
              pressed && styles.pressed,
            ]}
            {...press}
          >
            {before}
            {option.icon && <Icon name={option.icon} size={20} color={option.danger ? colors.danger : undefined} />}
            <View style={styles.texts}>
              <Text style={[labelStyle, option.danger && { color: colors.danger }]}>{option.label}</Text>
              {option.subtitle && (
                <Text variant="caption" style={styles.subtitle}>
                  {option.subtitle}
                </Text>
              )}
            </View>
            {after}
          </Touchable>
        );
      })}
    </View>
  );
}
