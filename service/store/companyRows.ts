import { crc32 } from 'node:zlib';
import { type TableName, tableColumns } from '@/data/schema/schema';
import { Hlc } from '@/data/store/clock';
import type { SqlValue } from '@/data/store/database';
import { assertColumns } from '@/data/store/sql';
import type { Store } from './store';

export type RowData = Readonly<Record<string, SqlValue>>;

/** One synced row of a company. `data` holds its columns without the id. */
export interface CompanyRow {
  readonly table: TableName;
  readonly id: string;
  readonly data: RowData;
}

/**
 * The synced rows of all companies, stored as the operations that devices download. Each change of a row adds an
 * operation. The row's former operation stays as an empty shell, since the bucket's checksum includes it. Never delete
 * from this table: SQLite could use a deleted id again.
 */
const steps = [
  `CREATE TABLE company_rows (
    op_id INTEGER PRIMARY KEY,
    company_id TEXT NOT NULL,
    /** 1 if the row is in the bucket that devices apply first. */
    urgent INTEGER NOT NULL,
    /** Null in an empty shell, like row_id. */
    name TEXT,
    row_id TEXT,
    /** JSON. Null if the row was removed. */
    data TEXT,
    checksum INTEGER NOT NULL
  ) STRICT;
  CREATE UNIQUE INDEX company_rows_current ON company_rows (company_id, name, row_id);
  CREATE INDEX company_rows_stream ON company_rows (company_id, urgent);
  CREATE INDEX company_rows_member ON company_rows (data ->> 'user_id') WHERE name = 'company_members';
  CREATE TABLE buckets (
    company_id TEXT NOT NULL,
    urgent INTEGER NOT NULL,
    last_op INTEGER NOT NULL,
    operations INTEGER NOT NULL,
    checksum INTEGER NOT NULL,
    PRIMARY KEY (company_id, urgent)
  ) STRICT, WITHOUT ROWID;`,
  `CREATE INDEX company_rows_bill_number ON company_rows (company_id, data ->> 'number') WHERE name = 'invoices';
  CREATE INDEX company_rows_payment_number ON company_rows (company_id, data ->> 'number') WHERE name = 'payments';
  CREATE INDEX company_rows_entry_source ON company_rows (company_id, data ->> 'source_id') WHERE name = 'journal_entries';
  CREATE INDEX company_rows_line_entry ON company_rows (company_id, data ->> 'entry_id') WHERE name = 'journal_lines';`,
  `CREATE INDEX company_rows_move_source ON company_rows (company_id, data ->> 'source_id') WHERE name = 'stock_movements';
  CREATE INDEX company_rows_bill_line ON company_rows (company_id, data ->> 'invoice_id') WHERE name = 'invoice_lines';`,
  `CREATE INDEX company_rows_organisation ON company_rows (data ->> 'org_id') WHERE name = 'companies';`,
  `CREATE INDEX company_rows_spent ON company_rows (company_id, data ->> 'payment_id') WHERE name = 'payment_allocations';
  CREATE INDEX company_rows_paid ON company_rows (company_id, data ->> 'invoice_id') WHERE name = 'payment_allocations';
  CREATE INDEX company_rows_receivable ON company_rows (company_id, data ->> 'receivable_invoice_id') WHERE name = 'bill_links';
  CREATE INDEX company_rows_payable ON company_rows (company_id, data ->> 'payable_invoice_id') WHERE name = 'bill_links';
  CREATE INDEX company_rows_converted ON company_rows (company_id, data ->> 'source_id') WHERE name = 'document_links';
  CREATE INDEX company_rows_cheque ON company_rows (company_id, data ->> 'cheque_source_id') WHERE name = 'cash_transfers';`,
  `CREATE INDEX company_rows_serial_source ON company_rows (company_id, data ->> 'source_id') WHERE name = 'serial_movements';`,
  `CREATE INDEX company_rows_serial ON company_rows (company_id, data ->> 'serial_id') WHERE name = 'serial_movements';`,
  `CREATE INDEX company_rows_points ON company_rows (company_id, data ->> 'invoice_id') WHERE name = 'loyalty_ledger';
  CREATE INDEX company_rows_moved_item ON company_rows (company_id, data ->> 'item_id') WHERE name = 'stock_movements';`,
  `CREATE INDEX company_rows_item_code ON company_rows (company_id, data ->> 'sku') WHERE name = 'items';
  CREATE INDEX company_rows_returned ON company_rows (company_id, data ->> 'ref_invoice_id') WHERE name = 'invoices';
  CREATE INDEX company_rows_party_group ON company_rows (company_id, data ->> 'group_id') WHERE name = 'parties';
  CREATE INDEX company_rows_tax_group ON company_rows (company_id, data ->> 'group_id') WHERE name = 'tax_group_members';`,
  `CREATE INDEX company_rows_billed ON company_rows (company_id, data ->> 'bill_id') WHERE name = 'document_links';`,
  `CREATE INDEX company_rows_transferred ON company_rows (company_id, data ->> 'transfer_id') WHERE name = 'stock_transfer_lines';`,
];

export const openCompanyRows = (store: Store) => store.migrate('company_rows', steps);

interface Current {
  readonly op_id: number;
  readonly data: string | null;
}

const CURRENT_SQL = 'SELECT op_id, data FROM company_rows WHERE company_id = ? AND name = ? AND row_id = ?';

/** Returns null if the company has no such row. A softly deleted row is returned, with its `deleted_at`. */
export function readRow(store: Store, companyId: string, table: TableName, id: string): RowData | null {
  const row = store.get<Current>(CURRENT_SQL, companyId, table, id);
  return row?.data ? JSON.parse(row.data) : null;
}

export const allCompanyIds = (store: Store): string[] =>
  store
    .all<{ company_id: string }>(`SELECT company_id FROM company_rows WHERE name = 'companies'`)
    .map((row) => row.company_id);

/** All rows of one table in the order of their last change, including softly deleted ones. */
export function readRows(store: Store, companyId: string, table: TableName): CompanyRow[] {
  const sql = `SELECT row_id, data FROM company_rows
    WHERE company_id = ? AND name = ? AND data IS NOT NULL ORDER BY op_id`;
  const rows = store.all<{ row_id: string; data: string }>(sql, companyId, table);
  return rows.map(({ row_id, data }) => ({ table, id: row_id, data: JSON.parse(data) }));
}

/** The rows of a table that have `value` in `column`, including softly deleted ones. */
export function readRowsWith(store: Store, companyId: string, table: TableName, column: string, value: string) {
  assertColumns(table, [column], tableColumns[table]);
  // Table and column are part of the statement. With parameters in their place SQLite could not use the indexes above.
  const sql = `SELECT row_id, data FROM company_rows WHERE company_id = ? AND name = '${table}' AND data ->> '${column}' = ?`;
  const rows = store.all<{ row_id: string; data: string }>(sql, companyId, value);
  return rows.map(({ row_id, data }): CompanyRow => ({ table, id: row_id, data: JSON.parse(data) }));
}

/** Id of the operation that sends a row's current state to devices. 0 if the row has never existed. */
export const operationOf = (store: Store, companyId: string, table: TableName, id: string): number =>
  store.get<Current>(CURRENT_SQL, companyId, table, id)?.op_id ?? 0;

interface ReplaceOptions {
  /** Sends the row in the bucket that devices apply first. Only notices of refused new records need it. */
  readonly urgent?: boolean;
}

/** Replaces a row, or removes it if `row` is null. Does not check the columns: the caller must. */
export function replaceRow(
  store: Store,
  companyId: string,
  table: TableName,
  id: string,
  row: RowData | null,
  { urgent = false }: ReplaceOptions = {},
): void {
  const data = row && JSON.stringify(row);
  const checksum = crc32(`${table} ${id} ${data}`);
  const bucket = urgent ? 1 : 0;
  store.together(() => {
    store.run(
      `UPDATE company_rows SET name = NULL, row_id = NULL, data = NULL WHERE company_id = ? AND name = ? AND row_id = ?`,
      companyId,
      table,
      id,
    );
    store.run(
      'INSERT INTO company_rows (company_id, urgent, name, row_id, data, checksum) VALUES (?, ?, ?, ?, ?, ?)',
      companyId,
      bucket,
      table,
      id,
      data,
      checksum,
    );
    store.run(
      `INSERT INTO buckets VALUES (?, ?, last_insert_rowid(), 1, ?)
       ON CONFLICT DO UPDATE SET last_op = excluded.last_op, operations = operations + 1,
         checksum = (checksum + excluded.checksum) & 0xffffffff`,
      companyId,
      bucket,
      checksum,
    );
    store.announce(companyId);
  });
}

/**
 * Returns an `hlc` that is later than that of the stored row, even if a device whose clock is ahead wrote the row. Each
 * row gets a new clock, so that a wrong time does not spread to other rows.
 */
function stampAfter(stored: RowData | null): string {
  const clock = new Hlc('service');
  if (typeof stored?.hlc === 'string') clock.observe(stored.hlc);
  return clock.next();
}

/**
 * Writes a change that the service makes itself, e.g. a new member: the rows get a new `hlc` and `updated_at`. Other
 * columns that `data` lacks keep their values.
 */
export function writeRows(store: Store, companyId: string, rows: readonly CompanyRow[]): void {
  store.together(() => {
    for (const { table, id, data } of rows) {
      const columns = tableColumns[table];
      assertColumns(table, Object.keys(data), columns);
      const stored = readRow(store, companyId, table, id);
      const now = new Date().toISOString();
      const row: RowData = {
        org_id: organisationOf(store, companyId),
        company_id: companyId,
        created_at: now,
        deleted_at: null,
        ...stored,
        ...data,
        hlc: stampAfter(stored),
        sync_status: 'synced',
        updated_at: now,
      };
      const knownColumns = Object.entries(row).filter(([column]) => columns.has(column));
      replaceRow(store, companyId, table, id, Object.fromEntries(knownColumns));
    }
  });
}

/** The company's `org_id`. Null until its row in `companies` exists, so write that row first. */
const organisationOf = (store: Store, companyId: string) =>
  readRow(store, companyId, 'companies', companyId)?.org_id ?? null;
