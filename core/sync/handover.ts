import type { CompanyDatabase } from '@/data/store/database';
import { handoverDueQuery } from '@/data/unsent/waiting';
import type { GarvelApi } from '../api/garvelApi';
import { whileDue } from './whileDue';

interface Options {
  readonly api: Pick<GarvelApi, 'uploadOps'>;
  readonly companyId: string;
  readonly deviceId: string;
  readonly appVersion: string;
  readonly onError: (error: unknown) => void;
}

/**
 * Tells the service that this device can hand over the shared bill numbers, which another device waits for. An empty
 * upload does so once all changes are uploaded, since the service then knows every number that was used here. Until
 * then, the other device numbers its bills with a letter of its own.
 */
export const watchHandover = (
  db: CompanyDatabase,
  { api, companyId, deviceId, appVersion, onError }: Options,
): (() => void) =>
  whileDue(db, {
    query: handoverDueQuery(deviceId),
    isDue: (rows) => rows.length > 0,
    ask: () => api.uploadOps(companyId, deviceId, appVersion, []),
    onError,
  });
