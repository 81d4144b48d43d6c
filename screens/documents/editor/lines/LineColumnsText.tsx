import { useT } from '@/core/messages/useT';
import { shownRupees } from '@/features/documents/editor/state/numberTexts';
import type { LineColumns } from '@/features/documents/editor/view/lineColumns';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const columnStyles = themed(({ colors, fontWeight }) => ({
  loss: { color: colors.danger, fontWeight: fontWeight.semibold },
}));

/** "Profit ₹36.00 · MRP −15% · SOAP1 · Toiletries". A customer may look on: only a loss stands out. */
export function LineColumnsText({ profit, overMrp, itemCode, category }: Partial<LineColumns>) {
  const styles = useStyles(columnStyles);
  const t = useT();
  const isLoss = profit?.startsWith('-');
  const amount = profit ? shownRupees(profit.replace('-', '')) : '—';
  const earned = profit != null && t(isLoss ? 'sales_loss' : 'sales_profit', { amount });
  const mrp = overMrp && `${t('sales_colMrp')} ${overMrp.startsWith('-') ? overMrp.replace('-', '−') : `+${overMrp}`}%`;
  const rest = [mrp, itemCode, category].filter(Boolean).join(' · ');
  if (!earned && !rest) return null;
  return (
    <Text variant="caption" numberOfLines={2}>
      {isLoss ? (
        <Text variant="caption" style={styles.loss}>
          {earned}
        </Text>
      ) : (
        earned
      )}
      {earned && rest && ' · '}
      {rest}
    </Text>
  );
}
