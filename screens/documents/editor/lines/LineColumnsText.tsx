import { useT } from '@/core/messages/useT';
import { shownRupees } from '@/features/documents/editor/state/numberTexts';
import type { LineColumns } from '@/features/documents/editor/view/lineColumns';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const columnStyles = themed(({ colors, fontWeight }) => ({
  loss: { color: colors.danger, fontWeight: fontWeight.semibold },
}));

/** Adds the sign: "-15" becomes "−15%", and "5" becomes "+5%". */
const signedPercent = (text: string) => `${text.startsWith('-') ? text.replace('-', '−') : `+${text}`}%`;

/**
 * Optional figures of a line, as chosen in the settings, e.g. "Profit ₹36.00 · MRP −15% · SOAP1 · Toiletries". Only a
 * loss is coloured: a customer may see the screen, and should not notice the profit.
 */
export function LineColumnsText({ profit, mrpDifferencePct, itemCode, category }: Partial<LineColumns>) {
  const styles = useStyles(columnStyles);
  const t = useT();
  const isLoss = profit?.startsWith('-');
  const profitText =
    profit && t(isLoss ? 'sales_loss' : 'sales_profit', { amount: shownRupees(profit.replace('-', '')) });
  const mrpText = mrpDifferencePct && `${t('sales_colMrp')} ${signedPercent(mrpDifferencePct)}`;
  const otherTexts = [mrpText, itemCode, category].filter(Boolean).join(' · ');
  if (!profitText && !otherTexts) return null;
  return (
    <Text variant="caption" numberOfLines={2}>
      {isLoss ? (
        <Text variant="caption" style={styles.loss}>
          {profitText}
        </Text>
      ) : (
        profitText
      )}
      {profitText && otherTexts && ' · '}
      {otherTexts}
    </Text>
  );
}
