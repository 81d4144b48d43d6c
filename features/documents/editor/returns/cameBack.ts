import { type Decimal, quotient, sum } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';

/** A line of a stored bill of which goods were returned. */
export interface LineBack {
  /** The line as it is stored. */
  readonly line: EditorLine;
  /** Returned quantity in base units. */
  readonly back: Decimal;
}

/**
 * `places` has the returned quantities by the index of the stored line. `baseline` must have the lines in the order in
 * which they are stored.
 */
export function linesThatCameBack(
  baseline: Pick<EditorState, 'lines'> | null,
  places: ReadonlyMap<number, Decimal>,
): LineBack[] {
  const stored = baseline?.lines.filter(isLiveLine) ?? [];
  return [...places].flatMap(([at, back]) => {
    const line = stored[at];
    return line ? [{ line, back }] : [];
  });
}

function baseQty(line: EditorLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return unitFactor.gt(0) ? quotient(qty, unitFactor) : qty;
}

const terms = ['itemId', 'unitPrice', 'unitFactor', 'discountPct', 'gstRate', 'taxCode'] as const;

/**
 * Whether returned goods can count for either of two lines, because both have the same item and terms. Editing a bill
 * can divide a line, e.g. by batch.
 */
const isAlike = (one: EditorLine, other: EditorLine) =>
  one.key === other.key || (one.itemId !== null && terms.every((name) => one[name] === other[name]));

/** The returned lines of which the bill now has less than was returned. */
export const linesBelowReturned = ({ lines }: Pick<EditorState, 'lines'>, cameBack: readonly LineBack[]): LineBack[] =>
  cameBack.filter(({ line }) => {
    const returnedQtys = cameBack.filter((one) => isAlike(line, one.line)).map((one) => one.back);
    const billedQtys = lines.filter((one) => isAlike(line, one)).map(baseQty);
    return Rounding.round(sum(returnedQtys).minus(sum(billedQtys)), Rounding.line).gt(0);
  });
