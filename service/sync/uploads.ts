import type { Store } from '../store/store';

/**
 * The uploads that the service has accepted or refused, numbered across all devices. A device shows its own version of
 * the uploaded rows until the stream has reached the number of its upload.
 */
export const uploadTables = [
  `CREATE TABLE uploads (
    seq INTEGER PRIMARY KEY,
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    /** Hash of the transaction, to recognise it if it is sent again. */
    digest TEXT NOT NULL,
    refused INTEGER NOT NULL,
    UNIQUE (company_id, device_id, digest)
  ) STRICT;
  CREATE INDEX uploads_device ON uploads (company_id, device_id, seq);
  CREATE TABLE held_rows (
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    seq INTEGER NOT NULL,
    name TEXT NOT NULL,
    row_id TEXT NOT NULL,
    PRIMARY KEY (company_id, device_id, name, row_id)
  ) STRICT, WITHOUT ROWID;
  CREATE TABLE sync_clients (
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    client_id TEXT NOT NULL,
    PRIMARY KEY (company_id, device_id)
  ) STRICT, WITHOUT ROWID;`,
  // Several people can use one device. Rows that are held back for one user must not delay the uploads of the other
  // users.
  `ALTER TABLE held_rows ADD COLUMN user_id TEXT;`,
  // These tables delayed the confirmation of a refused upload until the device had copied the refused record into its
  // notice. Devices now make this copy before the upload ends (see `keepRefused`).
  `DROP TABLE held_rows;
  DROP TABLE sync_clients;`,
];

/** A device, and the company whose data it syncs. */
export interface SyncedDevice {
  readonly companyId: string;
  readonly deviceId: string;
}

/** The stored answer to an upload that is sent again. Returns null for a new upload. */
export function answeredUpload(store: Store, { companyId, deviceId }: SyncedDevice, digest: string) {
  const sql = 'SELECT refused FROM uploads WHERE company_id = ? AND device_id = ? AND digest = ?';
  return store.get<{ refused: number }>(sql, companyId, deviceId, digest) ?? null;
}

export function answerUpload(store: Store, device: SyncedDevice, digest: string, refused: boolean): void {
  const sql = 'INSERT INTO uploads (company_id, device_id, digest, refused) VALUES (?, ?, ?, ?)';
  store.run(sql, device.companyId, device.deviceId, digest, refused ? 1 : 0);
  // Wakes the device's stream, even if no row has changed because the upload was refused: the device waits until the
  // stream has reached the number of this upload.
  store.announce(device.companyId);
}

/**
 * Number of the device's last upload, or the number that `numberAnew` has stored if that is higher. The higher number
 * releases a device that waits for an upload which a restored backup lacks.
 */
export function lastUpload(store: Store, { companyId, deviceId }: SyncedDevice): number {
  const sql = "SELECT MAX(seq) AS seq FROM uploads WHERE company_id IN (?, '') AND device_id IN (?, '')";
  return store.get<{ seq: number | null }>(sql, companyId, deviceId)?.seq ?? 0;
}
