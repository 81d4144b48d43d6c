import { supplierIssued } from '@/domain/gst/gstSides';
import { UnitConversion } from '@/domain/items/unitConversion';
import { JournalLine } from '@/domain/ledger/journalLine';
import { Ledger } from '@/domain/ledger/ledger';
import { type PostingResult, parsePaymentMode, parsePostingDocType, type StockMove } from '@/domain/ledger/posting';
import { zero } from '@/domain/money/decimal';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { journalLineInput, writeJournal } from '../ledger/journalWriter';
import type { ResolvedBatchSerial } from '../stock/batches';
import { ensureSerials, serialReversal, writeSerialMovements } from '../stock/batchWriters';
import { writeStockMovements } from '../stock/stockMovements';
import type { DbTransaction, Row } from '../store/database';
import { minor, realDec, str, text } from '../store/rowReaders';
import { ownerOf } from '../store/rowStamp';
import type { FinalizerContext } from './context';
import { type ComputedDocument, factorOf, stockItemOf } from './documents/compute';
import type { DocumentInput } from './documents/documentInput';
import { FinalizeException } from './failures';
import { posts, title } from './kinds';
import { postedRow, receivedBank, receivedMode, receivedOf } from './payments/splits';

/** Posts a document: writes its journal entry, stock movements and serial movements. */
export async function post(
  tx: DbTransaction,
  ctx: FinalizerContext,
  document: Row,
  input: DocumentInput,
  computed: ComputedDocument,
  lineIds: readonly string[],
): Promise<void> {
  if (!posts(input.docType, receivedOf(input))) return;
  if (parsePaymentMode(input.paymentMode) === 'credit' && !input.partyId) {
    throw new FinalizeException('credit_needs_party');
  }
  const narration = `${title(input.docType)} ${text(document, 'number')}`.trim();
  await writePosting(tx, ctx, document, ledgerPosting(input, computed), 'invoice', narration, input.docDate);
  await postSerials(tx, ctx, document, input, computed, lineIds);
}

/** Values that the postings of a document need in addition to its input. */
export interface Postable extends Pick<ComputedDocument, 'calc' | 'blocked' | 'loyalty'> {
  readonly bs: readonly Pick<ResolvedBatchSerial, 'batchId' | 'serialNos'>[];
}

export function ledgerPosting(input: DocumentInput, { calc, blocked, loyalty, bs }: Postable): PostingResult {
  return Ledger.post({
    docType: parsePostingDocType(input.docType),
    paymentMode: parsePaymentMode(input.paymentMode),
    partyId: input.partyId ?? '',
    branchId: input.branchId,
    lines: baseLines(input).flatMap(({ itemId, qty, freeQty }, index) =>
      itemId ? [{ itemId, branchId: input.branchId, qty, freeQty, batchId: bs[index]?.batchId }] : [],
    ),
    totals: {
      expenseAccountCode: input.expenseAccountCode ?? '',
      taxableTotalMinor: calc.taxableTotalMinor,
      docDiscountMinor: calc.docDiscountMinor,
      chargesTaxableMinor: calc.chargesTaxableMinor,
      cgstMinor: calc.cgstMinor,
      sgstMinor: calc.sgstMinor,
      igstMinor: calc.igstMinor,
      cessMinor: calc.cessMinor,
      otherMinor: calc.otherMinor,
      roundOffMinor: calc.roundOffMinor,
      grandTotalMinor: calc.grandTotalMinor,
      receivedMinor: receivedOf(input),
      receivedMode: receivedMode(input),
      bankAccountId: receivedBank(input) ?? '',
      receipts: (input.receivedRows ?? []).map(postedRow),
      blockedCgstMinor: blocked.cgst,
      blockedSgstMinor: blocked.sgst,
      blockedIgstMinor: blocked.igst,
      blockedCessMinor: blocked.cess,
      reverseCharge: supplierIssued(input.docType) && input.reverseCharge === true,
      loyaltyMinor: loyalty.valueMinor,
    },
  });
}

/** The quantities of each line in the item's base unit. Lines without an item move no stock. */
function baseLines({ lines }: DocumentInput) {
  return lines.map((line) => ({
    itemId: stockItemOf(line) ?? '',
    qty: UnitConversion.toBase(line.qty, factorOf(line)),
    freeQty: UnitConversion.toBase(line.freeQty ?? zero, factorOf(line)),
  }));
}

/** The serial numbers that a document moves. */
export function serialPostings(input: DocumentInput, { bs }: Pick<Postable, 'bs'>) {
  const lines = baseLines(input).map(({ itemId, qty, freeQty }, index) => ({
    itemId,
    qty: qty.toString(),
    freeQty: freeQty.toString(),
    serialNos: bs[index]?.serialNos ?? [],
  }));
  return BatchSerial.postings(input.companyId, input.docType, lines).serials;
}

async function postSerials(
  tx: DbTransaction,
  ctx: FinalizerContext,
  document: Row,
  input: DocumentInput,
  computed: ComputedDocument,
  lineIds: readonly string[],
): Promise<void> {
  const serials = serialPostings(input, computed);
  const owner = ownerOf(document);
  const serialIds = await ensureSerials(tx, ctx.writer, owner.orgId, owner.companyId, serials);
  const source = { ...owner, sourceType: 'invoice', sourceId: text(document, 'id'), movedAt: ctx.now };
  const moves = serials.map(({ itemId, qtyDelta, line }, index) => ({
    itemId,
    serialId: serialIds[index] ?? '',
    branchId: input.branchId,
    qtyDelta,
    sourceLineId: lineIds[line] ?? null,
  }));
  await writeSerialMovements(tx, ctx.writer, source, moves);
}

/** Writes a journal entry and the stock movements of a record. The entry is also written if it has no lines. */
export async function writePosting(
  tx: DbTransaction,
  ctx: FinalizerContext,
  record: Row,
  { journal, stock }: PostingResult,
  sourceType: 'invoice' | 'payment' | 'transfer' | 'reversal',
  narration: string,
  date: string,
): Promise<void> {
  const owner = ownerOf(record);
  const sourceId = text(record, 'id');
  const branchId = str(record, 'branch_id') || null;
  const lines = journal.map(journalLineInput);
  await writeJournal(tx, { ...owner, branchId, sourceType, sourceId, date, narration, lines }, ctx);
  const moves = stock.map((move) => ({ ...owner, ...move, sourceType, sourceId, at: ctx.at }));
  await writeStockMovements(tx, ctx, moves);
}

/** Reverses all postings of a record that are still in effect, by adding entries. */
export async function reversePostings(
  tx: DbTransaction,
  ctx: FinalizerContext,
  record: Row,
  narration: string,
  date: string,
): Promise<void> {
  const id = text(record, 'id');
  const journal = Ledger.reversal(await netJournal(tx, id));
  if (journal.length === 0 && !(await postedAsDocument(tx, id))) return;
  const stock = await stockReversal(tx, id);
  await writePosting(tx, ctx, record, { journal, stock }, 'reversal', narration, date);
  const source = { ...ownerOf(record), sourceType: 'reversal', sourceId: id, movedAt: ctx.now };
  await writeSerialMovements(tx, ctx.writer, source, await serialReversal(tx, id, ['invoice', 'reversal']));
}

async function netJournal(tx: DbTransaction, recordId: string): Promise<JournalLine[]> {
  const rows = await tx.getAll(
    `SELECT l.account_code, l.party_id, l.bank_account_id, SUM(l.debit_minor) - SUM(l.credit_minor) AS net
     FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
     WHERE e.source_id = ? AND e.source_type IN ('invoice', 'payment', 'transfer', 'reversal')
     GROUP BY l.account_code, l.party_id, l.bank_account_id`,
    [recordId],
  );
  return rows.map((row) => {
    const net = minor(row, 'net');
    return new JournalLine({
      accountCode: text(row, 'account_code'),
      partyId: text(row, 'party_id'),
      bankAccountId: text(row, 'bank_account_id'),
      ...(net > 0n ? { debitMinor: net } : { creditMinor: -net }),
    });
  });
}

/**
 * Whether a record was posted as a document, and not as a payment or transfer. A document can also move goods, so its
 * stock must be reversed even if its journal entries add up to zero.
 */
async function postedAsDocument(tx: DbTransaction, id: string): Promise<boolean> {
  const sql = `SELECT 1 FROM journal_entries WHERE source_type = 'invoice' AND source_id = ? LIMIT 1`;
  return (await tx.getOptional(sql, [id])) !== null;
}

async function stockReversal(tx: DbTransaction, recordId: string): Promise<StockMove[]> {
  const rows = await tx.getAll(
    `SELECT item_id, branch_id, batch_id, SUM(CAST(qty_delta AS REAL)) AS qty FROM stock_movements
     WHERE source_id = ? AND source_type IN ('invoice', 'reversal')
     GROUP BY item_id, branch_id, batch_id`,
    [recordId],
  );
  return rows.flatMap((row) => {
    // Rounded to as many decimal places as the movements: reversing a twelfth of a box must leave no stock.
    const qty = realDec(row, 'qty', UnitConversion.basePlaces);
    if (qty.isZero()) return [];
    const batchId = text(row, 'batch_id');
    return {
      itemId: text(row, 'item_id'),
      branchId: text(row, 'branch_id'),
      qtyDelta: qty.negated(),
      ...(batchId && { batchId }),
    };
  });
}
