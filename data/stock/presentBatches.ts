import type { DbReader } from '../store/database';
import { str, text } from '../store/rowReaders';
import { sql, sqlList } from '../store/sql';
import type { LineBatch } from './batches';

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
  const present = new Map<string | null, LineBatch>(
    (await db.getAll(query.sql, query.params)).map((row) => [
      text(row, 'id'),
      {
        batchNo: text(row, 'batch_no'),
        mrp: str(row, 'mrp'),
        modelNo: text(row, 'model_no'),
        size: text(row, 'size'),
        mfgDate: str(row, 'mfg_date'),
        expDate: str(row, 'exp_date'),
      },
    ]),
  );
  return lines.map((line) => ({ ...line, batch: present.get(line.batchId) ?? line.batch }));
}
