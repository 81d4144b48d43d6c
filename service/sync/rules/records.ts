import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { BillNumbers } from '@/domain/numbering/billNumber';
import { isInOtherYear, numberOwner, UsedNumbers } from '../../numbering/usedNumbers';
import { Refusal, type SeriesReset } from '../refusals';
import { changesBooks, isDraft, isEnded, recordDate, type SavedRecord, type Upload } from '../upload';
import { settingOf } from './settings';

/**
 * Refuses a change to a record that does not exist. Runs before `checkRights`, which would refuse the change's postings
 * for a missing permission.
 */
export function checkOnFile({ written }: Upload): void {
  if (written.some((change) => changesBooks(change) && !change.after)) {
    throw new Refusal('needs_refused', 'The record that this changes was not accepted.');
  }
}

/**
 * Refuses changes that conflict with something that the device did not know, e.g. a locked period, a number that
 * another device has used, or another device's change to the record.
 */
export function checkRecords(upload: Upload): void {
  const unheard = unheardRefusals(upload);
  const used = new UsedNumbers(upload.store, upload.sender.companyId);
  for (const record of upload.records) {
    checkFollows(record, unheard);
    if (isDraft(record.after)) continue;
    checkLock(upload, record);
    checkNumber(upload, record, used);
  }
}

const UNHEARD_SQL = `SELECT data ->> 'document_id' AS id FROM company_rows
  WHERE company_id = ? AND name = 'sync_rejections' AND op_id > ? AND data ->> 'device_id' = ?`;

/** Ids of refused records whose refusal the device did not know of yet when it made its changes. */
function unheardRefusals({ store, sender, records }: Upload): ReadonlySet<string> {
  const { companyId, deviceId, seenOp } = sender;
  if (seenOp === null || records.every(({ op }) => op === 'PUT')) return new Set();
  return new Set(store.all<{ id: string }>(UNHEARD_SQL, companyId, seenOp, deviceId).map(({ id }) => id));
}

/** Checks that a change is based on the stored state of the record. */
function checkFollows({ op, id, data, before, after }: SavedRecord, unheard: ReadonlySet<string>): void {
  if (!before) return;
  if (op === 'PUT') {
    if (isDraft(before)) return;
    throw new Refusal('validation_failed', 'This record is on file already.');
  }
  if (isEnded(before)) throw new Refusal('changed_elsewhere', 'It was cancelled or deleted on another device.');
  if (before.locked_reason) throw new Refusal('changed_elsewhere', 'It was locked meanwhile.');
  if (isDraft(before) !== isDraft(after)) {
    throw new Refusal('validation_failed', 'No edit puts a draft on the books, or makes a bill a draft.');
  }
  // If two devices edit the same revision, both edits reverse the same postings. Accepting both would reverse them
  // twice.
  if ('revision' in data && data.revision !== Number(before.revision ?? 1) + 1) {
    throw new Refusal('changed_elsewhere', 'It was changed on another device first.');
  }
  if (!isDraft(after) && unheard.has(id)) {
    throw new Refusal('needs_refused', 'It goes on from a change that was sent back.');
  }
}

function checkLock(upload: Upload, { table, id, before, after }: SavedRecord): void {
  const lock = settingOf(upload, 'tax.lock_before');
  if (typeof lock !== 'string') return;
  // For a cancelled order, checks the day on which its advance is paid back: the day of the cancellation, and not the
  // date of the order.
  const isCalledOff = after.status === 'cancelled' && DocTypeSets.unposted.has(`${after.doc_type}`);
  const days = isCalledOff
    ? upload.savedWith('journal_entries', 'source_id', id).map((entry) => entry.after.entry_date)
    : [before, after].map((row) => row?.[recordDate[table]]);
  const locked = days.map((day) => `${day ?? lock}`).find((day) => day < lock);
  if (locked) throw new Refusal('period_locked', `${locked} is before the lock date ${lock}.`);
}

function checkNumber(upload: Upload, record: SavedRecord, used: UsedNumbers): void {
  const { table, id, data, after: row } = record;
  if (table !== 'invoices' && table !== 'payments') return;
  // A bill that is moved to another firm or year may have a number that is used there. An expense has the number of its
  // receipt, which need not be unique.
  const { store, sender } = upload;
  const { companyId, deviceId } = sender;
  const takesNumber = 'number' in data || 'firm_id' in data;
  if (!takesNumber && !isInOtherYear(store, companyId, record)) return;
  if (!row.number || row.doc_type === 'expense') return;
  const number = `${row.number}`;
  if (
    takesNumber &&
    upload.rowsWith('numbering_devices', 'device_id', deviceId).some((device) => device.data.removed_at)
  )
    throw new Refusal('device_removed', 'This device was removed from billing.');
  const owner = numberOwner(table, row);
  if (!used.has(owner, number, id)) return;
  const series = upload.row('number_series', row.series_id);
  const parts = series && series.fy === row.fy ? BillNumbers.parse(number, `${series.prefix ?? ''}`) : null;
  let reset: SeriesReset | null = null;
  if (series && parts) {
    const start = number.slice(0, -`${parts.n}`.length);
    const from = Math.max(parts.n + 1, Number(series.next_number) || 1);
    reset = { seriesId: `${row.series_id}`, next: used.nextUnused(owner, start, from) };
  }
  throw new Refusal('duplicate_number', `${number} is used already.`, reset);
}
