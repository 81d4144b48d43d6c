import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

interface UnpricedSheetProps {
  /** Names of the items that are on the bill at ₹0.00. */
  readonly items: readonly string[] | null;
  readonly onAnswer: SaveAnywayAnswer;
}

export function UnpricedSheet({ items, onAnswer }: UnpricedSheetProps) {
  const t = useT();
  if (!items) return null;
  return (
    <SaveAnywaySheet
      unwise
      title={t('sales_unpricedTitle')}
      stopAskingLabel={t('bs_expiredDontShow')}
      onAnswer={onAnswer}
    >
      <Text>{t('sales_unpricedBody')}</Text>
      <Text variant="heading">{items.map((name) => `• ${name}`).join('\n')}</Text>
      <Text>{t('stk_lowStockAsk')}</Text>
    </SaveAnywaySheet>
  );
}
