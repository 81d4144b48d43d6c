import type { CommonPowerSyncDatabase, PowerSyncBackendConnector, SyncStreamConnectionMethod } from '@powersync/common';
import type { CompanyDatabase } from '@/core/device/platform';

// The enumeration itself would pull the whole sync client into shells that load it later.
const HTTP = 'http' as SyncStreamConnectionMethod;

/** The file that holds one company on this device, whatever the shell. */
export const databaseFileName = (companyId: string) => `garvel-${companyId}.db`;

/** Narrows the sync client's database to what the app may rely on. */
export function asCompanyDatabase(db: CommonPowerSyncDatabase): CompanyDatabase {
  const database = db as unknown as CompanyDatabase;
  const connect = db.connect.bind(db);
  // The service streams over HTTP alone; a phone's client that finds no way to read a stream would try a socket instead.
  database.connect = (connector) =>
    connect(connector as unknown as PowerSyncBackendConnector, { connectionMethod: HTTP });
  return database;
}
