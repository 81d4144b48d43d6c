import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import Database from 'better-sqlite3';

const damaged = { code: 'SQLITE_CORRUPT' };

/** Whoever may bill after the copy was made. Once it was put back, the service would give out their numbers again. */
const AWAITED_SQL = `INSERT OR IGNORE INTO awaited_billers SELECT company_id, data ->> 'device_id' FROM company_rows
  WHERE name = 'numbering_devices' AND data ->> 'removed_at' IS NULL AND data ->> 'last_billed_at' > date('now', '-7 days')`;

/** Copies the file while it is in use. The last copy of each day of the week stays. */
function keepCopy(db: Database.Database): void {
  // A service that has lost its data must not write over the copies that it needs.
  if (!db.prepare('SELECT 1 FROM users').get()) return;
  const folder = process.env.KELVARA_COPIES ?? join(dirname(workerData), 'copies');
  const file = join(folder, `${new Date().getDay()}.db`);
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    writeFileSync(`${file}.new`, '', { mode: 0o600 });
    db.prepare('VACUUM INTO ?').run(`${file}.new`);
    const copy = new Database(`${file}.new`);
    copy.exec(AWAITED_SQL);
    copy.close();
    renameSync(`${file}.new`, file);
  } catch (error) {
    console.error(`The books could not be copied to ${file}: ${(error as Error).message}`);
  }
}

function look(): { code: string } | null {
  const db = new Database(workerData, { readonly: true });
  try {
    if (db.pragma('quick_check(1)', { simple: true }) !== 'ok') return damaged;
    keepCopy(db);
    return null;
  } catch (error) {
    return { code: `${(error as { code?: string }).code}` };
  } finally {
    db.close();
  }
}

parentPort?.postMessage(look());
