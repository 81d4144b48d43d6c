import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import type { TableName } from '@/data/schema/schema';
import { minor } from '@/data/store/rowReaders';
import { Accounts } from '@/domain/ledger/accounts';
import { AccountOpeningSource, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';

/** Written once. What is wrong with such rows is taken back by further ones. */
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

  for (const [id, posted] of lines) {
    const net = posted.reduce((sum, line) => sum + minor(line, 'debit_minor') - minor(line, 'credit_minor'), 0n);
    if (net !== 0n) throw new Refusal('posting_mismatch', 'An entry does not balance.');
    const entry = entries.get(id) ?? {};
    if (!posted.every((line) => mayStandIn(upload, entry, line))) {
      throw new Refusal('posting_mismatch', 'An entry posts to an account that it has nothing to do with.');
    }
  }
}

/** An opening or a count of stock has its own accounts. With any other, the right to add a party would reach the cash. */
function mayStandIn(upload: Upload, { source_type: type, source_id: id }: RowData, line: RowData): boolean {
  const isFrom = (source: object) => Object.values(source).includes(type);
  const isOn = (...codes: unknown[]) => codes.includes(line.account_code);
  if (isOn(Accounts.openingEquity) && !line.party_id && !line.bank_account_id) return true;
  if (isFrom(PartyOpeningSource)) return isOn(Accounts.ar, Accounts.ap) && line.party_id === id;
  if (isFrom(BankOpeningSource)) return isOn(Accounts.bank) && line.bank_account_id === id;
  if (isFrom(AccountOpeningSource)) return isOn(upload.row('accounts', id)?.code);
  const isOfStock = type === 'opening' || type === 'adjustment' || (type === 'reversal' && upload.row('items', id));
  return !isOfStock || (isOn(Accounts.inventory, Accounts.stockAdjustment) && !line.party_id && !line.bank_account_id);
}
