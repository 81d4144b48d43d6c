import { refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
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

/** The message for a stock transfer that could not be saved or deleted. */
export const refusalOf = (error: unknown): PlainMessageId => refusalMessage(error) ?? 'err_unknown';
