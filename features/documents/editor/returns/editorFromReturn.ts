import type { BillLeft } from '@/data/documents/billLeft';
import type { Party } from '@/data/parties/partyList';
import type { DocType } from '@/domain/documents/documentTypes';
import { type MasterPrice, offOnBill } from '@/domain/items/priceOnBill';
import { quotient, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { smaller } from '@/domain/money/smaller';
import { amountOrZero } from '../../../shared/values/parseAmount';
import { billedPointsOf, editorFromInvoice } from '../loading/editorFromInvoice';
import { type BillPricing, pricedLineOf } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import type { BilledPoints, EditorState, EditorTerms } from '../state/editorState';
import { lineNumbers } from '../state/lineNumbers';
import { unitPriceText } from '../state/numberTexts';
import { goodsKey } from './leftOfBill';
import { offEach, type ReturnableLine, returningBillOf } from './returningBill';
import { sharesOf, withReturnShares } from './shares';

/** A bill as it stands when a return of it is written. */
export interface BillToReturn {
  readonly left: BillLeft;
  /** Since the return was written, so that what was its share of the bill is another by now. */
  readonly correctedSince: boolean;
  readonly party: Party | null;
  /** Without what this return settles of it. */
  readonly owesMinor: bigint;
  /** The points that the bill earned. */
  readonly earnedC: bigint;
  readonly terms: EditorTerms;
}

const copyOf = ({ left, party }: BillToReturn, today: string) =>
  editorFromInvoice(left.bill, left.lines, party, { copy: true, today, keepSerials: true });

const pointsLeft = ({ left: { bill, points }, earnedC }: BillToReturn): BilledPoints => ({
  ...billedPointsOf(bill, earnedC),
  used: String(points.pointsC),
  worthMinor: String(points.valueMinor),
});

/** As much as the return can settle of its bill. It settles less while it is worth less. */
export function linkToBill({ left: { bill, totalMinor, points }, owesMinor }: BillToReturn, sold: boolean) {
  const linkMinor = smaller(totalMinor - (sold ? points.valueMinor : 0n), owesMinor);
  return linkMinor > 0n ? [{ invoiceId: bill.id, amountMinor: String(linkMinor) }] : [];
}

/** A credit or debit note that takes back what is left of a bill, and is set off against what the bill still owes. */
export function editorFromReturn(docType: DocType, from: BillToReturn, today: string): EditorState {
  const { bill } = from.left;
  const sold = docType === 'credit_note';
  const copy = copyOf(from, today);
  const returning = returningBillOf(from.left, copy, sold);
  return withReturnShares({
    ...copy,
    ...returning.filled,
    docDiscountPct: '',
    docDiscountEntry: 'amount',
    loyaltyUse: returning.filled.loyaltyPoints !== '',
    billedPoints: sold ? pointsLeft(from) : null,
    ...(bill.supplierGstType && { supplierGstType: bill.supplierGstType }),
    docType,
    lines: [...returning.lines.map(({ line }) => line), ...returning.charges],
    // A passer-by has no account that could be credited.
    paymentMode: sold && !bill.partyId ? 'cash' : 'credit',
    refInvoiceId: bill.id,
    terms: from.terms,
    refInvoiceNumber: sold ? bill.number : bill.supplierBillNo,
    refInvoiceDate: (!sold && bill.supplierBillDate) || bill.docDate,
    billLinks: linkToBill(from, sold),
    returning,
  });
}

const isNear = (one: string, other: string, most: number) =>
  amountOrZero(one).minus(amountOrZero(other)).abs().lte(most);

/** A line of a stored return at its place on the bill. What differs from the bill was typed, and stays. */
function tiedLine(line: EditorLine, { id, line: billed }: ReturnableLine, bill: BillPricing): EditorLine {
  const price = quotient(toDecimal(billed.priceList?.retail.price ?? '0'), lineNumbers(line).unitFactor);
  return {
    ...line,
    sourceLineId: id,
    priceList: billed.priceList,
    unitChoices: line.unitChoices ?? billed.unitChoices,
    priceAuto: unitPriceText(price) === line.unitPrice,
    unitOff: line.discountEntry === 'amount' ? offAsBilled(line, line.unitOff ?? billed.unitOff, bill) : null,
  };
}

/**
 * What comes off each piece of a stored return, if that is what the bill took off. Where its discount was rounded when it was
 * typed, a note would else move it back by a part of a paisa, and the total by a whole one.
 */
function offAsBilled(line: EditorLine, unitOff: MasterPrice | null, bill: BillPricing): MasterPrice | null {
  const discount = amountOrZero(line.discount);
  const off = unitOff && Rounding.round(offOnBill(unitOff, pricedLineOf(line, bill)), Rounding.line);
  if (!off || !isNear(off.toFixed(), discount.toFixed(), 0.01)) return null;
  return off.eq(discount) ? unitOff : offEach(discount, lineNumbers(line), bill.priceInclusive);
}

/** Charges and points are counted in hundredths, each part rounded by itself. */
const ROUNDED_MOST = 0.05;

/**
 * A stored return goes on following its bill. `billLines` tells by the index of each line which line of the bill it is from:
 * what was edited since has new ones.
 */
export function storedReturn(
  stored: EditorState,
  from: BillToReturn,
  billLines: readonly (string | undefined)[],
  pricing: BillPricing,
): EditorState {
  const sold = stored.docType === 'credit_note';
  const bill = returningBillOf(from.left, copyOf(from, stored.docDate), sold);
  const placed = stored.lines.map((line, at) => {
    const billed = bill.lines.find(({ id }) => id === billLines[at]);
    return billed ? tiedLine(line, billed, pricing) : line;
  });
  const state = { ...stored, lines: placed };
  const alone = sharesOf({ ...state, lines: placed.map((line) => ({ ...line, freeAuto: true })) }, bill);
  const lines = placed.map((line) => {
    const free = alone.free[line.key] ?? '';
    return line.kind === 'item' ? { ...line, freeAuto: isNear(free, line.freeQty, 0) } : line;
  });
  const charges = lines.filter(({ kind }) => kind === 'charge');
  // What was typed is never what the return would take by itself.
  function untyped(field: 'docDiscount' | 'loyaltyPoints') {
    const own = amountOrZero(stored[field]);
    const wasShare = from.correctedSince && own.gt(0) && own.lte(amountOrZero(bill.filled[field]));
    return wasShare || isNear(stored[field], alone[field], ROUNDED_MOST) ? stored[field] : alone[field];
  }
  const filled = { docDiscount: untyped('docDiscount'), loyaltyPoints: untyped('loyaltyPoints') };
  const free = Object.fromEntries(lines.map(({ key, freeQty }) => [key, freeQty]));
  return {
    ...state,
    lines,
    billedPoints: sold ? pointsLeft(from) : null,
    returning: {
      ...bill,
      filled,
      chargesTyped: charges.length > 0 && alone.charges.length === 0,
      stored: { ...filled, charges, free, goods: goodsKey({ lines }) },
    },
  };
}

/** The links of a return that follow what it is worth; null where somebody has set them by hand. */
export function followingLinks(stored: EditorState, from: BillToReturn): EditorState['billLinks'] | null {
  const most = linkToBill(from, stored.docType === 'credit_note');
  const [link, ...others] = stored.billLinks;
  if (!link) return most.length === 0 ? most : null;
  return others.length === 0 && link.invoiceId === stored.refInvoiceId ? most : null;
}
