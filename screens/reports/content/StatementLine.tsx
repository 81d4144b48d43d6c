/*
 * Draws one row of a financial statement: a label that takes the free width, followed by the
 * amount when the row has one. The row's `kind` selects a style by name and also decides whether
 * the text is bold, while the list's edge style comes first, so the row's own styles win where
 * both set the same property.
 */
import { View } from 'react-native';
import type { StatementRowView } from '@/features/reports/model/statementRow';
import type { RowPlace } from '@/ui/lists/List';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

/**
 * The component looks up `styles[kind]`, so each kind of row needs an entry here. That is why
 * `line` exists although it is empty.
 */
const lineStyles = themed(({ colors, fontWeight, space }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 44,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    backgroundColor: colors.surface,
  },
  line: {},
  group: { backgroundColor: colors.surfaceMuted },
  total: { borderTopWidth: 2, borderTopColor: colors.borderStrong },
  indented: { paddingLeft: space[3] + space[4] },
  label: { flex: 1 },
  groupLabel: { color: colors.textMuted },
  bold: { fontWeight: fontWeight.semibold },
  amount: { flexShrink: 0, fontVariant: ['tabular-nums'] },
  negative: { color: colors.payable },
}));

/** A line of the profit and loss statement or the balance sheet. */
export function StatementLine({ line, first, last }: Omit<RowPlace, 'index'> & { readonly line: StatementRowView }) {
  const styles = useStyles(lineStyles);
  // The indent is one fixed step: a `line` row at level 1 and one at level 3 start at the same
  // place, and other kinds are not indented at all.
  const { label, level, kind, amount } = line;
  const weight = kind !== 'line' && styles.bold;
  return (
    <View style={[useRowEdge(first, last), styles.row, styles[kind], kind === 'line' && level > 0 && styles.indented]}>
      <Text style={[styles.label, weight, kind === 'group' && styles.groupLabel]}>{label}</Text>
      {amount && (
        <Text style={[styles.amount, weight, amount.text.startsWith('-') && styles.negative]}>{amount.text}</Text>
      )}
    </View>
  );
}
