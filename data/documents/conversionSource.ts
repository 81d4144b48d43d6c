import { Conversion, type ConversionState } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { Decimal, quotient, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { DbReader, Row } from '../store/database';
import { dec, int, text } from '../store/rowReaders';

/** One line of a conversion source with what is still to be billed, in the line's own unit. */
export interface RemainingLine {
  readonly line: Row;
  readonly remaining: Decimal;
}

/** A cancelled bill still counts: nothing turns a converted source back into an open one. */
export async function sourceState(db: DbReader, sourceId: string, docType: DocType): Promise<ConversionState> {
  const links = await db.getAll('SELECT closes FROM document_links WHERE source_id = ?', [sourceId]);
  return Conversion.state(
    docType,
    links.map((link) => ({ closes: int(link, 'closes') === 1 })),
  );
}

const factorOf = (factor: Decimal | null) => (factor?.gt(0) ? factor : new Decimal(1));

/**
 * A quantity of one unit in another, each given as its units in one base unit. Equal units never pass through the
 * division, so that 2 of 10 pieces stay 2 and not 1.9996.
 */
export function inUnit(qty: Decimal, from: Decimal | null, to: Decimal | null): Decimal {
  const [own, wanted] = [factorOf(from), factorOf(to)];
  return own.eq(wanted) ? qty : quotient(qty.times(wanted), own);
}

/** What live bills took from each line of the source, in that line's unit. The bill left out is the one being written. */
export async function billedByLine(
  db: DbReader,
  sourceId: string,
  exceptBillId: string | null = null,
): Promise<Map<string, Decimal[]>> {
  const rows = await db.getAll(
    `SELECT bl.source_line_id, bl.qty, bl.unit_factor, sl.unit_factor AS source_factor
     FROM invoice_lines sl
     JOIN invoice_lines bl ON bl.source_line_id = sl.id
     JOIN invoices b ON b.id = bl.invoice_id
     WHERE sl.invoice_id = ? AND bl.deleted_at IS NULL AND b.status = 'finalized' AND b.deleted_at IS NULL
       AND b.id IS NOT ?`,
    [sourceId, exceptBillId],
  );
  const billed = new Map<string, Decimal[]>();
  for (const row of rows) {
    const lineId = text(row, 'source_line_id');
    const qty = inUnit(dec(row, 'qty') ?? zero, dec(row, 'unit_factor'), dec(row, 'source_factor'));
    billed.set(lineId, [...(billed.get(lineId) ?? []), qty]);
  }
  return billed;
}

export async function remainingLines(
  db: DbReader,
  sourceId: string,
  exceptBillId: string | null = null,
): Promise<RemainingLine[]> {
  const lines = await db.getAll(
    'SELECT * FROM invoice_lines WHERE invoice_id = ? AND deleted_at IS NULL ORDER BY line_no',
    [sourceId],
  );
  const billed = await billedByLine(db, sourceId, exceptBillId);
  return lines.map((line) => ({
    line,
    // Twelve single pieces are a whole dozen, though each was a twelfth with a rounded last digit.
    remaining: Rounding.round(
      Conversion.remaining(dec(line, 'qty') ?? zero, billed.get(text(line, 'id')) ?? []),
      Rounding.line,
    ),
  }));
}
