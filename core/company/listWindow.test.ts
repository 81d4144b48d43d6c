// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { itemsWindowStart, useListWindow } from './listWindow';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('a window begins a page before the first row in view', () => {
  expect([0, 99, 100, 199, 200, 299, 1000].map(itemsWindowStart)).toEqual([0, 0, 0, 0, 100, 100, 900]);
});

test('only the place where a fast scroll comes to rest is read, and a new list begins at its top', () => {
  const starts = new Set<number>();
  const { result, rerender } = renderHook(
    ({ key }) => {
      const list = useListWindow(key);
      starts.add(list.start);
      return list;
    },
    { initialProps: { key: 'all' } },
  );
  const see = (...rows: number[]) => act(() => rows.forEach((row) => void result.current.setVisibleRange(row)));
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));

  see(250, 640, 1234);
  wait(119);
  see(1240, 1260);
  wait(1);
  expect([...starts]).toEqual([0, 1100]);

  see(2000);
  see(1299);
  wait(500);
  expect(result.current.start).toBe(1100);

  see(3000);
  rerender({ key: 'unpaid' });
  expect(result.current.start).toBe(0);
  wait(500);
  expect(result.current.start).toBe(0);
});
