import type { Row } from '@/data/store/database';
import { minor, text } from '@/data/store/rowReaders';
import { type SqlQuery, sql, sqlList } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { type GstPaise, type PaiseLine, paiseLines } from '@/domain/reports/paiseLines';
import { type Asked, rowsOf } from '../engine/report';
import { isSalesSide } from './chosen';
import { wasService } from './itemPast';
import { partyNameSql } from './records';
import { supplierGstSql } from './supplierGst';

export interface BillLine extends PaiseLine {
  /** The stored line, with `item_name`, `unit`, `uqc`, `hsn` and `category_id` as they are today. */
  readonly row: Row;
  readonly isCharge: boolean;
  /** Whether the item was a service on the date of the bill. */
  readonly isService: boolean;
  /** In the item's base unit, like `free`. */
  readonly qty: Decimal;
  readonly free: Decimal;
  /** Whether GST or cess was charged, even if less than a paisa. */
  readonly taxed: boolean;
}

export interface Bill {
  /**
   * The stored document, with the party's current `party_name` and `party_phone`, and the columns that `supplierGst`
   * needs.
   */
  readonly row: Row;
  readonly id: string;
  readonly type: string;
  readonly lines: readonly BillLine[];
}

/** Reads a decimal column. A stored 0 is not parsed, to save time. */
export function storedDecimal(row: Row, column: string): Decimal {
  const value = row[column];
  return !value || value === '0.0000' ? zero : toDecimal(`${value}`.trim());
}

/** Converts a price or discount of a bill to paise. It is stored in the bill's currency, which may not be rupees. */
export function inRupees(bill: Row, amount: Decimal): bigint {
  if (amount.isZero()) return 0n;
  return rupeesToPaise(bill.exchange_rate ? amount.times(storedDecimal(bill, 'exchange_rate')) : amount);
}

const noCredit: GstPaise = { igst: 0n, cgst: 0n, sgst: 0n, cess: 0n };

/**
 * The input tax credit of purchases, debit notes and expenses, by document id. It is read from the journal, since
 * nothing else records whether the firm could claim the tax when the document was saved.
 */
async function creditsOf(asked: Asked, where: SqlQuery): Promise<Map<unknown, GstPaise>> {
  const posted = (code: string) =>
    sql`ABS(SUM(CASE l.account_code WHEN ${code} THEN l.debit_minor - l.credit_minor ELSE 0 END))`;
  const rows = await rowsOf(
    asked,
    sql`SELECT i.id, ${posted('GST_IN_IGST')} AS igst, ${posted('GST_IN_CGST')} AS cgst,
        ${posted('GST_IN_SGST')} AS sgst, ${posted('GST_IN_CESS')} AS cess
      FROM invoices i CROSS JOIN journal_entries e ON e.source_id = i.id CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE ${where} AND +i.doc_type IN (${sqlList([...DocTypeSets.spent])}) GROUP BY i.id`,
  );
  return new Map(rows.map((row) => [row.id, gstPaise(row, '')]));
}

const gstPaise = (row: Row, ending: string): GstPaise => ({
  igst: minor(row, `igst${ending}`),
  cgst: minor(row, `cgst${ending}`),
  sgst: minor(row, `sgst${ending}`),
  cess: minor(row, `cess${ending}`),
});

function linesOf(bill: Row, rows: readonly Row[], credit: GstPaise): BillLine[] {
  const exact = rows.map((row) => ({
    isCharge: row.kind === 'charge',
    claimable: !text(row, 'itc').startsWith('ineligible'),
    taxable: storedDecimal(row, 'taxable'),
    igst: storedDecimal(row, 'igst'),
    cgst: storedDecimal(row, 'cgst'),
    sgst: storedDecimal(row, 'sgst'),
    cess: storedDecimal(row, 'cess'),
    other: storedDecimal(row, 'other'),
  }));
  const header = {
    ...gstPaise(bill, '_minor'),
    taxable: rupeesToPaise(storedDecimal(bill, 'taxable_total')),
    other: minor(bill, 'other_minor'),
    discount: inRupees(bill, storedDecimal(bill, 'doc_discount')),
    credit,
  };
  return paiseLines(header, exact).map((amounts, index) => {
    const [row = {}, line] = [rows[index], exact[index]];
    return Object.assign(amounts, {
      row,
      isCharge: row.kind === 'charge',
      isService: wasService({ kind: row.item_kind ?? null, past: row.past ?? null }, text(bill, 'doc_date')),
      qty: storedDecimal(row, 'base_qty'),
      free: storedDecimal(row, 'base_free_qty'),
      taxed: [line?.igst, line?.cgst, line?.sgst, line?.cess].some((tax) => !tax?.isZero()),
    });
  });
}

/**
 * Reads the documents that match `where`, oldest first, with their lines in whole paise. In `where`, the table of
 * documents must be called `i`.
 */
export async function readBills(asked: Asked, where: SqlQuery): Promise<Bill[]> {
  const headers = await rowsOf(
    asked,
    sql`SELECT i.id, i.doc_type, i.number, i.doc_date, i.firm_id, i.party_id, ${partyNameSql} AS party_name,
        party.phone AS party_phone, ${supplierGstSql}, i.seller_state_code,
        i.buyer_gstin, i.buyer_gst_type, i.supplier_bill_no, i.supplier_bill_date, i.supply_type, i.place_of_supply,
        i.reverse_charge, i.exchange_rate, i.doc_discount, i.taxable_total, i.igst_minor, i.cgst_minor, i.sgst_minor,
        i.cess_minor, i.other_minor, i.grand_total_minor, COALESCE(named.number, i.ref_invoice_number) AS named_number,
        COALESCE(named.doc_date, i.ref_invoice_date) AS named_date, named.grand_total_minor AS named_total_minor,
        CASE WHEN named.id IS NOT NULL THEN COALESCE(named.buyer_gstin, '') END AS named_gstin
      FROM invoices i LEFT JOIN parties party ON party.id = i.party_id LEFT JOIN invoices named ON named.id = i.ref_invoice_id
      WHERE ${where} ORDER BY i.doc_date, COALESCE(i.doc_time, ''), i.created_at, i.id`,
  );
  const lines = await rowsOf(
    asked,
    sql`SELECT l.id, l.invoice_id, l.line_no, l.kind, l.item_id, l.expense_item_id, l.base_qty, l.base_free_qty, l.discount, l.inclusive,
        l.gst_rate, l.cess_rate, l.tax_code, l.tax_components, COALESCE(l.tax_group_id, l.tax_rate_id) AS tax_id, l.itc,
        l.taxable, l.igst, l.cgst, l.sgst, l.cess, l.other, COALESCE(item.name, spent.name, l.description) AS item_name,
        COALESCE(NULLIF(TRIM(item.hsn_sac), ''), NULLIF(TRIM(spent.hsn_sac), ''), TRIM(l.hsn_sac)) AS hsn,
        item.kind AS item_kind, item.past, item.category_id, COALESCE(unit.code, l.unit_code) AS unit, unit.uqc
      FROM invoices i CROSS JOIN invoice_lines l ON l.invoice_id = i.id LEFT JOIN items item ON item.id = l.item_id
        LEFT JOIN units unit ON unit.id = item.unit_id LEFT JOIN expense_items spent ON spent.id = l.expense_item_id
      WHERE ${where} AND l.deleted_at IS NULL`,
  );
  const byBill = Map.groupBy(lines, (line) => line.invoice_id);
  const credits = headers.every((row) => isSalesSide(row.doc_type)) ? null : await creditsOf(asked, where);
  return headers.map((row) => {
    const own = (byBill.get(row.id) ?? []).sort((a, b) => Number(a.line_no) - Number(b.line_no));
    const credit = credits?.get(row.id) ?? noCredit;
    return { row, id: text(row, 'id'), type: text(row, 'doc_type'), lines: linesOf(row, own, credit) };
  });
}

/** A line's discount in paise: its own, plus its share of the bill's discount. */
export const discountOf = (bill: Bill, line: BillLine): bigint =>
  inRupees(bill.row, storedDecimal(line.row, 'discount')) + line.share;
