import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type GoodsLine, goodsLeft } from '@/domain/documents/goodsLeft';
import { combinedRate } from '@/domain/gst/gstLine';
import { Decimal } from '@/domain/money/decimal';
import { parseSerialNos } from '../stock/batches';
import type { DbReader, Row } from '../store/database';
import { dec, minor, num, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import { linesQuery, taxComponentsOf } from './invoiceLine';

/** A return of a bill, i.e. a credit or debit note. */
export interface ReturnRow {
  readonly id: string;
  readonly docType: string;
  readonly number: string;
  readonly docDate: string;
  readonly totalMinor: bigint;
}

export function returnsQuery(billId: string, exceptId: string | null = null): SqlQuery {
  return sql`SELECT * FROM invoices WHERE ref_invoice_id = ${billId} AND id IS NOT ${exceptId}
    AND doc_type IN (${raw(sqlCodes(DocTypeSets.returns))}) AND status = 'finalized' AND deleted_at IS NULL
    ORDER BY doc_date, created_at, id`;
}

export const mapReturns = (rows: readonly Row[]): ReturnRow[] =>
  rows.map((row) => ({
    id: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    docDate: text(row, 'doc_date'),
    totalMinor: minor(row, 'grand_total_minor'),
  }));

export const returnedLinesQuery = (billId: string, exceptId: string | null = null): SqlQuery =>
  sql`SELECT l.* FROM invoice_lines l WHERE l.deleted_at IS NULL
    AND l.invoice_id IN (SELECT id FROM (${returnsQuery(billId, exceptId)}))`;

/** The goods on a line. Null for a charge such as freight. */
export const goodsLineOf = (row: Row): GoodsLine | null =>
  row.kind === 'charge'
    ? null
    : {
        id: text(row, 'id'),
        itemId: str(row, 'item_id') || null,
        name: text(row, 'description'),
        sourceLineId: str(row, 'source_line_id') || null,
        qty: num(row, 'qty'),
        freeQty: num(row, 'free_qty'),
        unitFactor: dec(row, 'unit_factor') ?? new Decimal(1),
        unitPrice: num(row, 'unit_price'),
        discount: dec(row, 'discount'),
        batchId: str(row, 'batch_id'),
        serialNos: parseSerialNos(str(row, 'serial_nos')),
        taxRate: combinedRate({
          gstRate: num(row, 'gst_rate'),
          cessRate: dec(row, 'cess_rate'),
          components: taxComponentsOf(row) ?? undefined,
        }),
        itc: text(row, 'itc'),
      };

export const goodsOf = (rows: readonly Row[]) => rows.flatMap((row) => goodsLineOf(row) ?? []);

const readGoods = async (db: DbReader, { sql: text, params }: SqlQuery) => goodsOf(await db.getAll(text, params));

/** All goods on a stored bill or return. */
export const goodsOn = (db: DbReader, id: string) => readGoods(db, linesQuery(id));

/** The goods of a bill that were returned. Leaves out the return `exceptId`. */
export const returnedGoodsOf = (db: DbReader, billId: string, exceptId: string | null = null) =>
  readGoods(db, returnedLinesQuery(billId, exceptId));

/** Compares a bill with its returns: `left` has the goods that were not returned yet. */
export const goodsLeftOf = async (db: DbReader, billId: string) =>
  goodsLeft(await goodsOn(db, billId), await returnedGoodsOf(db, billId));
