import { Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { indiaTime } from '@/data/store/indiaTime';
import { Perm } from '@/domain/company/permissions';
import { BillNumbers } from '@/domain/numbering/billNumber';
import { fiscalYear } from '@/domain/numbering/fiscalYear';
import { recordActivity } from '../activity/activity';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { type CompanyRow, type RowData, readRow, readRows, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import type { SyncedDevice } from '../sync/uploads';
import { membershipsOf, requireMember } from '../team/membership';
import { noteBiller, speaksFor, stopAwaiting, type UsedDevice } from './billers';

const day = 24 * 3600_000;
/** A device that has not billed for this long is no longer reported as billing. */
const billingMs = 30 * day;
/**
 * The shortest time between two updates of `last_synced_at` or `last_billed_at`. The app shows these times to the
 * minute, but each update is a row that every device downloads.
 */
const notedEveryMs = 10 * 60_000;

const isRemoved = ({ data }: CompanyRow) => Boolean(data.removed_at);

export const numberingDevices = (store: Store, companyId: string): CompanyRow[] =>
  readRows(store, companyId, 'numbering_devices').sort((a, b) => indexOf(a) - indexOf(b));

const indexOf = ({ data }: CompanyRow) => Number(data.letter_index);

function update(store: Store, companyId: string, { id }: CompanyRow, data: RowData): void {
  writeRows(store, companyId, [{ table: 'numbering_devices', id, data }]);
}

/**
 * The columns of a device that is new, or returns after its removal. Its offline numbers get a letter that no device
 * had before.
 */
function newPlace(devices: readonly CompanyRow[]): RowData {
  const last = devices.at(-1);
  const index = last ? indexOf(last) + 1 : 0;
  return {
    letter: BillNumbers.deviceLetter(index),
    letter_index: index,
    // The company's only device becomes the "sole" device: it may use the shared numbers even while it is offline. This
    // ends once another device needs numbers (see `askToShare`).
    sole: devices.every(isRemoved) ? 1 : 0,
    handover: 0,
    last_billed_at: null,
    last_synced_at: new Date().toISOString(),
    removed_at: null,
  };
}

/**
 * Returns the row of a device. For a device that is new in the company, adds this row first, with a letter for the
 * device's offline bill numbers.
 */
export function registerDevice(store: Store, { companyId, deviceId }: SyncedDevice): CompanyRow {
  const devices = numberingDevices(store, companyId);
  const known = devices.find(({ data }) => data.device_id === deviceId);
  if (known) return known;
  const row: CompanyRow = {
    table: 'numbering_devices',
    id: v7(),
    data: { device_id: deviceId, ...newPlace(devices) },
  };
  writeRows(store, companyId, [row]);
  return row;
}

/**
 * Call it when somebody signs in on a device. If the device was removed, it may bill again, but under a new letter:
 * numbers with the former one may be on bills that were never uploaded.
 */
export function readmitDevice(store: Store, userId: string, deviceId: string): void {
  for (const { company_id: companyId } of membershipsOf(store, userId)) {
    const devices = numberingDevices(store, companyId);
    const row = devices.find(({ data }) => data.device_id === deviceId);
    if (row && isRemoved(row)) update(store, companyId, row, newPlace(devices));
  }
}

/** Stores when a device last synced. If it has sent bills, also stores when, and by which user. */
export function noteDevice(store: Store, device: UsedDevice, { billed }: { billed: boolean }): void {
  if (billed) noteBiller(store, device);
  const row = registerDevice(store, device);
  const now = Date.now();
  // `Math.abs` also replaces a time in the future, which was stored while this PC's clock was ahead.
  const isDue = (noted: unknown) => !noted || Math.abs(now - Date.parse(`${noted}`)) > notedEveryMs;
  const at = new Date(now).toISOString();
  const notes = {
    ...(isDue(row.data.last_synced_at) && { last_synced_at: at }),
    ...(billed && isDue(row.data.last_billed_at) && { last_billed_at: at }),
  };
  if (Object.keys(notes).length > 0) update(store, device.companyId, row, notes);
}

/**
 * Call this when `device` has told the service every number that it has used. If another device has asked for numbers,
 * `device` loses the right to use the shared number series offline, and the service issues the numbers of this series
 * to all devices. Does nothing if the user may not speak for `device`.
 */
export function handOver(store: Store, device: UsedDevice): void {
  const row = numberingDevices(store, device.companyId).find(({ data }) => data.device_id === device.deviceId);
  if (row?.data.handover === 1 && speaksFor(store, device)) {
    update(store, device.companyId, row, { sole: 0, handover: 0 });
  }
}

/**
 * Asks the sole device to stop using the shared number series offline, so that the service can issue its numbers to all
 * devices. The service must wait for the answer even if the sole device has never sent a bill: it may have made bills
 * offline.
 */
export function askToShare(store: Store, companyId: string, sole: CompanyRow): void {
  if (sole.data.handover !== 1) update(store, companyId, sole, { handover: 1 });
}

const Removal = v.object({
  made_bills: v.boolean(),
  skip: v.optional(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(10_000)), 0),
});

export function numberingDeviceRoutes(store: Store) {
  const app = new Hono();

  app.get('/companies/:company/numbering/devices', requireMember(store), (c) =>
    c.json(numberingDevices(store, c.var.member.companyId).map(wireDevice)),
  );

  const path = '/companies/:company/numbering/devices/:device/remove';
  app.post(path, requireMember(store, Perm.settingsManage), async (c) => {
    const { companyId, userId } = c.var.member;
    const { made_bills: madeBills, skip } = await readBody(c, Removal);
    const find = () => numberingDevices(store, companyId).find(({ data }) => data.device_id === c.req.param('device'));
    const skipped = store.transaction(() => {
      const row = find();
      if (!row) throw new Problem(404, 'NOT_FOUND', 'There is no such device.');
      if (isRemoved(row)) return [];
      const about = { action: 'device.remove', table: row.table, rowId: row.id, after: { label: row.data.letter } };
      recordActivity(store, { companyId, userId, ...about });
      return removeDevice(store, companyId, row, madeBills ? skip : 0);
    });
    const row = find();
    return c.json({ device: row && wireDevice(row), skipped });
  });

  return app;
}

/**
 * Removes a device from billing. If it was the sole device, skips the next `skip` numbers in the shared series, which
 * may be on bills that were never uploaded. Returns the skipped ranges.
 */
function removeDevice(store: Store, companyId: string, row: CompanyRow, skip: number) {
  update(store, companyId, row, { removed_at: new Date().toISOString(), sole: 0, handover: 0 });
  stopAwaiting(store, { companyId, deviceId: `${row.data.device_id}` });
  const activeDevices = numberingDevices(store, companyId).filter((device) => !isRemoved(device));
  if (activeDevices[0] && activeDevices.length === 1) update(store, companyId, activeDevices[0], { sole: 1 });
  // Only a sole device uses shared numbers that the service did not give out. If the removed device was not the sole
  // one, no numbers have to be skipped.
  if (row.data.sole !== 1 || skip === 0) return [];

  const startMonth = Number(readRow(store, companyId, 'companies', companyId)?.fy_start_month ?? 4);
  const years = [`${row.data.last_synced_at}`, new Date().toISOString()].map((at) =>
    fiscalYear(indiaTime(at).date, startMonth),
  );
  const shared = readRows(store, companyId, 'number_series').filter(
    ({ data }) => !data.deleted_at && !data.device_id && years.includes(`${data.fy}`),
  );
  return shared.map(({ table, id, data }) => {
    const { next, range } = BillNumbers.lostDeviceSkip(Number(data.next_number ?? 1), skip);
    writeRows(store, companyId, [{ table, id, data: { next_number: next } }]);
    return { series_id: id, ...range };
  });
}

function wireDevice({ data }: CompanyRow) {
  const { device_id, letter, last_billed_at, last_synced_at, removed_at } = data;
  return {
    device_id,
    letter,
    sole: data.sole === 1,
    handover: data.handover === 1,
    billing: Date.now() - Date.parse(`${last_billed_at}`) < billingMs,
    last_billed_at,
    last_synced_at,
    removed_at,
  };
}
