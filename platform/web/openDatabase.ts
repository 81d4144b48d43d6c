import { createConsoleLogger, PowerSyncDatabase, WASQLiteOpenFactory, WASQLiteVFS } from '@powersync/web';
import type { CompanyDatabase, Platform } from '@/core/device/platform';
import { asCompanyDatabase, databaseFileName } from '../shared/companyDatabase';
import { shareSync } from './shareSync';

// The app serves these files itself, so that it also starts without a network.
const WORKER = '/@powersync/worker.js';
const SYNC_WORKER = '/@powersync/sync.js';

/**
 * Size of a database page. Large pages speed up the first download, but pages above 8 KB would slow down saving a bill.
 * An existing database keeps the page size that it was created with.
 */
const PAGE_BYTES = 8 * 1024;

/**
 * Once SQLite's log has this many pages, the next write moves it into the database. Without a write, the log stays
 * long.
 */
const LONG_LOG_PAGES = 1000;

/**
 * Moves SQLite's log of recent changes into the database. Otherwise the next start reads the whole log, which can take
 * ten seconds after the first download of a busy shop.
 */
async function checkpointLog(db: CompanyDatabase) {
  const [pages] = Object.values(await db.get('PRAGMA wal_checkpoint(NOOP)'));
  if (Number(pages) < LONG_LOG_PAGES) return;
  // `OPFSWriteAheadVFS` has two log files. This empties the one that is not in use.
  await db.execute('PRAGMA wal_checkpoint');
  // This write switches to the empty log file, so that SQLite can move the long one into the database.
  await db.writeTransaction((tx) => tx.execute('PRAGMA application_id = 1'));
}

function keepLogShort(db: CompanyDatabase) {
  // Errors are ignored: a long log only costs time, and the next call tries again.
  const shorten = () => void checkpointLog(db).catch(() => undefined);
  const init = db.init.bind(db);
  db.init = async () => {
    await init();
    shorten();
  };
  let downloading = false;
  db.registerListener({
    statusChanged({ dataFlowStatus }) {
      if (downloading && !dataFlowStatus.downloading) shorten();
      downloading = dataFlowStatus.downloading === true;
    },
  });
}

export const openDatabase: Platform['openDatabase'] = async (companyId, schema) => {
  // Keeps transactions complete even if one of two tabs is closed in the middle of a write.
  const vfs = WASQLiteVFS.OPFSWriteAheadVFS;
  // No additional connections for reading: they notice changes with a delay, so a bill could be missing right after it
  // was saved.
  const additionalReaders = 0;
  const open = { dbFilename: databaseFileName(companyId), vfs, additionalReaders, worker: WORKER };
  // The page size must be set before the first table is created.
  const opened = new WASQLiteOpenFactory({ open, logger: createConsoleLogger() }).openDB();
  await opened.execute(`PRAGMA page_size = ${PAGE_BYTES}`);
  const db = asCompanyDatabase(new PowerSyncDatabase({ schema, opened, sync: { worker: SYNC_WORKER } }));
  keepLogShort(db);
  shareSync(db, companyId);
  // Asks the browser to keep the data permanently. Otherwise it may delete the data when space runs out, including
  // bills that were not uploaded yet.
  void navigator.storage.persist().catch(() => undefined);
  return db;
};
