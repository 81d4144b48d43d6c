import type { Row } from './database';
import { str } from './rowReaders';
import { type SqlQuery, sql } from './sql';

/**
 * The service's time when this device last synced. The current time cannot be earlier, even if the device's clock says
 * so.
 */
export const serviceTimeQuery = (companyId: string, deviceId: string): SqlQuery =>
  sql`SELECT last_synced_at AS at FROM numbering_devices
    WHERE company_id = ${companyId} AND device_id = ${deviceId} AND deleted_at IS NULL`;

/** In milliseconds since 1970. 0 if the device has never synced. */
export const mapServiceTime = ([row = {}]: readonly Row[]): number => Date.parse(str(row, 'at') ?? '') || 0;
