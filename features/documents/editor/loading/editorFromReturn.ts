import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import type { Party } from '@/data/parties/partyList';
import type { DocType } from '@/domain/documents/documentTypes';
import type { GoodsLeft } from '@/domain/documents/returnedGoods';
import { Decimal, quotient, sum, zero } from '@/domain/money/decimal';
import { smaller } from '@/domain/money/smaller';
import { fold } from '@/domain/stock/fold';
import { sameChargeName } from '../reducer/lineListCases';
import type { EditorLine } from '../state/editorLine';
import type { EditorState, EditorTerms } from '../state/editorState';
import { lineQtyText, paiseAsRupees, twoPlacesOrBlank } from '../state/numberTexts';
import { type ReturningBill, withReturnShares } from '../state/returning';
import { billedPointsOf, editorFromInvoice, pointsOf } from './editorFromInvoice';

/** A bill as it stands when a return of it is begun. */
export interface BillToReturn {
  readonly bill: Invoice;
  readonly lines: readonly InvoiceLine[];
  readonly party: Party | null;
  /** By line, what has not come back yet. */
  readonly left: ReadonlyMap<string, GoodsLeft>;
  /** The earlier returns. */
  readonly notes: readonly Invoice[];
  readonly noteLines: readonly InvoiceLine[];
  readonly owesMinor: bigint;
  readonly earnedC: bigint;
  readonly terms: EditorTerms;
}

const worthOf = (line: InvoiceLine) => sum([line.taxable, line.cgst, line.sgst, line.igst, line.cess, line.other]);

/** Of rupees off a whole line, a part of the goods takes its part. */
function withUnitOff(line: EditorLine, { discount, qty, unitFactor, inclusive }: InvoiceLine): EditorLine {
  if (line.discountEntry !== 'amount' || line.unitOff || !qty.gt(0)) return line;
  return { ...line, unitOff: { price: quotient(discount, qty).times(unitFactor).toFixed(), inclusive } };
}

/** A credit or debit note that takes back what is left of a bill, and is set off against what the bill still owes. */
export function editorFromReturn(docType: DocType, from: BillToReturn, today: string): EditorState {
  const { bill, lines, party, left, notes, noteLines } = from;
  const sold = docType === 'credit_note';
  const copy = editorFromInvoice(bill, lines, party, { copy: true, today, keepSerials: true });
  const serialKey = ({ itemId }: InvoiceLine, serialNo: string) => `${itemId} ${fold(serialNo)}`;
  const serialsBack = new Set(noteLines.flatMap((line) => line.serialNos.map((no) => serialKey(line, no))));

  const goods = lines.flatMap((line, at) => {
    const open = left.get(line.id);
    if (!open || open.qty.isZero()) return [];
    const returned = {
      ...withUnitOff(copy.lines[at] as EditorLine, line),
      sourceLineId: line.id,
      qty: lineQtyText(open.qty),
      freeQty: open.freeQty.isZero() ? '' : lineQtyText(open.freeQty),
      freeAuto: !open.freeQty.isZero(),
      serialNos: line.serialNos.filter((no) => !serialsBack.has(serialKey(line, no))),
    };
    return [{ line, open, returned }];
  });
  const charges = copy.lines.filter(
    ({ kind, name }) =>
      kind === 'charge' && !noteLines.some((back) => back.kind === 'charge' && sameChargeName(back.description, name)),
  );

  const rest = (of: (invoice: Invoice) => bigint) => notes.reduce((open, note) => open - of(note), of(bill));
  // More may have been given back than the bill had used.
  const unused = (of: (invoice: Invoice) => bigint) => (rest(of) > 0n ? rest(of) : 0n);
  const pointsLeftC = unused((invoice) => invoice.loyaltyPointsC);
  const discountLeft = Decimal.max(
    notes.reduce((open, note) => open.minus(note.docDiscount), bill.docDiscount),
    zero,
  );
  // Each part was rounded by itself: the last one makes up for all of them.
  const roundOffMinor = rest((invoice) => invoice.roundOffMinor);
  const filled = {
    docDiscount: twoPlacesOrBlank(discountLeft),
    loyaltyPoints: sold ? pointsOf({ ...bill, loyaltyPointsC: pointsLeftC }).loyaltyPoints : '',
  };
  const returning: ReturningBill = {
    lines: goods.map(({ line, open, returned }) => ({
      id: line.id,
      itemId: line.itemId,
      name: line.description,
      qty: returned.qty,
      freeQty: returned.freeQty,
      unitFactor: returned.unitFactor,
      worth: (line.qty.isZero() ? zero : worthOf(line).times(open.qty).div(line.qty)).toFixed(),
    })),
    docDiscount: discountLeft.toFixed(),
    points: String(sold ? pointsLeftC : 0n),
    total: paiseAsRupees(unused((invoice) => invoice.grandTotalMinor)),
    roundOffMost: paiseAsRupees((roundOffMinor < 0n ? -roundOffMinor : roundOffMinor) + 100n),
    charges,
    chargesTyped: false,
    filled,
  };

  const leftMinor = rest((invoice) => invoice.grandTotalMinor - (sold ? invoice.loyaltyValueMinor : 0n));
  const linkMinor = smaller(leftMinor, from.owesMinor);
  return withReturnShares({
    ...copy,
    ...filled,
    docDiscountPct: '',
    docDiscountEntry: 'amount',
    loyaltyUse: filled.loyaltyPoints !== '',
    billedPoints: sold
      ? {
          ...billedPointsOf(bill, from.earnedC),
          used: String(pointsLeftC),
          worthMinor: String(unused((invoice) => invoice.loyaltyValueMinor)),
        }
      : null,
    ...(bill.supplierGstType && { supplierGstType: bill.supplierGstType }),
    docType,
    lines: [...goods.map(({ returned }) => returned), ...charges],
    // A passer-by has no account that could be credited.
    paymentMode: sold && !bill.partyId ? 'cash' : 'credit',
    refInvoiceId: bill.id,
    terms: from.terms,
    refInvoiceNumber: sold ? bill.number : bill.supplierBillNo,
    refInvoiceDate: (!sold && bill.supplierBillDate) || bill.docDate,
    billLinks: linkMinor > 0n ? [{ invoiceId: bill.id, amountMinor: String(linkMinor) }] : [],
    returning,
  });
}
