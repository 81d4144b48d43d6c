import type { TableName } from '@/data/schema/schema';
import { Problem } from '../http/problem';
import { type CompanyRow, readRowsWith, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { freeBrokenTies } from './rules/ties';
import { recordDate, type Sender } from './upload';

/** In place of a bucket: up to here a device has given back what the service had forgotten. */
const givenBack = 2;

/**
 * Numbers operations and uploads on from the present time. While the service was stopped, an older copy may have taken the
 * place of its file: counted on from there, the numbers that devices know would be given out again, for other things.
 */
export function numberFromNow(store: Store): void {
  const now = Date.now() * 100;
  store.run(`INSERT OR IGNORE INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, '', 0, 0)`, now);
  store.run(`INSERT OR IGNORE INTO uploads VALUES (?, '', '', ?, 0)`, now, `${now}`);
}

const NEXT_SQL = 'SELECT op_id, urgent FROM company_rows WHERE op_id >= ? AND +company_id = ? ORDER BY op_id LIMIT 1';
const BEFORE_SQL = `SELECT op_id FROM company_rows
  WHERE op_id < ? AND +company_id = ? AND urgent <> ${givenBack} ORDER BY op_id DESC LIMIT 1`;

/**
 * The last operation that the service has in common with a device that knows more, as it does once an older copy was put back.
 * The sync client would take that copy for the truth, and delete what is newer. Null when all is well: also when another
 * device that knew at least as much was here before, since all hear of everything in one order.
 */
export function forgottenAfter(store: Store, companyId: string, position: number): number | null {
  if (position === 0) return null;
  const next = store.get<{ op_id: number; urgent: number }>(NEXT_SQL, position, companyId);
  if (next?.op_id === position || next?.urgent === givenBack) return null;
  return store.get<{ op_id: number }>(BEFORE_SQL, position, companyId)?.op_id ?? 0;
}

const SINCE_SQL = `SELECT name AS "table", row_id AS id, data FROM company_rows
  WHERE op_id > ? AND +company_id = ? AND data IS NOT NULL`;

const keyOf = ({ table, id }: CompanyRow) => `${table} ${id}`;

/** Of two versions of a record the one that was amended more often stands, or else the later. */
const versionOf = ({ data }: CompanyRow) => `${data.revision ?? 0}`.padStart(9, '0') + (data.hlc ?? '');

/**
 * Takes in what a device knows beyond the copy that was put back. A record that was changed since then, too, is kept as one of
 * the two left it, with all its postings: those of both would count twice.
 */
export function takeBack(store: Store, sender: Sender, given: readonly CompanyRow[]): void {
  const { companyId, seenOp } = sender;
  const through = seenOp ?? 0;
  const after = forgottenAfter(store, companyId, through);
  if (after === null) return;
  if (!store.get('SELECT 1 FROM company_rows WHERE op_id > ?', through)) {
    throw new Problem(
      422,
      'VALIDATION_FAILED',
      'No operation is numbered so high, unless the clock of this PC is behind.',
    );
  }
  const since = store
    .all<{ table: TableName; id: string; data: string }>(SINCE_SQL, after, companyId)
    .map((row): CompanyRow => ({ ...row, data: JSON.parse(row.data) }));
  const standing = new Map(since.map((row) => [keyOf(row), row]));
  const sources = new Map([...since, ...given].map(({ id, data }) => [id as unknown, data.source_id]));
  const recordOf = ({ id, data }: CompanyRow) =>
    sources.get(data.entry_id) ?? data.source_id ?? data.payment_id ?? data.invoice_id ?? data.transfer_id ?? id;

  const [older, newer] = [new Set<unknown>(), new Set<unknown>()];
  for (const row of given) {
    const rival = standing.get(keyOf(row));
    if (!rival || versionOf(rival) === versionOf(row)) continue;
    (versionOf(rival) > versionOf(row) ? older : newer).add(row.id);
  }
  const taken = given.filter((row) => !older.has(row.id) && !older.has(recordOf(row)));
  const kept = new Set(taken.map(keyOf));
  // An amended bill has all its lines anew.
  const amended = new Set(
    taken.flatMap(({ table, data }) => (table === 'invoice_lines' ? [`${data.invoice_id}`] : [])),
  );
  const lines = [...amended].flatMap((id) =>
    (['invoice_lines', 'invoice_taxes'] as const).flatMap((table) =>
      readRowsWith(store, companyId, table, 'invoice_id', id),
    ),
  );
  const replaced = since.filter((row) => newer.has(recordOf(row)) && !(row.table in recordDate));
  for (const row of [...lines, ...replaced]) {
    if (!kept.has(keyOf(row))) replaceRow(store, companyId, row.table, row.id, null);
  }
  for (const { table, id, data } of taken) replaceRow(store, companyId, table, id, data);
  const mark = 'INSERT INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, ?, ?, 0)';
  store.run(mark, through, companyId, givenBack);
  freeBrokenTies(store, sender, [...new Map([...since, ...taken].map((row) => [keyOf(row), row])).values()]);
}
