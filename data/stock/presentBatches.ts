import type { DbReader } from '../store/database';
import { text } from '../store/rowReaders';
import { sql, sqlList } from '../store/sql';
import type { LineBatch } from './batches';
import { batchDetails } from './batchSerialRepository';

interface BatchedLine {
  readonly batchId: string | null;
  readonly batch: LineBatch | null;
}

/**
 * Lines with their batches as those are called now. A bill and its return may each hold a name from before it was corrected,
 * and the list that a batch is picked from has only the one of today: the same goods would pass for others.
 */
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
