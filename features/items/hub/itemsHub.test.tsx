import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { constant } from '@/core/testing';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { itemsHubStore } from './itemsHubStore';
import { useItemsHub } from './useItemsHub';

beforeEach(() => itemsHubStore.setState({ companyId: 'another', tab: 'units' }));

async function openHub(width = 400, role = 'owner') {
  const { data, wrapper } = await openTestScope({
    role,
    platform: { kind: 'android', viewportWidth: constant(width) },
  });
  const navigate = vi.fn();
  const { result: hub } = renderHook(() => useItemsHub({ navigate }), { wrapper });
  const lists = (...names: string[]) => waitFor(() => expect(hub.current.rows.map(({ name }) => name)).toEqual(names));
  await lists('Cup', 'Oil', 'Phone', 'Soap', 'Syrup');
  return { ...data, hub, navigate, lists };
}

test('a keystroke in the search runs two queries: the visible rows and their count', async () => {
  const { db, hub, lists } = await openHub();
  const queries = vi.spyOn(db, 'getAll');
  act(() => hub.current.setSearch('s'));
  expect(hub.current).toMatchObject({ filter: { search: 's' }, isLoading: false, total: 5 });
  await lists('Soap', 'Syrup');
  expect(queries).toHaveBeenCalledTimes(2);
});

test('the services tab ignores stock filters and sorting, and a deleted category no longer filters', async () => {
  const { db, repos, hub, lists } = await openHub();
  await addRow(db, 'categories', { id: 'dairy', name: 'Dairy' });
  act(() => hub.current.setStockFilter('inStock'));
  act(() => hub.current.setSort('stockDesc'));
  act(() => hub.current.setTab('services'));
  await lists('Repair');
  expect(hub.current).toMatchObject({ filter: { stock: 'all', sort: 'name' }, filterActive: false });
  await waitFor(() => expect(hub.current.categories).toHaveLength(1));
  act(() => hub.current.setCategory('dairy'));
  await lists();
  await repos.masters.softDelete('categories', 'dairy');
  await lists('Repair');
  act(() => hub.current.setTab('products'));
  expect(hub.current.filter).toMatchObject({ stock: 'inStock', sort: 'stockDesc' });
});

test('the editor opens as a page on a phone, over the list on a tablet, and not for a salesman', async () => {
  const phone = await openHub();
  act(() => phone.hub.current.openNew('service'));
  await addSetting(phone.db, 'item.sell_kind', 'product');
  act(() => phone.hub.current.setTab('services'));
  await waitFor(() => expect(phone.hub.current.canCreate).toBe(false));
  act(() => phone.hub.current.openNew());
  act(() => phone.hub.current.openEdit(shop.soap));
  expect(phone.navigate.mock.calls.flat()).toEqual(['/items/new?kind=service', '/items/new', '/items/soap?edit=1']);
  act(() => phone.hub.current.setTab('products'));

  const salesman = await openHub(800, 'salesman');
  act(() => salesman.hub.current.openEdit(shop.soap));
  expect(salesman.hub.current.editor).toBeNull();
  const tablet = await openHub(800);
  act(() => tablet.hub.current.openEdit(shop.soap));
  expect(tablet.hub.current.editor).toEqual({ id: shop.soap });
});

test('on wide screens the first row is selected until the user clears the selection', async () => {
  const { hub, lists } = await openHub(1200);
  await waitFor(() => expect(hub.current.selected?.name).toBe('Cup'));
  act(() => void hub.current.move(1));
  act(() => hub.current.setSearch('soap'));
  await lists('Soap');
  await waitFor(() => expect(hub.current.selected?.name).toBe('Oil'));
  for (const undone of ['filters', 'selection', null]) act(() => expect(hub.current.escape()).toBe(undone));
  act(() => hub.current.setTab('services'));
  await waitFor(() => expect(hub.current.selectedId).toBe(shop.repair));
});
