import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import type { TableName } from '@/data/schema/schema';
import { minor } from '@/data/store/rowReaders';
import { Accounts } from '@/domain/ledger/accounts';
import { AccountOpeningSource, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { mostMinor } from '@/domain/money/mostMinor';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';

/** Tables whose stored rows no upload may change. Wrong postings are corrected by adding reversals. */
const writtenOnce: ReadonlySet<TableName> = new Set<TableName>([
  'journal_entries',
  'journal_lines',
  'stock_movements',
  'serial_movements',
  'stock_transfer_lines',
  'loyalty_ledger',
  'document_links',
  'invoice_revisions',
]);

/** Source types of postings that belong to a record. `checkOwnPostings` compares them with the record. */
const ofRecords: ReadonlySet<unknown> = new Set(['invoice', 'payment', 'transfer']);

export function checkPostings(upload: Upload): void {
  const entries = new Map<unknown, RowData>(upload.saved('journal_entries').map(({ id, after }) => [id, after]));
  const lines = Map.groupBy(
    upload.saved('journal_lines').map(({ after }) => after),
    (line) => line.entry_id,
  );
  const isChanged =
    upload.written.some(({ table, before }) => before && writtenOnce.has(table)) ||
    [...lines.keys()].some((id) => !entries.has(id));
  if (isChanged) throw new Refusal('validation_failed', 'What is on the books is never changed.');

  const isOneSided = (line: RowData) => minor(line, 'debit_minor') > 0n !== minor(line, 'credit_minor') > 0n;
  if (![...lines.values()].flat().every(isOneSided)) {
    throw new Refusal('posting_mismatch', 'A line of an entry debits or credits.');
  }
  checkOnce(upload, entries);
  for (const [id, posted] of lines) {
    const net = posted.reduce((sum, line) => sum + minor(line, 'debit_minor') - minor(line, 'credit_minor'), 0n);
    if (net !== 0n) throw new Refusal('posting_mismatch', 'An entry does not balance.');
    const entry = entries.get(id) ?? {};
    if (!isReversal(entry) && posted.some(isTooMuch)) {
      throw new Refusal('posting_mismatch', 'An entry posts more than any shop could.');
    }
    if (!posted.every((line) => mayStandIn(upload, entry, line))) {
      throw new Refusal('posting_mismatch', 'An entry posts to an account that it has nothing to do with.');
    }
  }
}

const isReversal = ({ source_type: type }: RowData) => `${type}`.endsWith('reversal');

/**
 * Whether the amount of a journal line is above `mostMinor`. `checkPostings` allows such an amount only in a reversal:
 * earlier versions accepted these amounts, and their entries can only be corrected by reversing them.
 */
const isTooMuch = (line: RowData) => minor(line, 'debit_minor') + minor(line, 'credit_minor') > mostMinor;

/**
 * Refuses a reversal, opening balance or stock adjustment that posts to one account twice. Otherwise, huge lines that
 * cancel each other out could make the totals of the books too large to compute.
 */
function checkOnce(upload: Upload, entries: ReadonlyMap<unknown, RowData>): void {
  const keyOf = (...parts: unknown[]) => JSON.stringify(parts.map((part) => part || ''));
  const posted = upload.saved('journal_lines').flatMap(({ after: line }) => {
    const entry = entries.get(line.entry_id) ?? {};
    if (ofRecords.has(entry.source_type)) return [];
    const place = isTooMuch(line) ? entry.source_id : line.entry_id;
    return keyOf(place, line.account_code, line.party_id, line.bank_account_id);
  });
  const moved = upload.saved('stock_movements').flatMap(({ after: move }) => {
    return isReversal(move) ? keyOf(move.source_id, move.item_id, move.branch_id, move.batch_id, move.moved_at) : [];
  });
  if ([posted, moved].every((keys) => new Set(keys).size === keys.length)) return;
  throw new Refusal('posting_mismatch', 'An entry posts to one account more than once.');
}

/**
 * Opening balances, opening stock and stock adjustments may only post to their own accounts. Otherwise a user with the
 * permission to add parties could change the cash balance.
 */
function mayStandIn(upload: Upload, { source_type: type, source_id: id }: RowData, line: RowData): boolean {
  const isFrom = (source: object) => Object.values(source).includes(type);
  const isOn = (...codes: unknown[]) => codes.includes(line.account_code);
  if (isOn(Accounts.openingEquity) && !line.party_id && !line.bank_account_id) return true;
  if (isFrom(PartyOpeningSource)) {
    return isOn(Accounts.ar, Accounts.ap) && line.party_id === id && !line.bank_account_id;
  }
  if (isFrom(BankOpeningSource)) return isOn(Accounts.bank) && line.bank_account_id === id && !line.party_id;
  if (isFrom(AccountOpeningSource)) {
    return isOn(upload.row('accounts', id)?.code) && !line.party_id && !line.bank_account_id;
  }
  const isOfStock = type === 'opening' || type === 'adjustment' || (type === 'reversal' && upload.row('items', id));
  return !isOfStock || (isOn(Accounts.inventory, Accounts.stockAdjustment) && !line.party_id && !line.bank_account_id);
}
