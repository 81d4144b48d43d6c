import { BillNumbers } from '@/domain/numbering/billNumber';
import { Numbering } from '@/domain/numbering/numbering';
import type { DbReader, DbTransaction, Row } from '../../store/database';
import { int, text } from '../../store/rowReaders';
import { followRows, insertStamp, updateRow } from '../../store/rowStamp';
import { insertRows } from '../../store/sql';
import { rowsSetAside } from '../../unsent/setAside';
import type { FinalizerContext } from '../context';
import type { DocumentInput } from '../documents/documentInput';
import { FinalizeException } from '../failures';
import type { NumberIssue, NumberPreview, SeriesKey, SharedCursor, TakenNumber } from '../records';
import { isOtherSole, numberingDevices, ownNumbering } from './numberingDevices';
import { isNumberUsed, type NumberSpace, nextUnused, recordsOf, seriesOfNumber } from './usedNumbers';

/** The prefix in use for a firm's documents of one type; empty when none was chosen. */
export async function selectedPrefix(
  db: DbReader,
  companyId: string,
  firmId: string,
  docType: string,
): Promise<string> {
  const row = await db.getOptional(
    `SELECT prefix FROM doc_prefixes
     WHERE company_id = ? AND firm_id = ? AND doc_type = ? AND selected = 1 AND deleted_at IS NULL
     ORDER BY hlc DESC LIMIT 1`,
    [companyId, firmId, docType],
  );
  return row ? text(row, 'prefix') : '';
}

/** The device that may take numbers from a series, with its letter. Both are empty if all devices share the series. */
interface SeriesOwner {
  readonly deviceId: string;
  readonly letter: string;
}
const shared: SeriesOwner = { deviceId: '', letter: '' };

// Reads the row with the highest counter. Two offline devices may each have created a row for the same series, and all
// numbers before the highest counter may already be taken.
const SERIES_SQL = `SELECT id, next_number FROM number_series
  WHERE company_id = ? AND firm_id = ? AND doc_type = ? AND fy = ? AND COALESCE(prefix, '') = ?
    AND COALESCE(device_id, '') = ? AND COALESCE(device_code, '') = ? AND deleted_at IS NULL
  ORDER BY next_number DESC, id LIMIT 1`;

function seriesOf(
  db: DbReader,
  key: Omit<SeriesKey, 'orgId'>,
  fy: string,
  prefix: string,
  { deviceId, letter }: SeriesOwner,
): Promise<Row | null> {
  return db.getOptional(SERIES_SQL, [key.companyId, key.firmId, key.docType, fy, prefix, deviceId, letter]);
}

const nextOf = (series: Row | null) => (series && int(series, 'next_number')) || 1;

export interface NumberRequest extends SeriesKey {
  readonly docDate: string;
  /** Replaces the selected prefix, even when empty. */
  readonly prefix?: string;
  /**
   * A stored record that may be moved to this firm and date. The preview then tells whether it would keep its number.
   */
  readonly recordId?: string | null;
}

/**
 * The number that the next record would get, for the editor to show. It is not reserved: another save may take it
 * first.
 */
export async function previewNumber(
  db: DbReader,
  deviceId: string,
  request: NumberRequest,
  at = new Date(),
): Promise<NumberPreview> {
  const { companyId, firmId, docType } = request;
  const company = await db.getOptional('SELECT fy_start_month FROM companies WHERE id = ?', [companyId]);
  const fy = fiscalYearOf(company, request.docDate);
  const prefix = request.prefix ?? (await selectedPrefix(db, companyId, firmId, docType));
  BillNumbers.validatePrefix(prefix);
  const space = { companyId, firmId, docType, fy };
  const numberOf = (n: number) => BillNumbers.formatShared(prefix, n);
  const next = await nextUnused(db, space, nextOf(await seriesOf(db, request, fy, prefix, shared)), numberOf);
  const devices = await numberingDevices(db, companyId);
  const numbering = await ownNumbering(db, devices, deviceId, at);
  const number = numberOf(next);
  let offline = numbering.mode === 'sole' ? number : '';
  if (numbering.mode === 'letter') {
    const { letter } = numbering;
    const own = await seriesOf(db, request, fy, prefix, { deviceId, letter });
    const ownNumber = (n: number) => BillNumbers.formatOffline(prefix, letter, n);
    offline = ownNumber(await nextUnused(db, space, nextOf(own), ownNumber));
  }
  const stored = request.recordId ? await storedRecord(db, docType, request.recordId) : null;
  return {
    fy,
    prefix,
    next,
    number,
    offline,
    offlineMode: numbering.mode,
    letter: devices.find((device) => device.deviceId === deviceId)?.letter ?? '',
    sole: numbering.mode === 'sole',
    otherSole: isOtherSole(devices, deviceId),
    own: stored && {
      number: text(stored, 'number'),
      firmId: text(stored, 'firm_id'),
      stays: await keepsNumber(db, deviceId, stored, { ...request, day: request.docDate }, company),
    },
  };
}

const storedRecord = (db: DbReader, docType: string, id: string) =>
  db.getOptional(`SELECT * FROM ${recordsOf(docType).table} WHERE id = ?`, [id]);

/**
 * The shared series whose counters this device has raised and not uploaded yet. The server must continue after them.
 */
export async function sharedCursors(db: DbReader, companyId: string): Promise<SharedCursor[]> {
  const rows = await db.getAll(
    `SELECT id, next_number, sync_status FROM number_series
     WHERE company_id = ? AND COALESCE(device_id, '') = '' AND deleted_at IS NULL`,
    [companyId],
  );
  // Adds series that are not in the table, but in changes that are set aside until their user signs in again. The
  // server needs the counters of these series, too.
  const setAsideRows = await rowsSetAside(db, 'number_series');
  const newSeries = setAsideRows.filter((row) => row.device_id === '' && rows.every(({ id }) => id !== row.id));
  return [...rows, ...newSeries].flatMap((row) => {
    const setAsideCounters = setAsideRows.filter(({ id }) => id === row.id).map(nextOf);
    if (row.sync_status !== 'pending' && setAsideCounters.length === 0) return [];
    return { seriesId: text(row, 'id'), nextNumber: Math.max(nextOf(row), ...setAsideCounters) };
  });
}

/** The fiscal year of a date, e.g. "25-26". Each fiscal year has its own number series. */
export function fiscalYearOf(company: Row | null, date: string): string {
  return Numbering.fiscalYear(date, (company && int(company, 'fy_start_month')) ?? 4);
}

/**
 * Takes the next number. Call it in the transaction that writes the record, so that a failed save raises no counter.
 */
export async function takeNumber(
  tx: DbTransaction,
  ctx: FinalizerContext,
  key: SeriesKey,
  fy: string,
  issue: NumberIssue = { kind: 'offline' },
): Promise<TakenNumber> {
  if (issue.kind === 'issued') return takeIssued(tx, ctx, issue);
  const letter = issue.kind === 'letter' ? issue.letter : await offlineLetter(tx, ctx, key.companyId);
  const prefix = issue.prefix ?? (await selectedPrefix(tx, key.companyId, key.firmId, key.docType));
  BillNumbers.validatePrefix(prefix);
  const owner = letter === null ? shared : { deviceId: ctx.deviceId, letter };
  const series = await seriesOf(tx, key, fy, prefix, owner);
  const numberOf = (n: number) =>
    letter === null ? BillNumbers.formatShared(prefix, n) : BillNumbers.formatOffline(prefix, letter, n);
  // Skips numbers that are already used. For example, a record that was moved from another year may have kept its
  // number, or the service may have issued the number before the series was synced to this device.
  const next = await nextUnused(tx, { ...key, fy }, nextOf(series), numberOf);
  const number = numberOf(next);
  if (series) {
    const seriesId = text(series, 'id');
    await updateRow(tx, 'number_series', seriesId, { next_number: next + 1 }, ctx);
    return { number, seriesId };
  }
  const seriesId = (await unsyncedSeriesId(tx, { ...key, fy }, next > 1 ? numberOf(next - 1) : '')) ?? ctx.uuid();
  await insertRows(tx, 'number_series', [
    {
      id: seriesId,
      firm_id: key.firmId,
      doc_type: key.docType,
      fy,
      device_code: owner.letter,
      device_id: owner.deviceId,
      prefix,
      template: '',
      next_number: next + 1,
      ...insertStamp(key, ctx),
    },
  ]);
  return { number, seriesId };
}

/**
 * Returns the id of the series that issued `numberBefore`, if this device has no row for that series. For example, the
 * service may have created the series, and the device has not downloaded it yet. `takeNumber` then creates the row with
 * the same id, so that the service raises the counter of this series, too.
 */
async function unsyncedSeriesId(tx: DbTransaction, space: NumberSpace, numberBefore: string): Promise<string | null> {
  const id = numberBefore && (await seriesOfNumber(tx, space, numberBefore));
  if (!id || (await tx.getOptional('SELECT 1 FROM number_series WHERE id = ?', [id]))) return null;
  return id;
}

async function takeIssued(
  tx: DbTransaction,
  ctx: FinalizerContext,
  { number, seriesId, n }: Extract<NumberIssue, { kind: 'issued' }>,
): Promise<TakenNumber> {
  Numbering.validate(number);
  await followRows(tx, 'number_series', [seriesId], ctx);
  // Changes no row if the series is not synced yet, or if its counter is already higher. In both cases, the server has
  // the right counter.
  await tx.execute(
    `UPDATE number_series SET next_number = ?, hlc = ?, sync_status = 'pending', updated_at = ?
     WHERE id = ? AND COALESCE(next_number, 1) <= ?`,
    [n + 1, ctx.writer.hlc(), ctx.now, seriesId, n],
  );
  return { number, seriesId };
}

/** The letter in the numbers that this device issues offline. Null if it may use the shared series. */
async function offlineLetter(tx: DbTransaction, ctx: FinalizerContext, companyId: string): Promise<string | null> {
  const numbering = await ownNumbering(tx, await numberingDevices(tx, companyId), ctx.deviceId, ctx.at);
  if (numbering.mode === 'none') throw new FinalizeException('no_offline_series');
  if (numbering.mode === 'removed') throw new FinalizeException('device_removed');
  return numbering.mode === 'letter' ? numbering.letter : null;
}

/** The firm, document type and day for which a record is numbered. */
export interface NumberedPlace extends SeriesKey {
  /** YYYY-MM-DD. */
  readonly day: string;
  readonly issue?: NumberIssue;
}

/**
 * Whether another device might issue the number of `stored` again offline, for a record of another fiscal year. If so,
 * `stored` cannot keep its number when it is moved to that year.
 */
async function otherMayIssueNumber(db: DbReader, stored: Row, docType: string, deviceId: string): Promise<boolean> {
  const series = await db.getOptional('SELECT device_id FROM number_series WHERE id = ?', [text(stored, 'series_id')]);
  const [companyId, firmId] = [text(stored, 'company_id'), text(stored, 'firm_id')];
  // Id or letter of the device that issued the number. Empty for a shared number, undefined if unknown.
  const owner = series
    ? text(series, 'device_id')
    : BillNumbers.parse(text(stored, 'number'), await selectedPrefix(db, companyId, firmId, docType))?.letter;
  if (owner !== '' && (series ?? stored).device_id !== deviceId) return true;
  return !owner && isOtherSole(await numberingDevices(db, companyId), deviceId);
}

/** Whether a stored record keeps its number when it is moved to this firm and day. */
export async function keepsNumber(
  db: DbReader,
  deviceId: string,
  stored: Row,
  { companyId, firmId, docType, day }: NumberedPlace,
  company: Row | null,
): Promise<boolean> {
  // The user types the number of an expense. It comes from no series.
  if (docType === 'expense') return true;
  if (firmId !== stored.firm_id) return false;
  const fy = fiscalYearOf(company, day);
  const storedDay = text(stored, 'doc_date') || text(stored, 'pay_date');
  if (fiscalYearOf(company, storedDay) === fy) return true;
  if (await otherMayIssueNumber(db, stored, docType, deviceId)) return false;
  return !(await isNumberUsed(db, { companyId, firmId, docType, fy }, text(stored, 'number'), text(stored, 'id')));
}

/** Returns the number columns for an edited record, with a new number if it cannot keep its own (see `keepsNumber`). */
export async function numberedAt(
  tx: DbTransaction,
  ctx: FinalizerContext,
  stored: Row,
  place: NumberedPlace,
  company: Row,
): Promise<{ readonly fy: string; readonly number?: string; readonly series_id?: string | null }> {
  const fy = fiscalYearOf(company, place.day);
  // A record that keeps its number in another year belongs to no series of that year.
  if (await keepsNumber(tx, ctx.deviceId, stored, place, company))
    return fy === stored.fy ? { fy } : { fy, series_id: null };
  const seriesId = text(stored, 'series_id');
  const movesFirm = place.firmId !== stored.firm_id;
  const formerSeries =
    movesFirm && seriesId ? await tx.getOptional('SELECT * FROM number_series WHERE id = ?', [seriesId]) : null;
  const takenNumber = await takeNumber(tx, ctx, place, fy, place.issue);
  if (formerSeries) {
    const from = { deviceId: text(formerSeries, 'device_id'), nextNumber: nextOf(formerSeries) };
    // If the record had the last number of its former series, this number becomes free again.
    if (Numbering.stepBack(text(stored, 'number'), from, ctx.deviceId)) {
      await updateRow(tx, 'number_series', seriesId, { next_number: from.nextNumber - 1 }, ctx);
    }
  }
  return { number: takenNumber.number, series_id: takenNumber.seriesId, fy };
}

/** Takes the next number for a document that moves to another firm, from that firm's series. */
export async function moveNumber(
  tx: DbTransaction,
  ctx: FinalizerContext,
  stored: Row,
  input: DocumentInput,
  company: Row,
): Promise<TakenNumber & { readonly fy: string }> {
  const { fy, number, series_id } = await numberedAt(tx, ctx, stored, { ...input, day: input.docDate }, company);
  return { fy, number: number ?? text(stored, 'number'), seriesId: series_id ?? text(stored, 'series_id') };
}
