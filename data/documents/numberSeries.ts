import type { Row } from '../store/database';
import { int, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** A number series. It belongs to one document type, firm and fiscal year. */
export interface NumberSeriesRow {
  readonly id: string;
  readonly firmId: string;
  readonly docType: string;
  readonly fy: string;
  /** `deviceCode` and `deviceId` are empty if all devices share the series. */
  readonly deviceCode: string;
  readonly deviceId: string;
  readonly prefix: string;
  readonly template: string;
  readonly nextNumber: number;
  readonly syncStatus: string;
}

export function seriesQuery(companyId: string, fy: string): SqlQuery {
  return sql`SELECT * FROM number_series WHERE company_id = ${companyId} AND fy = ${fy} AND deleted_at IS NULL
    ORDER BY firm_id, doc_type, device_code`;
}

export function mapSeries(rows: readonly Row[]): NumberSeriesRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    firmId: text(row, 'firm_id'),
    docType: text(row, 'doc_type'),
    fy: text(row, 'fy'),
    deviceCode: text(row, 'device_code'),
    deviceId: text(row, 'device_id'),
    prefix: text(row, 'prefix'),
    template: text(row, 'template'),
    nextNumber: int(row, 'next_number') ?? 1,
    syncStatus: text(row, 'sync_status'),
  }));
}
