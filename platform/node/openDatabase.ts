import { PowerSyncDatabase } from '@powersync/node';
import type { Platform } from '@/core/device/platform';
import { asCompanyDatabase, databaseFileName } from '../shared/companyDatabase';

/**
 * For tools and tests: company files lie in the folder given. Each reader is a thread of its own, and the usual five take a
 * second of processor time to start.
 */
export const openDatabaseIn =
  (folder: string): Platform['openDatabase'] =>
  async (companyId, schema) =>
    asCompanyDatabase(
      new PowerSyncDatabase({
        schema,
        database: { dbFilename: databaseFileName(companyId), dbLocation: folder, readWorkerCount: 1 },
      }),
    );
