import { storedBillRows, storedPaymentRows } from '@/data/finalizer/payments/splits';
import { minor } from '@/data/store/rowReaders';
import { Refusal } from '../refusals';
import { isEnded, type Upload } from '../upload';

/** A transfer closes a cheque that is there, as it was written, and that no other transfer has closed. */
export function checkCheques(upload: Upload): void {
  const closed = upload.records.flatMap(({ after }) => (isEnded(after) ? [] : (after.cheque_source_id ?? [])));
  const changed = upload.records.flatMap(({ op, id }) => (op === 'PATCH' ? [id] : []));
  // An order's cheque leaves the books with the bill that used it.
  const takenBack = upload.saved('journal_entries').filter(({ after }) => after.source_type === 'reversal');
  for (const id of new Set([...closed, ...changed, ...takenBack.map(({ after }) => after.source_id)])) {
    const transfers = upload.rowsWith('cash_transfers', 'cheque_source_id', id).map(({ data }) => data);
    if (transfers.length === 0) continue;
    const taken = new Refusal('cheque_closed', 'The cheque was deposited or withdrawn on another device.');
    if (new Set(transfers.map((transfer) => transfer.cheque_row_id)).size < transfers.length) throw taken;
    const cheques = chequesOf(upload, id);
    if (transfers.every((one) => cheques.get(`${one.cheque_row_id ?? ''}`) === minor(one, 'amount_minor'))) continue;
    if (!closed.includes(id ?? '')) throw taken;
    throw new Refusal('changed_elsewhere', 'The cheque was changed or cancelled on another device.');
  }
}

/** The amount of each cheque that a payment or document carries, by the id of its money row. */
function chequesOf(upload: Upload, id: unknown): Map<string, bigint> {
  const payment = upload.row('payments', id);
  const source = payment ?? upload.row('invoices', id);
  const bills = upload
    .rowsWith('document_links', 'source_id', id)
    .map(({ data }) => upload.row('invoices', data.bill_id));
  const isGone = bills.length > 0 && bills.every((bill) => bill && isEnded(bill));
  if (!source || isEnded(source) || isGone) return new Map();
  const rows = payment ? storedPaymentRows(source) : storedBillRows(source);
  return new Map(rows.flatMap(({ id = '', mode, amountMinor }) => (mode === 'cheque' ? [[id, amountMinor]] : [])));
}
