import { memo } from 'react';
import { View } from 'react-native';
import { type T, useT } from '@/core/messages/useT';
import type { SaleViewLine, SaleViewRecord } from '@/features/documents/view/saleViewRecord';
import { freeGoodsText } from '@/features/shared/documents/freeGoods';
import { levyText } from '@/features/shared/documents/levies';
import type { AmountView } from '@/features/shared/values/amounts';
import { savedLineTracking } from '@/features/stock/tracking/batchCells';
import { useBatchSerialSettings } from '@/features/stock/tracking/useBatchSerialSettings';
import { Touchable } from '@/ui/controls/Touchable';
import { LongRows } from '@/ui/lists/LongRows';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { CardRule, RecordCard, recordStyles } from './RecordCard';

export interface BillItemsProps {
  readonly view: SaleViewRecord;
  /** Whether prices and amounts are shown. */
  readonly priced: boolean;
  readonly openItem: (itemId: string) => void;
}

const itemsStyles = themed(({ colors, space }) => ({
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space[3] },
  link: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', maxWidth: '100%', gap: 2 },
  name: { flexShrink: 1, color: colors.primary },
  // On a wide page, this keeps each label close to its amount.
  sums: { alignSelf: 'flex-end', width: '100%', maxWidth: 420, gap: space[2] },
  digits: { fontVariant: ['tabular-nums'] },
  taxes: { textAlign: 'right' },
}));

const quantityOf = ({ qty, unitCode, freeQty }: SaleViewLine, t: T) =>
  [`${qty} ${unitCode}`.trim(), freeGoodsText(freeQty, unitCode, t)].filter(Boolean).join(' ');

function lineCaption(line: SaleViewLine, t: T): string {
  const { unitPrice, taxRate, discount, discountPct, itc } = line;
  return [
    `${quantityOf(line, t)} × ${unitPrice.text}`,
    taxRate !== '0' && `${taxRate}%`,
    discountPct ? t('sales_discPctN', { pct: discountPct }) : discount && t('sales_discN', { amount: discount.text }),
    itc && `${t('purchase_itcShort')}: ${t(itc)}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

type LineProps = Pick<BillItemsProps, 'priced' | 'openItem'> & {
  readonly line: SaleViewLine;
  readonly tracking: string;
};

/**
 * Memoized, since the list is rendered again when another page opens on top. Hundreds of lines would delay that page.
 */
const Line = memo(function Line({ line, tracking, priced, openItem }: LineProps) {
  const t = useT();
  const styles = useStyles(itemsStyles);
  const record = useStyles(recordStyles);
  const { colors } = useTheme();
  const { itemId, name } = line;
  return (
    <View>
      <View style={styles.line}>
        <View style={record.texts}>
          {itemId ? (
            <Touchable accessibilityRole="link" hitSlop={8} style={styles.link} onPress={() => openItem(itemId)}>
              <Text style={[record.strong, styles.name]}>{name}</Text>
              <Icon name="chevron-right" size={16} color={colors.primary} />
            </Touchable>
          ) : (
            <Text style={record.strong}>{name}</Text>
          )}
        </View>
        {priced && <AmountText value={line.amount.value} />}
      </View>
      {line.description !== '' && <Text variant="caption">{line.description}</Text>}
      <Text variant="caption">{priced ? lineCaption(line, t) : quantityOf(line, t)}</Text>
      {tracking !== '' && <Text variant="caption">{tracking}</Text>}
    </View>
  );
});

function Sum({ label, amount, less = amount.negative }: { label: string; amount: AmountView; less?: boolean }) {
  const record = useStyles(recordStyles);
  return (
    <View style={record.line}>
      <Text variant="muted" style={record.texts}>
        {label}
      </Text>
      <Text style={useStyles(itemsStyles).digits}>{less ? `− ${amount.text.replace('-', '')}` : amount.text}</Text>
    </View>
  );
}

function Sums({ view }: Pick<BillItemsProps, 'view'>) {
  const styles = useStyles(itemsStyles);
  const record = useStyles(recordStyles);
  const t = useT();
  const { docDiscount: discount, reverseCharge, taxRows, levies } = view;
  const taxes = [
    ...taxRows.map(({ label, amount }) => `${t(label)} ${amount.text}`),
    ...levies.map((levy) => `${levyText(levy, t('sales_otherTax'))} ${levy.amount.text}`),
  ].join(' · ');
  return (
    <View style={styles.sums}>
      <Sum label={t('sales_subtotal')} amount={view.subtotal} />
      {!view.taxIncluded && taxRows.map(({ label, amount }) => <Sum key={label} label={t(label)} amount={amount} />)}
      {discount && (
        <Sum
          label={discount.pct ? t('sales_docDiscountPctN', { pct: discount.pct }) : t('sales_docDiscount')}
          amount={discount}
          less
        />
      )}
      {view.charges.map(({ name, rate, amount }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two charges may bear one name
        <Sum key={at} label={rate ? t('sales_chargeInclTax', { name, rate }) : name} amount={amount} />
      ))}
      {view.roundOff.value !== '0.00' && <Sum label={t('sales_roundOff')} amount={view.roundOff} />}
      {reverseCharge && (
        <>
          <Sum label={t('sales_total')} amount={reverseCharge.total} />
          <Sum label={t('purchase_taxUnderReverseCharge')} amount={reverseCharge.tax} less />
        </>
      )}
      <View style={record.line}>
        <Text variant="heading" style={record.texts}>
          {t(reverseCharge ? 'purchase_payable' : 'sales_total')}
        </Text>
        <AmountText value={view.grandTotal.value} size="lg" />
      </View>
      {view.taxIncluded && taxes !== '' && (
        <Text variant="caption" style={styles.taxes}>
          {t('sales_taxIncluded', { taxes })}
        </Text>
      )}
    </View>
  );
}

/**
 * A document's lines, and the amounts that lead to its total. Memoized, so that typing into a sheet does not render
 * hundreds of lines again.
 */
export const BillItems = memo(function BillItems({ view, priced, openItem }: BillItemsProps) {
  const t = useT();
  const settings = useBatchSerialSettings();
  return (
    <RecordCard title={t('sales_items')}>
      <LongRows
        rows={view.lines}
        rowHeight={56}
        renderRow={(line) => (
          <Line
            key={line.id}
            line={line}
            tracking={savedLineTracking(settings, line.batch, line.serialNos)}
            priced={priced}
            openItem={openItem}
          />
        )}
      />
      {priced && (
        <>
          <CardRule />
          <Sums view={view} />
        </>
      )}
    </RecordCard>
  );
});
