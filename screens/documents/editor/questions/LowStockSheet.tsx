import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

export interface LowStockSheetProps {
  /** Names of the items whose stock falls below the minimum with this bill. */
  readonly items: readonly string[] | null;
  readonly onAnswer: SaveAnywayAnswer;
}

export function LowStockSheet({ items, onAnswer }: LowStockSheetProps) {
  const t = useT();
  if (!items) return null;
  return (
    <SaveAnywaySheet title={t('stk_lowStockTitle')} stopAskingLabel={t('stk_lowStockDontShow')} onAnswer={onAnswer}>
      <Text>{t('stk_lowStockBody')}</Text>
      <Text variant="heading">{items.map((name) => `• ${name}`).join('\n')}</Text>
      <Text>{t('stk_lowStockAsk')}</Text>
    </SaveAnywaySheet>
  );
}
