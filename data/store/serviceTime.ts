import type { Row } from './database';
import { str } from './rowReaders';
import { type SqlQuery, sql } from './sql';

/**
 * What the service's clock said when it last heard from this device: the time that it is at least, whatever the device's own
 * says. A stamp of the books would not do. One that was made while some clock was ahead stays the newest until its day has
 * come, and this is put right by the next sync.
 */
export const serviceTimeQuery = (companyId: string, deviceId: string): SqlQuery =>
  sql`SELECT last_synced_at AS at FROM numbering_devices
    WHERE company_id = ${companyId} AND device_id = ${deviceId} AND deleted_at IS NULL`;

/** In milliseconds; 0 for none. */
export const mapServiceTime = ([row = {}]: readonly Row[]): number => Date.parse(str(row, 'at') ?? '') || 0;
