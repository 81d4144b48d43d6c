import { PowerSyncDatabase } from '@powersync/node';
import type { Platform } from '@/core/platform';
import { asCompanyDatabase, databaseFileName } from '../companyDatabase';

/** For tools and tests: company files lie in the folder given. */
export const openDatabaseIn =
  (folder: string): Platform['openDatabase'] =>
  async (companyId, schema) =>
    asCompanyDatabase(
      new PowerSyncDatabase({ schema, database: { dbFilename: databaseFileName(companyId), dbLocation: folder } }),
    );
