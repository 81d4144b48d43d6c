import { inUnit } from '@/data/documents/conversionSource';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { pointsText } from '@/domain/parties/loyalty';
import { amountOrZero } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineNumbers } from '../state/lineNumbers';
import { lineQtyText, twoPlacesOrBlank } from '../state/numberTexts';
import { keepsItsGoods, returnedParts } from './leftOfBill';
import type { ReturningBill } from './returningBill';
import { sameGoods, tiedToBill } from './tiedToBill';

/** The discount, points, charges and free goods on a return, as the editor fills them in. */
export interface Shares {
  readonly docDiscount: string;
  readonly loyaltyPoints: string;
  readonly charges: readonly EditorLine[];
  /** Free quantity by the key of the line. */
  readonly free: Readonly<Record<string, string>>;
}

/** Converts the free quantity of a bill line to the unit of a line on the return, e.g. one box to twelve pieces. */
const freeIn = (line: EditorLine, billed: EditorLine) =>
  inUnit(lineNumbers(billed).freeQty, lineNumbers(billed), lineNumbers(line));

/**
 * Free goods are returned with the last goods of their bill line. If the return has several lines for one bill line,
 * e.g. one per batch, the last of them gets the free goods.
 */
function freeGoods(lines: readonly EditorLine[], bill: ReturningBill, parts: readonly Decimal[]) {
  const free = new Map<string, Decimal>();
  for (const [at, { id, line: billed }] of bill.lines.entries()) {
    if (billed.freeQty === '' || !parts[at]?.eq(1)) continue;
    const candidates = lines.filter((line) => line.freeAuto && sameGoods(line, billed));
    const line = candidates.findLast(({ sourceLineId }) => sourceLineId === id) ?? candidates.at(-1);
    if (line) free.set(line.key, (free.get(line.key) ?? zero).plus(freeIn(line, billed)));
  }
  return Object.fromEntries([...free].map(([key, qty]) => [key, lineQtyText(qty)]));
}

export function sharesOf(state: EditorState, bill: ReturningBill): Shares {
  const parts = returnedParts(state, bill);
  const returnsAll = parts.every((part) => part.eq(1));
  const worths = bill.lines.map(({ worth }) => amountOrZero(worth));
  const totalWorth = sum(worths);
  const share = totalWorth.isZero()
    ? zero
    : sum(worths.map((worth, at) => worth.times(parts[at] ?? zero))).div(totalWorth);
  const discountLeft = amountOrZero(bill.docDiscount);
  const pointsLeft = new Decimal(bill.points);
  const pointsC = BigInt((returnsAll ? pointsLeft : pointsLeft.times(share).floor()).toFixed(0));
  return {
    docDiscount: twoPlacesOrBlank(
      returnsAll ? discountLeft : Rounding.round(discountLeft.times(share), Rounding.minor),
    ),
    loyaltyPoints: pointsC > 0n ? pointsText(pointsC) : '',
    charges: returnsAll ? bill.charges : [],
    free: freeGoods(state.lines, bill, parts),
  };
}

const withFree = (line: EditorLine, freeQty: string) =>
  line.freeAuto && line.freeQty !== freeQty ? { ...line, freeQty } : line;

/**
 * On a return, fills in its share of the bill's discount, points, free goods and charges. Values that the user typed
 * stay. Runs after every edit.
 */
export function withReturnShares(before: EditorState): EditorState {
  const { returning } = before;
  if (!returning) return before;
  const state = tiedToBill(before, returning);
  const { charges, free, ...filled } =
    keepsItsGoods(state) && returning.stored ? returning.stored : sharesOf(state, returning);
  const { docDiscount, loyaltyPoints } = returning.filled;
  // Compares the switch for points as well: if the user has switched points off, their number is still in its field.
  const pointsUntyped = state.loyaltyPoints === loyaltyPoints && state.loyaltyUse === (loyaltyPoints !== '');
  const untyped = {
    ...(state.docDiscount === docDiscount && { docDiscount: filled.docDiscount }),
    ...(pointsUntyped && { loyaltyPoints: filled.loyaltyPoints, loyaltyUse: filled.loyaltyPoints !== '' }),
  };

  const ownCharges = state.lines.filter(({ kind }) => kind === 'charge');
  const keepsCharges = returning.chargesTyped || (charges.length > 0 && ownCharges.length > 0);
  const goods = state.lines.filter(({ kind }) => kind !== 'charge').map((line) => withFree(line, free[line.key] ?? ''));
  const lines = [...goods, ...(keepsCharges ? ownCharges : charges)];
  const sameLines = lines.length === state.lines.length && lines.every((line, at) => line === state.lines[at]);
  return {
    ...state,
    ...untyped,
    lines: sameLines ? state.lines : lines,
    returning: {
      ...returning,
      filled: { docDiscount: filled.docDiscount, loyaltyPoints: filled.loyaltyPoints },
    },
  };
}
