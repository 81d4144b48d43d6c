import type { CompanyDatabase } from '@/data/store/database';
import { sql } from '@/data/store/sql';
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
    query: sql`SELECT 1 FROM numbering_devices
      WHERE device_id = ${deviceId} AND handover = 1 AND deleted_at IS NULL
        AND NOT EXISTS (SELECT 1 FROM ps_crud) AND NOT EXISTS (SELECT 1 FROM set_aside WHERE is_back = 0)`,
    isDue: (rows) => rows.length > 0,
    ask: () => api.uploadOps(companyId, deviceId, appVersion, []),
    onError,
  });
