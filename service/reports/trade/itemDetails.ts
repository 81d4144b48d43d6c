import { taxComponentsOf } from '@/data/documents/invoiceLine';
import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Decimal, sum } from '@/domain/money/decimal';
import { gstOf } from '@/domain/reports/paiseLines';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { type BillLine, discountOf, inRupees, readBills, storedDecimal } from '../books/bills';
import { type Asked, type Cells, rowsOf } from '../engine/report';

export type DetailColumn = Pick<ReportColumnDef, 'id' | 'type'>;

const typed = (type: DetailColumn['type'], ...ids: readonly string[]) => ids.map((id) => ({ id, type }));

const amounts = [
  ...typed('money', 'unit_price'),
  ...typed('percent', 'discount_pct'),
  ...typed('money', 'discount'),
  ...typed('percent', 'tax_pct'),
  ...typed('money', 'tax', 'amount'),
];

const billColumns = [
  ...typed('date', 'date'),
  ...typed('text', 'invoice_no', 'party_name', 'doc_type', 'item_name', 'item_code', 'hsn', 'source_number'),
  ...typed('qty', 'qty'),
  ...typed('text', 'unit'),
  ...amounts,
];

const expenseColumns = [
  ...typed('date', 'date'),
  ...typed('text', 'number', 'party_name', 'category', 'item_name', 'note', 'hsn'),
  ...typed('qty', 'qty'),
  ...amounts,
];

/**
 * The sum of all tax rates of a line, including cess and other levies, so that it matches the tax amount: 13% for 13.00
 * on 100.00.
 */
function chargedRate({ row, taxed, other }: BillLine): Decimal {
  const gst = taxed ? [storedDecimal(row, 'gst_rate'), storedDecimal(row, 'cess_rate')] : [];
  const levies = other === 0n ? [] : (taxComponentsOf(row) ?? []).filter(({ kind }) => kind === 'other');
  return sum([...gst, ...levies.map(({ rate }) => rate)]);
}

/**
 * The item lines of the documents in some rows. Cancelled documents have none, nor do purchases whose amounts are
 * hidden from the user.
 */
export async function itemDetails(asked: Asked, reportId: string, rows: readonly Cells[]) {
  const ofExpenses = reportId === 'expense';
  const documents = new Map(
    rows.flatMap((row) => {
      const ref = row.ref as { kind: string; id: string } | undefined;
      const isShown = row.status !== 'cancelled' && !row.unpriced;
      const listed = ref?.kind === 'invoice' && isShown && (!ofExpenses || row.type === 'expense');
      return listed ? [[ref.id, row] as const] : [];
    }),
  );
  const ids = sql`(SELECT value FROM json_each(${JSON.stringify([...documents.keys()])}))`;
  const bills = await readBills(asked, sql`i.id IN ${ids}`);
  const entered = await rowsOf(
    asked,
    sql`SELECT l.id, l.unit_price, l.unit_factor, l.discount_pct, l.item_description, item.sku, made_from.number
      FROM invoice_lines l LEFT JOIN items item ON item.id = l.item_id
        LEFT JOIN invoice_lines source ON source.id = l.source_line_id
        LEFT JOIN invoices made_from ON made_from.id = source.invoice_id
      WHERE l.invoice_id IN ${ids}`,
  );
  const enteredById = new Map(entered.map((row) => [row.id, row]));
  const details = bills.flatMap((bill) =>
    bill.lines
      .filter((line) => !line.isCharge)
      .map((line): Cells => {
        const moreColumns = enteredById.get(line.row.id) ?? {};
        const factor = storedDecimal(moreColumns, 'unit_factor');
        const tax = gstOf(line) + line.other;
        // If the report shows a return with a negative total, its lines are negative as well.
        const isBelowZero = Number(documents.get(bill.id)?.total) < 0;
        const signed = (amount: bigint) => (isBelowZero ? -amount : amount);
        return {
          date: text(bill.row, 'doc_date'),
          number: bill.row.number,
          invoice_no: bill.row.number,
          party_name: bill.row.party_name,
          doc_type: bill.type,
          category: documents.get(bill.id)?.category,
          item_name: line.row.item_name,
          item_code: moreColumns.sku,
          note: moreColumns.item_description,
          hsn: line.row.hsn,
          source_number: moreColumns.number,
          qty: isBelowZero ? line.qty.neg() : line.qty,
          unit: line.row.unit,
          // The quantity is in base units, so the price is converted to one base unit.
          unit_price: inRupees(bill.row, storedDecimal(moreColumns, 'unit_price').times(factor.gt(0) ? factor : 1)),
          discount_pct: moreColumns.discount_pct ? storedDecimal(moreColumns, 'discount_pct').toNumber() : null,
          discount: signed(discountOf(bill, line)),
          tax_pct: chargedRate(line).toNumber(),
          tax: signed(tax),
          amount: signed(line.net + tax),
        };
      }),
  );
  return { columns: ofExpenses ? expenseColumns : billColumns, rows: details };
}
