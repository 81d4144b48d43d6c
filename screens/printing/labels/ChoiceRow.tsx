/*
 * Draws one row of a choice list, with a radio ring or a tick box, a label and an optional figure
 * at the right. The row keeps no state: `checked` comes from the parent, and a press hands the
 * row's id back through `onPress`. The parent must then pass a new `checked` for the mark to
 * change.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Touchable } from '@/ui/controls/Touchable';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface ChoiceRowProps {
  readonly id: string;
  /**
   * Chooses the mark that is drawn and is also the role announced by screen readers, so the two
   * cannot differ.
   */
  readonly kind: 'radio' | 'checkbox';
  readonly label: string;
  /**
   * An empty caption is treated like a missing one and takes up no line.
   */
  readonly caption?: string;
  /** Shown at the right, above `figureCaption`. */
  readonly figure?: string;
  /**
   * Appears only together with `figure`; without a figure the whole right side is left out. An
   * empty string counts as a figure, since the test is for undefined.
   */
  readonly figureCaption?: string;
  readonly checked: boolean;
  readonly disabled?: boolean;
  /**
   * Receives the id so that a parent can give the same function to all rows. A new function on
   * each render would defeat the memoization.
   */
  readonly onPress: (id: string) => void;
}

/**
 * `ground` lies behind the touchable part. A disabled row is drawn at half opacity, and its
 * surface colour keeps whatever is behind the list from showing through.
 */
const rowStyles = themed(({ colors, fontWeight, radius, space }) => ({
  ground: { backgroundColor: colors.surface },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 52,
    paddingHorizontal: space[4],
    paddingVertical: space[2],
  },
  pressed: { backgroundColor: colors.surfaceMuted },
  disabled: { opacity: 0.5 },
  ring: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.borderStrong,
    borderRadius: radius.full,
  },
  chosen: { borderColor: colors.primary },
  dot: { width: 10, height: 10, borderRadius: radius.full, backgroundColor: colors.primary },
  texts: { flex: 1 },
  right: { alignItems: 'flex-end' },
  figure: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

// Memoized: a shop may have thousands of serial numbers, and a tap should redraw only the rows that change.
export const ChoiceRow = memo(function ChoiceRow(props: ChoiceRowProps) {
  const { id, kind, label, caption, figure, figureCaption, checked, disabled = false, onPress } = props;
  const styles = useStyles(rowStyles);
  return (
    <View style={styles.ground}>
      <Touchable
        framed
        accessibilityRole={kind}
        accessibilityState={{ checked, disabled }}
        disabled={disabled}
        onPress={() => onPress(id)}
        style={({ pressed }) => [styles.row, pressed && styles.pressed, disabled && styles.disabled]}
      >
        {kind === 'checkbox' ? (
          <TickBox ticked={checked} />
        ) : (
          <View style={[styles.ring, checked && styles.chosen]}>{checked && <View style={styles.dot} />}</View>
        )}
        <View style={styles.texts}>
          <Text>{label}</Text>
          {Boolean(caption) && <Text variant="caption">{caption}</Text>}
        </View>
        {figure !== undefined && (
          <View style={styles.right}>
            <Text style={styles.figure}>{figure}</Text>
            <Text variant="caption">{figureCaption}</Text>
          </View>
        )}
      </Touchable>
    </View>
  );
});
