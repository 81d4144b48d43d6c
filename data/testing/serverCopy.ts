import type { TableName } from '../schema/schema';
import type { DbReader, Row } from '../store/database';
import { int, text } from '../store/rowReaders';

/** One row that the device wrote, as it waits for upload. */
export interface Upload {
  readonly table: string;
  readonly id: string;
  /** The columns that the change names. */
  readonly columns: Row;
  /** The local transaction that it belongs to. */
  readonly transaction: number | null;
}

/**
 * A company's rows as the server would hold them, built from nothing but what waits for upload. A test that looks here
 * sees a change that the device forgot to send, and need not ask the database after every step.
 */
export class ServerCopy {
  private readonly tables = new Map<string, Map<string, Row>>();
  private last = 0;

  rows(table: TableName): Row[] {
    return [...(this.tables.get(table)?.values() ?? [])];
  }

  row(table: TableName, id: string): Row {
    return this.tables.get(table)?.get(id) ?? {};
  }

  /** Takes tables as a device has them, what it was sent included. */
  async read(db: DbReader, tables: readonly TableName[]): Promise<void> {
    for (const table of tables) {
      const rows = await db.getAll(`SELECT * FROM ${table} ORDER BY id`);
      this.tables.set(table, new Map(rows.map((row) => [text(row, 'id'), row])));
    }
  }

  /** Applies what was written since the last call and gives it, in the order of writing. */
  async receive(db: DbReader): Promise<Upload[]> {
    const queued = await db.getAll('SELECT id, tx_id, data FROM ps_crud WHERE id > ? ORDER BY id', [this.last]);
    return queued.map((entry) => {
      this.last = int(entry, 'id') ?? this.last;
      const { op, type: table, id, data: columns = {} } = JSON.parse(text(entry, 'data'));
      const rows = this.tables.get(table) ?? new Map<string, Row>();
      this.tables.set(table, rows);
      if (op === 'DELETE') rows.delete(id);
      else rows.set(id, { ...(op === 'PATCH' && rows.get(id)), id, ...columns });
      return { table, id, columns, transaction: int(entry, 'tx_id') };
    });
  }
}
