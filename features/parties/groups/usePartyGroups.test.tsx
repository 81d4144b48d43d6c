/*
 * Runs the groups hook against the data that `openPartiesShop` sets up, and checks both what the
 * hook shows and what the tables hold. `openGroups` creates the named groups, mounts the hook and
 * returns helpers that act as a user would: open, type, save, ask, confirm. The tests cover name
 * rules, balances, order, failed writes and missing rights.
 */
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { snackbar } from '@/ui/sheets/snackbar';
import { openPartiesShop, shownMessage } from '../testing';
import { validateGroupName } from './groupName';
import { usePartyGroups } from './usePartyGroups';

async function openGroups(names: readonly string[], role?: string) {
  const books = await openPartiesShop({ role });
  const ids: string[] = [];
  // Created one after another, so that `ids` has the order of `names` and the groups get a
  // predictable order in the list.
  for (const name of names) ids.push(await books.repos.parties.createGroup({ ...books.owner, name }));
  const model = books.use(usePartyGroups);
  const lists = (...expected: string[]) =>
    waitFor(() => expect(model.current.groups.map(({ name }) => name)).toEqual(expected));
  await lists(...names);
  // Reads the model at each call, so it gives the group as last rendered, not as first loaded.
  const first = () => model.current.groups[0] ?? expect.unreachable();
  async function saveAs(name: string, open = () => model.current.editor.openNew()) {
    act(open);
    // Each step has its own `act`, because `save` uses the name of the last render. In one shared
    // `act` it would still see the old text.
    act(() => model.current.editor.setName(name));
    return act(() => model.current.editor.save());
  }
  async function removeFirst() {
    act(() => model.current.remove.ask(first()));
    await act(() => model.current.remove.confirm());
  }
  return { ...books, ids, model, lists, first, saveAs, removeFirst };
}

// A flower takes two UTF-16 units, so 60 of them have a `length` of 120 and must still pass.
test('a name has 1 to 60 characters in any script', () => {
  expect(['  ', '🌸'.repeat(60), 'a'.repeat(61)].map(validateGroupName)).toEqual([
    'parties_groupNameRequired',
    null,
    'parties_groupNameTooLong',
  ]);
});

test('a group shows the net balance of its parties, which are kept when it is deleted', async () => {
  const { ids, model, first, addParty, removeFirst, lists, rows } = await openGroups(['Wholesale']);
  await addParty({ name: 'Zed 1', group_id: ids[0] ?? '' }, 50_000);
  await addParty({ name: 'Zed 2', group_id: ids[0] ?? '', is_active: 0 }, -20_000);
  await waitFor(() => expect(first().partyCount).toBe(2));
  // 50,000 − 20,000 = 30,000 in minor units, which is ₹300.00 to receive. The inactive party
  // counts too.
  expect(model.current.balanceOf(first())).toMatchObject({ amount: '₹300.00', side: 'receive' });
  await removeFirst();
  await lists();
  const parties = await rows("SELECT group_id, deleted_at FROM parties WHERE name LIKE 'Zed%'");
  // Two rows with two columns each: both parties have lost their group, and neither is marked as
  // deleted.
  expect(parties.flatMap(Object.values)).toEqual([null, null, null, null]);
});

test("a name used by another group shows an error below the field; the group's own name does not", async () => {
  const { model, saveAs, first, lists } = await openGroups(['Wholesale']);
  // Spaces and capitals do not make a name different.
  expect(await saveAs(' wholesale ')).toMatchObject({ ok: false, message: 'parties_groupExists' });
  expect([model.current.editor.error, shownMessage()]).toEqual(['parties_groupExists', null]);
  act(() => model.current.editor.setName('Retail'));
  expect(model.current.editor.error).toBeNull();
  // Two saves at once, as from a double tap, must create one group: the list below expects a
  // single "Retail".
  await act(() => Promise.all([model.current.editor.save(), model.current.editor.save()]));
  await saveAs('WHOLESALE', () => model.current.editor.openRename(first()));
  await lists('WHOLESALE', 'Retail');
  expect(model.current.editor.open).toBe(false);
});

test('a group swaps places with its neighbour, even if the search hides that one', async () => {
  const { ids, model, lists } = await openGroups(['North', 'East', 'South']);
  act(() => model.current.setSearch(' TH'));
  await lists('North', 'South');
  // North is at the top already, so this move changes nothing.
  await act(() => model.current.move(ids[0] ?? '', -1));
  // South swaps with East, its neighbour in the full list, although the search shows North
  // directly above it.
  await act(() => model.current.move(ids[2] ?? '', -1));
  act(() => model.current.setSearch(''));
  await lists('North', 'South', 'East');
});

test('a failed write shows an error, and the sheet stays open', async () => {
  const { ids, model, repos, saveAs, removeFirst } = await openGroups(['North', 'South']);
  const failing = [
    ['createGroup', () => saveAs('East')],
    ['reorderGroups', () => act(() => model.current.move(ids[0] ?? '', 1))],
    ['deleteGroup', removeFirst],
  ] as const;
  for (const [write, attempt] of failing) {
    // Removes the message of the previous attempt, which would otherwise satisfy the check below.
    snackbar.hide();
    vi.spyOn(repos.parties, write).mockRejectedValue(new Error('disk full'));
    await attempt();
    expect(shownMessage()).toBe('Something went wrong. Try again.');
  }
  // The typed name and the group to delete both survive the failure, so the user can try again.
  expect(model.current).toMatchObject({ editor: { open: true, name: 'East' }, remove: { target: { name: 'North' } } });
});

test('without the right to edit parties, groups cannot be changed', async () => {
  const { ids, model, saveAs, removeFirst, rows } = await openGroups(['North', 'South'], 'accountant');
  // Compares whole rows, so a change to the order or a deletion mark would be noticed as well as a
  // new group.
  const before = await rows('SELECT * FROM party_groups');
  await saveAs('East');
  await act(() => model.current.move(ids[0] ?? '', 1));
  await removeFirst();
  expect(await rows('SELECT * FROM party_groups')).toEqual(before);
});
