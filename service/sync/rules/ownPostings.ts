import { storedBillRows } from '@/data/finalizer/payments/splits';
import {
  postingOfPayment,
  postingOfTransfer,
  postingsOfDocument,
  type StoredPosting,
} from '@/data/finalizer/storedPosting';
import { minor, num } from '@/data/store/rowReaders';
import { UnitConversion } from '@/domain/items/unitConversion';
import { Accounts } from '@/domain/ledger/accounts';
import { PaymentMode } from '@/domain/ledger/posting';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Upload } from '../upload';

/**
 * By how much amounts and quantities may differ from the expected ones. Earlier versions of the app rounded in other
 * ways: each part of a tax to the paisa, and pieces of a box to four decimals.
 */
const slackRupees = 0.05;
const slackPieces = 0.01;

interface Total {
  readonly net: Decimal;
  /** Sum of the positive values only. */
  readonly added: Decimal;
}
const nothing: Total = { net: zero, added: zero };

/**
 * Sums of amounts and quantities. The key names what each sum belongs to, e.g. an account and a party, or an item and a
 * godown.
 */
type Totals = ReadonlyMap<string, Total>;

type Posting = readonly [key: readonly unknown[], value: Decimal];
type Posted = ReadonlyMap<unknown, readonly Posting[]>;

function totalsOf(entries: readonly Posting[]): Totals {
  const totals = new Map<string, Total>();
  for (const [parts, value] of entries) {
    const key = parts.map((part) => part ?? '').join(' ');
    const { net, added } = totals.get(key) ?? nothing;
    totals.set(key, { net: net.plus(value), added: value.gt(0) ? added.plus(value) : added });
  }
  return totals;
}

const ofGoods = /^(item|serial) /;
const namesSomebody = (key: string) => !ofGoods.test(key) && !key.endsWith('  ');

/**
 * Whether a record posts what it should, and nothing else. It is not enough to compare the balance of each account
 * (`net`): an extra debit and an equal extra credit do not change it, but make the totals of debits and credits wrong.
 * So the sum of the debits (`added`) is compared, too. For items, `added` is the quantity moved in.
 */
const isSame = (expected: Totals, posted: Totals) =>
  [...new Set([...expected.keys(), ...posted.keys()])].every((key) => {
    const [expectedTotal, postedTotal] = [expected.get(key) ?? nothing, posted.get(key) ?? nothing];
    const slack = ofGoods.test(key) ? slackPieces : slackRupees;
    if (!expected.has(key) && namesSomebody(key)) return false;
    return (
      expectedTotal.net.minus(postedTotal.net).abs().lte(slack) &&
      postedTotal.added.minus(expectedTotal.added).lte(slack)
    );
  });

const totalsByRules = ({ journal, stock, serials }: StoredPosting, branchId: unknown): Totals =>
  totalsOf([
    ...journal.map(
      (line) =>
        [
          [line.accountCode, line.partyId, line.bankAccountId],
          paiseToRupees(line.debitMinor - line.creditMinor),
        ] as const,
    ),
    ...stock.map((move) => [['item', move.itemId, move.branchId, move.batchId], move.qtyDelta] as const),
    ...serials.map((move) => [['serial', move.serialId, branchId], zero.plus(move.qtyDelta)] as const),
  ]);

/**
 * New postings of an upload, by the id of their record. Reversals are left out: `checkFormerReversed` checks that they
 * match what they reverse.
 */
function postedAnew(upload: Upload): Posted {
  const posted = new Map<unknown, Posting[]>();
  const add = ({ source_id: id, source_type: type }: RowData, key: readonly unknown[], value: Decimal) => {
    if (`${type}`.endsWith('reversal')) return;
    const entries = posted.get(id) ?? [];
    posted.set(id, entries);
    entries.push([key, value]);
  };
  const entries = new Map<unknown, RowData>(upload.saved('journal_entries').map(({ id, after }) => [id, after]));
  for (const { after: line } of upload.saved('journal_lines')) {
    const amount = paiseToRupees(minor(line, 'debit_minor') - minor(line, 'credit_minor'));
    add(entries.get(line.entry_id) ?? {}, [line.account_code, line.party_id, line.bank_account_id], amount);
  }
  for (const { after: move } of upload.saved('stock_movements')) {
    add(move, ['item', move.item_id, move.branch_id, move.batch_id], num(move, 'qty_delta'));
  }
  for (const { after: move } of upload.saved('serial_movements')) {
    add(move, ['serial', move.serial_id, move.branch_id], num(move, 'qty_delta'));
  }
  return posted;
}

/**
 * The total of all stored movements of a stock transfer. The movements of this upload are not enough: when a transfer
 * is deleted, the upload contains only those that move the goods back.
 */
const movedBy = (upload: Upload, transferId: string) =>
  totalsOf(
    upload
      .rowsWith('stock_movements', 'source_id', transferId)
      .map(({ data }) => [['item', data.item_id, data.branch_id, data.batch_id], num(data, 'qty_delta')]),
  );

/**
 * The stock movements that a transfer should have according to its lines. If the transfer was deleted, they include
 * moving the goods back.
 */
function transferred(upload: Upload, id: string, transfer: RowData): Totals {
  const moves = upload.rowsWith('stock_transfer_lines', 'transfer_id', id).flatMap(({ data }): Posting[] => {
    const qty = num(data, 'qty');
    return [
      [['item', data.item_id, transfer.from_branch_id, null], qty.negated()],
      [['item', data.item_id, transfer.to_branch_id, null], qty],
    ];
  });
  const reversed = moves.map(([place, qty]): Posting => [place, qty.negated()]);
  return totalsOf(isEnded(transfer) ? [...moves, ...reversed] : moves);
}

const sumOf = (rows: readonly RowData[], column: string) => sum(rows.map((row) => num(row, column)));

/** Whether a bill line has the right quantities in the item's base unit, from which stock costs are computed. */
function countsItsGoods(line: RowData): boolean {
  const factor = num(line, 'unit_factor');
  return ['qty', 'free_qty'].every((column) => {
    const base = UnitConversion.toBase(num(line, column), factor);
    return base
      .minus(num(line, `base_${column}`))
      .abs()
      .lte(slackPieces);
  });
}

/**
 * Known payment modes. With an unknown mode, lists would show a bill as paid, while its postings say that it is owed.
 */
const knownModes: readonly unknown[] = [null, ...Object.values(PaymentMode)];

/**
 * Whether the payment mode of a document is known, and its received amount equals the sum of its parts, e.g. cash and a
 * cheque.
 */
const statesReceived = (document: RowData) =>
  knownModes.includes(document.payment_mode ?? null) &&
  storedBillRows(document).reduce((total, row) => total + row.amountMinor, 0n) === minor(document, 'received_minor');

/** Whether the totals, taxes and tax summary of a document match its lines. */
function isSound(document: RowData, lines: readonly RowData[], summary: readonly RowData[]): boolean {
  const taxes = ['cgst', 'sgst', 'igst', 'cess', 'other'];
  const stated = (column: string) =>
    column === 'taxable' ? num(document, 'taxable_total') : paiseToRupees(minor(document, `${column}_minor`));
  return ['taxable', ...taxes].every((column) => {
    const total = sumOf(lines, column);
    return [stated(column), sumOf(summary, column)].every((other) => other.minus(total).abs().lte(slackRupees));
  });
}

/** Returns no postings if the rows of a record contradict each other. */
function postingsOrNone(postings: () => StoredPosting[]): StoredPosting[] {
  try {
    return postings();
  } catch {
    return [];
  }
}

/**
 * The totals that a record should post by the app's own rules. Returns several alternatives if the record's rows allow
 * more than one, and an empty list if the rows contradict each other.
 */
function byRules(upload: Upload, { table, id, after }: SavedRecord, posted: Posted): Totals[] {
  if (table === 'stock_transfers') return [transferred(upload, id, after)];
  if (isEnded(after)) return [new Map()];
  const branchId = after.branch_id;
  const totalsOfAll = (postings: () => StoredPosting[]) =>
    postingsOrNone(postings).map((posting) => totalsByRules(posting, branchId));
  if (table === 'payments') return totalsOfAll(() => [postingOfPayment(after)]);
  if (table === 'cash_transfers') return totalsOfAll(() => [postingOfTransfer(after)]);
  const lines = upload.rowsWith('invoice_lines', 'invoice_id', id).map(({ data }) => data);
  const summary = upload.savedWith('invoice_taxes', 'invoice_id', id).map((tax) => tax.after);
  const [, , bankId] = posted.get(id)?.find(([[account]]) => account === Accounts.bank)?.[0] ?? [];
  const postings = postingsOrNone(() => postingsOfDocument({ id, ...after }, lines, `${bankId ?? ''}`));
  if (!statesReceived(after)) return [];
  const posts = postings.some(({ journal }) => journal.length > 0);
  return posts && !(isSound(after, lines, summary) && lines.every(countsItsGoods)) ? [] : totalsOfAll(() => postings);
}

/**
 * Refuses a record whose postings do not match it, e.g. a bill that also posts a debt of another party. The expected
 * postings depend on the record's own rows, not on today's settings.
 */
export function checkOwnPostings(upload: Upload): void {
  const newPostings = postedAnew(upload);
  for (const record of upload.records) {
    if (isDraft(record.after)) continue;
    const isTransfer = record.table === 'stock_transfers';
    const posted = isTransfer ? movedBy(upload, record.id) : totalsOf(newPostings.get(record.id) ?? []);
    if (byRules(upload, record, newPostings).some((expected) => isSame(expected, posted))) continue;
    throw new Refusal('posting_mismatch', 'It posts something else than what it says.');
  }
}
