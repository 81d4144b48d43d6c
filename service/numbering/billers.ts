import type { Store } from '../store/store';
import { billing } from '../sync/rules/rights';
import type { SyncedDevice } from '../sync/uploads';
import { membershipOf } from '../team/membership';

export const billerTables = [
  `CREATE TABLE billers (
    /** The users who have uploaded bills from a device. */
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    user_id TEXT NOT NULL,
    PRIMARY KEY (company_id, device_id, user_id)
  ) STRICT, WITHOUT ROWID;
  INSERT OR IGNORE INTO billers SELECT company_id, data ->> 'device_id', data ->> 'created_by' FROM company_rows
    WHERE name IN ('invoices', 'payments') AND data ->> 'device_id' <> '' AND data ->> 'created_by' <> '';`,
  `CREATE TABLE awaited_billers (
    /** Devices that must upload their data after a restore, before the service gives out numbers again. */
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    PRIMARY KEY (company_id, device_id)
  ) STRICT, WITHOUT ROWID;`,
];

const AWAITED_SQL = `INSERT OR IGNORE INTO awaited_billers SELECT company_id, data ->> 'device_id' FROM company_rows
  WHERE name = 'numbering_devices' AND data ->> 'removed_at' IS NULL AND data ->> 'last_billed_at' >
    (SELECT date(MAX(data ->> 'last_billed_at'), '-7 days') FROM company_rows WHERE name = 'numbering_devices')`;

/**
 * Call this after a restore. The service then gives out no numbers until the devices that billed recently have synced,
 * since these may have used the next numbers already.
 */
export const awaitBillers = (store: Store) => store.run(AWAITED_SQL);

export const isBillerAwaited = (store: Store, companyId: string): boolean =>
  store.get('SELECT 1 FROM awaited_billers WHERE company_id = ?', companyId) !== undefined;

/**
 * Stops waiting for a device (see `awaitBillers`). Call this when the device connects and has uploaded all data that
 * the restored backup lacked, or when the device is removed.
 */
export const stopAwaiting = (store: Store, { companyId, deviceId }: SyncedDevice) =>
  store.run('DELETE FROM awaited_billers WHERE company_id = ? AND device_id = ?', companyId, deviceId);

/**
 * A device and the user who is signed in on it. The device's id alone proves nothing, since every member can read the
 * ids of all devices.
 */
export interface UsedDevice extends SyncedDevice {
  readonly userId: string;
}

export function noteBiller(store: Store, { companyId, deviceId, userId }: UsedDevice): void {
  store.run('INSERT OR IGNORE INTO billers VALUES (?, ?, ?)', companyId, deviceId, userId);
}

/**
 * Whether a user may declare that a device has no more bills to upload. If bills were uploaded from the device, only
 * the users who uploaded them may.
 */
export function speaksFor(store: Store, { companyId, deviceId, userId }: UsedDevice): boolean {
  const sql = 'SELECT user_id FROM billers WHERE company_id = ? AND device_id = ?';
  const billers = store.all<{ user_id: string }>(sql, companyId, deviceId);
  if (billers.length > 0) return billers.some((biller) => biller.user_id === userId);
  const member = membershipOf(store, companyId, userId);
  return billing.some((right) => member?.permissions.has(right));
}
