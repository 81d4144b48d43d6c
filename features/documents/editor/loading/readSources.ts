import { remainingLinesOfAll, sourceStates } from '@/data/documents/conversionSource';
import { invoicesByIdQuery } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import { withPresentBatches } from '@/data/stock/presentBatches';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { Conversion } from '@/domain/documents/conversion';
import { parseDocType } from '@/domain/documents/documentTypes';
import { Decimal, zero } from '@/domain/money/decimal';
import { fold } from '@/domain/stock/fold';
import { nonZero } from '../../../shared/values/parseAmount';
import { invoiceInBaseCurrency, lineInBaseCurrency } from './baseCurrency';
import type { EditorSource } from './editorFromSources';

/**
 * Lowers a discount in rupees by the part that other bills have already given. A discount in percent or per unit stays,
 * since its amount is computed from the quantity.
 */
const withDiscountLeft = (line: InvoiceLine, discountTaken: Decimal): InvoiceLine =>
  nonZero(line.discountPct) || line.agreed?.unitOff
    ? line
    : { ...line, discount: Decimal.max(line.discount.minus(discountTaken), zero) };

function withSerialsLeft(line: InvoiceLine, serialsTaken: readonly string[]): InvoiceLine {
  const takenSerials = new Set(serialsTaken.map(fold));
  return { ...line, serialNos: line.serialNos.filter((serialNo) => !takenSerials.has(fold(serialNo))) };
}

/** Reads documents, with the quantities that are left to bill. Documents that are not on this device are left out. */
export async function readSources(db: DbReader, ids: readonly string[]): Promise<EditorSource[]> {
  const [documents, remaining] = await Promise.all([
    readQuery(db, invoicesByIdQuery(ids), (rows) => rows.map(Invoices.mapInvoice)),
    remainingLinesOfAll(db, ids),
  ]);
  const read = ids
    .flatMap((id) => documents.find((inv) => inv.id === id) ?? [])
    .map(async (inv) => {
      const remainingLines = (remaining.get(inv.id) ?? []).map(({ line, ...open }) => ({
        ...Invoices.mapLine(line),
        open,
      }));
      const lines = await withPresentBatches(db, remainingLines);
      return {
        inv: invoiceInBaseCurrency(inv),
        lines: lines.map(({ open: { discountTaken, serialsTaken, ...open }, ...stored }) => {
          const line = lineInBaseCurrency(stored, inv);
          return { ...open, line: withSerialsLeft(withDiscountLeft(line, discountTaken), serialsTaken) };
        }),
      };
    });
  return Promise.all(read);
}

/**
 * Reads the documents that a refused one was made from. Returns none if one of them is missing or can no longer be
 * billed, e.g. because another bill was made from it.
 */
export async function openSourcesOf(db: DbReader, refusedId: string): Promise<EditorSource[]> {
  const query = sql`SELECT DISTINCT s.invoice_id AS id FROM invoice_lines l
    JOIN invoice_lines s ON s.id = l.source_line_id WHERE l.invoice_id = ${refusedId} ORDER BY s.invoice_id`;
  const ids = await readQuery(db, query, (rows) => rows.map((row) => text(row, 'id')));
  if (ids.length === 0) return [];
  const [sources, stateOf] = await Promise.all([readSources(db, ids), sourceStates(db, ids)]);
  const isOpen = ({ inv }: EditorSource) =>
    inv.status === 'finalized' &&
    Conversion.isSource(inv.docType) &&
    Conversion.convertible(stateOf(inv.id, parseDocType(inv.docType)));
  return sources.length === ids.length && sources.every(isOpen) ? sources : [];
}
