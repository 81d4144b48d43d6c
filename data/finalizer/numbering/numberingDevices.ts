import type { CompanyDatabase, DbReader, Row } from '../../store/database';
import { bool, str, text } from '../../store/rowReaders';
import { sql } from '../../store/sql';

/** A device that may number documents by itself, as the service keeps it. */
export interface NumberingDevice {
  readonly deviceId: string;
  readonly letter: string;
  /** The only device that bills: it takes from the shared series without asking. */
  readonly sole: boolean;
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

/** Whether another device takes from the shared series without asking. */
export const isOtherSole = (devices: readonly NumberingDevice[], deviceId: string): boolean =>
  devices.some((device) => device.deviceId !== deviceId && device.sole && !device.removedAt);

/** A device that has not billed for this long no longer keeps another from using the shared series: 30 days. */
const activeMs = 2_592_000_000;

/** How a device may number documents without asking the server. */
export function offlineMode(devices: readonly NumberingDevice[], deviceId: string, at: Date): OfflineNumbering {
  const own = devices.find((device) => device.deviceId === deviceId);
  if (own?.removedAt) return { mode: 'removed' };
  // Asked to share, it may have told the service already that it gives out no more of the shared numbers.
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

/** Of the device's own row; empty before that has arrived. */
const ownStamp = (deviceId: string) =>
  sql`COALESCE((SELECT hlc FROM numbering_devices WHERE device_id = ${deviceId} AND deleted_at IS NULL LIMIT 1), '')`;

/**
 * Notes that the service gives out the shared numbers from now on, as its answer to this device said. The row that says so may
 * come only after the line has died, and until then both would give out the same ones.
 */
export async function noteShared(db: CompanyDatabase, deviceId: string, letter: string): Promise<void> {
  const query = sql`INSERT INTO device_settings (id, key, value)
    SELECT ${SHARED_KEY}, ${ownStamp(deviceId)}, ${letter}`;
  await db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM device_settings WHERE id = ?', [SHARED_KEY]);
    await tx.execute(query.sql, query.params);
  });
}

/** How this device may number documents now. A newer row of its own counts for more than what it was answered before. */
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
