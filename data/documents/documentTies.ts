import type { AgreedGoods } from '@/domain/documents/agreedGoods';
import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { DocumentFacts, DocumentTies } from '@/domain/documents/documentChange';
import { combinedRate } from '@/domain/gst/gstLine';
import { toDecimal, zero } from '@/domain/money/decimal';
import { serialCapacity } from '@/domain/stock/serialCapacity';
import { advanceOf, storedBillRows } from '../finalizer/payments/splits';
import type { DbReader, Row } from '../store/database';
import { jsonList } from '../store/jsonText';
import { readQuery } from '../store/readQuery';
import { bool, day, dec, int, minor, num, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import { agreedLineOf, agreedTermsOf } from './agreedTerms';
import { goodsLineOf, returnedLinesQuery, returnsQuery } from './billReturns';
import { linesQuery, taxComponentsOf } from './invoiceLine';

/** Date and time of a document as one text, e.g. "2024-05-01 10:30". Only the date if it has no time. */
export const billWhen = (date: string, time: string | null | undefined): string => `${date} ${time ?? ''}`.trim();

/**
 * `heldRate` is the total tax rate in percent that is included in a price with tax. `taxes` is a text that is equal for
 * lines with the same taxes, input tax credit and reverse charge.
 */
function taxesOf(row: Row, document: Row) {
  const isCharged = (tax: string) => !num(row, tax).isZero();
  const [isIntraState, isInterState] = [isCharged('cgst'), isCharged('igst')];
  const rates = { gstRate: num(row, 'gst_rate'), cessRate: dec(row, 'cess_rate'), components: taxComponentsOf(row) };
  const heldRate = isIntraState || isInterState ? combinedRate(rates) : zero;
  const taxes = [
    isInterState ? 'igst' : isIntraState && 'gst',
    heldRate,
    isCharged('other') && 'levied',
    text(row, 'itc') || 'input',
    // With reverse charge, the supplier is paid without the tax.
    !heldRate.isZero() && bool(document, 'reverse_charge') && 'reversed',
  ];
  return { heldRate, taxes: taxes.join(' ') };
}

function goodsOf(row: Row, document: Row): AgreedGoods[] {
  const line = goodsLineOf(row);
  if (!line) return [];
  const { qty, freeQty, unitFactor } = line;
  const serialFactor = agreedLineOf(row)?.serialFactor ?? null;
  return [
    {
      ...line,
      discountPct: dec(row, 'discount_pct'),
      inclusive: bool(row, 'inclusive'),
      ...taxesOf(row, document),
      pieces: toDecimal(serialCapacity(qty.toFixed(), freeQty.toFixed(), unitFactor.toFixed(), serialFactor)),
    },
  ];
}

export const documentFactsOf = (document: Row, lines: readonly Row[]): DocumentFacts => ({
  docType: text(document, 'doc_type'),
  firmId: text(document, 'firm_id'),
  partyId: str(document, 'party_id') || null,
  refInvoiceId: str(document, 'ref_invoice_id') || null,
  money: {
    date: billWhen(text(document, 'doc_date'), str(document, 'doc_time')),
    rows: storedBillRows(document),
  },
  advanceMinor: advanceOf(storedBillRows(document)),
  discount: num(document, 'doc_discount'),
  discountPct: agreedTermsOf(document)?.discountPct ?? '',
  pointsC: minor(document, 'loyalty_points_c'),
  sumMinor: minor(document, 'grand_total_minor') - minor(document, 'round_off_minor'),
  goods: lines.flatMap((line) => goodsOf(line, document)),
  charges: lines
    .filter(({ kind }) => kind === 'charge')
    .map((line) => ({
      name: text(line, 'description'),
      amount: num(line, 'taxable'),
      taxes: taxesOf(line, document).taxes,
    })),
});

/**
 * Reads in one row how a document is tied to other records: by payments, set-offs, conversions and cheques that were
 * deposited or withdrawn. Returns are read separately.
 */
export const tiesQuery = (id: string): SqlQuery => sql`SELECT i.doc_type, i.received_minor,
    (SELECT json_group_array(json_object('partyId', party_id, 'firmId', firm_id)) FROM (
      SELECT p.party_id, p.firm_id FROM payment_allocations a LEFT JOIN payments p ON p.id = a.payment_id
        WHERE a.invoice_id = i.id AND a.deleted_at IS NULL
      UNION SELECT b.party_id, b.firm_id FROM bill_links l LEFT JOIN invoices b ON b.id = l.payable_invoice_id
        WHERE l.receivable_invoice_id = i.id AND l.deleted_at IS NULL
      UNION SELECT b.party_id, b.firm_id FROM bill_links l LEFT JOIN invoices b ON b.id = l.receivable_invoice_id
        WHERE l.payable_invoice_id = i.id AND l.deleted_at IS NULL)) AS settled_by,
    EXISTS (SELECT 1 FROM document_links WHERE bill_id = i.id) AS converted,
    EXISTS (SELECT 1 FROM document_links l JOIN cash_transfers t ON t.cheque_source_id = l.source_id
      WHERE l.bill_id = i.id AND t.deleted_at IS NULL) AS advance_banked,
    (SELECT json_group_array(closes) FROM document_links WHERE source_id = i.id) AS billed,
    i.received_minor > 0 AND i.doc_type IN (${raw(sqlCodes(DocTypeSets.orders))})
      AND EXISTS (SELECT 1 FROM document_links l JOIN invoices b ON b.id = l.bill_id
        WHERE l.source_id = i.id AND b.status = 'finalized' AND b.deleted_at IS NULL) AS advance_billed,
    (SELECT json_group_array(COALESCE(cheque_row_id, '')) FROM cash_transfers
      WHERE cheque_source_id = i.id AND deleted_at IS NULL) AS closed_cheques,
    (SELECT MIN(transfer_date) FROM cash_transfers WHERE cheque_source_id = i.id AND deleted_at IS NULL) AS banked_on
  FROM invoices i WHERE i.id = ${id}`;

/** `bankedOn` is the first date on which one of the document's cheques was deposited or withdrawn. */
type StoredTies = Omit<DocumentTies, 'returns' | 'returned'> & { readonly bankedOn: string | null };

export function mapTies([row = {}]: readonly Row[]): StoredTies {
  const billed = jsonList(text(row, 'billed')).map((closes) => ({ closes: Number(closes) === 1 }));
  return {
    settledBy: jsonList(text(row, 'settled_by')) as DocumentTies['settledBy'],
    converted: int(row, 'converted') === 1,
    advanceBanked: int(row, 'advance_banked') === 1,
    billed: Conversion.state(text(row, 'doc_type'), billed),
    advanceBilled: int(row, 'advance_billed') === 1,
    closedCheques: jsonList(text(row, 'closed_cheques')).map(String),
    bankedOn: day(row, 'banked_on'),
  };
}

/** Builds the `DocumentFacts` of a bill's returns from the rows of `returnsQuery` and `returnedLinesQuery`. */
export const returnFactsOf = (notes: readonly Row[], lines: readonly Row[]): DocumentFacts[] =>
  notes.map((note) =>
    documentFactsOf(
      note,
      lines.filter((line) => line.invoice_id === note.id),
    ),
  );

export async function readReturns(db: DbReader, billId: string, exceptId: string | null = null) {
  const notes = await readQuery(db, returnsQuery(billId, exceptId), (rows) => rows);
  if (notes.length === 0) return [];
  return returnFactsOf(notes, await readQuery(db, returnedLinesQuery(billId, exceptId), (rows) => rows));
}

/** Reads the values that decide which changes of a document are allowed. Returns null if there is no such document. */
export async function readFacts(db: DbReader, id: string): Promise<DocumentFacts | null> {
  const document = await db.getOptional('SELECT * FROM invoices WHERE id = ?', [id]);
  return document && documentFactsOf(document, await readQuery(db, linesQuery(id), (rows) => rows));
}

/**
 * Reads the records that limit the changes of a stored document, such as its payments and returns. For a return, these
 * include its bill and the bill's other returns.
 */
export async function readTies(db: DbReader, document: Row): Promise<DocumentTies> {
  const id = text(document, 'id');
  const billId = DocTypeSets.returns.has(text(document, 'doc_type')) ? text(document, 'ref_invoice_id') : '';
  const bill = billId ? await readFacts(db, billId) : null;
  return {
    ...(await readQuery(db, tiesQuery(id), mapTies)),
    returns: billId ? [] : await readReturns(db, id),
    returned: bill && { bill, others: await readReturns(db, billId, id) },
  };
}
