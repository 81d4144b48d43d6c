import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { Text } from '@/ui/text/Text';
import { type SaveAnywayAnswer, SaveAnywaySheet } from './SaveAnywaySheet';

export interface LowStockSheetProps {
  /** Names of the items whose stock falls below the minimum with this bill. */
  readonly items: readonly string[] | null;
  readonly onAnswer: SaveAnywayAnswer;
}

export function LowStockSheet({ items, onAnswer }: LowStockSheetProps) {
  const t = useT();
  // Users who may change settings turn the question off for everybody, others only until the app is closed.
  const stopAsking = useCan(Perm.settingsManage) ? 'stk_lowStockDontShow' : 'stk_lowStockDontShowMe';
  if (!items) return null;
  return (
    <SaveAnywaySheet title={t('stk_lowStockTitle')} stopAskingLabel={t(stopAsking)} onAnswer={onAnswer}>
      <Text>{t('stk_lowStockBody')}</Text>
      <Text variant="heading">{items.map((name) => `• ${name}`).join('\n')}</Text>
      <Text>{t('stk_lowStockAsk')}</Text>
    </SaveAnywaySheet>
  );
}
