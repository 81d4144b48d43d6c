import type { CompanyDatabase } from '../store/database';

const OWNER = 'report_cache.user';

/** Reports kept on the device show what their reader was allowed to see. They go when another user opens the company. */
export async function forgetOthersReports(db: CompanyDatabase, userId: string): Promise<void> {
  const kept = await db.getOptional('SELECT value FROM device_settings WHERE id = ?', [OWNER]);
  if (kept?.value === userId) return;
  await db.writeTransaction(async (tx) => {
    await tx.execute('DELETE FROM report_cache');
    await tx.execute('DELETE FROM device_settings WHERE id = ?', [OWNER]);
    await tx.execute('INSERT INTO device_settings (id, key, value) VALUES (?, ?, ?)', [OWNER, OWNER, userId]);
  });
}
