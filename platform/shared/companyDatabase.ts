import type { CommonPowerSyncDatabase, PowerSyncBackendConnector, SyncStreamConnectionMethod } from '@powersync/common';
import type { CompanyDatabase } from '@/core/device/platform';

// The enum is imported as a type only, so its value is written out here.
const HTTP = 'http' as SyncStreamConnectionMethod;

/** Name of the file with one company's database, the same on all platforms. */
export const databaseFileName = (companyId: string) => `garvel-${companyId}.db`;

/** Gives the sync client's database the type that the app uses. */
export function asCompanyDatabase(db: CommonPowerSyncDatabase): CompanyDatabase {
  const database = db as unknown as CompanyDatabase;
  const connect = db.connect.bind(db);
  // Always connects over HTTP, because the service cannot sync in any other way. The sync client on a phone would
  // otherwise try a WebSocket if it finds no way to read a stream.
  database.connect = (connector) =>
    connect(connector as unknown as PowerSyncBackendConnector, { connectionMethod: HTTP });
  return database;
}
