import { ChequeRepository } from '../../cashbank/chequeRepository';
import type { DbTransaction, Row } from '../../store/database';
import { text } from '../../store/rowReaders';
import { FinalizeException } from '../failures';
import type { SplitRow } from '../records';
import type { CashTransferInput } from '../transfers/transferInput';
import { storedBillRows } from './splits';

/** A deposit or withdrawal must close a cheque that is in hand, as it was written. */
export async function assertChequeOpen(tx: DbTransaction, transfer: CashTransferInput): Promise<void> {
  if (!transfer.cheque) throw new FinalizeException('cheque_required');
  const { sql, params } = ChequeRepository.chequeQuery(transfer.companyId, transfer.cheque);
  const [cheque] = ChequeRepository.mapCheques(await tx.getAll(sql, params));
  if (!cheque) throw new FinalizeException('cheque_not_found');
  const closing = cheque.direction === 'in' ? 'cheque_deposit' : 'cheque_withdraw';
  if (transfer.kind !== closing) throw new FinalizeException('cheque_direction');
  if (transfer.amountMinor !== cheque.amountMinor) throw new FinalizeException('cheque_amount');
  if (cheque.transferId !== null) throw new FinalizeException('cheque_closed');
}

/** The money of a payment or document at a time: for documents the date and the time of day. */
export interface MoneyAt {
  readonly date: string;
  readonly rows: readonly SplitRow[];
}

/** When a document was made: its date, and its time when it has one. */
export function billWhen(date: string, time: string | null | undefined): string {
  return `${date} ${time ?? ''}`.trim();
}

export function storedBillMoney(document: Row): MoneyAt {
  const date = billWhen(text(document, 'doc_date'), text(document, 'doc_time'));
  return { date, rows: storedBillRows(document) };
}

/**
 * A cheque that the bank has taken stays as it is, and so does the date of its record. Without `after` the record is
 * about to end.
 */
export async function assertChequesKept(
  tx: DbTransaction,
  sourceId: string,
  before: MoneyAt,
  after?: MoneyAt,
): Promise<void> {
  const { sql, params } = ChequeRepository.closedQuery(sourceId);
  const closed = ChequeRepository.mapClosed(await tx.getAll(sql, params));
  if (closed.size === 0) return;
  const kept = after?.date === before.date && [...closed.keys()].every((rowId) => sameCheque(rowId, before, after));
  if (!kept) throw new FinalizeException('cheque_closed');
}

function sameCheque(rowId: string, before: MoneyAt, after: MoneyAt): boolean {
  const [old, now] = [before, after].map(({ rows }) => rows.find((row) => (row.id ?? '') === rowId));
  return (
    old !== undefined &&
    now?.mode === 'cheque' &&
    now.amountMinor === old.amountMinor &&
    (now.reference ?? '').trim() === (old.reference ?? '').trim() &&
    (now.chequeDate ?? '') === (old.chequeDate ?? '')
  );
}
