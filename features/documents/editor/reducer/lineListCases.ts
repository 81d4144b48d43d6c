import { sameChargeName } from '@/domain/documents/sameChargeName';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { taxText } from '../../../shared/documents/lineTax';
import { amountFieldText, amountOrZero, isBadAmount, readAmount } from '../../../shared/values/parseAmount';
import { sharesOf } from '../returns/shares';
import { blankLine, type EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { nextLineKey } from '../state/lineKey';
import { findLine, isLiveLine, withOwnSerials } from '../state/lineNumbers';
import { discountText } from '../state/numberTexts';
import { isSameContent } from '../state/sameEditor';
import { toLineInput } from '../totals/toDocumentInput';
import type { EditorCases, LineListAction } from './editorAction';
import { syncDiscount, withBatch } from './linePrices';

export const newLineOf = (state: EditorState, fields?: Partial<EditorLine>): EditorLine =>
  blankLine({ inclusive: state.priceInclusive, ...fields });

function spliced(state: EditorState, at: number, removed: number, ...added: EditorLine[]): EditorState {
  return { ...state, lines: [...state.lines.slice(0, at), ...added, ...state.lines.slice(at + removed)] };
}

const placeOf = (state: EditorState, key: string | undefined) => state.lines.findIndex((line) => line.key === key);

/**
 * Whether more of the same item can be added to the line's quantity. False for a line with a batch or serial numbers.
 * Also false if a discount was typed in rupees, since it is meant for the goods already on the line. A line with an
 * invalid number, e.g. a quantity of 2,5, stays apart: the number would count as 0, and the goods would not be billed.
 */
const isPlain = (line: EditorLine) =>
  line.itemId &&
  (line.discountEntry !== 'amount' || line.unitOff) &&
  !line.batch &&
  line.serialNos.length === 0 &&
  ![line.qty, line.freeQty, line.mrp].some((text) => isBadAmount(text));

/** Whether two lines have the same discount, in percent or per base unit. */
const sameDiscount = (one: EditorLine, other: EditorLine): boolean =>
  one.discountEntry === other.discountEntry &&
  (one.discountEntry !== 'pct' || one.discountPct === other.discountPct) &&
  JSON.stringify(one.unitOff) === JSON.stringify(other.unitOff);

/**
 * The saved fields that must be equal before two lines are merged, since the merged line has only one value for each.
 */
function savedFields(line: EditorLine) {
  const { qty, freeQty, unitPrice, discountPct, discount, sourceLineId, agreed, ...saved } = toLineInput(
    line,
    true,
    true,
  );
  return saved;
}

/** Whether the prices of two lines are equal or follow the same price list, so that the lines can be merged. */
const samePrice = (one: EditorLine, other: EditorLine): boolean =>
  one.unitPrice === other.unitPrice ||
  Boolean(one.priceAuto && other.priceAuto && JSON.stringify(one.priceList) === JSON.stringify(other.priceList));

const added = (one: string, other: string) => amountFieldText(amountOrZero(one).plus(amountOrZero(other)));

/** A deduction, i.e. a charge below 0, is not taxed. */
const untaxed = { gstRate: '0', cessRate: '', taxCode: 'none' } as const;

/**
 * Divides a discount that was typed in rupees among the batches that a line is split into. Any other discount follows
 * from the quantity of each part.
 */
function discountParts({ discount, discountEntry, unitOff }: EditorLine, parts: readonly Decimal[]): string[] {
  const all = sum(parts);
  const typed = discountEntry === 'amount' && !unitOff ? readAmount(discount) : null;
  if (!typed || all.isZero()) return parts.map(() => discount);
  let [givenSoFar, qtySoFar] = [zero, zero];
  return parts.map((part) => {
    qtySoFar = qtySoFar.plus(part);
    const discountSoFar = Rounding.round(typed.times(qtySoFar).div(all), Rounding.minor);
    const partDiscount = discountSoFar.minus(givenSoFar);
    givenSoFar = discountSoFar;
    return discountText(partDiscount);
  });
}

function withCharge(
  state: EditorState,
  { name, amount, sac, gstRate, taxCode }: Extract<LineListAction, { type: 'setCharge' }>,
): EditorState {
  const value = readAmount(amount);
  const unitPrice = value?.isZero() ? '' : amount.trim();
  const isNamed = (line: EditorLine) => line.kind === 'charge' && sameChargeName(line.name, name);
  const line = state.lines.find(isNamed);
  if (!line && unitPrice === '') return state;
  const tax = { gstRate, cessRate: '', taxCode };
  const deducts = value?.lt(0) === true;
  // On a return, a charge has the tax and the input tax credit that it has on the bill.
  const existing = line ?? state.returning?.billedCharges.find(isNamed);
  if (existing) {
    const { gstRate, cessRate, taxCode } = readAmount(existing.unitPrice)?.lt(0) ? tax : existing;
    const ownTax = existing.before?.tax ?? { gstRate, cessRate, taxCode };
    const typed = { ...existing, unitPrice, ...(deducts ? untaxed : ownTax), before: { tax: ownTax } };
    if (!line) return spliced(state, state.lines.length, 0, { ...typed, key: nextLineKey() });
    return { ...state, lines: state.lines.flatMap((each) => (each === line ? typed : isNamed(each) ? [] : each)) };
  }
  const itc = state.lines.find(({ kind }) => kind === 'charge')?.itc ?? 'input';
  const fields = {
    kind: 'charge',
    name,
    hsnSac: sac,
    qty: '1',
    unitPrice,
    itc,
    itemTax: taxText(tax),
    before: { tax },
  } as const;
  return spliced(state, state.lines.length, 0, newLineOf(state, { ...fields, ...(deducts ? untaxed : tax) }));
}

/** Whether the document has exactly these charges, compared by name and amount. */
const hasCharges = ({ lines }: EditorState, charges: readonly EditorLine[]): boolean => {
  const own = lines.filter((line) => line.kind === 'charge' && isLiveLine(line));
  const isAlike = (one: EditorLine, other: EditorLine) =>
    sameChargeName(one.name, other.name) && amountOrZero(one.unitPrice).eq(amountOrZero(other.unitPrice));
  return own.length === charges.length && own.every((one) => charges.some((other) => isAlike(one, other)));
};

export const lineListCases: EditorCases<LineListAction> = {
  addLine(state, { line, after, before }) {
    const anchor = placeOf(state, after ?? before);
    const at = anchor < 0 ? state.lines.length : anchor + (after === undefined ? 0 : 1);
    return spliced(state, at, 0, withOwnSerials(state, newLineOf(state, line)));
  },

  commitQuick(before, { merge }) {
    const { quick, lines } = before;
    if (!isLiveLine(quick)) return before;
    const state = { ...before, quick: newLineOf(before) };
    const line = quick.kind === 'item' && quick.qty === '' ? { ...quick, qty: '1' } : quick;
    const isPartner = (other: EditorLine) =>
      isPlain(other) &&
      samePrice(other, line) &&
      sameDiscount(other, line) &&
      isSameContent(savedFields(other), savedFields(line)) &&
      // If a bill has an item on two lines, its return keeps them apart.
      (!before.returning || other.sourceLineId === line.sourceLineId);
    const partner = merge && isPlain(line) ? lines.find(isPartner) : undefined;
    if (!partner) return spliced(state, lines.length, 0, line);
    const merged = { ...partner, qty: added(partner.qty, line.qty), freeQty: added(partner.freeQty, line.freeQty) };
    return spliced(state, lines.indexOf(partner), 1, syncDiscount(merged));
  },

  moveLine(state, { key, to }) {
    const from = placeOf(state, key);
    const line = state.lines[from];
    const at = Math.min(Math.max(to, 0), state.lines.length - 1);
    return line && at !== from ? spliced(spliced(state, from, 1), at, 0, line) : state;
  },

  duplicateLine(state, { key }) {
    const at = placeOf(state, key);
    const line = state.lines[at];
    return line ? spliced(state, at + 1, 0, { ...line, key: nextLineKey(), serialNos: [] }) : state;
  },

  removeLine(state, { key }) {
    if (key === state.quick.key) return { ...state, quick: newLineOf(state) };
    const at = placeOf(state, key);
    return at < 0 ? state : spliced(state, at, 1);
  },

  applyBatches(state, { key, picks, opts }) {
    const line = findLine(state, key);
    if (!line || picks.length === 0) return state;
    const discounts = discountParts(
      line,
      picks.map(({ qty }) => amountOrZero(qty)),
    );
    const listed = line !== state.quick;
    const copies = picks.map(({ batch, qty }, at) => {
      // Only the first part keeps the free quantity. Otherwise each batch would have it once more.
      const own = at === 0 ? { key: listed ? key : nextLineKey() } : { key: nextLineKey(), freeQty: '' };
      return withBatch({ ...line, qty, discount: discounts[at] ?? '', ...own }, batch, opts);
    });
    if (listed) return spliced(state, placeOf(state, key), 1, ...copies);
    return { ...state, lines: [...state.lines, ...copies], quick: newLineOf(state) };
  },

  setCharge(before, action) {
    const state = withCharge(before, action);
    const { returning } = state;
    // Charges count as typed only if they differ from those that the editor would fill in.
    return returning
      ? { ...state, returning: { ...returning, chargesTyped: !hasCharges(state, sharesOf(state, returning).charges) } }
      : state;
  },
};
