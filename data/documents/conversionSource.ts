import { Conversion, type ConversionState } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { factorOrOne } from '@/domain/items/unitConversion';
import { type Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { groupedBy } from '@/domain/shared/groupedBy';
import { parseSerialNos } from '../stock/batches';
import type { DbReader, Row } from '../store/database';
import { dec, int, num, str, text } from '../store/rowReaders';
import { sql, sqlList } from '../store/sql';

/** A line of a source document, e.g. of an order, with the quantity that was not billed yet. */
export interface RemainingLine {
  readonly line: Row;
  /** In the line's own unit. */
  readonly remaining: Decimal;
  /** Free quantity that was not billed yet. */
  readonly remainingFree: Decimal;
  /** Part of the line's discount that was already given on bills. */
  readonly discountTaken: Decimal;
  /** Serial numbers that were already billed. */
  readonly serialsTaken: readonly string[];
}

const groupByColumn = (rows: readonly Row[], column: string): ReadonlyMap<string, readonly Row[]> =>
  new Map(groupedBy(rows, (row) => text(row, column)).map((group) => [text(group[0], column), group]));

/**
 * Reads how far source documents, e.g. estimates or orders, were billed. Cancelled bills count too, because cancelling
 * a bill does not reopen the documents that it was made from.
 */
export async function sourceStates(db: DbReader, sourceIds: readonly string[]) {
  const query = sql`SELECT source_id, closes FROM document_links WHERE source_id IN (${sqlList(sourceIds)})`;
  const links = groupByColumn(await db.getAll(query.sql, query.params), 'source_id');
  return (sourceId: string, docType: DocType): ConversionState =>
    Conversion.state(
      docType,
      (links.get(sourceId) ?? []).map((link) => ({ closes: int(link, 'closes') === 1 })),
    );
}

export async function sourceState(db: DbReader, sourceId: string, docType: DocType): Promise<ConversionState> {
  return (await sourceStates(db, [sourceId]))(sourceId, docType);
}

/** Returns a row if the bill was made from other documents. */
export const billSourceQuery = (billId: string) =>
  sql`SELECT source_id FROM document_links WHERE bill_id = ${billId} LIMIT 1`;

/**
 * Total of the document discounts (`doc_discount`) on all documents that were made from the given source documents.
 * Cancelled and deleted ones do not count.
 */
export async function discountTaken(db: DbReader, sourceIds: readonly string[]): Promise<Decimal> {
  const query = sql`SELECT doc_discount FROM invoices WHERE status = 'finalized' AND deleted_at IS NULL
    AND id IN (SELECT bill_id FROM document_links WHERE source_id IN (${sqlList(sourceIds)}))`;
  return sum((await db.getAll(query.sql, query.params)).map((bill) => num(bill, 'doc_discount')));
}

export interface LineUnit {
  readonly unitCode?: string | null;
  /** How many of the line's units make one base unit. */
  readonly unitFactor?: Decimal | null;
}

export const lineUnitOf = (line: Row): LineUnit => ({
  unitCode: str(line, 'unit_code'),
  unitFactor: dec(line, 'unit_factor'),
});

/**
 * Converts a quantity from one line's unit to another's. Units with the same code count as equal, even if their factors
 * differ: two bags remain two bags, even if the weight of a bag was entered after the order.
 */
export function inUnit(qty: Decimal, from: LineUnit, to: LineUnit): Decimal {
  const [fromFactor, toFactor] = [factorOrOne(from.unitFactor), factorOrOne(to.unitFactor)];
  const isSame = fromFactor.eq(toFactor) || (from.unitCode && from.unitCode === to.unitCode);
  return isSame ? qty : quotient(qty.times(toFactor), fromFactor);
}

interface Taken {
  readonly qty: Decimal;
  readonly freeQty: Decimal;
  /** An amount for the whole line, not a percentage. */
  readonly discount: Decimal;
  readonly serialNos: readonly string[];
}

/**
 * Reads how much of each line of the source documents was billed already. The bill `exceptBillId`, which is being
 * saved, does not count.
 */
async function takenByLine(
  db: DbReader,
  sourceIds: readonly string[],
  exceptBillId: string | null,
): Promise<Map<string, Taken[]>> {
  const query = sql`SELECT bl.source_line_id, bl.qty, bl.free_qty, bl.discount, bl.serial_nos, bl.unit_code,
      bl.unit_factor, sl.unit_code AS source_unit, sl.unit_factor AS source_factor
    FROM invoice_lines sl
    JOIN invoice_lines bl ON bl.source_line_id = sl.id
    JOIN invoices b ON b.id = bl.invoice_id
    WHERE sl.invoice_id IN (${sqlList(sourceIds)}) AND bl.deleted_at IS NULL AND b.status = 'finalized'
      AND b.deleted_at IS NULL AND b.id IS NOT ${exceptBillId}`;
  const billed = groupByColumn(await db.getAll(query.sql, query.params), 'source_line_id');
  const takenOn = (row: Row) => {
    const sourceUnit = { unitCode: str(row, 'source_unit'), unitFactor: dec(row, 'source_factor') };
    const inSourceUnit = (column: string) => inUnit(num(row, column), lineUnitOf(row), sourceUnit);
    return {
      qty: inSourceUnit('qty'),
      freeQty: inSourceUnit('free_qty'),
      discount: num(row, 'discount'),
      serialNos: parseSerialNos(str(row, 'serial_nos')),
    };
  };
  return new Map([...billed].map(([lineId, rows]) => [lineId, rows.map(takenOn)]));
}

/** Like `takenByLine`, but reads a single source document, and returns only the quantities. */
export async function billedByLine(
  db: DbReader,
  sourceId: string,
  exceptBillId: string | null = null,
): Promise<Map<string, Decimal[]>> {
  const taken = await takenByLine(db, [sourceId], exceptBillId);
  return new Map([...taken].map(([lineId, parts]) => [lineId, parts.map(({ qty }) => qty)]));
}

/**
 * Reads the lines of several source documents with their unbilled quantities, by document id. Runs only two queries,
 * even if a bill is made from a month's challans.
 */
export async function remainingLinesOfAll(
  db: DbReader,
  sourceIds: readonly string[],
  exceptBillId: string | null = null,
): Promise<Map<string, RemainingLine[]>> {
  const query = sql`SELECT * FROM invoice_lines
    WHERE invoice_id IN (${sqlList(sourceIds)}) AND deleted_at IS NULL ORDER BY line_no`;
  const lines = groupByColumn(await db.getAll(query.sql, query.params), 'invoice_id');
  const billed = await takenByLine(db, sourceIds, exceptBillId);
  // Rounded, since a twelfth of a dozen has no exact decimal value. Otherwise, a tiny quantity would remain after all
  // twelve pieces were billed one by one.
  const remainingOf = (qty: Decimal | null, taken: readonly Decimal[]) =>
    Rounding.round(Conversion.remaining(qty ?? zero, taken), Rounding.line);
  const withRemaining = (line: Row) => {
    const taken = billed.get(text(line, 'id')) ?? [];
    return {
      line,
      remaining: remainingOf(
        dec(line, 'qty'),
        taken.map(({ qty }) => qty),
      ),
      remainingFree: remainingOf(
        dec(line, 'free_qty'),
        taken.map(({ freeQty }) => freeQty),
      ),
      discountTaken: sum(taken.map(({ discount }) => discount)),
      serialsTaken: taken.flatMap(({ serialNos }) => serialNos),
    };
  };
  return new Map([...lines].map(([sourceId, rows]) => [sourceId, rows.map(withRemaining)]));
}

export async function remainingLines(
  db: DbReader,
  sourceId: string,
  exceptBillId: string | null = null,
): Promise<RemainingLine[]> {
  return (await remainingLinesOfAll(db, [sourceId], exceptBillId)).get(sourceId) ?? [];
}
