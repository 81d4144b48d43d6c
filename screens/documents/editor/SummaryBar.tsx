import { memo } from 'react';
import { View } from 'react-native';
import { type T, useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { AmountText } from '@/ui/text/AmountText';
import { figureRoom } from '@/ui/text/figureRoom';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

type Summary = NonNullable<DocumentEditor['summary']>;

export const summaryStyles = themed(({ fontSize, space }) => ({
  bar: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space[3] },
  counts: { flex: 1 },
  digits: { fontVariant: ['tabular-nums'] },
  total: { alignItems: 'flex-end', maxWidth: '60%', marginLeft: 'auto' },
  amount: { fontSize: fontSize['2xl'] },
}));

function taxesOf({ igst, cgst, sgst, cess, other }: Summary, t: T): string[] {
  const charged = (tax: Summary['cess']) => tax !== null && tax.value !== '0.00';
  const halves = charged(cgst) || charged(sgst);
  const parts = [
    ['sales_igst', charged(igst) && igst],
    ['sales_cgst', halves && cgst],
    ['sales_sgst', halves && sgst],
    ['sales_cess', charged(cess) && cess],
    ['sales_otherTax', charged(other) && other],
  ] as const;
  // The non-breaking space keeps a tax and its amount on one line.
  return parts.flatMap(([name, tax]) => (tax ? `${t(name)}\u00a0${tax.text}` : []));
}

/** The bill's total, with its quantity and taxes. */
export const SummaryBar = memo(function SummaryBar({ summary }: { readonly summary: Summary }) {
  const styles = useStyles(summaryStyles);
  const t = useT();
  const taxes = taxesOf(summary, t);
  const reverse = summary.reverseCharge;
  return (
    <View style={styles.bar}>
      {/* This column is at least as wide as the longest tax. If the total does not fit beside the column, the total
          wraps to a line of its own. */}
      <View style={[styles.counts, { minWidth: Math.max(0, ...taxes.map((tax) => figureRoom(tax))) }]}>
        <Text variant="label" style={styles.digits}>
          {t('sales_totalQty', { items: summary.items, qty: summary.totalQty })}
        </Text>
        {taxes.length > 0 && (
          <Text variant="caption" style={styles.digits}>
            {taxes.join(' · ')}
          </Text>
        )}
      </View>
      <View style={styles.total}>
        <Text variant="caption">
          {reverse ? `${t('sales_total')} ${reverse.total.text} · ${t('purchase_payable')}` : t('sales_total')}
        </Text>
        <AmountText value={summary.knownTotal} size="lg" style={styles.amount} />
      </View>
    </View>
  );
});
