// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { itemsWindowStart, useListWindow } from './listWindow';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('a window starts one page before the page of the first visible row', () => {
  expect([0, 99, 100, 199, 200, 299, 1000].map(itemsWindowStart)).toEqual([0, 0, 0, 0, 100, 100, 900]);
});

test('only the rows where a fast scroll stops are read, and a new list starts at the top', () => {
  const starts = new Set<number>();
  const { result, rerender } = renderHook(
    ({ key }) => {
      const list = useListWindow(key);
      starts.add(list.start);
      return list;
    },
    { initialProps: { key: 'all' } },
  );
  const scrollTo = (...rows: number[]) => act(() => rows.forEach((row) => void result.current.setVisibleRange(row)));
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

  scrollTo(250, 640, 1234);
  wait(119);
  scrollTo(1240, 1260);
  wait(1);
  expect([...starts]).toEqual([0, 1100]);

  scrollTo(2000);
  scrollTo(1299);
  wait(500);
  expect(result.current.start).toBe(1100);

  scrollTo(3000);
  rerender({ key: 'unpaid' });
  expect(result.current.start).toBe(0);
  wait(500);
  expect(result.current.start).toBe(0);
});
