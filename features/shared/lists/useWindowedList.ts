import { useCallback } from 'react';
import { ITEMS_WINDOW, useListWindow } from '@/core/company/listWindow';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { mapRowCount, type RowWindow } from '@/data/store/window';

interface WindowedListOptions<Item> {
  /** Names the list with its filter and order. Another one begins at its top. */
  readonly listKey: string;
  /** Selects its offset as `window_offset`. */
  readonly windowQuery: (limit: number, offset: number) => SqlQuery;
  /** Stands outside the component, as a repository's mappers do. */
  readonly mapWindow: (rows: readonly Row[]) => RowWindow<Item>;
  /** Gives the length of the whole list as `n`. Null while the list is not shown: nothing is asked then. */
  readonly countQuery: SqlQuery | null;
  /** Each window tells the length of the list too: it is not counted once more. */
  readonly countsItself?: boolean;
}

/**
 * A list of any length, of which only the part around the rows in view is read. What it gives goes straight into the
 * kit's `List`.
 */
export function useWindowedList<Item extends { readonly id: string }>(options: WindowedListOptions<Item>) {
  const { listKey, windowQuery, mapWindow, countQuery, countsItself = false } = options;
  const { start, setVisibleRange } = useListWindow(listKey);
  const part = useRepoQuery(countQuery && windowQuery(ITEMS_WINDOW, start), mapWindow);
  const { offset, rows } = part.data;
  // A window without rows tells nothing: further down, the list has grown shorter than that.
  const told = countsItself && (start === 0 || rows.length > 0);
  const count = useRepoQuery(told ? null : countQuery, mapRowCount);

  // While another part is being read, the rows at hand stand where they were read: a tap would else open another record.
  const rowAt = useCallback((index: number): Item | null => rows[index - offset] ?? null, [rows, offset]);
  const indexOf = useCallback(
    (id: string): number => {
      const at = rows.findIndex((row) => row.id === id);
      return at < 0 ? -1 : offset + at;
    },
    [rows, offset],
  );

  // A part that is not full ends the list. The count comes by itself, and would have rows awaited that a search has just
  // left out.
  const endsHere = !part.isLoading && rows.length < ITEMS_WINDOW && (rows.length > 0 || start === 0);
  const total = endsHere ? offset + rows.length : (part.data.total ?? count.data);
  const read = allReads(part, count);

  return {
    listKey,
    total,
    isEmpty: !read.isLoading && !read.error && total === 0 && rows.length === 0,
    rows,
    offset,
    rowAt,
    indexOf,
    setVisibleRange,
    /** A question is still on its way: what is shown answers the one before. */
    isFetching: part.isFetching || count.isFetching,
    ...read,
  };
}
