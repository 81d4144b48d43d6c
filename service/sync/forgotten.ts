import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { isDeepStrictEqual } from 'node:util';
import type { TableName } from '@/data/schema/schema';
import { jsonList } from '@/data/store/jsonText';
import { Conversion } from '@/domain/documents/conversion';
import { Problem } from '../http/problem';
import { type CompanyRow, readRow, readRowsWith, replaceRow, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { Refusal, tellRefusal } from './refusals';
import { reopenChangedCheques } from './rules/cheques';
import { converted, madeLate, reverseAdvancesOnce } from './rules/conversions';
import { removeBrokenLinks } from './rules/ties';
import { isDraft, isEnded, recordDate, type Sender, Upload } from './upload';
import type { Change } from './uploadBody';

/**
 * The value of `urgent` in rows of `company_rows` that hold no data, but record an upload after a restore: a device has
 * uploaded the lost operations whose ids are from the row's `checksum` to its `op_id`.
 */
const uploadedMark = 2;

/**
 * The gap between the highest known operation id and the first new one, if a backup is restored while the clock is
 * behind. New ids must be higher than all ids that were used after the backup was made. Ids are based on the time and
 * rise by less than this number in 100 days, so the gap is large enough for a backup of that age.
 */
const idJump = 1e12;

const lastOperation = (store: Store) =>
  store.get<{ op: number | null }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0;

/**
 * Makes the ids of operations and uploads continue from a number based on the current time. Otherwise, after a restore,
 * the service would reuse the ids of lost operations that devices still have.
 */
export function numberAnew(store: Store, isRestored = store.isRestored): void {
  const last = lastOperation(store);
  // The restores are listed in a file beside the database: a list inside the database would be lost when an older
  // backup is restored. The file's name must not match `kelvara.db*`, so that the file stays when a damaged database is
  // moved away.
  const note = `${store.file.replace(/\.db$/, '')}-copies.json`;
  const copies = jsonList(existsSync(note) ? readFileSync(note, 'utf8') : null) as [first: number, last: number][];
  const highest = Math.max(last, ...copies.flat());
  const now = Date.now() * 100;
  const first = isRestored && now <= highest ? highest + idJump : now;
  const isShared = (op: number) => store.get('SELECT 1 FROM company_rows WHERE op_id = ?', op) !== undefined;
  const shared = Math.min(last, ...copies.flatMap((copy) => (isShared(copy[0]) ? [] : copy[1])));
  const start = `INSERT OR IGNORE INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, '', 0, ?)`;
  store.run(start, first, isRestored ? shared : 0);
  store.run(`INSERT OR IGNORE INTO uploads VALUES (?, '', '', ?, 0)`, first, `${first}`);
  if (isRestored && store.file !== ':memory:') writeFileSync(note, JSON.stringify([...copies, [first, last]]));
}

const NEXT_SQL = `SELECT op_id, urgent, checksum FROM company_rows
  WHERE op_id >= ? AND +company_id = ? ORDER BY op_id LIMIT 1`;
/**
 * Finds the operation up to which the service and its devices have the same history. `numberAnew` stores it after a
 * restore, since devices may have later operations that the backup lacks.
 */
const SHARED_SQL = `SELECT checksum AS op FROM company_rows
  WHERE company_id = '' AND urgent = 0 AND checksum > 0 ORDER BY op_id DESC LIMIT 1`;
const BEFORE_SQL = `SELECT op_id FROM company_rows
  WHERE op_id < ? AND +company_id = ? AND urgent <> ${uploadedMark} ORDER BY op_id DESC LIMIT 1`;

/**
 * Checks whether a device has operations that the service lacks, because an older backup was restored. `position` is
 * the device's last operation. Returns the operation after which the device must upload its data, or null if the
 * service lacks nothing.
 */
export function forgottenAfter(store: Store, companyId: string, position: number): number | null {
  if (position === 0) return null;
  const next = store.get<{ op_id: number; urgent: number; checksum: number }>(NEXT_SQL, position, companyId);
  if (next?.op_id === position || (next?.urgent === uploadedMark && next.checksum <= position)) return null;
  const shared = store.get<{ op: number }>(SHARED_SQL)?.op ?? position;
  return store.get<{ op_id: number }>(BEFORE_SQL, Math.min(position, shared + 1), companyId)?.op_id ?? 0;
}

const SINCE_SQL = `SELECT name AS "table", row_id AS id, data FROM company_rows
  WHERE op_id > ? AND +company_id = ? AND data IS NOT NULL`;

const rowsSince = (store: Store, companyId: string, op: number): CompanyRow[] =>
  store
    .all<{ table: TableName; id: string; data: string }>(SINCE_SQL, op, companyId)
    .map((row) => ({ ...row, data: JSON.parse(row.data) }));

const keyOf = ({ table, id }: CompanyRow) => `${table} ${id}`;

/** Key to compare two versions of a record: first by the number of amendments, then by time. */
const versionOf = ({ data }: CompanyRow) => `${data.revision ?? 0}`.padStart(9, '0') + (data.hlc ?? '');

/**
 * Gives a function that finds the id of the record to which a row belongs, e.g. the bill of a journal line. All rows of
 * a record are accepted or rejected together.
 */
function recordsAmong(rows: readonly CompanyRow[]): (row: CompanyRow) => unknown {
  const sources = new Map(rows.map(({ id, data }) => [id as unknown, data.source_id]));
  return ({ table, id, data }) => {
    // A bill may name the document that it was made from, but is a record of its own.
    if (table in recordDate) return id;
    const source = sources.get(data.entry_id) ?? data.bill_id ?? data.source_id;
    return source ?? data.payment_id ?? data.invoice_id ?? data.transfer_id ?? id;
  };
}

/**
 * The stored lines and taxes of all bills that have lines in `rows`. An amended bill has new lines, so the old ones
 * must be removed.
 */
function linesOfAmended(store: Store, companyId: string, rows: readonly CompanyRow[]): CompanyRow[] {
  const bills = new Set(rows.flatMap(({ table, data }) => (table === 'invoice_lines' ? [`${data.invoice_id}`] : [])));
  const linesIn = (table: TableName) =>
    [...bills].flatMap((id) => readRowsWith(store, companyId, table, 'invoice_id', id));
  return [...linesIn('invoice_lines'), ...linesIn('invoice_taxes')];
}

/** Id of the document that a row uses up: the billed document, e.g. an order, or the bill whose goods were returned. */
const sourceOf = ({ table, data }: CompanyRow) =>
  table === 'document_links'
    ? data.source_id
    : table === 'invoices' && !isEnded(data) && !isDraft(data) && data.ref_invoice_id;

/** Returns the rows that use up a document (see `sourceOf`) and are missing in `others`. */
function usesMissingIn(rows: readonly CompanyRow[], others: readonly CompanyRow[]): CompanyRow[] {
  const knownKeys = new Set(others.map(keyOf));
  return rows.filter((row) => sourceOf(row) && !knownKeys.has(keyOf(row)));
}

/**
 * Cancels the documents among `rows`, and removes their postings and links, which must be in `rows` as well. Returns
 * the documents that it has cancelled.
 */
function cancel(store: Store, companyId: string, rows: readonly Change[]): Change[] {
  for (const { table, id } of rows) {
    if (!table.startsWith('invoice')) replaceRow(store, companyId, table, id, null);
  }
  const active = rows.filter(({ table, data }) => table === 'invoices' && !isEnded(data));
  const why = { cancel_reason: 'Made on another device too', cancelled_at: new Date().toISOString() };
  writeRows(
    store,
    companyId,
    active.map(({ table, id }) => ({ table, id, data: { status: 'cancelled', ...why } })),
  );
  return active;
}

/**
 * After an older backup was restored: accepts data that a device still has. If a record was also changed on the
 * service, only one version is kept, so that its postings count once.
 */
export function acceptForgotten(store: Store, sender: Sender, uploaded: readonly Change[]): void {
  const { companyId, seenOp } = sender;
  const through = seenOp ?? 0;
  const after = forgottenAfter(store, companyId, through);
  if (after === null) return;
  // If `through` were too high, the service would continue its numbering from there, and run out of ids.
  if (through > lastOperation(store)) throw new Problem(422, 'VALIDATION_FAILED', 'No operation is numbered so high.');
  const storedSince = rowsSince(store, companyId, after);
  const storedVersions = new Map(storedSince.map((row) => [keyOf(row), versionOf(row)]));
  const usesHere = usesMissingIn(storedSince, uploaded);
  const usedHere = new Set<unknown>(usesHere.map(sourceOf));
  const usedThere = new Set<unknown>(usesMissingIn(uploaded, storedSince).map(sourceOf));
  // Of two versions of a document, keeps the one from which a bill or return was made. If both were used, keeps the
  // service's version.
  const storedRank = (row: Change) =>
    (usedHere.has(row.id) ? '2' : '0') + (storedVersions.get(keyOf(row)) ?? versionOf(row));
  const uploadedRank = (row: Change) => (usedThere.has(row.id) ? '1' : '0') + versionOf(row);
  const older = new Set<unknown>(uploaded.filter((row) => storedRank(row) > uploadedRank(row)).map(({ id }) => id));
  const newer = new Set<unknown>(uploaded.filter((row) => storedRank(row) < uploadedRank(row)).map(({ id }) => id));
  const recordOf = recordsAmong([...storedSince, ...uploaded]);
  const accepted = uploaded.filter((row) => !older.has(row.id) && !older.has(recordOf(row)));
  const overruled = uploaded.filter((row) => {
    if (!usedHere.has(row.id) && !(usedThere.has(row.id) && storedVersions.has(keyOf(row)))) return false;
    const stored = readRow(store, companyId, row.table, row.id);
    return ['revision', 'status', 'deleted_at'].some((column) => stored?.[column] !== row.data[column]);
  });

  const acceptedKeys = new Set(accepted.map(keyOf));
  const replaced = storedSince.filter((row) => newer.has(recordOf(row)));
  for (const row of [...linesOfAmended(store, companyId, accepted), ...replaced]) {
    if (!acceptedKeys.has(keyOf(row))) replaceRow(store, companyId, row.table, row.id, null);
  }
  for (const { table, id, data } of accepted) {
    // Skips unchanged rows, since writing gives a row a new operation id: an old return would then count as made after
    // the restore.
    const isUnchanged = isDeepStrictEqual(readRow(store, companyId, table, id), data);
    if (!isUnchanged) replaceRow(store, companyId, table, id, data);
  }
  const mark = 'INSERT INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, ?, ?, ?)';
  store.run(mark, through, companyId, uploadedMark, Number(uploaded[0]?.opId) || through);

  const late = madeLate(new Upload(store, { ...sender, seenOp: after }, []), accepted, usesHere);
  const cancelled = cancel(
    store,
    companyId,
    accepted.filter((row) => late.has(recordOf(row))),
  );
  const returned = new Refusal('already_returned', 'Goods of this bill came back on another device.');
  const notify = (row: Change, why: Refusal) => tellRefusal(store, why, { sender, changes: [{ ...row, op: 'PATCH' }] });
  for (const row of overruled) notify(row, Conversion.isSource(`${row.data.doc_type}`) ? converted() : returned);
  for (const row of cancelled) notify(row, row.data.ref_invoice_id ? returned : converted());
  const merged = rowsSince(store, companyId, after);
  reverseAdvancesOnce(store, sender, merged);
  reopenChangedCheques(store, sender, merged);
  removeBrokenLinks(store, sender, merged);
}
