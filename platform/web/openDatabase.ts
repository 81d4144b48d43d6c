import { createConsoleLogger, PowerSyncDatabase, WASQLiteOpenFactory, WASQLiteVFS } from '@powersync/web';
import type { CompanyDatabase, Platform } from '@/core/device/platform';
import { asCompanyDatabase, databaseFileName } from '../shared/companyDatabase';
import { shareSync } from './shareSync';

// Served by the app itself, so that it also starts without a network.
const WORKER = '/@powersync/worker.js';
const SYNC_WORKER = '/@powersync/sync.js';

/**
 * The file system takes as long for a large page as for a small one, and a first download writes many. Larger ones still
 * would slow down the saving of a bill. A company that is on the device already keeps the size that it was made with.
 */
const PAGE_BYTES = 8 * 1024;

/** From so many pages on the log is put away by itself, but only with a later write, which may not come. */
const LONG_LOG_PAGES = 1000;

/**
 * What was written lies in a log that the next start reads whole, which takes ten seconds after the first download of a
 * busy shop. So the write that puts it away is made here.
 */
async function putLogAway(db: CompanyDatabase) {
  const [pages] = Object.values(await db.get('PRAGMA wal_checkpoint(NOOP)'));
  if (Number(pages) < LONG_LOG_PAGES) return;
  // The log has two halves: one must be empty before the other can be left.
  await db.execute('PRAGMA wal_checkpoint');
  await db.writeTransaction((tx) => tx.execute('PRAGMA application_id = 1'));
}

function keepLogShort(db: CompanyDatabase) {
  // A log that could not be put away only costs time, and the next occasion comes.
  const shorten = () => void putLogAway(db).catch(() => undefined);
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
  // Of the file systems on offer, only this one keeps transactions whole when one of two tabs is closed in the middle.
  const vfs = WASQLiteVFS.OPFSWriteAheadVFS;
  // Browsers of other makers than Chromium's open a file only once: there a company is open in one tab at a time. In
  // Chromium's, a connection that only reads hears late of what the other one has written: every tenth bill was missing
  // right after it had been saved, and new books could not be opened for want of their tables.
  const additionalReaders = 0;
  const open = { dbFilename: databaseFileName(companyId), vfs, additionalReaders, worker: WORKER };
  // Before the first table, which settles the size.
  const opened = new WASQLiteOpenFactory({ open, logger: createConsoleLogger() }).openDB();
  await opened.execute(`PRAGMA page_size = ${PAGE_BYTES}`);
  const db = asCompanyDatabase(new PowerSyncDatabase({ schema, opened, sync: { worker: SYNC_WORKER } }));
  keepLogShort(db);
  shareSync(db, companyId);
  // A browser short of space throws away what it was not asked to keep, and bills that are not sent yet with it.
  void navigator.storage.persist().catch(() => undefined);
  return db;
};
