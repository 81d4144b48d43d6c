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
 * Another device waits for the shared bill numbers, which only this one may give out. Once nothing waits here, the service
 * knows of each that was given, and an upload without changes says so: until then the other one bills under its letter.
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
