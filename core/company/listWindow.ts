import { useEffect, useRef, useState } from 'react';

/** A long list is read in windows, which move by pages. */
export const ITEMS_PAGE = 100;
export const ITEMS_WINDOW = 300;

/** While a list is flung past many pages, only the place where it comes to rest is worth reading. */
const SETTLE_MS = 120;

/** The window begins one page before the page of the first row in view. */
export const itemsWindowStart = (index: number): number =>
  Math.max(0, Math.floor(index / ITEMS_PAGE) * ITEMS_PAGE - ITEMS_PAGE);

interface ListWindow {
  /** First row that has to be read. */
  readonly start: number;
  /** Takes the index of the first row in view. */
  readonly setVisibleRange: (firstVisible: number) => void;
}

/**
 * Decides which part of a long list to read. The key names the list, with its filter and order: a new one begins at the
 * top at once.
 */
export function useListWindow(listKey: string): ListWindow {
  const [moved, setMoved] = useState({ listKey, start: 0 });
  // A list that comes back, as when a search is cleared, is shown from its top: its old window would hold none of that.
  if (moved.listKey !== listKey && moved.start !== 0) setMoved({ listKey, start: 0 });
  const start = moved.listKey === listKey ? moved.start : 0;
  const pending = useRef<{ start: number; timer: ReturnType<typeof setTimeout> }>(undefined);

  const cancel = () => {
    clearTimeout(pending.current?.timer);
    pending.current = undefined;
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: a move that belongs to another list must not reach this one
  useEffect(() => cancel, [listKey]);

  return {
    start,
    setVisibleRange(firstVisible) {
      const next = itemsWindowStart(firstVisible);
      // Put off at every row, the move would not come before a long scroll has ended.
      if (next === pending.current?.start) return;
      cancel();
      if (next === start) return;
      const move = () => {
        pending.current = undefined;
        setMoved({ listKey, start: next });
      };
      pending.current = { start: next, timer: setTimeout(move, SETTLE_MS) };
    },
  };
}
