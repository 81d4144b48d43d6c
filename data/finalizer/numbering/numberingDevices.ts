import type { DbReader, Row } from '../../store/database';
import { bool, str, text } from '../../store/rowReaders';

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
