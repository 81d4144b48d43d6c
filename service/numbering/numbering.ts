import { Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { BillNumbers } from '@/domain/numbering/billNumber';
import { Numbering } from '@/domain/numbering/numbering';
import { NumberingException } from '@/domain/numbering/numberingException';
import { assertOwnDevice } from '../auth/sessions';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { type CompanyRow, readRow, readRows, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import type { ReceivedUpload } from '../sync/receive';
import { billing } from '../sync/rules/rights';
import { type Membership, requireMember } from '../team/membership';
import { awaitBillers, billerTables, isBillerAwaited } from './billers';
import { askToShare, handOver, numberingDevices, registerDevice } from './numberingDevices';
import { seriesOwner, UsedNumbers } from './usedNumbers';

export function openNumbering(store: Store): void {
  store.migrate('billers', billerTables);
  if (store.isRestored) awaitBillers(store);
  store.migrate('numbering', [
    `CREATE TABLE issued_numbers (
      /** Numbers that were given to a device whose bill is not uploaded yet. */
      company_id TEXT NOT NULL,
      series_id TEXT NOT NULL,
      number TEXT NOT NULL,
      PRIMARY KEY (company_id, series_id, number)
    ) STRICT, WITHOUT ROWID;`,
  ]);
}

const maxCounterDigits = 9;
const Counter = v.pipe(v.number(), v.safeInteger(), v.minValue(1));

/** The highest counter with which a number is still short enough. It depends on the length of the prefix. */
const lastCounter = (prefix: string) => 10 ** Math.min(maxCounterDigits, Numbering.maxLength - prefix.length) - 1;

const Request = v.object({
  device_id: v.pipe(v.string(), v.minLength(1)),
  firm_id: v.string(),
  doc_type: v.pipe(
    v.string(),
    v.check((type) => BillNumbers.docTypeCode(type) !== '', 'Not numbered by series'),
  ),
  fy: v.pipe(v.string(), v.regex(/^\d\d-\d\d$/)),
  prefix: v.string(),
  typed_number: v.optional(v.pipe(Counter, v.maxValue(10 ** maxCounterDigits - 1))),
  allow_gap: v.optional(v.boolean(), false),
  cursors: v.optional(v.array(v.object({ series_id: v.string(), next_number: Counter })), []),
});
type Request = v.InferOutput<typeof Request>;

/** Gives out the numbers that all devices of a company share, e.g. for bills and payments. */
export function numberingRoutes(store: Store) {
  const app = new Hono();

  // Only members with a permission for billing can ask for a number, since each number that is given out is used up.
  app.post('/companies/:company/series/next', requireMember(store, ...billing), async (c) => {
    const request = await readBody(c, Request);
    assertOwnDevice(c.var.user, request.device_id);
    return c.json(store.transaction(() => nextNumber(store, c.var.member, request)));
  });

  return app;
}

function nextNumber(store: Store, { companyId, userId }: Membership, request: Request) {
  const device = { companyId, deviceId: request.device_id, userId };
  const deviceRow = registerDevice(store, device);
  if (deviceRow.data.removed_at) throw new Problem(403, 'DEVICE_REMOVED', 'This device was removed from billing.');
  // After this error the app numbers the bill as if it were offline.
  if (isBillerAwaited(store, companyId)) {
    throw new Problem(503, 'NOT_SYNCED', 'Devices that know of further numbers have not been heard from yet.');
  }
  const { letter } = deviceRow.data;

  const sole = numberingDevices(store, companyId).find(({ id, data }) => data.sole === 1 && id !== deviceRow.id);
  if (sole) {
    askToShare(store, companyId, sole);
    return { result: 'offline_series', letter, sole_device: false };
  }
  const answer = issue(store, companyId, request);
  // The device may hand over the shared numbers only once all its series are stored here. Otherwise the service could
  // give out a number that the device has used.
  if (request.cursors.every(({ series_id: id }) => readRow(store, companyId, 'number_series', id))) {
    handOver(store, device);
  }
  return { ...answer, letter, sole_device: registerDevice(store, device).data.sole === 1 };
}

function issue(store: Store, companyId: string, request: Request) {
  const series = raisedSeries(store, companyId, request);
  const { prefix, typed_number: typed } = request;
  const id = series?.id ?? v7();
  const used = new UsedNumbers(store, companyId);
  const isTaken = (n: number) => {
    const number = formatNumber(prefix, n);
    const issued = 'SELECT 1 FROM issued_numbers WHERE company_id = ? AND series_id = ? AND number = ?';
    return store.get(issued, companyId, id, number) !== undefined || used.has(seriesOwner(request), number);
  };
  // The series' next number can already be in use, e.g. because a device has lowered the counter.
  const reached = Number(series?.data.next_number ?? 1);
  // If the counter has passed its highest value, the search starts again at 1 and finds a number that was skipped
  // before.
  let next = reached >= 1 && reached <= lastCounter(prefix) ? reached : 1;
  while (isTaken(next)) next += 1;

  const n = typed ?? next;
  const choice = BillNumbers.typedNumber(n, next, isTaken(n) ? [n] : []);
  if (choice.kind === 'duplicate') return { result: 'duplicate' };
  if (choice.kind === 'gap' && !request.allow_gap) {
    return { result: 'gap', gap_from: choice.from, gap_to: choice.to };
  }
  const number = formatNumber(prefix, n);
  store.run('INSERT INTO issued_numbers VALUES (?, ?, ?)', companyId, id, number);
  const data = { ...(!series && newSeries(request)), next_number: choice.next };
  writeRows(store, companyId, [{ table: 'number_series', id, data }]);
  return { result: 'issued', series_id: id, n, number };
}

function newSeries({ firm_id, doc_type, fy, prefix }: Request) {
  return { firm_id, doc_type, fy, prefix, device_id: '', device_code: '', template: '' };
}

/**
 * Raises the counter of each stored series that is behind the device's counter. Returns the shared series for the
 * request, or undefined if there is none yet.
 */
function raisedSeries(store: Store, companyId: string, request: Request): CompanyRow | undefined {
  const unknown = request.cursors.filter(({ series_id: id, next_number }) => {
    const row = readRow(store, companyId, 'number_series', id);
    if (row && Number(row.next_number ?? 1) < next_number) {
      writeRows(store, companyId, [{ table: 'number_series', id, data: { next_number } }]);
    }
    return !row;
  });
  const series = readRows(store, companyId, 'number_series')
    .filter(({ data }) => !data.deleted_at && !data.device_id)
    .filter(({ data }) => data.firm_id === request.firm_id && data.doc_type === request.doc_type)
    .filter(({ data }) => data.fy === request.fy && `${data.prefix ?? ''}` === request.prefix)
    // Several series may match, since two devices may each have begun the series while offline. The one with the
    // highest counter is used.
    .sort((a, b) => Number(b.data.next_number ?? 1) - Number(a.data.next_number ?? 1))[0];
  // The device has not uploaded the firm or a series yet, so the next number may be used already. The app then numbers
  // the bill as if it were offline.
  if (!readRow(store, companyId, 'firms', request.firm_id) || (!series && unknown.length > 0)) {
    throw new Problem(503, 'NOT_SYNCED', 'Earlier changes of this device have not arrived yet.');
  }
  return series;
}

function formatNumber(prefix: string, n: number): string {
  try {
    return BillNumbers.formatShared(prefix, n);
  } catch (error) {
    if (!(error instanceof NumberingException)) throw error;
    const errors = [{ field: 'prefix', message: error.message }];
    throw new Problem(422, 'VALIDATION_FAILED', 'No number can be made of this.', { errors });
  }
}

/**
 * Deletes the issued numbers whose bills or payments have arrived. From now on, these records themselves show that the
 * numbers are used.
 */
export function settleIssuedNumbers(store: Store, { device, changes }: ReceivedUpload): void {
  for (const { table, after } of changes) {
    if ((table !== 'invoices' && table !== 'payments') || !after?.series_id) continue;
    const sql = 'DELETE FROM issued_numbers WHERE company_id = ? AND series_id = ? AND number = ?';
    store.run(sql, device.companyId, `${after.series_id}`, `${after.number}`);
  }
}
