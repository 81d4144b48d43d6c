import { type KeyboardEvent, memo, useEffect, useEffectEvent } from 'react';
import { Platform, View } from 'react-native';
import { type PlainMessageId, type T, useT } from '@/core/messages/useT';
import { lineTaxRate } from '@/features/documents/editor/state/lineNumbers';
import { shownPrice, shownRupees, shownUnitPrice } from '@/features/documents/editor/state/numberTexts';
import type { LineView } from '@/features/documents/editor/view/useLineViews';
import { freeGoodsText } from '@/features/shared/documents/freeGoods';
import { Touchable } from '@/ui/controls/Touchable';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { useKeepInView } from '@/ui/page/keepInView';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { LineColumnsText } from './LineColumnsText';
import { batchWarning, lineTrackingSummary, type TrackingView } from './lineTrackingSummary';

export interface LineCardProps {
  readonly view: LineView;
  readonly index: number;
  /** The first error of the line. */
  readonly error: PlainMessageId | null;
  readonly showItc: boolean;
  readonly tracking: TrackingView;
  /** Changes when a scan adds this line or raises its quantity, which scrolls to the line. 0 if the last scan did not. */
  readonly scans: number;
  /** Changes when the line shall take the focus. 0 if another line has it. */
  readonly focuses: number;
  readonly onPress: (view: LineView) => void;
  /** Called for the Delete key. */
  readonly onRemove: (view: LineView) => void;
}

const cardStyles = themed(({ borderWidth, colors, fontWeight, radius, space }) => ({
  card: {
    flexDirection: 'row',
    gap: space[2],
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    borderWidth,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
  quick: { borderStyle: 'dashed', borderColor: colors.borderStrong },
  wrong: { borderColor: colors.danger },
  pressed: { backgroundColor: colors.surfaceMuted },
  position: { minWidth: space[4], color: colors.textSubtle, fontVariant: ['tabular-nums'] },
  texts: { flex: 1 },
  head: { flexDirection: 'row', gap: space[3] },
  name: { flex: 1, fontWeight: fontWeight.medium },
  amount: { fontWeight: fontWeight.semibold },
  sum: { color: colors.textMuted, fontVariant: ['tabular-nums'] },
  warning: { color: colors.warning },
  error: { color: colors.danger },
}));

/** Quantity, price, tax and discount of a line, e.g. "3 PCS × ₹99.99 · 18% · −10%". */
function sumOf({ line, hasTax, noGst }: LineView, showItc: boolean, t: T): string {
  const quantity = [`${line.qty || '0'} ${line.unitCode}`.trim(), freeGoodsText(line.freeQty, line.unitCode, t)];
  const discount =
    line.discountEntry === 'pct'
      ? `−${shownPrice(line.discountPct)}%`
      : // The word joiner keeps the minus sign on the same line: a discount without the sign looks like a surcharge.
        line.discount && `−\u2060${shownRupees(line.discount)}`;
  return [
    `${quantity.filter(Boolean).join(' ')} × ${shownUnitPrice(line.unitPrice, line.qty)}`,
    hasTax && `${lineTaxRate(line)}%`,
    noGst && t('items_noGst'),
    discount,
    showItc && hasTax && `${t('purchase_itcShort')}: ${t(`purchase_itcOpt_${line.itc}`)}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * One line of the bill. Memoized, because a bill may have hundreds of lines, and typing should render only the one that
 * changes.
 */
export const LineCard = memo(function LineCard(props: LineCardProps) {
  const { view, index, error, showItc, tracking, scans, focuses, onPress, onRemove } = props;
  const styles = useStyles(cardStyles);
  const t = useT();
  const { line, total, hasError, quick } = view;
  const tracked = lineTrackingSummary(tracking, line);
  const warning = batchWarning(tracking, line, t);
  const card = useErrorMark(hasError);
  const keepInView = useEffectEvent(useKeepInView());
  useEffect(() => {
    if (scans > 0) keepInView(card.current, { fromAbove: true });
  }, [scans, card]);
  useEffect(() => {
    if (focuses > 0) card.current?.focus();
  }, [focuses, card]);
  const keys: object | false = Platform.OS === 'web' && {
    onKeyDown: ({ key }: KeyboardEvent) => key === 'Delete' && onRemove(view),
  };
  return (
    <Touchable
      ref={card}
      accessibilityRole="button"
      accessibilityLabel={`${line.name}, ${line.qty} × ${shownUnitPrice(line.unitPrice, line.qty)}`}
      accessibilityHint={error ? t(error) : undefined}
      onPress={() => onPress(view)}
      {...keys}
      style={({ pressed }) => [styles.card, quick && styles.quick, hasError && styles.wrong, pressed && styles.pressed]}
    >
      <Text style={styles.position}>{index + 1}</Text>
      <View style={styles.texts}>
        <View style={styles.head}>
          <Text numberOfLines={2} style={styles.name}>
            {line.name || t('sales_itemPlaceholder')}
          </Text>
          <AmountText value={total?.withTax ?? null} style={styles.amount} />
        </View>
        {line.sourceNo !== '' && <Text variant="caption">{`${t('src_colSourceNo')}: ${line.sourceNo}`}</Text>}
        <Text variant="caption" style={styles.sum}>
          {sumOf(view, showItc, t)}
        </Text>
        <LineColumnsText {...view} />
        {tracked !== '' && (
          <Text variant="caption" numberOfLines={2}>
            {tracked}
          </Text>
        )}
        {warning && (
          <Text variant="caption" style={styles.warning}>
            {warning}
          </Text>
        )}
        {error && (
          <Text variant="caption" style={styles.error}>
            {t(error)}
          </Text>
        )}
      </View>
    </Touchable>
  );
});
