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

/** Earlier versions of the app round otherwise: the shares of a tax to the paisa, and pieces of a box to four places. */
const slackRupees = 0.05;
const slackPieces = 0.01;

interface Total {
  readonly net: Decimal;
  /** What was added alone, without what was taken away. */
  readonly added: Decimal;
}
const nothing: Total = { net: zero, added: zero };

/** Amounts and quantities, each by the account, party, item or godown that it belongs to. */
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
 * Whether a record posts what it should, and nothing beside: what cancels itself out leaves the balances as they are, but not
 * the sums that they come from.
 */
const isSame = (expected: Totals, posted: Totals) =>
  [...new Set([...expected.keys(), ...posted.keys()])].every((key) => {
    const [should, does] = [expected.get(key) ?? nothing, posted.get(key) ?? nothing];
    const slack = ofGoods.test(key) ? slackPieces : slackRupees;
    if (!expected.has(key) && namesSomebody(key)) return false;
    return should.net.minus(does.net).abs().lte(slack) && does.added.minus(should.added).lte(slack);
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

/** What an upload posts anew, by the record that it names. What it takes back must come out even, which another rule sees to. */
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

/** A transfer that ends moves its goods back under its own name, so all that it ever moved is added up. */
const movedBy = (upload: Upload, transferId: string) =>
  totalsOf(
    upload
      .rowsWith('stock_movements', 'source_id', transferId)
      .map(({ data }) => [['item', data.item_id, data.branch_id, data.batch_id], num(data, 'qty_delta')]),
  );

/** What a transfer's lines move, and move back once it has ended. */
function transferred(upload: Upload, id: string, transfer: RowData): Totals {
  const moves = upload.rowsWith('stock_transfer_lines', 'transfer_id', id).flatMap(({ data }): Posting[] => {
    const qty = num(data, 'qty');
    return [
      [['item', data.item_id, transfer.from_branch_id, null], qty.negated()],
      [['item', data.item_id, transfer.to_branch_id, null], qty],
    ];
  });
  const back = moves.map(([place, qty]): Posting => [place, qty.negated()]);
  return totalsOf(isEnded(transfer) ? [...moves, ...back] : moves);
}

const sumOf = (rows: readonly RowData[], column: string) => sum(rows.map((row) => num(row, column)));

/** What stock costs is reckoned from the quantities in the item's own unit, which stand beside those of the bill. */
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

/** How a bill was paid: of one in any other way the lists say that it is paid, and the books that it is owed. */
const knownModes: readonly unknown[] = [null, ...Object.values(PaymentMode)];

/** What a bill counts as received on it is what its money rows add up to. */
const saysItsMoney = (document: RowData) =>
  knownModes.includes(document.payment_mode ?? null) &&
  storedBillRows(document).reduce((total, row) => total + row.amountMinor, 0n) === minor(document, 'received_minor');

/** A document's total and its taxes are those of its lines, and so is its tax summary. */
function isSound(document: RowData, lines: readonly RowData[], summary: readonly RowData[]): boolean {
  const taxes = ['cgst', 'sgst', 'igst', 'cess', 'other'];
  const stated = (column: string) =>
    column === 'taxable' ? num(document, 'taxable_total') : paiseToRupees(minor(document, `${column}_minor`));
  return ['taxable', ...taxes].every((column) => {
    const total = sumOf(lines, column);
    return [stated(column), sumOf(summary, column)].every((other) => other.minus(total).abs().lte(slackRupees));
  });
}

/** Rows that contradict each other post nothing that anybody could have posted. */
function postable(postings: () => StoredPosting[]): StoredPosting[] {
  try {
    return postings();
  } catch {
    return [];
  }
}

/** What a record puts into the books by the app's own rules. More than one where its rows leave that open. */
function byRules(upload: Upload, { table, id, after }: SavedRecord, posted: Posted): Totals[] {
  if (table === 'stock_transfers') return [transferred(upload, id, after)];
  if (isEnded(after)) return [new Map()];
  const branchId = after.branch_id;
  const totalsOfAll = (postings: () => StoredPosting[]) =>
    postable(postings).map((posting) => totalsByRules(posting, branchId));
  if (table === 'payments') return totalsOfAll(() => [postingOfPayment(after)]);
  if (table === 'cash_transfers') return totalsOfAll(() => [postingOfTransfer(after)]);
  const lines = upload.rowsWith('invoice_lines', 'invoice_id', id).map(({ data }) => data);
  const summary = upload.savedWith('invoice_taxes', 'invoice_id', id).map((tax) => tax.after);
  const [, , bankId] = posted.get(id)?.find(([[account]]) => account === Accounts.bank)?.[0] ?? [];
  const postings = postable(() => postingsOfDocument({ id, ...after }, lines, `${bankId ?? ''}`));
  if (!saysItsMoney(after)) return [];
  const posts = postings.some(({ journal }) => journal.length > 0);
  return posts && !(isSound(after, lines, summary) && lines.every(countsItsGoods)) ? [] : totalsOfAll(() => postings);
}

/**
 * A bill posts what it says, and not another's debt or the money of the bank. It is reckoned from its own rows alone: today's
 * settings may be others than those under which a device billed offline.
 */
export function checkOwnPostings(upload: Upload): void {
  const anew = postedAnew(upload);
  for (const record of upload.records) {
    if (isDraft(record.after)) continue;
    const isTransfer = record.table === 'stock_transfers';
    const posted = isTransfer ? movedBy(upload, record.id) : totalsOf(anew.get(record.id) ?? []);
    if (byRules(upload, record, anew).some((expected) => isSame(expected, posted))) continue;
    throw new Refusal('posting_mismatch', 'It posts something else than what it says.');
  }
}
