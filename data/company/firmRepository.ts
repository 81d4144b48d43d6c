import { type GstRegistration, registrationOf } from '@/domain/gst/gstTerms';
import type { Row, SqlValue } from '../store/database';
import { columnsOf, type FieldColumns, trimmed } from '../store/fieldColumns';
import { nowIso } from '../store/nowIso';
import { Repository } from '../store/repository';
import { bool, minor, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql, sqlInt } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapRowCount } from '../store/window';

/** The values of the firm's profile form. */
export interface FirmInput {
  readonly name: string;
  readonly gstin: string;
  readonly phone: string;
  readonly email: string;
  readonly address: string;
  readonly pincode: string;
  readonly stateCode: string;
  readonly description: string;
  readonly businessType: string;
  readonly businessCategory: string;
}

/** A firm of the company: it has its own name, address and GSTIN. */
export interface FirmRecord extends FirmInput {
  readonly id: string;
  readonly orgId: string;
  readonly companyId: string;
  readonly gstRegistration: GstRegistration;
  /** Null if not entered. */
  readonly aggregateTurnoverMinor: bigint | null;
  readonly isDefault: boolean;
  readonly hlc: string | null;
  readonly syncStatus: string | null;
  readonly createdAt: string | null;
  readonly updatedAt: string | null;
}

const profile: FieldColumns<FirmInput> = {
  name: ['name', trimmed],
  gstin: ['gstin', (value) => value.trim().toUpperCase() || null],
  phone: ['phone', trimmed],
  email: ['email', trimmed],
  address: ['address', trimmed],
  pincode: ['pincode', trimmed],
  stateCode: ['state_code', (value) => value.trim() || null],
  description: ['description', (value) => value],
  businessType: ['business_type', (value) => value || 'none'],
  businessCategory: ['business_category', trimmed],
};

export class FirmRepository extends Repository {
  /** Counts the firms that have documents or payments. */
  static firmsWithDocumentsQuery(companyId: string): SqlQuery {
    return sql`SELECT COUNT(firm_id) AS n FROM (
      SELECT firm_id FROM invoices WHERE company_id = ${companyId} AND deleted_at IS NULL
      UNION SELECT firm_id FROM payments WHERE company_id = ${companyId} AND deleted_at IS NULL)`;
  }

  static mapCount = mapRowCount;

  static firmsQuery(companyId: string): SqlQuery {
    return sql`SELECT * FROM firms WHERE company_id = ${companyId} ORDER BY created_at, name, id`;
  }

  static mapFirm(row: Row): FirmRecord {
    return {
      id: text(row, 'id'),
      orgId: text(row, 'org_id'),
      companyId: text(row, 'company_id'),
      name: text(row, 'name'),
      gstin: text(row, 'gstin'),
      gstRegistration: registrationOf(text(row, 'gstin'), text(row, 'gst_registration')),
      phone: text(row, 'phone'),
      email: text(row, 'email'),
      address: text(row, 'address'),
      pincode: text(row, 'pincode'),
      stateCode: text(row, 'state_code'),
      description: text(row, 'description'),
      businessType: str(row, 'business_type') ?? 'none',
      businessCategory: text(row, 'business_category'),
      aggregateTurnoverMinor:
        str(row, 'aggregate_turnover_minor') === null ? null : minor(row, 'aggregate_turnover_minor'),
      isDefault: bool(row, 'is_default'),
      hlc: str(row, 'hlc'),
      syncStatus: str(row, 'sync_status'),
      createdAt: str(row, 'created_at'),
      updatedAt: str(row, 'updated_at'),
    };
  }

  static mapFirms(rows: readonly Row[]): FirmRecord[] {
    return rows.map(FirmRepository.mapFirm);
  }

  watchFirms(companyId: string, onData: (firms: FirmRecord[]) => void, onError?: (error: unknown) => void) {
    return watchQuery(this.db, FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms, onData, onError);
  }

  /**
   * Creates a firm, with number series for the same document types as the company's other firms, each starting at 1.
   */
  async createFirm({ orgId, companyId, ...input }: FirmInput & { orgId: string; companyId: string }): Promise<string> {
    const firmId = this.uuid();
    const now = nowIso();
    const stamp = () => insertStamp({ orgId, companyId }, { hlc: this.hlc, now });
    await this.db.writeTransaction(async (tx) => {
      const defaultFirm = await tx.getOptional(
        'SELECT gst_registration FROM firms WHERE company_id = ? AND is_default = 1 ORDER BY created_at, id LIMIT 1',
        [companyId],
      );
      const registration = (defaultFirm && str(defaultFirm, 'gst_registration')) || 'regular';
      const firm = { ...columnsOf(profile, input), gst_registration: registration, is_default: 0 };
      await insertRows(tx, 'firms', [{ id: firmId, ...firm, ...stamp() }]);
      const usedSeries = await tx.getAll(
        `SELECT DISTINCT doc_type, fy FROM number_series
          WHERE company_id = ? AND COALESCE(device_id, '') = '' AND deleted_at IS NULL ORDER BY fy, doc_type`,
        [companyId],
      );
      const series = usedSeries.map((row) => ({
        id: this.uuid(),
        firm_id: firmId,
        doc_type: str(row, 'doc_type'),
        fy: str(row, 'fy'),
        device_code: '',
        device_id: '',
        prefix: '',
        template: '',
        next_number: 1,
        ...stamp(),
      }));
      await insertRows(tx, 'number_series', series);
    });
    return firmId;
  }

  async updateFirm(firmId: string, input: Partial<FirmInput>): Promise<void> {
    await this.update(firmId, columnsOf(profile, input));
  }

  async setAggregateTurnover(firmId: string, amountMinor: bigint | null): Promise<void> {
    if (amountMinor !== null && amountMinor < 0n) throw new Error('aggregate turnover cannot be negative');
    await this.update(firmId, { aggregate_turnover_minor: amountMinor === null ? null : sqlInt(amountMinor) });
  }

  async setCompanyDefault(companyId: string, firmId: string): Promise<void> {
    const stamps = this.stamps();
    await this.db.writeTransaction(async (tx) => {
      for (const row of await tx.getAll('SELECT id, is_default FROM firms WHERE company_id = ?', [companyId])) {
        const isDefault = row.id === firmId;
        if (bool(row, 'is_default') === isDefault) continue;
        await updateRow(tx, 'firms', text(row, 'id'), { is_default: isDefault ? 1 : 0 }, stamps);
      }
    });
  }

  private update(firmId: string, columns: Record<string, SqlValue>): Promise<void> {
    return updateRow(this.db, 'firms', firmId, columns, this.stamps());
  }
}
