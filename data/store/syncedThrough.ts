import type { DbReader } from './database';
import { str } from './rowReaders';

const SYNCED_SQL = `SELECT CAST(MIN(last_applied_op) AS TEXT) AS op FROM ps_buckets WHERE name <> '$local'`;

/**
 * The server's last operation that shows in this device's rows; null before the first download. The sync client takes
 * nothing in while a change waits for upload, so this is also what every waiting change was made on.
 */
export async function syncedThrough(db: DbReader): Promise<string | null> {
  return str(await db.get(SYNCED_SQL), 'op');
}
