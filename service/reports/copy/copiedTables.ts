import { crc32 } from 'node:zlib';
import { AppSchema, type TableName } from '@/data/schema/schema';

/** What reports read. Pictures, old revisions and talks with the assistant would only make the copy slow to build. */
const names: readonly TableName[] = [
  'companies',
  'firms',
  'branches',
  'company_settings',
  'accounts',
  'bank_accounts',
  'cash_transfers',
  'journal_entries',
  'journal_lines',
  'payments',
  'payment_allocations',
  'invoices',
  'invoice_lines',
  'bill_links',
  'document_links',
  'parties',
  'party_groups',
  'loyalty_ledger',
  'units',
  'categories',
  'items',
  'item_categories',
  'item_batches',
  'item_serials',
  'expense_items',
  'tax_rates',
  'tax_groups',
  'stock_transfers',
  'stock_transfer_lines',
  'stock_movements',
  'serial_movements',
];

export interface CopiedTable {
  readonly name: string;
  readonly create: string;
  readonly indexes: readonly string[];
  /** Goes on with the rows of the store to take, each with its `row_id` and `data`. */
  readonly insert: string;
}

/** The device's tables and indexes as real ones, so that its statements run here as they are. */
export const copiedTables: readonly CopiedTable[] = AppSchema.tables
  .filter((table) => names.includes(table.name as TableName))
  .map(({ name, columns, indexes }) => ({
    name,
    // Strict, so that a text where an amount belongs fails the report. Otherwise it would be added up as 0.
    create: `CREATE TABLE ${name} (id TEXT PRIMARY KEY, ${columns.map((c) => `"${c.name}" ${c.type}`).join(', ')}) STRICT`,
    indexes: indexes.map(
      (index) =>
        `CREATE INDEX ${name}__${index.name} ON ${name} (${index.columns.map((c) => `"${c.name}"`).join(', ')})`,
    ),
    insert: `INSERT INTO main.${name} SELECT row_id, ${columns.map((c) => `data ->> '$.${c.name}'`).join(', ')}`,
  }));

/** Changes with every table, column and index: a copy that an earlier version made is then built anew. */
export const copySchemaMark = crc32(JSON.stringify(copiedTables));
