import type { CompanyDatabase, DbReader, Row } from '../../store/database';
import { bool, str, text } from '../../store/rowReaders';
import { sql } from '../../store/sql';

/** A company's device, and how it may number documents offline. The service maintains these rows. */
export interface NumberingDevice {
  readonly deviceId: string;
  readonly letter: string;
  /**
   * True for the company's only device, until it hands over the shared series. It may use this series offline, unless
   * `handover` is set.
   */
  readonly sole: boolean;
  /** The service has asked this sole device to hand over the shared series. */
  readonly handover: boolean;
  readonly lastBilledAt: string | null;
  readonly lastSyncedAt: string | null;
  readonly removedAt: string | null;
}

export const NUMBERING_DEVICES_SQL =
  'SELECT * FROM numbering_devices WHERE company_id = ? AND deleted_at IS NULL ORDER BY letter_index';

export function toNumberingDeviceRow(row: Row): NumberingDevice {
  return {
    deviceId: text(row, 'device_id'),
    letter: text(row, 'letter'),
    sole: bool(row, 'sole'),
    handover: bool(row, 'handover'),
    lastBilledAt: str(row, 'last_billed_at') || null,
    lastSyncedAt: str(row, 'last_synced_at') || null,
    removedAt: str(row, 'removed_at') || null,
  };
}

export async function numberingDevices(db: DbReader, companyId: string): Promise<NumberingDevice[]> {
  return (await db.getAll(NUMBERING_DEVICES_SQL, [companyId])).map(toNumberingDeviceRow);
}

export type OfflineNumbering =
  { readonly mode: 'removed' | 'sole' | 'none' } | { readonly mode: 'letter'; readonly letter: string };

/** Whether another device may use the shared series offline. */
export const isOtherSole = (devices: readonly NumberingDevice[], deviceId: string): boolean =>
  devices.some((device) => device.deviceId !== deviceId && device.sole && !device.removedAt);

/**
 * 30 days in milliseconds. A device without a letter may use the shared series offline if no other device has billed in
 * this time.
 */
const activeMs = 2_592_000_000;

/** How a device may number documents without asking the server. */
export function offlineMode(devices: readonly NumberingDevice[], deviceId: string, at: Date): OfflineNumbering {
  const own = devices.find((device) => device.deviceId === deviceId);
  if (own?.removedAt) return { mode: 'removed' };
  // Once the service has asked a sole device to hand over the shared series, the device uses its own letter. The
  // service may already be issuing the shared numbers.
  if (own?.sole && !(own.handover && own.letter)) return { mode: 'sole' };
  if (own?.letter) return { mode: 'letter', letter: own.letter };
  const othersBill = devices.some(
    (device) =>
      device.deviceId !== deviceId &&
      !device.removedAt &&
      device.lastBilledAt &&
      at.getTime() - Date.parse(device.lastBilledAt) < activeMs,
  );
  return { mode: othersBill ? 'none' : 'sole' };
}

const SHARED_KEY = 'shared_numbers';

/** SQL for the `hlc` of this device's row in `numbering_devices`, or '' if that row is not synced yet. */
const ownStamp = (deviceId: string) =>
  sql`COALESCE((SELECT hlc FROM numbering_devices WHERE device_id = ${deviceId} AND deleted_at IS NULL LIMIT 1), '')`;

/**
 * Stores that the service now issues the numbers of the shared series, so that this device does not issue the same
 * numbers offline.
 */
export async function noteShared(db: CompanyDatabase, deviceId: string, letter: string): Promise<void> {
  const query = sql`INSERT INTO device_settings (id, key, value)
    SELECT ${SHARED_KEY}, ${ownStamp(deviceId)}, ${letter}`;
  await db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM device_settings WHERE id = ?', [SHARED_KEY]);
    await tx.execute(query.sql, query.params);
  });
}

/**
 * Returns how this device may number documents offline. After `noteShared`, the device uses its own letter, even if its
 * synced row still allows the shared series.
 */
export async function ownNumbering(
  db: DbReader,
  devices: readonly NumberingDevice[],
  deviceId: string,
  at: Date,
): Promise<OfflineNumbering> {
  const numbering = offlineMode(devices, deviceId, at);
  if (numbering.mode !== 'sole') return numbering;
  const query = sql`SELECT value FROM device_settings WHERE id = ${SHARED_KEY} AND key = ${ownStamp(deviceId)}`;
  const shared = await db.getOptional(query.sql, query.params);
  return shared ? { mode: 'letter', letter: text(shared, 'value') } : numbering;
}
