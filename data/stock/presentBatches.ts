import type { DbReader } from '../store/database';
import { text } from '../store/rowReaders';
import { sql, sqlList } from '../store/sql';
import type { LineBatch } from './batches';
import { batchDetails } from './batchSerialRepository';

interface BatchedLine {
  readonly batchId: string | null;
  readonly batch: LineBatch | null;
}

/** Replaces the batch details on stored lines with the current ones, since a batch may have been corrected. */
export async function withPresentBatches<Line extends BatchedLine>(
  db: DbReader,
  lines: readonly Line[],
): Promise<readonly Line[]> {
  const ids = lines.flatMap(({ batchId }) => batchId ?? []);
  if (ids.length === 0) return lines;
  const query = sql`SELECT * FROM item_batches WHERE id IN (${sqlList([...new Set(ids)])}) AND deleted_at IS NULL`;
  const rows = await db.getAll(query.sql, query.params);
  const present = new Map<string | null, LineBatch>(
    rows.map((row) => [text(row, 'id'), { id: text(row, 'id'), ...batchDetails(row) }]),
  );
  return lines.map((line) => ({ ...line, batch: present.get(line.batchId) ?? line.batch }));
}
