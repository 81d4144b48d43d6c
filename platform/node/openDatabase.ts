import { PowerSyncDatabase } from '@powersync/node';
import type { Platform } from '@/core/device/platform';
import { asCompanyDatabase, databaseFileName } from '../shared/companyDatabase';

/**
 * For tools and tests: stores the companies' databases in the given folder. Opens one connection for reading instead of
 * the usual five, to start faster.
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
