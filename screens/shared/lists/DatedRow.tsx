import { replaceEqualDeep } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { AmountView } from '@/features/shared/values/amounts';
import { Touchable } from '@/ui/controls/Touchable';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { AmountText } from '@/ui/text/AmountText';
import { NameText } from '@/ui/text/NameText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { DATE_BOX_WIDTH, DateBox } from './DateBox';

/** Minimum height of a row. It is low, so that a phone's first screen shows some rows above the floating button. */
export const DATED_ROW_HEIGHT = 64;

export interface DatedRowProps {
  readonly first: boolean;
  readonly last: boolean;
  readonly date: string;
  readonly party: string;
  readonly number: string;
  /** Null if the user may not see amounts. */
  readonly amount: AmountView | null;
  readonly cancelled: boolean;
  /** The status for screen readers, read out after party, number and amount. */
  readonly statusText: string;
  /** Lines below the party. The first one shares its line with `status`. */
  readonly captions: readonly [string, ...(string | false | null)[]];
  /** Shown below the amount, e.g. a badge. */
  readonly status: ReactNode;
  /**
   * Shown at the bottom of the row, e.g. buttons. Outside the part that can be pressed, since the keyboard can't reach
   * a button inside another.
   */
  readonly below?: ReactNode;
  readonly onPress: () => void;
  readonly onLongPress?: () => void;
}

/**
 * Compares props by value, for `memo` around a row. After each save the list is read again, as new objects that are
 * mostly unchanged.
 */
export const sameDatedRow = <Props,>(last: Props, next: Props): boolean => replaceEqualDeep(last, next) === last;

const lineStyles = themed(({ colors, fontSize, fontWeight, space }) => ({
  frame: { backgroundColor: colors.surface },
  faded: { opacity: 0.6 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: DATED_ROW_HEIGHT,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
  },
  pressed: { backgroundColor: colors.surfaceMuted },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  // A long status wraps into a line of its own, to leave enough width for the number.
  wrapping: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: space[2],
  },
  party: { flex: 1, fontSize: fontSize.body },
  struck: { textDecorationLine: 'line-through' },
  amount: { fontWeight: fontWeight.semibold },
  caption: { flexGrow: 1, flexShrink: 1 },
  below: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: space[3],
    rowGap: space[1],
    paddingLeft: DATE_BOX_WIDTH + 2 * space[3],
    paddingRight: space[3],
    paddingBottom: space[3],
  },
}));

/** A row in a list of documents or payments, with date, party, number and amount. */
export function DatedRow(props: DatedRowProps) {
  const { first, last, date, party, number, amount, cancelled, onPress, onLongPress } = props;
  const { statusText, captions, status, below } = props;
  const styles = useStyles(lineStyles);
  const [caption, ...further] = captions;
  return (
    <View style={[useRowEdge(first, last), styles.frame]}>
      <Touchable
        framed
        accessibilityRole="button"
        accessibilityLabel={[party, number, amount?.text, statusText].filter(Boolean).join(', ')}
        onPress={onPress}
        onLongPress={onLongPress}
        style={({ pressed }) => [styles.row, cancelled && styles.faded, pressed && styles.pressed]}
      >
        <DateBox date={date} />
        <View style={styles.texts}>
          <View style={styles.line}>
            <NameText variant="heading" style={[styles.party, cancelled && styles.struck]}>
              {party}
            </NameText>
            {amount && <AmountText value={amount.value} style={styles.amount} />}
          </View>
          <View style={styles.wrapping}>
            <Text variant="caption" numberOfLines={2} style={styles.caption}>
              {caption}
            </Text>
            {status}
          </View>
          {further.filter(Boolean).map((line) => (
            <Text key={`${line}`} variant="caption">
              {line}
            </Text>
          ))}
        </View>
      </Touchable>
      {below && <View style={[styles.below, cancelled && styles.faded]}>{below}</View>}
    </View>
  );
}
