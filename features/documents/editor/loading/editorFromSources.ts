import { inUnit } from '@/data/documents/conversionSource';
import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import type { Party } from '@/data/parties/partyList';
import { Conversion } from '@/domain/documents/conversion';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';
import { syncDiscount } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import type { EditorConversion, EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';
import { discountText, lineQtyText, paiseAsRupees, twoPlaces } from '../state/numberTexts';
import { blankPaidRow } from '../state/paidRow';
import { editorFromInvoice } from './editorFromInvoice';

/** A document to bill, e.g. an order, with the quantities that are left to bill. */
export interface EditorSource {
  readonly inv: Invoice;
  readonly lines: readonly {
    readonly line: InvoiceLine;
    readonly remaining: Decimal;
    readonly remainingFree: Decimal;
  }[];
}

export interface FromSourcesOptions {
  readonly today: string;
  readonly bulk?: boolean;
  /** Quantities that were returned and are not billed, by the line's id. */
  readonly returned?: Readonly<Record<string, string>>;
  readonly roundOff?: boolean;
  /** The part of the source documents' overall discounts that other bills have already given, in rupees. */
  readonly discountTaken?: Decimal;
}

/**
 * Keeps the round-off of the source document, even if bills are rounded in another way. If an order was paid in full,
 * its bill must come to the paid amount.
 */
function roundOffOf({ roundOffMinor, grandTotalMinor }: Invoice, asBills: boolean) {
  const roundOffKept = { amount: paiseAsRupees(roundOffMinor), sum: paiseAsRupees(grandTotalMinor - roundOffMinor) };
  return { roundOff: asBills || roundOffMinor !== 0n, roundOffKept: roundOffKept };
}

type QtyToBill = (entry: EditorSource['lines'][number]) => Decimal;

/** Describes the documents that a new one is made from, and what is left to bill. */
export const billingOf = (
  sources: readonly EditorSource[],
  bulk = sources.length > 1,
  qtyToBill: QtyToBill = ({ remaining }) => remaining,
): EditorConversion => ({
  sources: sources.map(({ inv }) => ({
    id: inv.id,
    docType: inv.docType,
    number: inv.number,
    docDate: inv.docDate,
    advanceMinor: String(inv.receivedOnBillMinor),
  })),
  bulk,
  lines: sources.flatMap(({ inv, lines }) =>
    lines
      // If several documents are billed at once, their charges are left out here: the bill has one amount for all their
      // freight.
      .filter(({ line }) => !bulk || line.kind !== 'charge')
      .map((entry) => ({
        id: entry.line.id,
        sourceId: inv.id,
        remaining: qtyToBill(entry).toFixed(),
        unitCode: entry.line.unitCode,
        unitFactor: entry.line.unitFactor.toFixed(),
      })),
  ),
});

/** Reduces a discount that was typed in rupees by the part of the goods that was returned. */
function withoutReturned(line: EditorLine, toBill: Decimal, remaining: Decimal): EditorLine {
  if (line.discountEntry !== 'amount' || line.unitOff || toBill.eq(remaining)) return line;
  const discount = amountOrZero(line.discount).times(toBill).div(remaining);
  return { ...line, discount: discountText(Rounding.round(discount, Rounding.line)) };
}

const netWorth = ({ qty, unitPrice, discount }: InvoiceLine, part: Decimal) =>
  qty.isZero() ? zero : qty.times(unitPrice).minus(discount).times(part).div(qty);

/**
 * Returns the discount on the whole new document. If all sources have the same percentage, it is that percentage.
 * Otherwise it is an amount in rupees: the sources' discounts, less the part that other bills have already given and
 * the share of returned goods.
 */
function docDiscountOf(
  sources: readonly EditorSource[],
  discountTaken: Decimal,
  qtyToBill: QtyToBill,
): Partial<EditorState> {
  const percents = new Set(sources.map(({ inv }) => inv.agreed?.discountPct ?? ''));
  const [percent = ''] = percents;
  if (percents.size === 1 && percent) {
    return { docDiscount: '', docDiscountPct: percent, docDiscountEntry: 'pct' };
  }
  const lines = sources.flatMap((source) => source.lines).filter(({ line }) => line.kind === 'item');
  const remainingWorth = sum(lines.map((entry) => netWorth(entry.line, entry.remaining)));
  const worthToBill = sum(lines.map((entry) => netWorth(entry.line, qtyToBill(entry))));
  const rupees = sum(sources.map(({ inv }) => inv.docDiscount)).minus(discountTaken);
  const discount =
    remainingWorth.gt(0) && worthToBill.lt(remainingWorth) ? rupees.times(worthToBill).div(remainingWorth) : rupees;
  return { docDiscount: discount.gt(0) ? twoPlaces(discount) : '', docDiscountPct: '', docDiscountEntry: 'amount' };
}

export function editorFromSources(
  docType: DocType,
  sources: readonly EditorSource[],
  party: Party | null,
  { today, returned = {}, discountTaken = zero, ...options }: FromSourcesOptions,
): EditorState {
  const first = sources[0]?.inv;
  if (!first) throw new Error('editorFromSources: no source');
  const bulk = options.bulk === true || sources.length > 1;
  const offered = sources.flatMap(({ inv, lines }) => lines.map((entry) => ({ ...entry, inv })));
  const stored = offered.map(({ line }) => line);
  const copy = editorFromInvoice(first, stored, party, { copy: true, today, keepSerials: true });
  const qtyToBill: QtyToBill = ({ line, remaining }) =>
    Decimal.max(remaining.minus(amountOrZero(returned[line.id] ?? '')), zero);
  const lines = offered.flatMap(({ inv, ...entry }, at) => {
    const { line, remaining, remainingFree } = entry;
    const toBill = qtyToBill(entry);
    if (toBill.isZero()) return [];
    const billed: EditorLine = {
      ...(copy.lines[at] as EditorLine),
      qty: lineQtyText(toBill),
      freeQty: remainingFree.isZero() ? '' : lineQtyText(remainingFree),
      sourceLineId: line.id,
      sourceNo: bulk ? inv.number : '',
      serialNos: toBill.gte(line.qty)
        ? line.serialNos
        : line.serialNos.slice(0, toBill.plus(remainingFree).floor().toNumber()),
    };
    return [syncDiscount(withoutReturned(billed, toBill, remaining))];
  });
  const advanceMinor = sources.reduce((total, { inv }) => total + inv.receivedOnBillMinor, 0n);
  return {
    ...copy,
    docType,
    paymentMode: 'credit',
    poNumber: bulk ? '' : first.number,
    poDate: bulk ? today : first.docDate,
    ...docDiscountOf(sources, discountTaken, qtyToBill),
    ...roundOffOf(first, options.roundOff ?? copy.roundOff),
    lines,
    receivedRows: [blankPaidRow(advanceMinor > 0n ? { mode: ADVANCE_MODE, amount: paiseAsRupees(advanceMinor) } : {})],
    conversion: billingOf(sources, bulk, qtyToBill),
  };
}

/** Whether a document leaves something of its source documents unbilled, e.g. some goods of an order. */
export function conversionReduced({ conversion, lines }: EditorState): boolean {
  const live = lines.filter(isLiveLine);
  return (conversion?.lines ?? []).some(({ id, remaining, unitCode, unitFactor = '' }) => {
    // Compares the quantities in the unit of the order: 12 pieces on the bill may be 1 box on the order.
    const billed = live
      .filter(({ sourceLineId }) => sourceLineId === id)
      .map(lineNumbers)
      .map((line) => inUnit(line.qty, line, { unitCode, unitFactor: readAmount(unitFactor) ?? line.unitFactor }));
    return amountOrZero(remaining).gt(Rounding.round(sum(billed), Rounding.line));
  });
}

/** Whether to ask the user to keep the order open, because this bill takes only a part of it. */
export function asksPartial(state: EditorState): boolean {
  const [source, second] = state.conversion?.sources ?? [];
  if (state.invoiceId || !source || second) return false;
  return Conversion.asksPartial(source.docType, {
    bulk: state.conversion?.bulk,
    advanceMinor: BigInt(source.advanceMinor),
    reduced: conversionReduced(state),
  });
}

/**
 * If this bill closes its order or challan without billing all of it, returns the type of that order or challan, so
 * that the form can warn the user. Otherwise returns null.
 */
export function completedInPart(state: EditorState): string | null {
  const [source] = state.conversion?.sources ?? [];
  if (state.invoiceId || !source || !conversionReduced(state) || asksPartial(state)) return null;
  // Closing an estimate or a proforma invoice needs no warning, because it promised no goods.
  return DocTypeSpecs.find(source.docType)?.source?.closed === 'converted' ? null : source.docType;
}
