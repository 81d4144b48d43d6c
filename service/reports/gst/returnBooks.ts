import { jsonList } from '@/data/store/jsonText';
import { bool, minor, str, text } from '@/data/store/rowReaders';
import { raw, sql, sqlList } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { Buyer } from '@/domain/gst/buyer';
import { Gst } from '@/domain/gst/gst';
import { parseSupplyType } from '@/domain/gst/gstTerms';
import { type IssuedSeries, issuedSeries } from '@/domain/reports/returns/gstr1';
import {
  type ChargedLine,
  type ReturnBill,
  type ReturnLine,
  returnLinesOf,
} from '@/domain/reports/returns/returnLines';
import { type Bill, type BillLine, readBills, storedDecimal } from '../books/bills';
import { isSalesSide, liveDocuments, salesSide } from '../books/chosen';
import { supplierGst } from '../books/supplierGst';
import { type Asked, rowsOf } from '../engine/report';

function returnBill({ id, type, row }: Bill): ReturnBill {
  const sold = isSalesSide(type);
  return {
    id,
    type,
    number: text(row, 'supplier_bill_no') || text(row, 'number'),
    // On purchases, the date on the supplier's bill. The supplier's own GST return has the same date, so the two
    // returns can be compared.
    date: text(row, 'supplier_bill_date') || text(row, 'doc_date'),
    partyId: text(row, 'party_id'),
    partyName: text(row, 'party_name'),
    ...(sold ? { gstin: text(row, 'buyer_gstin').trim(), gstType: text(row, 'buyer_gst_type') } : supplierGst(row)),
    gstinNow: Buyer.snapshot(type, { gstin: str(row, 'party_gstin'), gstType: str(row, 'party_gst_type') }).gstin,
    supplyType: parseSupplyType(str(row, 'supply_type')),
    place: text(row, 'place_of_supply'),
    firmState: text(row, 'seller_state_code'),
    // The column may also be set on other documents, but reverse charge is only booked on those that a supplier issues.
    reverseCharge: Gst.supplierIssued(type) && bool(row, 'reverse_charge'),
    totalMinor: minor(row, 'grand_total_minor'),
    named: {
      number: text(row, 'named_number'),
      date: text(row, 'named_date'),
      totalMinor: minor(row, 'named_total_minor'),
      gstin: str(row, 'named_gstin'),
    },
  };
}

function chargedLine(line: BillLine): ChargedLine {
  const { row, taxable, igst, cgst, sgst, cess, other, credit, isCharge, taxed } = line;
  const components = jsonList(str(row, 'tax_components')) as readonly { kind?: string }[];
  return {
    taxable,
    igst,
    cgst,
    sgst,
    cess,
    other,
    credit,
    isCharge,
    taxed,
    taxCode: text(row, 'tax_code'),
    leviesOnly: components.length > 0 && components.every((part) => part?.kind === 'other'),
    rate: storedDecimal(row, 'gst_rate').toNumber(),
    cessRate: storedDecimal(row, 'cess_rate').toNumber(),
    taxId: text(row, 'tax_id'),
    itc: text(row, 'itc'),
    itemId: text(row, 'item_id'),
    name: text(row, 'item_name'),
    code: text(row, 'hsn'),
    isService: line.isService,
    unit: text(row, 'unit'),
    uqc: text(row, 'uqc'),
    qty: line.free.isZero() ? line.qty : line.qty.plus(line.free),
  };
}

const linesOf = ({ params }: Asked, bills: readonly Bill[]) =>
  bills.flatMap((bill) => returnLinesOf(returnBill(bill), bill.lines.map(chargedLine), Boolean(params.non_tax_exempt)));

/** Sales and credit notes. */
export const outwardLines = async (asked: Asked): Promise<ReturnLine[]> =>
  linesOf(asked, await readBills(asked, liveDocuments(asked, salesSide)));

/** Purchases, debit notes, and the expenses that carry GST. */
export async function inwardLines(asked: Asked): Promise<ReturnLine[]> {
  const where = sql`${liveDocuments(asked, [...DocTypeSets.spent])}
    AND (i.doc_type <> 'expense' OR i.igst_minor OR i.cgst_minor OR i.sgst_minor OR i.cess_minor)`;
  return linesOf(asked, await readBills(asked, where));
}

/**
 * The numbers of sales and credit notes in the period, by series, for the list of issued documents in GSTR-1. Deleted
 * documents count here as cancelled, since their numbers were used.
 */
export async function numbersUsed(asked: Asked): Promise<IssuedSeries[]> {
  const { companyId, params, from, to } = asked;
  const rows = await rowsOf(
    asked,
    sql`SELECT doc_type, number, series_id, status = 'cancelled' OR deleted_at IS NOT NULL AS cancelled FROM invoices
      WHERE company_id = ${companyId} AND doc_type IN (${sqlList(salesSide)}) AND doc_date BETWEEN ${from} AND ${to}
        AND status <> 'draft' AND ${params.firm_id ? sql`firm_id = ${params.firm_id}` : raw('1')}`,
  );
  return issuedSeries(
    rows.map((row) => ({
      type: text(row, 'doc_type'),
      number: text(row, 'number'),
      seriesId: text(row, 'series_id'),
      cancelled: bool(row, 'cancelled'),
    })),
  );
}
