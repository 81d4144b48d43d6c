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
 * Hands over the company's shared bill numbers to the service when a second device needs them. Until then, this device
 * uses the numbers without asking the service.
 * The service may take over only once it knows every number that was used here. So all changes of this device must be
 * uploaded first. An empty upload then tells the service to take over. In the meantime, the second device numbers its
 * bills with a letter of its own.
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
