import { useCallback } from 'react';
import { ITEMS_WINDOW, useListWindow } from '@/core/company/listWindow';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { mapRowCount, type RowWindow } from '@/data/store/window';

interface WindowedListOptions<Item> {
  /** Identifies the list with its filter and sort order. When the key changes, the list starts at its top. */
  readonly listKey: string;
  /** The query must also select `offset`, in a column named `window_offset`. */
  readonly windowQuery: (limit: number, offset: number) => SqlQuery;
  /** Must be the same function in every render, since a new function maps all rows again. */
  readonly mapWindow: (rows: readonly Row[]) => RowWindow<Item>;
  /** Must select the length of the whole list as `n`. Null while the list is not shown: nothing is loaded then. */
  readonly countQuery: SqlQuery | null;
  /** Whether `windowQuery` also selects the length of the list, so that `countQuery` is rarely needed. */
  readonly countsItself?: boolean;
}

/**
 * A list of any length, for `List` in `ui/`. Only the part around the visible rows is loaded, so pass `setVisibleRange`
 * as the `onVisible` of `List`.
 */
export function useWindowedList<Item extends { readonly id: string }>(options: WindowedListOptions<Item>) {
  const { listKey, windowQuery, mapWindow, countQuery, countsItself = false } = options;
  const { start, setVisibleRange } = useListWindow(listKey);
  const part = useRepoQuery(countQuery && windowQuery(ITEMS_WINDOW, start), mapWindow);
  const { offset, rows } = part.data;
  // With `countsItself`, the rows contain the length of the list. If a window other than the first has no rows, the
  // count query has to run.
  const hasLength = countsItself && (start === 0 || rows.length > 0);
  const count = useRepoQuery(hasLength ? null : countQuery, mapRowCount);

  // While another part is loading, the loaded rows keep their positions. Otherwise a tap could open the wrong record.
  const rowAt = useCallback((index: number): Item | null => rows[index - offset] ?? null, [rows, offset]);
  const indexOf = useCallback(
    (id: string): number => {
      const at = rows.findIndex((row) => row.id === id);
      return at < 0 ? -1 : offset + at;
    },
    [rows, offset],
  );

  // If the window is not full, it contains the end of the list, and so gives its length. The result of the count query
  // is not used then, since it may still be from before a search.
  const endsHere = !part.isLoading && rows.length < ITEMS_WINDOW && (rows.length > 0 || start === 0);
  const total = endsHere ? offset + rows.length : (part.data.total ?? count.data);
  const readState = allReads(part, count);

  return {
    listKey,
    total,
    isEmpty: !readState.isLoading && !readState.error && total === 0 && rows.length === 0,
    rows,
    offset,
    rowAt,
    indexOf,
    setVisibleRange,
    /** Whether a new query is running. The rows of the previous query are shown meanwhile. */
    isFetching: part.isFetching || count.isFetching,
    ...readState,
  };
}
