import type { JournalLine } from '@/domain/ledger/journalLine';
import { Transfer } from '@/domain/ledger/transfer';
import { mostMinor } from '@/domain/money/mostMinor';
import type { DbTransaction, Row } from '../../store/database';
import { int, text } from '../../store/rowReaders';
import { deleteRow, insertStamp, updateRow } from '../../store/rowStamp';
import { insertRows, sqlInt } from '../../store/sql';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { assertVersion, type FilledFrom } from '../filledFrom';
import { transferNarrations } from '../kinds';
import { assertChequeOpen } from '../payments/cheques';
import { reversePostings, writePosting } from '../posting';
import { assertUnlocked } from '../settings';
import type { CashTransferInput } from './transferInput';

function transferLines({ kind, amountMinor, fromBankAccountId, toBankAccountId }: CashTransferInput): JournalLine[] {
  if (amountMinor > mostMinor) throw new FinalizeException('transfer_amount_invalid');
  return Transfer.posting({
    kind,
    amountMinor,
    fromBankAccountId: fromBankAccountId ?? '',
    toBankAccountId: toBankAccountId ?? '',
  });
}

/**
 * The columns whose values come from the input. `cheque` is ignored unless the transfer deposits or withdraws a cheque.
 */
function transferHeader(input: CashTransferInput) {
  const cheque = Transfer.isCheque(input.kind) ? input.cheque : null;
  return {
    kind: input.kind,
    from_bank_account_id: input.fromBankAccountId || null,
    to_bank_account_id: input.toBankAccountId || null,
    amount_minor: sqlInt(input.amountMinor),
    transfer_date: input.date,
    description: input.description?.trim() ?? '',
    cheque_source_id: cheque?.sourceId ?? null,
    cheque_row_id: cheque?.rowId ?? '',
  };
}

function postTransfer(
  tx: DbTransaction,
  ctx: FinalizerContext,
  transfer: Row,
  { kind, date }: CashTransferInput,
  journal: readonly JournalLine[],
) {
  return writePosting(tx, ctx, transfer, { journal, stock: [] }, 'transfer', transferNarrations[kind], date);
}

export async function saveTransfer(
  tx: DbTransaction,
  ctx: FinalizerContext,
  input: CashTransferInput,
  id: string,
): Promise<string> {
  const lines = transferLines(input);
  await assertUnlocked(tx, input.companyId, [input.date]);
  if (Transfer.isCheque(input.kind)) await assertChequeOpen(tx, input);
  const row = {
    id,
    ...transferHeader(input),
    revision: 1,
    device_id: ctx.deviceId,
    created_by: ctx.userId,
    ...insertStamp(input, ctx),
  };
  await insertRows(tx, 'cash_transfers', [row]);
  await postTransfer(tx, ctx, row, input, lines);
  return id;
}

async function liveTransfer(tx: DbTransaction, id: string): Promise<Row> {
  const row = await tx.getOptional('SELECT * FROM cash_transfers WHERE id = ?', [id]);
  if (!row) throw new FinalizeException('transfer_not_found');
  if (row.deleted_at) throw new FinalizeException('transfer_deleted');
  return row;
}

/**
 * Reverses the transfer's journal entries on their own date, so that they add up to zero in the fiscal year in which
 * they were booked.
 */
function reverseTransfer(tx: DbTransaction, ctx: FinalizerContext, transfer: Row, verb: 'Edit' | 'Delete') {
  const kind = text(transfer, 'kind');
  const name = Transfer.isKind(kind) ? transferNarrations[kind].toLowerCase() : 'transfer';
  return reversePostings(tx, ctx, transfer, `${verb} ${name}`, text(transfer, 'transfer_date'));
}

export async function amendTransfer(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  input: CashTransferInput,
  filledFrom?: FilledFrom,
): Promise<void> {
  const lines = transferLines(input);
  const stored = await liveTransfer(tx, id);
  assertVersion(stored, filledFrom);
  const kind = text(stored, 'kind');
  if (Transfer.isKind(kind) && Transfer.isAdjustment(kind) !== Transfer.isAdjustment(input.kind)) {
    throw new FinalizeException('transfer_kind_change');
  }
  if (Transfer.isCheque(input.kind) || Transfer.isCheque(kind)) throw new FinalizeException('cheque_reopen_to_edit');
  await assertUnlocked(tx, text(stored, 'company_id'), [text(stored, 'transfer_date'), input.date]);

  await reverseTransfer(tx, ctx, stored, 'Edit');
  const revision = (int(stored, 'revision') ?? 1) + 1;
  await updateRow(tx, 'cash_transfers', id, { ...transferHeader(input), revision, amended_at: ctx.now }, ctx);
  await postTransfer(tx, ctx, stored, input, lines);
}

export async function deleteTransfer(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<void> {
  const stored = await liveTransfer(tx, id);
  await assertUnlocked(tx, text(stored, 'company_id'), [text(stored, 'transfer_date')]);
  await reverseTransfer(tx, ctx, stored, 'Delete');
  await deleteRow(tx, 'cash_transfers', id, ctx);
}
