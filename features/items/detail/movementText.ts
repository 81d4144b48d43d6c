import type { PlainMessageId, T } from '@/core/messages/useT';
import type { ItemMovement } from '@/data/stock/stockQueries';

const sourceLabels: Partial<Record<string, PlainMessageId>> = {
  invoice: 'items_moveInvoice',
  opening: 'openingQty',
  adjustment: 'stockAdjustTitle',
  reversal: 'items_moveReversal',
};

const docLabels: Partial<Record<string, PlainMessageId>> = {
  sale: 'items_moveSale',
  purchase: 'items_movePurchase',
  credit_note: 'items_moveCreditNote',
  debit_note: 'items_moveDebitNote',
};

export const movementLabel = (sourceType: string): PlainMessageId => sourceLabels[sourceType] ?? 'items_moveOther';

type Movement = Pick<ItemMovement, 'sourceType' | 'docType' | 'branchName' | 'fromGodown' | 'toGodown'>;

export function movementText(movement: Movement, t: T, showGodown: boolean): { label: string; transfer: boolean } {
  const { sourceType, docType, branchName, fromGodown, toGodown } = movement;
  if (sourceType === 'transfer') {
    return { label: t('items_moveTransfer', { from: fromGodown ?? '', to: toGodown ?? '' }), transfer: true };
  }
  const label = t(docLabels[docType ?? ''] ?? movementLabel(sourceType));
  return { label: showGodown && branchName ? `${label} (${branchName})` : label, transfer: false };
}
