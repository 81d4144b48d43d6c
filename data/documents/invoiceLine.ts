import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { parseTaxComponentKind, type TaxComponentKind } from '@/domain/gst/gstTerms';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { type LineBatch, parseSerialNos, storedBatch } from '../stock/batches';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { dec, int, num, str, text } from '../store/rowReaders';
import { type SqlQuery, sql, sqlList } from '../store/sql';
import { type AgreedLine, agreedLineOf } from './agreedTerms';
import { readFields, storedDecimal } from './fields';
import { type LineFields, lineFields } from './lineFields';

export interface TaxComponent {
  readonly kind: TaxComponentKind;
  readonly rate: Decimal;
  /** Name of a tax other than GST. Absent for GST, and on lines from older versions of the app. */
  readonly name?: string;
}

export interface InvoiceLine extends LineFields {
  readonly id: string;
  readonly lineNo: number;
  /** "item" or "charge". */
  readonly kind: string;
  /**
   * How many of the line's units make one base unit of the item, e.g. 12 if the line is in pieces and the base unit is
   * a box of 12.
   */
  readonly unitFactor: Decimal;
  readonly discount: Decimal;
  readonly itc: string;
  readonly taxCode: string;
  readonly components: readonly TaxComponent[] | null;
  readonly other: Decimal;
  /** Null if unknown, e.g. on lines from older versions of the app. */
  readonly agreed: AgreedLine | null;
  readonly batchId: string | null;
  readonly batch: LineBatch | null;
  readonly serialNos: readonly string[];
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

/** Finds the numbers of the documents that the lines were made from, e.g. of orders. */
export function lineSourcesQuery(invoiceId: string): SqlQuery {
  // Bills are left out: the lines of a return come from a bill, but the return names its bill only once, in the header.
  return sql`SELECT l.id AS line_id, i.number FROM invoice_lines l
    JOIN invoice_lines s ON s.id = l.source_line_id JOIN invoices i ON i.id = s.invoice_id
    WHERE l.invoice_id = ${invoiceId} AND l.deleted_at IS NULL
      AND i.doc_type NOT IN (${sqlList([...DocTypeSets.posting])})`;
}

export function mapLine(row: Row): InvoiceLine {
  return {
    ...readFields(lineFields, row),
    id: text(row, 'id'),
    lineNo: int(row, 'line_no') ?? 0,
    kind: str(row, 'kind') ?? 'item',
    unitFactor: dec(row, 'unit_factor') ?? toDecimal('1'),
    discount: storedDecimal(row, 'discount'),
    itc: text(row, 'itc'),
    taxCode: text(row, 'tax_code'),
    components: taxComponentsOf(row),
    other: num(row, 'other'),
    agreed: agreedLineOf(row),
    batchId: str(row, 'batch_id'),
    batch: storedBatch(row),
    serialNos: parseSerialNos(str(row, 'serial_nos')),
    foreignTotal: storedDecimal(row, 'foreign_total'),
    taxable: storedDecimal(row, 'taxable'),
    cgst: storedDecimal(row, 'cgst'),
    sgst: storedDecimal(row, 'sgst'),
    igst: storedDecimal(row, 'igst'),
    cess: storedDecimal(row, 'cess'),
  };
}

/**
 * The taxes of a line. Null if none are stored, or if one of them is invalid: the remaining taxes would add up to a
 * wrong rate.
 */
export function taxComponentsOf(row: Row): TaxComponent[] | null {
  const stored = readJson(str(row, 'tax_components'));
  if (!Array.isArray(stored)) return null;
  try {
    return stored.map(parseTaxComponent);
  } catch {
    return null;
  }
}

/** Throws if the kind or the rate is invalid. */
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
