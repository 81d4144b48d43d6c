import { PowerSyncDatabase, WASQLiteVFS } from '@powersync/web';
import type { Platform } from '@/core/platform';
import { asCompanyDatabase, databaseFileName } from '../companyDatabase';

// Served by the app itself, so that it also starts without a network.
const WORKER = '/@powersync/worker.js';

export const openDatabase: Platform['openDatabase'] = async (companyId, schema) =>
  asCompanyDatabase(
    new PowerSyncDatabase({
      schema,
      database: {
        dbFilename: databaseFileName(companyId),
        vfs: WASQLiteVFS.OPFSWriteAheadVFS,
        worker: WORKER,
      },
      sync: { worker: WORKER },
    }),
  );
