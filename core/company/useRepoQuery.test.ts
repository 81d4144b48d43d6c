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

test('a query follows its tables and parameters, and keeps its rows until the new ones arrive', async () => {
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

test('a query that several components use runs once, and stops when they are unmounted', async () => {
  const { data, wrapper } = await openTestScope();
  const getAll = vi.spyOn(data.db, 'getAll');
  const { result, unmount } = renderHook(useTwice, { wrapper });
  await waitFor(() => expect(result.current.map((query) => query.data)).toEqual([['Asha'], ['Asha']]));
  expect(getAll).toHaveBeenCalledTimes(1);
  expect(result.current[0]?.data).toBe(result.current[1]?.data);
  unmount();
  await data.db.execute("UPDATE parties SET name = 'Anu'");
  const { result: again } = renderHook(useTwice, { wrapper });
  await waitFor(() => expect(again.current[0]?.data).toHaveLength(5));
  expect(getAll).toHaveBeenCalledTimes(2);
});

test('a query that is released and used again is still shared', async () => {
  const { data, scope } = await openTestScope();
  const getAll = vi.spyOn(data.db, 'getAll');
  const query = scope.queries.ask(partiesLike('A'));
  const release = query.hold();
  await vi.waitFor(() => expect(query.get().isLoading).toBe(false));
  release();
  const stop = query.hold();
  await vi.waitFor(() => expect(getAll).toHaveBeenCalledTimes(2));
  expect(scope.queries.ask(partiesLike('A'))).toBe(query);
  stop();
  expect(scope.queries.ask(partiesLike('A'))).not.toBe(query);
});

test('a failed query has an error and no rows', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(() => useRepoQuery({ sql: 'SELECT nothing FROM parties', params: [] }, names), {
    wrapper,
  });
  await waitFor(() => expect(result.current.error).toMatchObject({ message: expect.stringContaining('nothing') }));
  expect(result.current).toMatchObject({ data: [], isLoading: false });
});

test('a missing CompanyDataProvider is named in the error', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(() => renderHook(useCompanyData)).toThrow('useCompanyData() outside <CompanyDataProvider>');
  vi.restoreAllMocks();
});

test('a query for one record never shows the former record, and a null query loads nothing', async () => {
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

test('a covered screen keeps its data, and only runs its query when it is in front again', async () => {
  const { data, wrapper: company } = await openTestScope();
  let inFront = true;
  const wrapper = ({ children }: { children?: ReactNode }) =>
    company({ children: createElement(InFrontContext, { value: inFront }, children) });
  const { result, rerender } = renderHook(() => useRecordQuery(partiesLike('B'), names), { wrapper });
  await waitFor(() => expect(result.current.data).toEqual(['Bina']));
  inFront = false;
  rerender();
  const getAll = vi.spyOn(data.db, 'getAll');
  const changed = Promise.withResolvers<void>();
  data.db.onChange(
    { onChange: () => changed.resolve() },
    { tables: ['parties'], throttleMs: 30, triggerImmediate: false },
  );
  await data.db.execute("UPDATE parties SET name = 'Bela' WHERE id = ?", [shop.otherCustomer]);
  await changed.promise;
  expect(getAll).not.toHaveBeenCalled();
  inFront = true;
  rerender();
  expect(result.current).toMatchObject({ data: ['Bina'], isLoading: false, isFetching: false });
  await waitFor(() => expect(result.current.data).toEqual(['Bela']));
  expect(getAll).toHaveBeenCalledTimes(1);
});

test('a failed query can be repeated', async () => {
  const { data, wrapper } = await openTestScope();
  vi.spyOn(data.db, 'getAll').mockRejectedValueOnce(new Error('busy'));
  const { result } = renderHook(() => useRepoQuery(partiesLike('A'), names), { wrapper });
  await waitFor(() => expect(result.current.error).not.toBeNull());
  result.current.retry();
  await waitFor(() => expect(result.current).toMatchObject({ data: ['Asha'], error: null }));
});
