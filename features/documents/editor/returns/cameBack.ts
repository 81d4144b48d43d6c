import { type Decimal, quotient, sum } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';

/** A line of a stored bill of which something came back. */
export interface LineBack {
  /** As it is stored. */
  readonly line: EditorLine;
  /** In base units. */
  readonly back: Decimal;
}

/** `places` counts the lines as they are stored, which is how the form had them when it was filled or saved. */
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

/** What came back of one line may stand on another by now, if that was sold alike: of another batch, say. */
const isAlike = (one: EditorLine, other: EditorLine) =>
  one.key === other.key || (one.itemId !== null && terms.every((name) => one[name] === other[name]));

/** The lines of which a bill holds less than came back. */
export const linesBelowReturned = ({ lines }: Pick<EditorState, 'lines'>, cameBack: readonly LineBack[]): LineBack[] =>
  cameBack.filter(({ line }) => {
    const back = cameBack.filter((one) => isAlike(line, one.line)).map((one) => one.back);
    const billed = lines.filter((one) => isAlike(line, one)).map(baseQty);
    return Rounding.round(sum(back).minus(sum(billed)), Rounding.line).gt(0);
  });
