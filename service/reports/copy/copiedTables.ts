import { crc32 } from 'node:zlib';
import { AppSchema, columnForm, type TableName } from '@/data/schema/schema';
import { readableSql, standInSql } from '../../store/readable';

/**
 * The tables that reports read. Others, such as pictures, old revisions and the assistant's settings, would only make
 * the copy slower to build.
 */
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
  /** Start of an INSERT. The caller adds a FROM clause that supplies `row_id` and `data` of the rows to copy. */
  readonly insert: string;
  /** Inserts one row, given its id and data. Values that reports cannot read are replaced, most of them by null. */
  readonly insertReadable: string;
}

/** Conditions for drafts and deleted rows. The CHECK constraints skip these rows, since most reports leave them out. */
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
  // STRICT, so that SQLite checks the types of the columns.
  return `CREATE TABLE ${name} (id TEXT PRIMARY KEY, ${columnSql.join(', ')}) STRICT`;
}

/**
 * The tables of `names`, with the same columns and indexes as on a device, so that the SQL of the app runs here
 * unchanged.
 */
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

/** Checksum of all table definitions. A copy with other table definitions is built anew. */
export const copySchemaMark = crc32(JSON.stringify(copiedTables));
