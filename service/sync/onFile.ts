import type { TableName } from '@/data/schema/schema';
import { type RowData, readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { changesBooks } from './checks';
import { Refusal } from './refusals';
import type { Change } from './uploadBody';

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

const isBillPart = (table: TableName) => table === 'invoice_lines' || table === 'invoice_taxes';

/** The parts of a bill are written anew with it. Alone they would change it behind its totals, its number and its lock. */
function isRewritten(store: Store, companyId: string, billId: string, changes: readonly Change[]): boolean {
  const bill = readRow(store, companyId, 'invoices', billId);
  const rewrites = (change: Change) =>
    change.table === 'invoices' && change.id === billId && (bill?.status === 'draft' || changesBooks(change));
  return !bill || changes.some(rewrites);
}

/** Refuses changes that the app never makes to what is on file. `states` are the row as it stands and as it would. */
export function checkOnFile(
  store: Store,
  companyId: string,
  { table }: Change,
  states: readonly RowData[],
  changes: readonly Change[],
): void {
  if (writtenOnce.has(table) && states.length > 1) {
    throw new Refusal('validation_failed', 'What is on the books is never changed.');
  }
  if (isBillPart(table) && !states.every((row) => isRewritten(store, companyId, `${row.invoice_id}`, changes))) {
    throw new Refusal('validation_failed', 'The lines of a bill only change with the bill.');
  }
}

/**
 * The app removes rows outright only to write a bill's lines or a draft anew, and to undo what was refused. Undoing may
 * name rows that were accepted just before, and those must stay on the books.
 */
export function mayRemove(
  store: Store,
  companyId: string,
  { table }: Change,
  stored: RowData,
  changes: readonly Change[],
): boolean {
  if (table === 'invoices') return stored.status === 'draft';
  return isBillPart(table) && isRewritten(store, companyId, `${stored.invoice_id}`, changes);
}
