import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import Database from 'better-sqlite3';

const damaged = { code: 'SQLITE_CORRUPT' };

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
