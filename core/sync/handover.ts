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
 * Lets the service give out the company's shared bill numbers when a second device needs them. So far, this device has
 * used these numbers without asking the service. Once all changes of this device are uploaded, the service knows every
 * number that was used here, and an empty upload tells the service to take over. Meanwhile, the second device numbers
 * its bills with a letter of its own.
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
