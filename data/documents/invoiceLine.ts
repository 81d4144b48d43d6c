import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { parseTaxComponentKind, type TaxComponentKind } from '@/domain/gst/gstTerms';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { type LineBatch, parseBatchSnapshot, parseSerialNos } from '../stock/batches';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { bool, dec, int, num, str, text } from '../store/rowReaders';
import { type SqlQuery, sql, sqlList } from '../store/sql';
import { storedDecimal } from './invoice';

export interface TaxComponent {
  readonly kind: TaxComponentKind;
  readonly rate: Decimal;
  /** Of a levy that is no GST: the law names the others. Lines of older versions lack it. */
  readonly name?: string;
}

export interface InvoiceLine {
  readonly id: string;
  readonly lineNo: number;
  readonly itemId: string | null;
  /** "item" or "charge". */
  readonly kind: string;
  readonly description: string;
  readonly hsnSac: string;
  readonly qty: Decimal;
  readonly unitCode: string;
  /** Line units in one base unit of the item. */
  readonly unitFactor: Decimal;
  readonly unitPrice: Decimal;
  readonly discount: Decimal;
  readonly discountPct: Decimal | null;
  /** The price includes tax. */
  readonly inclusive: boolean;
  readonly gstRate: Decimal;
  readonly cessRate: Decimal;
  readonly freeQty: Decimal | null;
  readonly itc: string;
  readonly taxCode: string;
  readonly taxGroupId: string | null;
  readonly taxRateId: string | null;
  readonly components: readonly TaxComponent[] | null;
  readonly other: Decimal;
  readonly expenseItemId: string | null;
  readonly itemDescription: string;
  /** The line of another document that this one was made from. */
  readonly sourceLineId: string | null;
  readonly batchId: string | null;
  readonly batch: LineBatch | null;
  readonly serialNos: readonly string[];
  readonly mrp: Decimal | null;
  readonly foreignTotal: Decimal;
  readonly taxable: Decimal;
  readonly cgst: Decimal;
  readonly sgst: Decimal;
  readonly igst: Decimal;
  readonly cess: Decimal;
}

export function linesQuery(invoiceId: string): SqlQuery {
  return sql`SELECT * FROM invoice_lines WHERE invoice_id = ${invoiceId} AND deleted_at IS NULL ORDER BY line_no`;
}

/** Which document each line was made from. */
export function lineSourcesQuery(invoiceId: string): SqlQuery {
  // The lines of a return come from a bill, which it names once for all of them.
  return sql`SELECT l.id AS line_id, i.number FROM invoice_lines l
    JOIN invoice_lines s ON s.id = l.source_line_id JOIN invoices i ON i.id = s.invoice_id
    WHERE l.invoice_id = ${invoiceId} AND l.deleted_at IS NULL
      AND i.doc_type NOT IN (${sqlList([...DocTypeSets.posting])})`;
}

export function mapLine(row: Row): InvoiceLine {
  return {
    id: text(row, 'id'),
    lineNo: int(row, 'line_no') ?? 0,
    itemId: str(row, 'item_id'),
    kind: str(row, 'kind') ?? 'item',
    description: text(row, 'description'),
    hsnSac: text(row, 'hsn_sac'),
    qty: storedDecimal(row, 'qty'),
    unitCode: text(row, 'unit_code'),
    unitFactor: dec(row, 'unit_factor') ?? toDecimal('1'),
    unitPrice: storedDecimal(row, 'unit_price'),
    discount: storedDecimal(row, 'discount'),
    discountPct: dec(row, 'discount_pct'),
    inclusive: bool(row, 'inclusive'),
    gstRate: storedDecimal(row, 'gst_rate'),
    cessRate: storedDecimal(row, 'cess_rate'),
    freeQty: dec(row, 'free_qty'),
    itc: text(row, 'itc'),
    taxCode: text(row, 'tax_code'),
    taxGroupId: str(row, 'tax_group_id'),
    taxRateId: str(row, 'tax_rate_id'),
    components: taxComponentsOf(row),
    other: num(row, 'other'),
    expenseItemId: str(row, 'expense_item_id'),
    itemDescription: text(row, 'item_description'),
    sourceLineId: str(row, 'source_line_id'),
    batchId: str(row, 'batch_id'),
    batch: parseBatchSnapshot(str(row, 'batch_snapshot')),
    serialNos: parseSerialNos(str(row, 'serial_nos')),
    mrp: dec(row, 'mrp'),
    foreignTotal: storedDecimal(row, 'foreign_total'),
    taxable: storedDecimal(row, 'taxable'),
    cgst: storedDecimal(row, 'cgst'),
    sgst: storedDecimal(row, 'sgst'),
    igst: storedDecimal(row, 'igst'),
    cess: storedDecimal(row, 'cess'),
  };
}

/** All or nothing: a part of a line's taxes would show a wrong rate. */
export function taxComponentsOf(row: Row): TaxComponent[] | null {
  const stored = readJson(str(row, 'tax_components'));
  if (!Array.isArray(stored)) return null;
  try {
    return stored.map(parseTaxComponent);
  } catch {
    return null;
  }
}

/** Throws for a kind or a rate that is none. */
export function parseTaxComponent({ kind, rate, name }: Readonly<Record<string, unknown>>): TaxComponent {
  return {
    kind: parseTaxComponentKind(kind),
    rate: toDecimal(String(rate)),
    ...(typeof name === 'string' && name && { name }),
  };
}

export function mapLines(rows: readonly Row[]): InvoiceLine[] {
  return rows.map(mapLine);
}

export function mapLineSources(rows: readonly Row[]): Map<string, string> {
  return new Map(rows.map((row) => [text(row, 'line_id'), text(row, 'number')]));
}
