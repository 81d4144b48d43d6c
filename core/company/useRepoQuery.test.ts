// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Row } from '@/data/store/database';
import { shop } from '@/data/testing/company';
import { InFrontContext } from '../navigation/inFront';
import { useCompanyData } from './companyContext';
import { openTestScope } from './testing';
import { useRecordQuery, useRepoQuery } from './useRepoQuery';

afterEach(cleanup);

const names = (rows: readonly Row[]) => rows.map((row) => row.name);
const partiesLike = (text: string) => ({
  sql: 'SELECT name FROM parties WHERE name LIKE ? ORDER BY name',
  params: [`${text}%`],
});

const useTwice = () => [useRepoQuery(partiesLike('A'), names), useRepoQuery(partiesLike('A'), names)];

test('a list follows its tables and its search, and keeps its rows until new ones have come', async () => {
  const { data, wrapper } = await openTestScope();
  const seen: unknown[] = [];
  const { result, rerender } = renderHook(
    ({ text }) => {
      const query = useRepoQuery(partiesLike(text), names);
      seen.push([text, query.data, query.isLoading, query.isFetching]);
      return query;
    },
    { wrapper, initialProps: { text: 'A' } },
  );
  await waitFor(() => expect(result.current.data).toEqual(['Asha']));
  rerender({ text: 'B' });
  await waitFor(() => expect(result.current.data).toEqual(['Bina']));
  expect(seen).toEqual([
    ['A', [], true, true],
    ['A', ['Asha'], false, false],
    ['B', ['Asha'], false, true],
    ['B', ['Bina'], false, false],
  ]);
  await data.db.execute("UPDATE parties SET name = 'Bela' WHERE id = ?", [shop.otherCustomer]);
  await waitFor(() => expect(result.current.data).toEqual(['Bela']));
});

test('what several parts of a screen ask is asked once, and no longer when they are gone', async () => {
  const { data, wrapper } = await openTestScope();
  const asked = vi.spyOn(data.db, 'getAll');
  const { result, unmount } = renderHook(useTwice, { wrapper });
  await waitFor(() => expect(result.current.map((query) => query.data)).toEqual([['Asha'], ['Asha']]));
  expect(asked).toHaveBeenCalledTimes(1);
  expect(result.current[0]?.data).toBe(result.current[1]?.data);
  unmount();
  await data.db.execute("UPDATE parties SET name = 'Anu'");
  const { result: again } = renderHook(useTwice, { wrapper });
  await waitFor(() => expect(again.current[0]?.data).toHaveLength(5));
  expect(asked).toHaveBeenCalledTimes(2);
});

test('a screen that takes over what the last one asked shares it with its later parts', async () => {
  const { data, scope } = await openTestScope();
  const asked = vi.spyOn(data.db, 'getAll');
  const query = scope.queries.ask(partiesLike('A'));
  const letGo = query.hold();
  await vi.waitFor(() => expect(query.get().isLoading).toBe(false));
  letGo();
  const stop = query.hold();
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(2));
  expect(scope.queries.ask(partiesLike('A'))).toBe(query);
  stop();
  expect(scope.queries.ask(partiesLike('A'))).not.toBe(query);
});

test('a query that fails shows no rows and says why', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(() => useRepoQuery({ sql: 'SELECT nothing FROM parties', params: [] }, names), {
    wrapper,
  });
  await waitFor(() => expect(result.current.error).toMatchObject({ message: expect.stringContaining('nothing') }));
  expect(result.current).toMatchObject({ data: [], isLoading: false });
});

test('outside a company the caller is told what is missing', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(() => renderHook(useCompanyData)).toThrow('useCompanyData() outside <CompanyDataProvider>');
  vi.restoreAllMocks();
});

test('the page of one record never shows the record before, and no question gets no answer', async () => {
  const { wrapper } = await openTestScope();
  const seen: unknown[] = [];
  const { result, rerender } = renderHook(
    (text: string | null) => {
      const query = useRecordQuery(text === null ? null : partiesLike(text), names);
      seen.push([text, query.data, query.isLoading]);
      return query;
    },
    { wrapper, initialProps: 'A' as string | null },
  );
  await waitFor(() => expect(result.current.data).toEqual(['Asha']));
  rerender('B');
  await waitFor(() => expect(result.current.data).toEqual(['Bina']));
  rerender(null);
  expect(seen).toEqual([
    ['A', [], true],
    ['A', ['Asha'], false],
    ['B', [], true],
    ['B', ['Bina'], false],
    [null, [], false],
  ]);
});

test('a screen under another asks nothing, keeps what it showed, and asks once when it is in front again', async () => {
  const { data, wrapper: company } = await openTestScope();
  let inFront = true;
  const wrapper = ({ children }: { children?: ReactNode }) =>
    company({ children: createElement(InFrontContext, { value: inFront }, children) });
  const { result, rerender } = renderHook(() => useRecordQuery(partiesLike('B'), names), { wrapper });
  await waitFor(() => expect(result.current.data).toEqual(['Bina']));
  inFront = false;
  rerender();
  const asked = vi.spyOn(data.db, 'getAll');
  const changed = Promise.withResolvers<void>();
  data.db.onChange(
    { onChange: () => changed.resolve() },
    { tables: ['parties'], throttleMs: 30, triggerImmediate: false },
  );
  await data.db.execute("UPDATE parties SET name = 'Bela' WHERE id = ?", [shop.otherCustomer]);
  await changed.promise;
  expect(asked).not.toHaveBeenCalled();
  inFront = true;
  rerender();
  expect(result.current).toMatchObject({ data: ['Bina'], isLoading: false, isFetching: false });
  await waitFor(() => expect(result.current.data).toEqual(['Bela']));
  expect(asked).toHaveBeenCalledTimes(1);
});

test('a read that failed can be tried again', async () => {
  const { data, wrapper } = await openTestScope();
  vi.spyOn(data.db, 'getAll').mockRejectedValueOnce(new Error('busy'));
  const { result } = renderHook(() => useRepoQuery(partiesLike('A'), names), { wrapper });
  await waitFor(() => expect(result.current.error).not.toBeNull());
  result.current.retry();
  await waitFor(() => expect(result.current).toMatchObject({ data: ['Asha'], error: null }));
});
