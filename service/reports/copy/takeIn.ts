import type Database from 'better-sqlite3';
import { type CopiedTable, copiedTables, copySchemaMark } from './copiedTables';

/**
 * The last of the store's operations that a copy contains. The checksum detects a store that was restored from a backup
 * and then used the same id for another operation.
 */
export interface LastOperation {
  readonly op_id: number;
  readonly checksum: number;
}

/**
 * How many rows one statement copies. A thread cannot be stopped during a statement, so a longer one would delay the
 * exit after Ctrl-C.
 */
const rowsAtOnce = 10_000;

/**
 * Copies rows into a table, and returns how many. Unreadable values are replaced (see `insertReadable`): an error would
 * block all reports of the company.
 */
function insert(db: Database.Database, table: CopiedTable, rows: string, params: readonly unknown[]): number {
  try {
    return db.prepare(`${table.insert} ${rows}`).run(params).changes;
  } catch (error) {
    if (!isUnreadable(error)) throw error;
  }
  // SQLite does not name the unreadable row, so all rows are inserted again one by one.
  const one = db.prepare(`${table.insert} FROM (SELECT ? AS row_id, ? AS data)`);
  const readable = db.prepare(table.insertReadable);
  const stored = db.prepare(`SELECT row_id, data ${rows}`).raw().all(params) as string[][];
  const unreadable = stored.flatMap(([id, data]) => {
    try {
      one.run(id, data);
      return [];
    } catch (error) {
      if (!isUnreadable(error)) throw error;
      readable.run(id, data);
      return [id];
    }
  });
  const others = unreadable.length > 1 ? ` and ${unreadable.length - 1} others` : '';
  console.error(
    `The stored row ${table.name} ${unreadable[0]}${others} cannot be read in full. Reports leave out the rest.`,
  );
  return stored.length;
}

const isUnreadable = (error: unknown) => /malformed JSON|cannot store|constraint failed/.test(`${error}`);

/**
 * Creates and fills all tables in an empty file. The indexes of a table are created after its rows, since updating them
 * row by row would take longer.
 */
export function buildCopy(db: Database.Database, companyId: string): void {
  db.exec(`CREATE TABLE copied (op_id INTEGER NOT NULL, checksum INTEGER NOT NULL, schema INTEGER NOT NULL);
    INSERT INTO copied VALUES (0, 0, ${copySchemaMark})`);
  for (const table of copiedTables) {
    db.exec(table.create);
    const lastId = db.prepare(`SELECT COALESCE(MAX(id), '') FROM main.${table.name}`).pluck();
    const rows = `FROM store.company_rows WHERE company_id = ? AND name = ? AND row_id > ? AND data IS NOT NULL
      ORDER BY row_id LIMIT ${rowsAtOnce}`;
    let inserted = rowsAtOnce;
    while (inserted === rowsAtOnce) inserted = insert(db, table, rows, [companyId, table.name, lastId.get()]);
    for (const index of table.indexes) db.exec(index);
  }
}

const changed = (table: string) => `(SELECT row_id FROM temp.changed WHERE name = '${table}')`;

/** The items whose stock or cost may depend on a changed row. */
const TOUCHED_SQL = `SELECT row_id FROM temp.changed WHERE name = 'items'
  UNION SELECT id FROM items WHERE secondary_unit_id IS NOT NULL AND (unit_id IN ${changed('units')}
    OR secondary_unit_id IN ${changed('units')})
  UNION SELECT id FROM items WHERE EXISTS (SELECT 1 FROM temp.changed WHERE name = 'firms'
    OR (name = 'company_settings' AND data ->> '$.key' = 'tax.gst_enabled'))
  UNION SELECT item_id FROM invoice_lines WHERE id IN ${changed('invoice_lines')} OR invoice_id IN ${changed('invoices')}
  UNION SELECT item_id FROM stock_movements WHERE id IN ${changed('stock_movements')} OR source_id IN (
    SELECT row_id FROM temp.changed WHERE name = 'invoices'
    UNION SELECT source_id FROM journal_entries WHERE id IN ${changed('journal_entries')}
      OR id IN (SELECT entry_id FROM journal_lines WHERE id IN ${changed('journal_lines')}))`;

/** Copies all changes after an operation, and gives the ids of the items whose stock or cost may have changed. */
export function catchUpCopy(db: Database.Database, companyId: string, afterOp: number): string[] {
  // `urgent IN (0, 1)` matches all rows that have data, and lets SQLite search the index by `op_id`. Without it, SQLite
  // would read all rows that the company ever wrote.
  db.prepare(
    `CREATE TEMP TABLE changed AS SELECT name, row_id, data FROM store.company_rows INDEXED BY company_rows_stream
      WHERE company_id = ? AND urgent IN (0, 1) AND op_id > ? AND name IS NOT NULL`,
  ).run(companyId, afterOp);
  const touched = () => db.prepare(TOUCHED_SQL).pluck().all() as string[];
  // Reads the items before and after the change, since an amended bill may have lost some items and gained others.
  const before = touched();
  const names = db.prepare('SELECT DISTINCT name FROM temp.changed').pluck().all();
  for (const table of copiedTables.filter(({ name }) => names.includes(name))) {
    db.exec(`DELETE FROM main.${table.name} WHERE id IN ${changed(table.name)}`);
    insert(db, table, 'FROM temp.changed WHERE name = ? AND data IS NOT NULL', [table.name]);
  }
  const after = touched();
  db.exec('DROP TABLE temp.changed');
  return [...before, ...after];
}
