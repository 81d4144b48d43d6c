import { inUnit } from '@/data/documents/conversionSource';
import { goodsLeft } from '@/domain/documents/returnedGoods';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { pointsText } from '@/domain/parties/loyalty';
import { readAmount } from '../../../shared/values/parseAmount';
import { blankLine, type EditorLine } from './editorLine';
import type { EditorState } from './editorState';
import { isLiveLine, lineNumbers } from './lineNumbers';
import { lineQtyText, twoPlacesOrBlank } from './numberTexts';

/** What of a bill had not come back when its return was begun. */
export interface ReturningBill {
  readonly lines: readonly {
    readonly id: string;
    readonly itemId: string | null;
    readonly name: string;
    readonly qty: string;
    readonly freeQty: string;
    readonly unitFactor: string;
    /** With its tax. */
    readonly worth: string;
  }[];
  readonly docDiscount: string;
  /** In hundredths. */
  readonly points: string;
  /** What the bill came to, less what came back. */
  readonly total: string;
  /** The most by which the last return may differ from its own sum, to leave the party where it stood before the bill. */
  readonly roundOffMost: string;
  readonly charges: readonly EditorLine[];
  /** Somebody has typed a charge: they are left alone. */
  readonly chargesTyped: boolean;
  /** What the editor filled in itself. Where the form says something else, somebody has typed. */
  readonly filled: { readonly docDiscount: string; readonly loyaltyPoints: string };
}

const amount = (text: string) => readAmount(text) ?? zero;

/** The line of the bill that a line takes back; none once somebody has put another item on it. */
const billLineOf = ({ sourceLineId, itemId }: EditorLine, bill: ReturningBill) =>
  bill.lines.find((line) => line.id === sourceLineId && line.itemId === itemId);

/** How much of each line of the bill comes back, 1 for all that is left of it. */
function partsBack({ lines }: Pick<EditorState, 'lines'>, bill: ReturningBill): Decimal[] {
  const back = new Map<string, Decimal>();
  for (const line of lines) {
    const billed = billLineOf(line, bill);
    if (!billed) continue;
    const { qty, unitFactor } = lineNumbers(line);
    const part = inUnit(qty, unitFactor, amount(billed.unitFactor));
    back.set(billed.id, (back.get(billed.id) ?? zero).plus(part));
  }
  return bill.lines.map(({ id, qty }) => {
    const left = amount(qty);
    const part = Rounding.round(back.get(id) ?? zero, Rounding.line);
    return left.isZero() || part.gte(left) ? new Decimal(1) : part.div(left);
  });
}

/** The last of the bill's goods come back with this return. */
export const returnsTheRest = (state: Pick<EditorState, 'lines' | 'returning'>): boolean =>
  state.returning !== null && partsBack(state, state.returning).every((part) => part.eq(1));

/** The lines that take back more than the bill has left, as the books count it. */
export function linesAboveBilled({ returning, lines }: EditorState): EditorLine[] {
  if (!returning) return [];
  const billed = returning.lines.map((line) => ({
    ...line,
    ...lineNumbers(blankLine(line)),
    sourceLineId: null,
    discount: null,
  }));
  const back = lines
    .filter((line) => line.kind === 'item' && isLiveLine(line))
    .map((line) => ({ ...line, ...lineNumbers(line), id: line.key, discount: null }));
  const { above } = goodsLeft(billed, back);
  return lines.filter(({ key }) => above.has(key));
}

/**
 * Of the bill's discount and points a return takes the share of its goods, and the last one whatever is left. Free goods come
 * back with the last of their line, charges with the last of all. What somebody typed stays.
 */
export function withReturnShares(state: EditorState): EditorState {
  const { returning } = state;
  if (!returning) return state;
  const parts = partsBack(state, returning);
  const whole = parts.every((part) => part.eq(1));
  const worths = returning.lines.map(({ worth }) => amount(worth));
  const all = sum(worths);
  const share = all.isZero() ? zero : sum(worths.map((worth, at) => worth.times(parts[at] ?? zero))).div(all);

  const discountLeft = amount(returning.docDiscount);
  const pointsLeft = new Decimal(returning.points);
  const pointsC = BigInt((whole ? pointsLeft : pointsLeft.times(share).floor()).toFixed(0));
  const filled = {
    docDiscount: twoPlacesOrBlank(whole ? discountLeft : Rounding.round(discountLeft.times(share), Rounding.minor)),
    loyaltyPoints: pointsC > 0n ? pointsText(pointsC) : '',
  };
  const { docDiscount, loyaltyPoints } = returning.filled;
  // The switch may have been turned off, with the points still in their box.
  const pointsUntyped = state.loyaltyPoints === loyaltyPoints && state.loyaltyUse === (loyaltyPoints !== '');
  const untyped = {
    ...(state.docDiscount === docDiscount && { docDiscount: filled.docDiscount }),
    ...(pointsUntyped && { loyaltyPoints: filled.loyaltyPoints, loyaltyUse: filled.loyaltyPoints !== '' }),
  };

  const ownCharges = state.lines.filter(({ kind }) => kind === 'charge');
  const keepsCharges = returning.chargesTyped || (whole && ownCharges.length > 0);
  const charges = keepsCharges ? ownCharges : whole ? returning.charges : [];
  const goods = withFreeGoods(
    state.lines.filter(({ kind }) => kind !== 'charge'),
    returning,
    parts,
  );
  const lines = [...goods, ...charges];
  const sameLines = lines.length === state.lines.length && lines.every((line, at) => line === state.lines[at]);
  return {
    ...state,
    ...untyped,
    lines: sameLines ? state.lines : lines,
    returning: { ...returning, filled },
  };
}

/** A free box is twelve free pieces on a line that counts them. */
const freeIn = (line: EditorLine, { freeQty, unitFactor }: ReturningBill['lines'][number]) =>
  lineQtyText(inUnit(amount(freeQty), amount(unitFactor), lineNumbers(line).unitFactor));

/** A line that was split, as by its batches, has its free goods on the last part. */
function withFreeGoods(lines: readonly EditorLine[], bill: ReturningBill, parts: readonly Decimal[]): EditorLine[] {
  const lastParts = new Map(lines.filter(({ freeAuto }) => freeAuto).map((line) => [line.sourceLineId, line]));
  return lines.map((line) => {
    if (!line.freeAuto) return line;
    const billed = billLineOf(line, bill);
    const all = billed && parts[bill.lines.indexOf(billed)]?.eq(1) && lastParts.get(line.sourceLineId) === line;
    const freeQty = all && billed.freeQty ? freeIn(line, billed) : '';
    return line.freeQty === freeQty ? line : { ...line, freeQty };
  });
}
