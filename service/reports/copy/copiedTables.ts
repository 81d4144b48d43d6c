import { crc32 } from 'node:zlib';
import { AppSchema, columnForm, type TableName } from '@/data/schema/schema';
import { readableSql, standInSql } from '../../store/readable';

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
  /** Takes one row, its id and data, without what cannot be read in it. */
  readonly insertReadable: string;
}

/** Drafts and deleted rows count in no report, so they may hold anything. */
const countsNowhere: Readonly<Record<string, string>> = { status: "IS 'draft'", deleted_at: 'IS NOT NULL' };

type Table = (typeof AppSchema.tables)[number];

function insertReadableSql({ name, columns }: Table): string {
  const values = columns.map((column) => {
    const isWhole = column.type === 'INTEGER' && `typeof(${column.name}) = 'integer'`;
    const form = columnForm(name as TableName, column.name);
    const readable = isWhole || readableSql(column.name, form);
    return readable ? `CASE WHEN ${readable} THEN ${column.name} ELSE ${standInSql(form)} END` : column.name;
  });
  const stored = columns.map((column) => `data ->> '$.${column.name}' AS ${column.name}`);
  return `INSERT INTO main.${name} SELECT row_id, ${values.join(', ')}
    FROM (SELECT row_id, ${stored.join(', ')} FROM (SELECT ? AS row_id, ? AS data))`;
}

function createSql({ name, columns }: Table): string {
  const unless = columns.flatMap((column) => {
    const state = countsNowhere[column.name];
    return state ? [` OR ${column.name} ${state}`] : [];
  });
  const columnSql = columns.map((column) => {
    const readable = readableSql(column.name, columnForm(name as TableName, column.name));
    const check = readable ? ` CONSTRAINT ${column.name} CHECK (${readable}${unless.join('')})` : '';
    return `${column.name} ${column.type}${check}`;
  });
  // Strict, so that an INTEGER column takes nothing else.
  return `CREATE TABLE ${name} (id TEXT PRIMARY KEY, ${columnSql.join(', ')}) STRICT`;
}

/** The device's tables and indexes as real ones, so that its statements run here as they are. */
export const copiedTables: readonly CopiedTable[] = AppSchema.tables
  .filter((table) => names.includes(table.name as TableName))
  .map((table) => ({
    name: table.name,
    create: createSql(table),
    indexes: table.indexes.map(
      (index) =>
        `CREATE INDEX ${table.name}__${index.name} ON ${table.name} (${index.columns.map((c) => `"${c.name}"`).join(', ')})`,
    ),
    insert: `INSERT INTO main.${table.name} SELECT row_id, ${table.columns.map((c) => `data ->> '$.${c.name}'`).join(', ')}`,
    insertReadable: insertReadableSql(table),
  }));

/** Changes with every table, column and index: a copy that an earlier version made is then built anew. */
export const copySchemaMark = crc32(JSON.stringify(copiedTables));
