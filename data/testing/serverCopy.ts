import type { TableName } from '../schema/schema';
import type { DbReader, Row } from '../store/database';
import { int, text } from '../store/rowReaders';

/** One change of the device in the upload queue. */
export interface Upload {
  readonly table: string;
  readonly id: string;
  /** Only the changed columns, unless the row is new. */
  readonly columns: Row;
  /** Id of the local transaction that made the change. */
  readonly transaction: number | null;
}

/**
 * The rows that the server would have after an upload. Built from the upload queue, so that tests notice changes that
 * were not queued.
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

  /** Reads whole tables from a device, including the rows that it downloaded. */
  async read(db: DbReader, tables: readonly TableName[]): Promise<void> {
    for (const table of tables) {
      const rows = await db.getAll(`SELECT * FROM ${table} ORDER BY id`);
      this.tables.set(table, new Map(rows.map((row) => [text(row, 'id'), row])));
    }
  }

  /** Applies all changes queued since the last call, and returns them in order. */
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
