import { parseTaxCode, type TaxCode } from '@/domain/gst/gstTerms';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import type { Row } from '../store/database';
import { columnsOf, type FieldColumns, flag, trimmed } from '../store/fieldColumns';
import { assertLiveRow } from '../store/liveRow';
import { Repository } from '../store/repository';
import { bool, num, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { searchPattern } from '../store/search';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';

/** Something that a business pays for, such as rent or fuel. */
export interface ExpenseItem extends ExpenseItemFields {
  readonly id: string;
}

export interface ExpenseItemFields {
  readonly name: string;
  readonly hsnSac: string;
  readonly description: string;
  readonly price: Decimal;
  /** Whether the price includes tax. */
  readonly priceInclusive: boolean;
  /** The item's tax: a tax group or a single tax rate. */
  readonly taxGroupId: string | null;
  readonly taxRateId: string | null;
  readonly taxCode: TaxCode;
}

export interface ExpenseItemSaveInput {
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent for a new item. */
  readonly id?: string | null;
  /** Absent fields of a stored item keep their values. */
  readonly fields: Partial<ExpenseItemFields>;
}

const fieldColumns: FieldColumns<ExpenseItemFields> = {
  name: ['name', trimmed],
  hsnSac: ['hsn_sac', trimmed],
  description: ['description', trimmed],
  price: ['price', (price) => price.toFixed()],
  priceInclusive: ['price_inclusive', flag],
  taxGroupId: ['tax_group_id', (id) => id],
  taxRateId: ['tax_rate_id', (id) => id],
  taxCode: ['tax_code', (code) => code],
};

const spendColumns = ['taxable', 'cgst', 'sgst', 'igst', 'cess'] as const;

export class ExpenseItemRepository extends Repository {
  static listQuery(companyId: string, search = ''): SqlQuery {
    const pattern = searchPattern(search);
    return sql`SELECT * FROM expense_items WHERE company_id = ${companyId} AND deleted_at IS NULL
      ${pattern === null ? raw('') : sql`AND name LIKE ${pattern}`} ORDER BY name COLLATE NOCASE`;
  }

  static map(rows: readonly Row[]): ExpenseItem[] {
    return rows.map((row) => ({
      id: text(row, 'id'),
      name: text(row, 'name'),
      hsnSac: text(row, 'hsn_sac'),
      description: text(row, 'description'),
      price: num(row, 'price'),
      priceInclusive: bool(row, 'price_inclusive'),
      taxGroupId: str(row, 'tax_group_id'),
      taxRateId: str(row, 'tax_rate_id'),
      taxCode: parseTaxCode(str(row, 'tax_code')) ?? 'none',
    }));
  }

  static itemQuery(id: string): SqlQuery {
    return sql`SELECT * FROM expense_items WHERE id = ${id} AND deleted_at IS NULL`;
  }

  static mapOne(rows: readonly Row[]): ExpenseItem | null {
    return ExpenseItemRepository.map(rows)[0] ?? null;
  }

  /** The lines for expense items on all finalized expenses. */
  static spendQuery(companyId: string): SqlQuery {
    return sql`SELECT l.expense_item_id, l.taxable, l.cgst, l.sgst, l.igst, l.cess
      FROM invoices i JOIN invoice_lines l ON l.invoice_id = i.id
      WHERE i.company_id = ${companyId} AND i.doc_type = 'expense' AND i.status = 'finalized' AND i.deleted_at IS NULL
        AND l.expense_item_id <> ''`;
  }

  /**
   * Maps the id of each expense item to the total spent on it, in minor units. Rounds only the total, so that no
   * fractions of lines get lost.
   */
  static mapSpend(rows: readonly Row[]): Map<string, bigint> {
    const spent = new Map<string, Decimal>();
    for (const row of rows) {
      const id = text(row, 'expense_item_id');
      const line = sum(spendColumns.map((column) => num(row, column)));
      spent.set(id, (spent.get(id) ?? zero).plus(line));
    }
    const minorOf = (amount: Decimal) =>
      BigInt(amount.times(100).toDecimalPlaces(0, Decimal.ROUND_HALF_CEIL).toFixed());
    return new Map([...spent].map(([id, amount]) => [id, minorOf(amount)]));
  }

  async save({ orgId, companyId, id, fields }: ExpenseItemSaveInput): Promise<string> {
    const stamps = this.stamps();
    const values = columnsOf(fieldColumns, fields);
    if (id != null) {
      await this.db.writeTransaction(async (tx) => {
        await assertLiveRow(tx, 'expense_items', id);
        await updateRow(tx, 'expense_items', id, values, stamps);
      });
      return id;
    }
    const newId = this.uuid();
    await insertRows(this.db, 'expense_items', [
      { id: newId, ...values, ...insertStamp({ orgId, companyId }, stamps) },
    ]);
    return newId;
  }
}
