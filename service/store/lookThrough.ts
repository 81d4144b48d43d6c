import { parentPort, workerData } from 'node:worker_threads';
import Database from 'better-sqlite3';

const damaged = { code: 'SQLITE_CORRUPT' };

function look(): { code: string } | null {
  const db = new Database(workerData, { readonly: true });
  try {
    return db.pragma('quick_check(1)', { simple: true }) === 'ok' ? null : damaged;
  } catch (error) {
    return { code: `${(error as { code?: string }).code}` };
  } finally {
    db.close();
  }
}

parentPort?.postMessage(look());
