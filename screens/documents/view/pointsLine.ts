import type { T } from '@/core/messages/useT';
import type { SaleViewRecord } from '@/features/documents/view/saleViewRecord';

/** Text for the loyalty points that a bill used or a return gave back. Null if there are none. */
export function pointsLine({ docType, loyalty }: SaleViewRecord, t: T): string | null {
  const line = docType === 'credit_note' ? 'ret_loyaltyReturnedLine' : 'sales_loyaltyRedeemedLine';
  return loyalty && t(line, { amount: loyalty.value.text, points: loyalty.points });
}
