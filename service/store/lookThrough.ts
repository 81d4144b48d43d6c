import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import Database from 'better-sqlite3';

const damaged = { code: 'SQLITE_CORRUPT' };

/** Copies the database while it is in use. Keeps the last copy of each weekday. */
function keepCopy(db: Database.Database): void {
  // A database without users may have lost its data. Don't overwrite the copies that are needed to restore it.
  if (!db.prepare('SELECT 1 FROM users').get()) return;
  const folder = process.env.KELVARA_COPIES ?? join(dirname(workerData), 'copies');
  const file = join(folder, `${new Date().getDay()}.db`);
  const unfinished = `${file}.new`;
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    writeFileSync(unfinished, '', { mode: 0o600 });
    db.prepare('VACUUM INTO ?').run(unfinished);
    renameSync(unfinished, file);
  } catch (error) {
    console.error(`The books could not be copied to ${file}: ${(error as Error).message}`);
    // Delete an unfinished copy. If the disk is full, it would take up the space that the next bill needs.
    if (existsSync(unfinished)) rmSync(unfinished);
  }
}

function checkFile(): { code: string } | null {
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

parentPort?.postMessage(checkFile());
