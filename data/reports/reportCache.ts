import { v7 } from 'uuid';
import type { CompanyDatabase } from '../store/database';

const OWNER = 'report_cache.user';

/**
 * Deletes all saved reports if another user opens the company, since they may contain figures that this user may not
 * see.
 */
export async function forgetOthersReports(db: CompanyDatabase, userId: string): Promise<void> {
  const stored = await db.getOptional('SELECT value FROM device_settings WHERE id = ?', [OWNER]);
  if (stored?.value === userId) return;
  await db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM report_cache');
    await tx.execute('DELETE FROM device_settings WHERE id = ?', [OWNER]);
    await tx.execute('INSERT INTO device_settings (id, key, value) VALUES (?, ?, ?)', [OWNER, OWNER, userId]);
  });
}

/**
 * Maximum number of saved reports. Each period and filter of a report is saved separately, so without a limit they
 * could fill the device.
 */
const KEPT_COPIES = 200;

export interface ReportCopy {
  readonly json: string;
  readonly savedAt: string;
}

export async function writeReportCopy(db: CompanyDatabase, key: string, { json, savedAt }: ReportCopy): Promise<void> {
  await db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM report_cache WHERE cache_key = ?', [key]);
    await tx.execute('INSERT INTO report_cache (id, cache_key, result, saved_at) VALUES (?, ?, ?, ?)', [
      v7(),
      key,
      json,
      savedAt,
    ]);
    // Sorts by id, since the ids are time-ordered UUIDs. Sorting by `saved_at` would be slow: the sync client stores
    // all other columns of a row in one JSON text, so SQLite would have to parse every saved report.
    await tx.execute(
      'DELETE FROM report_cache WHERE id IN (SELECT id FROM report_cache ORDER BY id DESC LIMIT -1 OFFSET ?)',
      [KEPT_COPIES],
    );
  });
}

export async function readReportCopy(db: CompanyDatabase, key: string): Promise<ReportCopy | null> {
  const row = await db.getOptional('SELECT result, saved_at FROM report_cache WHERE cache_key = ?', [key]);
  return row ? { json: String(row.result), savedAt: String(row.saved_at) } : null;
}
