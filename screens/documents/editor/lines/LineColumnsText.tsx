import { useT } from '@/core/messages/useT';
import { shownRupees } from '@/features/documents/editor/state/numberTexts';
import type { LineColumns } from '@/features/documents/editor/view/lineColumns';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

const columnStyles = themed(({ colors, fontWeight }) => ({
  loss: { color: colors.danger, fontWeight: fontWeight.semibold },
}));

/** "-15" as "−15%", and "5" as "+5%". */
const signedPercent = (text: string) => `${text.startsWith('-') ? text.replace('-', '−') : `+${text}`}%`;

/**
 * "Profit ₹36.00 · MRP −15% · SOAP1 · Toiletries", as far as settings ask for it. Only a loss is coloured: a customer
 * may see the screen, and a profit must not catch the eye.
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
