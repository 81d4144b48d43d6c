import { type GstRegistration, registrationOf } from '@/domain/gst/gstTerms';
import { GodownType } from '@/domain/stock/godownValidation';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { columnsOf, type FieldColumns, trimmed } from '../store/fieldColumns';
import { readJson } from '../store/jsonText';
import { Repository } from '../store/repository';
import { bool, int, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapRowCount } from '../store/window';

/** The company, with the GSTIN, GST scheme and state of its default firm. */
export interface Company {
  readonly id: string;
  readonly orgId: string;
  readonly name: string;
  readonly defaultFirmId: string | null;
  readonly gstin: string | null;
  readonly gstRegistration: GstRegistration;
  readonly stateCode: string;
  readonly baseCurrency: string;
  readonly fyStartMonth: number;
  /** JSON. */
  readonly settings: string | null;
  readonly hlc: string | null;
  readonly createdAt: string | null;
  readonly updatedAt: string | null;
  readonly deletedAt: string | null;
}

/** A godown. */
export interface Branch extends RowMeta {
  readonly name: string;
  readonly code: string;
  readonly isDefault: boolean;
  readonly stateCode: string | null;
  /** JSON, e.g. with `line1` and `pincode`. */
  readonly address: string | null;
  readonly godownType: string;
  readonly phone: string;
  readonly email: string;
  readonly gstin: string;
}

/** The values of the godown form, already validated. */
export interface GodownInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly name: string;
  /** Can only be set when the godown is created. */
  readonly code?: string | null;
  readonly addressText: string;
  readonly pincode: string;
  readonly godownType: string;
  readonly phone: string;
  readonly email: string;
  readonly gstin: string;
}

// Offline, two devices may each have set a different firm as default. The fixed order makes all devices use the same
// one.
export const COMPANY_WITH_DEFAULT_FIRM_SQL = `SELECT c.*, f.id AS default_firm_id, f.gstin, f.gst_registration, f.state_code
  FROM companies c LEFT JOIN firms f ON f.company_id = c.id AND f.is_default = 1
  WHERE c.id = ? ORDER BY f.created_at, f.id LIMIT 1`;

const columns: FieldColumns<Pick<GodownInput, 'name' | 'godownType' | 'phone' | 'email' | 'gstin'>> = {
  name: ['name', trimmed],
  godownType: ['godown_type', trimmed],
  phone: ['phone', trimmed],
  email: ['email', trimmed],
  gstin: ['gstin', (value) => value.trim().toUpperCase()],
};

type AddressChange = Partial<Pick<GodownInput, 'addressText' | 'pincode'>>;

/**
 * Merges a changed address into the stored one. Only the given fields change. The whole address text is stored as
 * `line1`.
 */
function addressJson({ addressText, pincode }: AddressChange, stored: string | null = null): string {
  const former: Record<string, unknown> = Object(readJson(stored));
  const text = addressText === undefined ? former : { line1: addressText.trim() };
  return JSON.stringify({ ...text, pincode: pincode?.trim() ?? former.pincode ?? '' });
}

type OnError = (error: unknown) => void;

export class CompanyRepository extends Repository {
  static companyQuery(companyId: string): SqlQuery {
    return { sql: COMPANY_WITH_DEFAULT_FIRM_SQL, params: [companyId] };
  }

  static mapCompany(rows: readonly Row[]): Company | null {
    const [row] = rows;
    if (!row) return null;
    return {
      id: text(row, 'id'),
      orgId: text(row, 'org_id'),
      name: text(row, 'name'),
      defaultFirmId: str(row, 'default_firm_id'),
      gstin: str(row, 'gstin') || null,
      gstRegistration: registrationOf(text(row, 'gstin'), text(row, 'gst_registration')),
      stateCode: text(row, 'state_code'),
      baseCurrency: text(row, 'base_currency'),
      fyStartMonth: int(row, 'fy_start_month') ?? 4,
      settings: str(row, 'settings'),
      hlc: str(row, 'hlc'),
      createdAt: str(row, 'created_at'),
      updatedAt: str(row, 'updated_at'),
      deletedAt: str(row, 'deleted_at'),
    };
  }

  /** All godowns, the main one first. */
  static branchesQuery(companyId: string): SqlQuery {
    return {
      sql: 'SELECT * FROM branches WHERE company_id = ? AND deleted_at IS NULL ORDER BY is_default DESC, name',
      params: [companyId],
    };
  }

  static mapBranch(row: Row): Branch {
    const isDefault = bool(row, 'is_default');
    return {
      ...mapMeta(row),
      name: text(row, 'name'),
      code: text(row, 'code'),
      isDefault,
      stateCode: str(row, 'state_code'),
      address: str(row, 'address'),
      godownType: str(row, 'godown_type') ?? (isDefault ? 'main' : 'godown'),
      phone: text(row, 'phone'),
      email: text(row, 'email'),
      gstin: text(row, 'gstin'),
    };
  }

  static mapBranches(rows: readonly Row[]): Branch[] {
    return rows.map(CompanyRepository.mapBranch);
  }

  /** Counts the changes in the upload queue. */
  static pendingCountQuery(): SqlQuery {
    return { sql: 'SELECT COUNT(*) AS n FROM ps_crud', params: [] };
  }

  /** Counts the documents with changes in the upload queue. */
  static pendingBillsQuery(): SqlQuery {
    return {
      sql: `SELECT COUNT(DISTINCT json_extract(data, '$.id')) AS n FROM ps_crud
        WHERE json_extract(data, '$.type') = 'invoices'`,
      params: [],
    };
  }

  static mapCount = mapRowCount;

  watchCompany(companyId: string, onResult: (company: Company | null) => void, onError?: OnError) {
    const query = CompanyRepository.companyQuery(companyId);
    return watchQuery(this.db, query, CompanyRepository.mapCompany, onResult, onError);
  }

  watchBranches(companyId: string, onResult: (branches: Branch[]) => void, onError?: OnError) {
    const query = CompanyRepository.branchesQuery(companyId);
    return watchQuery(this.db, query, CompanyRepository.mapBranches, onResult, onError);
  }

  watchPendingCount(onResult: (count: number) => void, onError?: OnError) {
    const query = CompanyRepository.pendingCountQuery();
    return watchQuery(this.db, query, CompanyRepository.mapCount, onResult, onError);
  }

  async createBranch(input: GodownInput): Promise<string> {
    const id = this.uuid();
    await insertRows(this.db, 'branches', [
      {
        id,
        ...columnsOf(columns, input),
        code: (input.code ?? '').trim().toUpperCase(),
        is_default: 0,
        state_code: null,
        address: addressJson(input),
        ...insertStamp(input, this.stamps()),
      },
    ]);
    return id;
  }

  /** Changes the given fields, except the code. The main godown keeps its type. */
  async updateBranch(id: string, changes: Partial<GodownInput>): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      const stored = await tx.get('SELECT is_default, address FROM branches WHERE id = ?', [id]);
      const isAddressChanged = changes.addressText !== undefined || changes.pincode !== undefined;
      const keepsMainType = changes.godownType !== undefined && bool(stored, 'is_default');
      const values = {
        ...columnsOf(columns, changes),
        ...(keepsMainType && { godown_type: GodownType.main }),
        ...(isAddressChanged && { address: addressJson(changes, str(stored, 'address')) }),
      };
      await updateRow(tx, 'branches', id, values, this.stamps());
    });
  }
}
