import { type Decimal, quotient, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { groupedBy } from '@/domain/shared/groupedBy';
import type { EditorLine } from './editorLine';
import type { EditorState } from './editorState';
import { isLiveLine, lineNumbers } from './lineNumbers';

/** A line of a stored bill of which something came back. */
export interface LineBack {
  readonly key: string;
  readonly itemId: string | null;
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
    return line ? [{ key: line.key, itemId: line.itemId, back }] : [];
  });
}

function baseQty(line: EditorLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return unitFactor.gt(0) ? quotient(qty, unitFactor) : qty;
}

/** The lines on which a bill holds less of an item than came back of it. What was written in by hand may be anything. */
export function linesBelowReturned({ lines }: Pick<EditorState, 'lines'>, cameBack: readonly LineBack[]): LineBack[] {
  const items = groupedBy(
    cameBack.filter(({ itemId }) => itemId !== null),
    ({ itemId }) => itemId,
  );
  return items.flatMap((parts) => {
    const [first] = parts;
    const billed = lines.reduce((all, line) => (line.itemId === first.itemId ? all.plus(baseQty(line)) : all), zero);
    const back = parts.reduce((all, part) => all.plus(part.back), zero);
    return Rounding.round(back.minus(billed), Rounding.line).gt(0) ? [first] : [];
  });
}
