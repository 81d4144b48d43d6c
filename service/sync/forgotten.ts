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
import { converted, madeLate, payBackOnce } from './rules/conversions';
import { freeBrokenTies } from './rules/ties';
import { isDraft, isEnded, recordDate, type Sender, Upload } from './upload';
import type { Change } from './uploadBody';

/** In place of a bucket: up to here a device has given back what the service had forgotten, from the operation in `checksum` on. */
const givenBack = 2;

/** Four months by the clock: no copy is that old. */
const leap = 1e12;

const lastOperation = (store: Store) =>
  store.get<{ op: number | null }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0;

/**
 * Numbers operations and uploads on from the present time. While the service was stopped, an older copy may have taken the
 * place of its file: counted on from there, the numbers that devices know would be given out again, for other things. Where
 * the clock has lost the time, as on a PC with an empty battery, they leap ahead of all that is known.
 */
export function numberAnew(store: Store, isPutBack = store.isPutBack): void {
  const last = lastOperation(store);
  // Beside the file, since no copy knows which others were put back after it was made: from where each went on, and its last.
  // Whoever moves `kelvara.db*` out of the way leaves it there.
  const note = `${store.file.replace(/\.db$/, '')}-copies.json`;
  const copies = jsonList(existsSync(note) ? readFileSync(note, 'utf8') : null) as [first: number, last: number][];
  const known = Math.max(last, ...copies.flat());
  const now = Date.now() * 100;
  const first = isPutBack && now <= known ? known + leap : now;
  const isShared = (op: number) => store.get('SELECT 1 FROM company_rows WHERE op_id = ?', op) !== undefined;
  const shared = Math.min(last, ...copies.flatMap((copy) => (isShared(copy[0]) ? [] : copy[1])));
  const start = `INSERT OR IGNORE INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, '', 0, ?)`;
  store.run(start, first, isPutBack ? shared : 0);
  store.run(`INSERT OR IGNORE INTO uploads VALUES (?, '', '', ?, 0)`, first, `${first}`);
  if (isPutBack && store.file !== ':memory:') writeFileSync(note, JSON.stringify([...copies, [first, last]]));
}

const NEXT_SQL = `SELECT op_id, urgent, checksum FROM company_rows
  WHERE op_id >= ? AND +company_id = ? ORDER BY op_id LIMIT 1`;
/** Devices may have followed another copy that was put back meanwhile: up to here they all know the same. */
const SHARED_SQL = `SELECT checksum AS op FROM company_rows
  WHERE company_id = '' AND urgent = 0 AND checksum > 0 ORDER BY op_id DESC LIMIT 1`;
const BEFORE_SQL = `SELECT op_id FROM company_rows
  WHERE op_id < ? AND +company_id = ? AND urgent <> ${givenBack} ORDER BY op_id DESC LIMIT 1`;

/**
 * The last operation that the service has in common with a device that knows more, as it does once an older copy was put back.
 * The sync client would take that copy for the truth, and delete what is newer. Null when all is well: also when another
 * device that knew at least as much was here before, since all hear of everything in one order.
 */
export function forgottenAfter(store: Store, companyId: string, position: number): number | null {
  if (position === 0) return null;
  const next = store.get<{ op_id: number; urgent: number; checksum: number }>(NEXT_SQL, position, companyId);
  if (next?.op_id === position || (next?.urgent === givenBack && next.checksum <= position)) return null;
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

/** Of two versions of a record the one that was amended more often stands, or else the later. */
const versionOf = ({ data }: CompanyRow) => `${data.revision ?? 0}`.padStart(9, '0') + (data.hlc ?? '');

/** Gives what tells the record that a row stands and falls with. */
function recordsAmong(rows: readonly CompanyRow[]): (row: CompanyRow) => unknown {
  const sources = new Map(rows.map(({ id, data }) => [id as unknown, data.source_id]));
  return ({ table, id, data }) => {
    // A bill names what it was made from, and is a record of its own.
    if (table in recordDate) return id;
    const source = sources.get(data.entry_id) ?? data.bill_id ?? data.source_id;
    return source ?? data.payment_id ?? data.invoice_id ?? data.transfer_id ?? id;
  };
}

/** An amended bill has all its lines anew. */
function linesOfAmended(store: Store, companyId: string, rows: readonly CompanyRow[]): CompanyRow[] {
  const bills = new Set(rows.flatMap(({ table, data }) => (table === 'invoice_lines' ? [`${data.invoice_id}`] : [])));
  const linesIn = (table: TableName) =>
    [...bills].flatMap((id) => readRowsWith(store, companyId, table, 'invoice_id', id));
  return [...linesIn('invoice_lines'), ...linesIn('invoice_taxes')];
}

/** What a bill was made from, as its link says, and the bill that a return names. Once that is deleted, its bill is free again. */
const sourceOf = ({ table, data }: CompanyRow) =>
  table === 'document_links'
    ? data.source_id
    : table === 'invoices' && !isEnded(data) && !isDraft(data) && data.ref_invoice_id;

/** The rows that only one side has, and that go back to another document. */
function madeAlone(rows: readonly CompanyRow[], others: readonly CompanyRow[]): CompanyRow[] {
  const known = new Set(others.map(keyOf));
  return rows.filter((row) => sourceOf(row) && !known.has(keyOf(row)));
}

/** Takes documents off the books, given all their rows. What they say stays, and their numbers. Gives those that stood. */
function cancel(store: Store, companyId: string, rows: readonly Change[]): Change[] {
  for (const { table, id } of rows) {
    if (!table.startsWith('invoice')) replaceRow(store, companyId, table, id, null);
  }
  const standing = rows.filter(({ table, data }) => table === 'invoices' && !isEnded(data));
  const why = { cancel_reason: 'Made on another device too', cancelled_at: new Date().toISOString() };
  writeRows(
    store,
    companyId,
    standing.map(({ table, id }) => ({ table, id, data: { status: 'cancelled', ...why } })),
  );
  return standing;
}

/**
 * Takes in what a device knows beyond the copy that was put back. A record that was changed since then, too, is kept as one of
 * the two left it, with all its postings: those of both would count twice. What only one of them has billed, or taken back,
 * stays as it was then: the goods are gone, and the money is used.
 */
export function takeBack(store: Store, sender: Sender, given: readonly Change[]): void {
  const { companyId, seenOp } = sender;
  const through = seenOp ?? 0;
  const after = forgottenAfter(store, companyId, through);
  if (after === null) return;
  // Counted on from there, the service would run out of numbers.
  if (through > lastOperation(store)) throw new Problem(422, 'VALIDATION_FAILED', 'No operation is numbered so high.');
  const since = rowsSince(store, companyId, after);
  const standing = new Map(since.map((row) => [keyOf(row), versionOf(row)]));
  const made = madeAlone(since, given);
  const usedHere = new Set<unknown>(made.map(sourceOf));
  const usedThere = new Set<unknown>(madeAlone(given, since).map(sourceOf));
  // Before anything else counts who has used it, and of two the one that was here first.
  const here = (row: Change) => (usedHere.has(row.id) ? '2' : '0') + (standing.get(keyOf(row)) ?? versionOf(row));
  const there = (row: Change) => (usedThere.has(row.id) ? '1' : '0') + versionOf(row);
  const older = new Set<unknown>(given.filter((row) => here(row) > there(row)).map(({ id }) => id));
  const newer = new Set<unknown>(given.filter((row) => here(row) < there(row)).map(({ id }) => id));
  const recordOf = recordsAmong([...since, ...given]);
  const taken = given.filter((row) => !older.has(row.id) && !older.has(recordOf(row)));
  const overruled = given.filter((row) => {
    if (!usedHere.has(row.id) && !(usedThere.has(row.id) && standing.has(keyOf(row)))) return false;
    const stored = readRow(store, companyId, row.table, row.id);
    return ['revision', 'status', 'deleted_at'].some((column) => stored?.[column] !== row.data[column]);
  });

  const kept = new Set(taken.map(keyOf));
  const replaced = since.filter((row) => newer.has(recordOf(row)));
  for (const row of [...linesOfAmended(store, companyId, taken), ...replaced]) {
    if (!kept.has(keyOf(row))) replaceRow(store, companyId, row.table, row.id, null);
  }
  for (const { table, id, data } of taken) {
    // Written again, it would seem newer than the copy, to a device that knows it from before and does not give it back.
    const isThere = isDeepStrictEqual(readRow(store, companyId, table, id), data);
    if (!isThere) replaceRow(store, companyId, table, id, data);
  }
  const mark = 'INSERT INTO company_rows (op_id, company_id, urgent, checksum) VALUES (?, ?, ?, ?)';
  store.run(mark, through, companyId, givenBack, Number(given[0]?.opId) || through);

  const late = madeLate(new Upload(store, { ...sender, seenOp: after }, []), taken, made);
  const cancelled = cancel(
    store,
    companyId,
    taken.filter((row) => late.has(recordOf(row))),
  );
  const returned = new Refusal('already_returned', 'Goods of this bill came back on another device.');
  const tell = (row: Change, why: Refusal) => tellRefusal(store, why, { sender, changes: [{ ...row, op: 'PATCH' }] });
  for (const row of overruled) tell(row, Conversion.isSource(`${row.data.doc_type}`) ? converted() : returned);
  for (const row of cancelled) tell(row, row.data.ref_invoice_id ? returned : converted());
  const merged = rowsSince(store, companyId, after);
  payBackOnce(store, sender, merged);
  reopenChangedCheques(store, sender, merged);
  freeBrokenTies(store, sender, merged);
}
