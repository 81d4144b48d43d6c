import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { addRow, shop } from '@/data/testing/company';
import { useCategories } from '@/features/items/masters/useCategories';
import { type Unit, useUnits } from '@/features/items/masters/useUnits';
import { snackbar } from '@/ui/sheets/snackbar';
import { GroupsList } from '../../parties/groups/GroupsList';
import { CategoriesList } from './CategoriesList';
import { UnitsList } from './UnitsList';

const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const shownMessage = () => snackbar.current()?.message;

test('category names are unique, and undoing a deletion restores the category with its items', async () => {
  const { data, wrapper } = await openTestScope();
  await addRow(data.db, 'categories', { id: 'dairy', name: 'dairy' });
  await addRow(data.db, 'item_categories', { id: 'link', item_id: shop.oil, category_id: 'dairy' });
  render(<CategoriesList canManage />, { wrapper });
  await screen.findByText('1 item');

  press(english.items_newCategory);
  for (const [name, refusal] of [
    ['Dairy ', english.items_nameTaken],
    [' ', english.items_nameRequired],
    ['x'.repeat(61), english.items_nameTooLong],
  ] as const) {
    type(english.itemCategory, name);
    press('Save');
    await screen.findByText(refusal);
  }
  fireEvent.click(screen.getAllByRole('button', { name: english.items_newCategory }).at(-1) as HTMLElement);
  press('Rename');
  type(english.itemCategory, ' Dairy');
  press('Save');
  await screen.findByText('Dairy');

  press('Delete');
  await screen.findByText(english.items_noCategories);
  expect(shownMessage()).toBe('Dairy deleted');
  snackbar.current()?.action?.onPress();
  await screen.findByText('1 item');

  vi.spyOn(data.repos.masters, 'softDelete').mockRejectedValue(new Error('disk full'));
  // Moves the clock on by one second. Otherwise this press would be ignored as the second half of a double tap.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 1000);
  press('Delete');
  await waitFor(() => expect(snackbar.current()).toMatchObject({ message: english.err_unknown, tone: 'danger' }));
});

test('a unit code is stored in capitals, and must be unique', async () => {
  const { data, wrapper } = await openTestScope();
  await addRow(data.db, 'units', { id: 'kgs', code: 'KGS', name: 'Kilograms', is_system: 1 });
  render(<UnitsList canManage />, { wrapper });
  await screen.findByText(/1 BOX = 12 PCS/);
  press(english.items_newUnit);
  type('Unit code', 'kgs');
  expect(screen.queryByText(english.items_unitCodeTaken)).toBeNull();
  press('Save');
  await screen.findByText(english.items_unitCodeTaken);
  type('Unit code', 'tin-5');
  screen.getByText(english.items_unitCodeInvalid);
  type('Unit code', ' tin5 ');
  type(english.items_unitName, 'Tin ');
  press('2');
  press('Save');
  press('Save');
  await screen.findByText('TIN5 · 2 decimals · No items');
  expect(await data.db.getAll('SELECT code, name, uqc FROM units WHERE is_system = 0')).toEqual([
    { code: 'TIN5', name: 'Tin', uqc: 'OTH' },
  ]);
});

test('a base unit in use is not deleted, even while the units are loading', async () => {
  const { data, wrapper } = await openTestScope();
  const own = (id: string) => ({ id, isSystem: false }) as Unit;
  await data.db.execute("UPDATE items SET unit_id = 'box' WHERE unit_id = 'pcs'");
  const { result } = renderHook(() => useUnits(), { wrapper });
  const loadingModel = result.current;
  expect(loadingModel.isLoading).toBe(true);
  expect(await act(() => loadingModel.remove(own('box')))).toEqual({ ok: false, message: 'items_unitInUse' });
  expect(await loadingModel.remove({ ...own('pcs'), isSystem: true })).toEqual({
    ok: false,
    message: 'items_unitSystem',
  });

  vi.spyOn(data.db, 'getAll').mockRejectedValueOnce(new Error('unreadable'));
  await expect(loadingModel.remove(own('pcs'))).rejects.toThrow('unreadable');
  // "Pieces" can be deleted, since it is no item's base unit now. It is only the second unit of the item "Cup".
  expect(await loadingModel.remove(own('pcs'))).toMatchObject({ ok: true });
});

test('without the right to change items, no category or unit is changed', async () => {
  const { wrapper } = await openTestScope({ role: 'salesman' });
  const { categories, units } = renderHook(() => ({ categories: useCategories(), units: useUnits() }), { wrapper })
    .result.current;
  const [any, draft] = [{ id: 'pcs' } as never, { code: 'TIN', name: 'Tin', decimals: 0 }];
  const results = await Promise.all([
    categories.create('Dairy'),
    categories.rename(any, 'Dairy'),
    categories.remove(any),
    units.create(draft),
    units.update(any, draft),
    units.remove(any),
  ]);
  expect(results).toEqual(Array(6).fill({ ok: false, message: 'err_noPermission' }));
});

test.each([
  ['categories', <CategoriesList key="1" canManage />],
  ['units', <UnitsList key="2" canManage />],
  ['party groups', <GroupsList key="3" />],
])('a search of %s without results says so, and offers to clear it', async (_, list) => {
  const { data, wrapper } = await openTestScope();
  await addRow(data.db, 'categories', { id: 'dairy', name: 'Dairy' });
  await addRow(data.db, 'party_groups', { id: 'town', name: 'Town' });
  render(list, { wrapper });
  const rows = () => screen.queryAllByText(/^(Dairy|BOX|Town)$/).length;
  await waitFor(() => expect(rows()).toBe(1));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'zzz' } });
  fireEvent.click(await screen.findByRole('button', { name: english.items_clearFilters }));
  await waitFor(() => expect(rows()).toBe(1));
});
