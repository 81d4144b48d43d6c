import type { PlainMessageId } from '@/core/messages/useT';
import { FinalizeException } from '@/data/finalizer/failures';
import type { TransferProblemCode } from '@/domain/stock/stockTransferCheck';

export const stockTransferErrorIds: Readonly<Record<TransferProblemCode, PlainMessageId>> = {
  from_required: 'xferStock_err_from',
  to_required: 'xferStock_err_to',
  same_godown: 'xferStock_err_same',
  lines_required: 'xferStock_err_lines',
  service_item: 'xferStock_err_service',
  qty_invalid: 'xferStock_err_qty',
  qty_decimals: 'xferStock_err_decimals',
  duplicate_item: 'xferStock_err_duplicate',
};

const refusals = new Map<string, PlainMessageId>([
  ['godown_off', 'xferStock_err_off'],
  ['godown_not_found', 'xferStock_err_godown'],
  ['item_not_found', 'xferStock_err_item'],
  ['transfer_date_invalid', 'sales_err_dateInvalid'],
]);

/** Why a stock transfer could not be saved or deleted, where its lines are not the reason. */
export function refusalOf(error: unknown): PlainMessageId {
  if (!(error instanceof FinalizeException)) return 'err_unknown';
  if (error.message.startsWith('period_locked')) return 'sales_err_locked';
  return refusals.get(error.message) ?? 'err_unknown';
}
