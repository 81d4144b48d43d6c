import { type Decimal, quotient, sum } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';

/** A line of a stored bill of which goods were returned. */
export interface ReturnedLine {
  readonly line: EditorLine;
  /** Returned quantity in base units. */
  readonly returnedQty: Decimal;
}

/** Finds the bill line of each returned quantity. `returnedQtys` has the quantities by the index of the stored line. */
export function linesWithReturns(
  baseline: Pick<EditorState, 'lines'> | null,
  returnedQtys: ReadonlyMap<number, Decimal>,
): ReturnedLine[] {
  const stored = baseline?.lines.filter(isLiveLine) ?? [];
  return [...returnedQtys].flatMap(([at, returnedQty]) => {
    const line = stored[at];
    return line ? [{ line, returnedQty }] : [];
  });
}

function baseQty(line: EditorLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return unitFactor.gt(0) ? quotient(qty, unitFactor) : qty;
}

const terms = ['itemId', 'unitPrice', 'unitFactor', 'discountPct', 'gstRate', 'taxCode'] as const;

/**
 * Whether two lines are the same line, or have equal `terms`. Editing a bill can split a line into two with equal
 * terms, e.g. by batch.
 */
const isAlike = (one: EditorLine, other: EditorLine) =>
  one.key === other.key || (one.itemId !== null && terms.every((name) => one[name] === other[name]));

/** Finds the lines whose quantity on the edited bill is now smaller than the quantity that was returned. */
export const linesBelowReturned = (
  { lines }: Pick<EditorState, 'lines'>,
  returnedGoods: readonly ReturnedLine[],
): ReturnedLine[] =>
  returnedGoods.filter(({ line }) => {
    const returnedQtys = returnedGoods.filter((one) => isAlike(line, one.line)).map((one) => one.returnedQty);
    const billedQtys = lines.filter((one) => isAlike(line, one)).map(baseQty);
    return Rounding.round(sum(returnedQtys).minus(sum(billedQtys)), Rounding.line).gt(0);
  });
