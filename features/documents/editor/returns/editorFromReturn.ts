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

/** A bill, with the data that its return is computed from. */
export interface BillToReturn {
  readonly left: BillLeft;
  /**
   * Whether the bill was amended after the return was saved. The return's share of discount and points may then have
   * changed.
   */
  readonly correctedSince: boolean;
  readonly party: Party | null;
  /** The amount that the bill would owe without the set-off against this return. */
  readonly owesMinor: bigint;
  /** Points that the bill earned, in hundredths. */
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

/**
 * Sets a return off against its bill. The amount is the value of all that is left to return, but no more than the bill
 * still owes. If less is returned, the editor lowers the amount.
 */
export function linkToBill({ left: { bill, totalMinor, points }, owesMinor }: BillToReturn, sold: boolean) {
  const linkMinor = smaller(totalMinor - (sold ? points.valueMinor : 0n), owesMinor);
  return linkMinor > 0n ? [{ invoiceId: bill.id, amountMinor: String(linkMinor) }] : [];
}

/**
 * Fills a new credit or debit note with all that is left to return of a bill, and sets it off against what the bill
 * still owes.
 */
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
    // A customer without a party record has no account to credit, and is paid in cash.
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

/**
 * Links a line of a stored return to its line of the bill. A price or discount that equals the bill's is computed from
 * the bill from now on. Any other price or discount stays.
 */
function linkedLine(line: EditorLine, { id, line: billed }: ReturnableLine, bill: BillPricing): EditorLine {
  const price = quotient(toDecimal(billed.priceList?.retail.price ?? '0'), lineNumbers(line).unitFactor);
  return {
    ...line,
    sourceLineId: id,
    priceList: billed.priceList,
    unitChoices: line.unitChoices ?? billed.unitChoices,
    priceAuto: unitPriceText(price) === line.unitPrice,
    unitOff: line.discountEntry === 'amount' ? billedOff(line, line.unitOff ?? billed.unitOff, bill) : null,
  };
}

/**
 * Returns the discount per base unit of a stored return line, or null if the line does not have the discount of its
 * bill. A rounded discount stays rounded: otherwise editing the notes could change the return's total by a paisa.
 */
function billedOff(line: EditorLine, unitOff: MasterPrice | null, bill: BillPricing): MasterPrice | null {
  const discount = amountOrZero(line.discount);
  const off = unitOff && Rounding.round(offOnBill(unitOff, pricedLineOf(line, bill)), Rounding.line);
  if (!off || !isNear(off.toFixed(), discount.toFixed(), 0.01)) return null;
  return off.eq(discount) ? unitOff : offEach(discount, lineNumbers(line), bill.priceInclusive);
}

/**
 * If a return's stored discount or points differ from the computed share of the bill by no more than this, they count
 * as filled in by the editor, not as typed.
 */
const ROUNDED_MOST = 0.05;

/** Links a stored return to its bill again. `billLines` has the id of the bill line for each line of the return. */
export function storedReturn(
  stored: EditorState,
  from: BillToReturn,
  billLines: readonly (string | undefined)[],
  pricing: BillPricing,
): EditorState {
  const sold = stored.docType === 'credit_note';
  const bill = returningBillOf(from.left, copyOf(from, stored.docDate), sold);
  const linkedLines = stored.lines.map((line, at) => {
    const billed = bill.lines.find(({ id }) => id === billLines[at]);
    return billed ? linkedLine(line, billed, pricing) : line;
  });
  const state = { ...stored, lines: linkedLines };
  const computedShares = sharesOf({ ...state, lines: linkedLines.map((line) => ({ ...line, freeAuto: true })) }, bill);
  const lines = linkedLines.map((line) => {
    const free = computedShares.free[line.key] ?? '';
    return line.kind === 'item' ? { ...line, freeAuto: isNear(free, line.freeQty, 0) } : line;
  });
  const charges = lines.filter(({ kind }) => kind === 'charge');
  // Returns the stored value if the editor had filled it in. If the user had typed it, returns the computed share
  // instead: a field that differs from `returning.filled` counts as typed, and the editor does not change it.
  function filledValue(field: 'docDiscount' | 'loyaltyPoints') {
    const value = amountOrZero(stored[field]);
    const isShare = isNear(stored[field], computedShares[field], ROUNDED_MOST);
    // If the bill was amended after the return was saved, the stored value may be a share of the bill's former discount
    // or points, which is not known here. So any value up to what is left on the bill counts as filled in by the
    // editor.
    const mayBeFormerShare = from.correctedSince && value.gt(0) && value.lte(amountOrZero(bill.filled[field]));
    return isShare || mayBeFormerShare ? stored[field] : computedShares[field];
  }
  const filled = { docDiscount: filledValue('docDiscount'), loyaltyPoints: filledValue('loyaltyPoints') };
  const free = Object.fromEntries(lines.map(({ key, freeQty }) => [key, freeQty]));
  return {
    ...state,
    lines,
    billedPoints: sold ? pointsLeft(from) : null,
    returning: {
      ...bill,
      filled,
      chargesTyped: charges.length > 0 && computedShares.charges.length === 0,
      stored: { ...filled, charges, free, goods: goodsKey({ lines }) },
    },
  };
}

/**
 * Returns the set-off that the editor fills in for a return: against its bill, with the highest possible amount. It is
 * lowered later if the return's total is less. Returns null if the user has changed the set-offs of the stored return.
 */
export function followingLinks(stored: EditorState, from: BillToReturn): EditorState['billLinks'] | null {
  const most = linkToBill(from, stored.docType === 'credit_note');
  const [link, ...others] = stored.billLinks;
  if (!link) return most.length === 0 ? most : null;
  return others.length === 0 && link.invoiceId === stored.refInvoiceId ? most : null;
}
