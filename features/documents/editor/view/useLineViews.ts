import { useMemo } from 'react';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { bearsGst, isLiveLine, perLine } from '../state/lineNumbers';
import type { EditorTotals, LineTotal } from '../totals/computeTotals';
import type { EditorErrors } from '../totals/validateEditor';
import { type LineColumns, lineColumnsOf, type ShownColumns } from './lineColumns';

/** What a line's card shows. Stays the same object while its values are the same. */
export interface LineView extends LineColumns {
  readonly line: EditorLine;
  /** Null while the totals cannot be computed. */
  readonly total: LineTotal | null;
  readonly hasError: boolean;
  readonly hasTax: boolean;
  /** Whether the line is sold without GST by a firm that charges it, and is not marked as exempt. */
  readonly noGst: boolean;
  /** Whether the line is still being entered. It counts in the totals, so it must be visible. */
  readonly quick: boolean;
}

export const lineIsTaxed = perLine((line) => bearsGst(line) || Boolean(line.components?.length));

const lastViews = new WeakMap<EditorLine, LineView>();

function unchanged(view: LineView): LineView {
  const last = lastViews.get(view.line);
  const fields = Object.keys(view) as (keyof LineView)[];
  if (last && fields.every((field) => last[field] === view[field])) return last;
  lastViews.set(view.line, view);
  return view;
}

export function lineTotalsByKey(totals: EditorTotals): (key: string) => LineTotal | null {
  const byKey = new Map(totals.ok ? totals.lines.map((total) => [total.key, total]) : []);
  return (key) => byKey.get(key) ?? null;
}

type Lines = Pick<EditorState, 'lines' | 'quick'>;

interface LineSetting extends ShownColumns {
  readonly taxed: boolean;
  readonly chargesGst: boolean;
}

type TotalOf = ReturnType<typeof lineTotalsByKey>;

export function lineViewsOf(
  { lines, quick }: Lines,
  totalOf: TotalOf,
  errors: EditorErrors,
  { taxed, chargesGst, ...columns }: LineSetting,
): LineView[] {
  const wrong = new Set(Object.keys(errors).map((field) => /^line:(.*):/.exec(field)?.[1]));
  return [...lines, quick]
    .filter((line) => line.kind === 'item' && isLiveLine(line))
    .map((line) => {
      const total = totalOf(line.key);
      return unchanged({
        line,
        total,
        hasError: wrong.has(line.key),
        hasTax: taxed && lineIsTaxed(line),
        noGst: chargesGst && line.taxCode === 'none' && !lineIsTaxed(line),
        quick: line === quick,
        ...lineColumnsOf(line, total, columns),
      });
    });
}

export function useLineViews(
  { lines, quick }: Lines,
  totals: EditorTotals,
  errors: EditorErrors,
  { taxed, chargesGst, show, sold, itemDisplay }: LineSetting,
) {
  const lineTotal = useMemo(() => lineTotalsByKey(totals), [totals]);
  const lineViews = useMemo(
    () => lineViewsOf({ lines, quick }, lineTotal, errors, { taxed, chargesGst, show, sold, itemDisplay }),
    [lines, quick, lineTotal, errors, taxed, chargesGst, show, sold, itemDisplay],
  );
  return { lineTotal, lineViews };
}
