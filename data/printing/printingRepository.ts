import { type BankAccount, BankRepository } from '../cashbank/bankRepository';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { Repository } from '../store/repository';
import { bool, int, str, text } from '../store/rowReaders';
import { followRows, insertStamp, updateRow, updateRows, updateStamp } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql, sqlList } from '../store/sql';

export type AssetKind = 'logo' | 'signature';

/** A picture that a firm prints on its documents, e.g. its logo. */
export interface CompanyAsset extends RowMeta {
  readonly kind: string;
  /** PNG or JPEG as Base64 text. */
  readonly data: string;
  /** In pixels. */
  readonly width: number;
  readonly height: number;
  readonly firmId: string;
}

export interface AssetInput {
  readonly orgId: string;
  readonly companyId: string;
  /** Absent means the company's default firm. */
  readonly firmId?: string | null;
  readonly kind: AssetKind;
  readonly data: string;
  readonly width: number;
  readonly height: number;
}

export interface PrintCustomValue {
  /** Id of the document, its party or one of its items. */
  readonly recordId: string;
  readonly label: string;
  readonly type: string;
  readonly value: string;
  readonly section: string;
  readonly showOnPrint: boolean;
}

export interface PrintItemDetail {
  readonly code: string;
}

/**
 * Condition for the newest picture of its kind. Offline, two devices may each have added a logo for the same firm:
 * screens and printouts must use the same one.
 */
const newestAsset = raw(`a.deleted_at IS NULL AND NOT EXISTS (SELECT 1 FROM company_assets later
  WHERE later.firm_id = a.firm_id AND later.kind = a.kind AND later.deleted_at IS NULL AND (later.hlc, later.id) > (a.hlc, a.id))`);

/**
 * Reads what printed documents contain besides the document itself, such as the logo and bank details. Also saves logos
 * and signatures, and marks documents and payments as printed.
 */
export class PrintingRepository extends Repository {
  /** The logo and signature of the default firm. */
  static assetsQuery(companyId: string): SqlQuery {
    return sql`SELECT a.* FROM company_assets a JOIN firms f ON f.id = a.firm_id
      WHERE a.company_id = ${companyId} AND f.is_default = 1 AND ${newestAsset}`;
  }

  static firmAssetsQuery(companyId: string): SqlQuery {
    return sql`SELECT * FROM company_assets a WHERE company_id = ${companyId} AND ${newestAsset}`;
  }

  static mapAssets(rows: readonly Row[]): CompanyAsset[] {
    return rows.map((row) => ({
      ...mapMeta(row),
      kind: text(row, 'kind'),
      data: text(row, 'data'),
      width: int(row, 'width') ?? 0,
      height: int(row, 'height') ?? 0,
      firmId: text(row, 'firm_id'),
    }));
  }

  /** The bank accounts without their balances, which take long to compute and are not printed. */
  static bankAccountsQuery(companyId: string): SqlQuery {
    return sql`SELECT * FROM bank_accounts WHERE company_id = ${companyId} AND deleted_at IS NULL
      ORDER BY name COLLATE NOCASE`;
  }

  static mapBankAccounts(rows: readonly Row[]): BankAccount[] {
    return rows.map(BankRepository.mapBank);
  }

  /** Reads only the latest value of each field. Two offline devices may each have added a row for the same field. */
  static customValuesQuery(...recordIds: readonly string[]): SqlQuery {
    return sql`SELECT v.entity_id, f.label, f.section, f.show_on_print, f.type, f.sort_order,
        v.text_value, v.number_value, v.date_value, v.bool_value
      FROM custom_field_values v JOIN custom_field_defs f ON f.id = v.field_id
      WHERE v.entity_id IN (${sqlList(recordIds)}) AND v.deleted_at IS NULL AND f.deleted_at IS NULL
        AND NOT EXISTS (SELECT 1 FROM custom_field_values later
          WHERE later.entity_id = v.entity_id AND later.field_id = v.field_id AND later.deleted_at IS NULL
            AND (later.hlc, later.updated_at) > (v.hlc, v.updated_at))
      ORDER BY f.section, f.sort_order`;
  }

  /** Leaves out fields without a value, and unchecked checkboxes. */
  static mapCustomValues(rows: readonly Row[]): PrintCustomValue[] {
    const values = rows.map((row) => ({
      recordId: text(row, 'entity_id'),
      label: text(row, 'label'),
      type: text(row, 'type'),
      value: printedValue(row),
      section: str(row, 'section') ?? 'general',
      showOnPrint: bool(row, 'show_on_print'),
    }));
    return values.filter(({ value }) => value !== '');
  }

  /** Includes deleted items, since old documents still show them. */
  static itemDetailsQuery(itemIds: readonly string[]): SqlQuery {
    return sql`SELECT id, sku FROM items WHERE id IN (${sqlList(itemIds)})`;
  }

  static mapItemDetails(rows: readonly Row[]): Map<string, PrintItemDetail> {
    return new Map(rows.map((row) => [text(row, 'id'), { code: text(row, 'sku') }]));
  }

  /** Saves a firm's logo or signature and returns its id. Replaces the former picture of this kind. */
  saveAsset({ orgId, companyId, firmId, kind, ...picture }: AssetInput): Promise<string> {
    return this.db.writeTransaction(async (tx) => {
      const stamps = this.stamps();
      const owner =
        firmId || text(await tx.get('SELECT id FROM firms WHERE company_id = ? AND is_default = 1', [companyId]), 'id');
      const present = sql`SELECT id FROM company_assets a WHERE firm_id = ${owner} AND kind = ${kind} AND ${newestAsset}`;
      const stored = await tx.getOptional(present.sql, present.params);
      const { data, width, height } = picture;
      if (stored) {
        const id = text(stored, 'id');
        await updateRow(tx, 'company_assets', id, { data, width, height }, stamps);
        return id;
      }
      const id = this.uuid();
      const row = { id, firm_id: owner, kind, data, width, height, ...insertStamp({ orgId, companyId }, stamps) };
      await insertRows(tx, 'company_assets', [row]);
      return id;
    });
  }

  /** Deletes a picture, and any others of the same kind and firm. Otherwise an older one could reappear. */
  async deleteAsset(id: string): Promise<void> {
    await this.db.writeTransaction(async (tx) => {
      const sameKind = await tx.getAll(
        `SELECT a.id FROM company_assets a JOIN company_assets gone ON gone.firm_id = a.firm_id AND gone.kind = a.kind
          WHERE gone.id = ? AND a.deleted_at IS NULL`,
        [id],
      );
      const stamps = this.stamps();
      await updateRows(
        tx,
        'company_assets',
        sameKind.map((row) => text(row, 'id')),
        { deleted_at: stamps.now },
        stamps,
      );
    });
  }

  markPrinted(invoiceId: string): Promise<void> {
    return this.mark('invoices', invoiceId);
  }

  markPaymentPrinted(paymentId: string): Promise<void> {
    return this.mark('payments', paymentId);
  }

  private async mark(table: 'invoices' | 'payments', id: string) {
    await followRows(this.db, table, [id], { hlc: this.hlc });
    const { hlc, sync_status, updated_at } = updateStamp(this.stamps());
    const query = sql`UPDATE ${raw(table)} SET printed_at = ${updated_at}, print_count = COALESCE(print_count, 0) + 1,
      hlc = ${hlc}, sync_status = ${sync_status}, updated_at = ${updated_at} WHERE id = ${id}`;
    await this.db.execute(query.sql, query.params);
  }
}

function printedValue(row: Row): string {
  switch (row.type) {
    case 'number':
      return text(row, 'number_value');
    case 'date':
      return text(row, 'date_value');
    case 'checkbox':
      return bool(row, 'bool_value') ? '✓' : '';
    default:
      return text(row, 'text_value');
  }
}
