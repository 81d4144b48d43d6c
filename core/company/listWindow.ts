import { useEffect, useRef, useState } from 'react';

/** Rows per page. A long list is read in windows of several pages, which move by whole pages. */
export const ITEMS_PAGE = 100;
export const ITEMS_WINDOW = 300;

/**
 * How long the list must stay at a page before the window moves there. Pages that are scrolled past more quickly are
 * not read.
 */
const SETTLE_MS = 120;

/** The window starts one page before the page of the first visible row. */
export const itemsWindowStart = (index: number): number =>
  Math.max(0, Math.floor(index / ITEMS_PAGE) * ITEMS_PAGE - ITEMS_PAGE);

interface ListWindow {
  /** Index of the first row to read. */
  readonly start: number;
  /** Call it with the index of the first visible row. */
  readonly setVisibleRange: (firstVisible: number) => void;
}

/**
 * Decides which part of a long list to read. `listKey` identifies the list with its filter and sort order. When it
 * changes, reading starts at the top again.
 */
export function useListWindow(listKey: string): ListWindow {
  const [position, setPosition] = useState({ listKey, start: 0 });
  // Forgets the position in the former list. When that list is shown again, it starts at the top.
  if (position.listKey !== listKey && position.start !== 0) setPosition({ listKey, start: 0 });
  const start = position.listKey === listKey ? position.start : 0;
  const pending = useRef<{ start: number; timer: ReturnType<typeof setTimeout> }>(undefined);

  const cancel = () => {
    clearTimeout(pending.current?.timer);
    pending.current = undefined;
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: a pending move of the former list must not move the new one
  useEffect(() => cancel, [listKey]);

  return {
    start,
    setVisibleRange(firstVisible) {
      const next = itemsWindowStart(firstVisible);
      // Keeps the running timer while the window's new start stays the same. If each row restarted the timer, the
      // window would only move once a long scroll has ended.
      if (next === pending.current?.start) return;
      cancel();
      if (next === start) return;
      const move = () => {
        pending.current = undefined;
        setPosition({ listKey, start: next });
      };
      pending.current = { start: next, timer: setTimeout(move, SETTLE_MS) };
    },
  };
}
