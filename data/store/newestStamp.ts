import type { Row } from './database';
import { str } from './rowReaders';
import { type SqlQuery, sql } from './sql';

/**
 * The newest stamp among the rows that each bill and each sync touches: the time that it is at least, whatever the clock of
 * the device says. Few rows are read.
 */
export const newestStampQuery = (companyId: string): SqlQuery => sql`SELECT MAX(hlc) AS hlc FROM (
  SELECT hlc FROM number_series WHERE company_id = ${companyId}
  UNION ALL SELECT hlc FROM numbering_devices WHERE company_id = ${companyId})`;

/** In milliseconds; 0 for none. */
export const mapNewestStamp = (rows: readonly Row[]): number =>
  Number(str(rows[0] ?? {}, 'hlc')?.slice(0, 13) ?? 0) || 0;
