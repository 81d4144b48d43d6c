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
 * Hands over the shared bill numbers when another device waits for them. Once all changes of this device are uploaded,
 * the service knows every number that was used here. An empty upload then tells it that the other device can take over.
 * Until then, the other device numbers its bills with a letter of its own.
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
