/*
 * Tests the Parties tab hook with the stored data of `openPartiesShop`: filters, totals, queries,
 * selection and the ways to open the editor. `openHub` mounts the hook and waits for the five
 * parties the shop starts with. The tab's state is in a store shared by the whole module, so what
 * one hub sets can reach the next one.
 */
import { act, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { constant } from '@/core/testing';
import { shop } from '@/data/testing/company';
import { appEditorTabs, useAppEditorTabs } from '../../shared/editorTabs/appEditorTabs';
import { openPartiesShop } from '../testing';
import { partiesHubCommands, partiesHubStore } from './partiesHubStore';
import { usePartiesHub } from './usePartiesHub';

// The store outlives each test. With a foreign company id, its state no longer belongs to the
// company that the test opens, and the hook starts afresh.
beforeEach(() => partiesHubStore.setState({ companyId: 'another' }));

async function openHub(...changes: Parameters<typeof openPartiesShop>) {
  const books = await openPartiesShop(...changes);
  const navigate = vi.fn();
  const hub = books.use(() => usePartiesHub({ navigate }));
  await waitFor(() => expect(hub.current.total).toBe(5));
  // Goes through `rowAt`, as the list on screen does. A row that is not loaded yet gives
  // undefined, so `lists` goes on waiting.
  const names = () => Array.from({ length: hub.current.total }, (_, index) => hub.current.rowAt(index)?.name);
  const lists = (...expected: string[]) => waitFor(() => expect(names()).toEqual(expected));
  return { ...books, hub, navigate, lists };
}

const wide = (width: number, kind: 'android' | 'web' = 'android') => ({
  platform: { viewportWidth: constant(width), kind },
});

test('the totals are those of all parties, under every filter', async () => {
  const { hub, lists, addParty, repos, owner } = await openHub();
  const group = await repos.parties.createGroup({ ...owner, name: 'Wholesale' });
  await addParty({ name: 'Zed owes', kind: 'customer', group_id: group }, 50_000);
  await addParty({ name: 'Zed is owed', kind: 'supplier', group_id: group, is_active: 0 }, -20_000);
  await addParty({ name: 'Zed is even' });
  await waitFor(() => expect(hub.current.groups).toHaveLength(1));
  // The steps add up, since each one keeps the filters before it. The first hides "Zed is owed",
  // which is inactive; the second brings it back. Sorting then gives −20,000, 0, 50,000.
  // "supplier" drops the customer, and the group leaves one party.
  const steps: [() => void, string[]][] = [
    [() => hub.current.setSearch(' zed '), ['Zed is even', 'Zed owes']],
    [() => hub.current.setStatus('all'), ['Zed is even', 'Zed is owed', 'Zed owes']],
    [() => hub.current.setSort('balanceAsc'), ['Zed is owed', 'Zed is even', 'Zed owes']],
    [() => hub.current.setKind('supplier'), ['Zed is owed', 'Zed is even']],
    [() => hub.current.setGroup(group), ['Zed is owed']],
  ];
  for (const [step, names] of steps) {
    act(step);
    await lists(...names);
    // 50,000 and −20,000 in minor units. The amount to pay is shown without its sign, and includes
    // the inactive party even while the filter hides it.
    expect([hub.current.totals.toReceive.amount, hub.current.totals.toPay.amount]).toEqual(['₹500.00', '₹200.00']);
  }
  // Deleting a group must also remove its filter, because the filter's button disappears with the group.
  await act(() => repos.parties.deleteGroup(group));
  // The other filters still apply: only the limit to the group is gone.
  await lists('Zed is owed', 'Zed is even');
});

test('opening runs each query once, and a keystroke in the search runs only two: the visible rows and their count', async () => {
  const { hub, lists, takeQueries } = await openHub();
  const opening = takeQueries();
  // A set drops repeated queries, so equal sizes mean that none ran twice.
  expect(new Set(opening).size).toBe(opening.length);
  act(() => hub.current.setSearch('as'));
  await lists('Asha');
  // Two entries, both with the search text: neither the totals nor the groups were read again.
  expect(takeQueries().map((query) => query.includes('%as%'))).toEqual([true, true]);
});

test('a filter that the settings switch off is ignored, and applies again when it is switched on', async () => {
  const { hub, set, repos, owner } = await openHub();
  const group = await repos.parties.createGroup({ ...owner, name: 'Wholesale' });
  act(() => hub.current.setTab('groups'));
  // The group is set in the store directly, as another screen would do it.
  act(() => partiesHubCommands.setFilter({ groupId: group }));
  await set({ 'party.grouping': false, 'party.status': false });
  await waitFor(() => expect(hub.current.tab).toBe('parties'));
  // The status "all" differs from the default "active", yet must not count as a filter here, since
  // the user did not choose it.
  expect(hub.current).toMatchObject({
    filter: { groupId: null, status: 'all' },
    filterActive: false,
    statusOptions: [],
  });
  // Turns on grouping alone. The tab and the group come back because the store kept them.
  await set({ 'party.grouping': true });
  await waitFor(() => expect(hub.current).toMatchObject({ tab: 'groups', filter: { groupId: group } }));
});

test('the first-use page shows if there are no parties, even without statuses, but not after a failed read or an empty search', async () => {
  const { hub, db, breakReads } = await openHub({}, { 'party.status': false });
  act(() => hub.current.setSearch('nobody'));
  await waitFor(() => expect(hub.current.isEmpty).toBe(true));
  act(() => hub.current.clearFilters());
  // Checked without waiting: right after the filter is cleared, the list may still be the empty
  // one of the search, and the first-use page must not flash up.
  expect(hub.current.isFirstUse).toBe(false);

  // Reads must fail before the rows are deleted, or the hook could see the empty table and rightly
  // report first use.
  const repairReads = breakReads('FROM parties');
  await db.execute('DELETE FROM parties');
  await waitFor(() => expect(hub.current.error).toBeTruthy());
  // A total of 0 after a failed read does not prove that there are no parties.
  await waitFor(() => expect(hub.current).toMatchObject({ total: 0, isFirstUse: false, totals: { known: false } }));
  repairReads();
  act(() => hub.current.retry());
  await waitFor(() => expect(hub.current.isFirstUse).toBe(true));
});

test('on wide screens the first party is selected until the user clears the selection', async () => {
  const { hub, lists, repos } = await openHub(wide(1200));
  await waitFor(() => expect(hub.current.selected?.name).toBe('Asha'));
  // Moves from Asha to Bina, whom the next search hides. She stays selected although she is not in
  // the list.
  act(() => void hub.current.move(1));
  act(() => hub.current.setSearch('kiran'));
  await lists('Kiran');
  await waitFor(() => expect(hub.current.selected?.name).toBe('Bina'));
  await act(() => repos.parties.delete(shop.otherCustomer));
  // The id stays after the deletion, so the hook does not jump to the first party by itself.
  await waitFor(() => expect(hub.current).toMatchObject({ selected: null, selectedId: shop.otherCustomer }));

  const undo = () => act(async () => hub.current.escape());
  // Each call undoes one thing: first the search, then the selection. The third finds nothing left
  // to undo.
  expect([await undo(), await undo(), await undo()]).toEqual(['filters', 'selection', null]);
  expect(hub.current.selectedId).toBeNull();
});

test('the editor opens as a page, over the list or in a tab, and only with the right to edit', async () => {
  const phone = await openHub();
  act(() => phone.hub.current.setKind('supplier'));
  phone.hub.current.openNew();
  phone.hub.current.openEdit('asha');
  // The supplier filter is passed on as the kind of the new party.
  expect(phone.navigate.mock.calls).toEqual([['/parties/new?kind=supplier'], ['/parties/asha?edit=1']]);
  // The next `openHub` waits for all five parties, and a leftover supplier filter could keep it
  // from reaching that number.
  act(() => phone.hub.current.clearFilters());

  const reader = await openHub({ ...wide(800), role: 'accountant' });
  act(() => reader.hub.current.openNew());
  expect(reader.hub.current.editor).toBeNull();

  const tablet = await openHub(wide(800));
  act(() => tablet.hub.current.openNew({ name: 'Meena' }));
  // A null id stands for a new party. There is no `kind`, because the filter shows all kinds.
  expect(tablet.hub.current.editor).toEqual({ id: null, name: 'Meena' });

  const desk = await openHub(wide(1400, 'web'));
  const strip = desk.use(useAppEditorTabs);
  act(() => desk.hub.current.openEdit('asha'));
  expect(strip.current.tabs.map(({ key }) => key)).toEqual(['party:asha']);
  // The strip of tabs is shared as well, so an open tab would leak into later tests.
  act(appEditorTabs.reset);
});
