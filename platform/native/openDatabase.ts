/*
 * Opens a company's PowerSync database on the phone. Its sync requests go through `syncFetch`, and
 * so over the transport that is refreshed in `network.ts`.
 */
import { PowerSyncDatabase } from '@powersync/react-native';
import type { Platform } from '@/core/device/platform';
import { asCompanyDatabase, databaseFileName } from '../shared/companyDatabase';
import { syncFetch } from './network';

export const openDatabase: Platform['openDatabase'] = async (companyId, schema) =>
  asCompanyDatabase(
    new PowerSyncDatabase({
      schema,
      database: { dbFilename: databaseFileName(companyId) },
      remote: { fetchImplementation: syncFetch },
    }),
  );
