import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

interface UnbilledScansSheetProps {
  /** The scanned codes that are not on the bill, or the names of their items. */
  readonly items: readonly string[] | null;
  readonly onAnswer: SaveAnywayAnswer;
}

export function UnbilledScansSheet({ items, onAnswer }: UnbilledScansSheetProps) {
  const t = useT();
  if (!items) return null;
  return (
    <SaveAnywaySheet unwise title={t('sales_scansTitle')} onAnswer={onAnswer}>
      <Text>{t('sales_scansBody', { count: items.length })}</Text>
      <Text variant="heading">{items.map((item) => `• ${item}`).join('\n')}</Text>
      <Text>{t('stk_lowStockAsk')}</Text>
    </SaveAnywaySheet>
  );
}
