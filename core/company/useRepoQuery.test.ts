// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Row } from '@/data/store/database';
import { shop } from '@/data/testing/company';
import { useCompanyData } from './companyContext';
import { openTestScope } from './testing';
import { useRepoQuery } from './useRepoQuery';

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
