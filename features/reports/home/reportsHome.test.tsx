import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addSetting } from '@/data/testing/company';
import { reportDef, reportDefs } from '../model/reportDefs';
import { reportAccess } from './reportAccess';
import { useReportsHome } from './useReportsHome';

async function openHome(role: string, changes: Record<string, boolean> = {}) {
  const { data, wrapper } = await openTestScope({ role });
  const on = ['godown.enabled', 'txn.orders', 'tax.gst_enabled', 'item_fields.batch', 'item_fields.serial'];
  for (const key of [...on, 'item.stock_maintenance']) await addSetting(data.db, key, changes[key] ?? true);
  const { result } = renderHook(() => useReportsHome({ navigate() {} }), { wrapper });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  return { home: () => result.current, cards: () => result.current.groups.flatMap(({ reports }) => reports) };
}

test('role and settings decide which reports are listed', async () => {
  const hidden = async (role: string, changes = {}) => {
    const shown = new Set((await openHome(role, changes)).cards().map(({ id }) => id));
    return reportDefs.filter(({ id }) => !shown.has(id)).map(({ id, group }) => (id === 'stock_transfer' ? id : group));
  };
  expect(await hidden('accountant')).toEqual([]);
  expect(new Set(await hidden('accountant', { 'tax.gst_enabled': false }))).toEqual(new Set(['gst', 'taxes']));
  expect(new Set(await hidden('owner', { 'txn.orders': false, 'godown.enabled': false }))).toEqual(
    new Set(['orders', 'stock_transfer']),
  );
  const names = (await openHome('owner', { 'item.stock_maintenance': false })).cards().map(({ id }) => id);
  const unlisted = reportDefs.filter(({ id }) => !names.includes(id)).map(({ id }) => id);
  expect(unlisted).toEqual(['item_serial', 'item_batch']);
  expect((await openHome('biller')).cards()).toMatchObject([{ id: 'sale', ownOnly: true }]);
  const viewer = (id: string) => reportAccess(reportDef(id), (right) => right === 'reports.view').allowed;
  expect(['sale', 'bill_profit', 'low_stock'].map(viewer)).toEqual([true, false, false]);
});

test('the search finds synonyms, and favourites are in the order of the catalogue', async () => {
  const { home, cards } = await openHome('owner');
  act(() => ['balance_sheet', 'sale'].forEach(home().toggleFavourite));
  expect(home().favourites.map(({ id }) => id)).toEqual(['sale', 'balance_sheet']);
  act(() => home().setSearch(' Khata '));
  expect([cards().map(({ id }) => id), home().favourites]).toEqual([['party_statement'], []]);
  act(() => home().setSearch('horoscope'));
  expect(home()).toMatchObject({ noMatches: true, isEmpty: false });
});
