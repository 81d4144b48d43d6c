import type { Store } from '../store/store';

/**
 * Every upload that was answered, accepted or refused, numbered over all devices. The number serves as the client's write
 * checkpoint: a device keeps its own view of the rows until the stream has passed its last upload.
 */
export const uploadTables = [
  `CREATE TABLE uploads (
    seq INTEGER PRIMARY KEY,
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    /** Of the uploaded transaction, so that its repetition is known. */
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
  // People share a device, so anyone may sign in under its id. What one of them sends must not hold up the others.
  `ALTER TABLE held_rows ADD COLUMN user_id TEXT;`,
  // The device keeps by itself what a refused record said, so nothing is held back for it any more.
  `DROP TABLE held_rows;
  DROP TABLE sync_clients;`,
];

/** A device and the company whose rows it keeps. */
export interface SyncedDevice {
  readonly companyId: string;
  readonly deviceId: string;
}

/** Null for an upload that was not answered before. */
export function answeredUpload(store: Store, { companyId, deviceId }: SyncedDevice, digest: string) {
  const sql = 'SELECT refused FROM uploads WHERE company_id = ? AND device_id = ? AND digest = ?';
  return store.get<{ refused: number }>(sql, companyId, deviceId, digest) ?? null;
}

export function answerUpload(store: Store, device: SyncedDevice, digest: string, refused: boolean): void {
  const sql = 'INSERT INTO uploads (company_id, device_id, digest, refused) VALUES (?, ?, ?, ?)';
  store.run(sql, device.companyId, device.deviceId, digest, refused ? 1 : 0);
  // A refusal changes no row, yet the device waits for the stream to pass it.
  store.announce(device.companyId);
}

/** The last upload of a device, or where the service started: an older copy that was put back has forgotten some. */
export function lastUpload(store: Store, { companyId, deviceId }: SyncedDevice): number {
  const sql = "SELECT MAX(seq) AS seq FROM uploads WHERE company_id IN (?, '') AND device_id IN (?, '')";
  return store.get<{ seq: number | null }>(sql, companyId, deviceId)?.seq ?? 0;
}
