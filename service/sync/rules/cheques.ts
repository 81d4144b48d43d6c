import { storedBillRows, storedPaymentRows } from '@/data/finalizer/payments/splits';
import { minor } from '@/data/store/rowReaders';
import { type CompanyRow, replaceRow } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { Refusal, tellRefusal } from '../refusals';
import { isEnded, type Sender, Upload } from '../upload';

const changedElsewhere = () =>
  new Refusal('changed_elsewhere', 'The cheque was changed or cancelled on another device.');

/**
 * Checks transfers that deposit or withdraw a cheque. The cheque must exist with the same amount, and no other transfer
 * may have used it.
 */
export function checkCheques(upload: Upload): void {
  const closed = upload.records.flatMap(({ after }) => (isEnded(after) ? [] : (after.cheque_source_id ?? [])));
  const changed = upload.records.flatMap(({ op, id }) => (op === 'PATCH' ? [id] : []));
  // Reversals are checked, too: cancelling a bill also reverses the advance of its order, which may include a cheque.
  const reversals = upload.saved('journal_entries').filter(({ after }) => after.source_type === 'reversal');
  for (const id of new Set([...closed, ...changed, ...reversals.map(({ after }) => after.source_id)])) {
    const transfers = upload.rowsWith('cash_transfers', 'cheque_source_id', id).map(({ data }) => data);
    if (transfers.length === 0) continue;
    const alreadyUsed = new Refusal('cheque_closed', 'The cheque was deposited or withdrawn on another device.');
    if (new Set(transfers.map((transfer) => transfer.cheque_row_id)).size < transfers.length) throw alreadyUsed;
    const cheques = chequesOf(upload, id);
    if (transfers.every((one) => cheques.get(`${one.cheque_row_id ?? ''}`) === minor(one, 'amount_minor'))) continue;
    if (!closed.includes(id ?? '')) throw alreadyUsed;
    throw changedElsewhere();
  }
}

/**
 * Removes deposits and withdrawals of cheques that another device has changed or already used, and sends a notice to
 * `sender`. Call this after `sender` has uploaded data that a restored backup lacked, since such an upload skips
 * `checkCheques`.
 */
export function reopenChangedCheques(store: Store, sender: Sender, rows: readonly CompanyRow[]): void {
  const upload = new Upload(store, sender, []);
  const closings = rows.filter(
    ({ table, data }) => table === 'cash_transfers' && data.cheque_source_id && !isEnded(data),
  );
  for (const [source, transfers] of Map.groupBy(closings, ({ data }) => data.cheque_source_id)) {
    const cheques = chequesOf(upload, source);
    for (const transfer of transfers) {
      const { id, data } = transfer;
      const cheque = `${data.cheque_row_id ?? ''}`;
      const isThere = cheques.get(cheque) === minor(data, 'amount_minor');
      // Two devices may both have deposited the cheque. Only the first transfer is kept.
      cheques.delete(cheque);
      if (isThere) continue;
      const entries = upload.rowsWith('journal_entries', 'source_id', id);
      const lines = entries.flatMap((entry) => upload.rowsWith('journal_lines', 'entry_id', entry.id));
      for (const row of [transfer, ...entries, ...lines]) replaceRow(store, sender.companyId, row.table, row.id, null);
      tellRefusal(store, changedElsewhere(), { sender, changes: [{ ...transfer, op: 'PUT', opId: '' }] });
    }
  }
}

/**
 * Returns the amount of each cheque on a payment or bill, by the id that transfers store in `cheque_row_id`. Empty if
 * the payment or bill, or a bill that was made from it, was cancelled or deleted.
 */
function chequesOf(upload: Upload, id: unknown): Map<string, bigint> {
  const payment = upload.row('payments', id);
  const source = payment ?? upload.row('invoices', id);
  const bills = upload
    .rowsWith('document_links', 'source_id', id)
    .map(({ data }) => upload.row('invoices', data.bill_id));
  if (!source || [source, ...bills].some((row) => row && isEnded(row))) return new Map();
  const rows = payment ? storedPaymentRows(source) : storedBillRows(source);
  return new Map(rows.flatMap(({ id = '', mode, amountMinor }) => (mode === 'cheque' ? [[id, amountMinor]] : [])));
}
