import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addDays, todayIso } from '@/core/calendar/calendar';
import { openTestScope } from '@/core/company/testing';
import { mapItem } from '@/data/items/item';
import { documentInput, journalOf, line } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { snackbar } from '@/ui/sheets/snackbar';
import { blankAdjustment, changeAdjustment, type StockAdjustValues } from './stockAdjustment';
import { useItemCommands } from './useItemCommands';

async function openItem(id: string, role = 'owner', lockBefore = '') {
  const { data, wrapper } = await openTestScope({ role });
  await addSetting(data.db, 'item_fields.serial', true);
  // Only hides the units in the form of an item. A piece of a box still counts as one.
  await addSetting(data.db, 'item.units', false);
  await addSetting(data.db, 'tax.lock_before', lockBefore);
  const item = mapItem(await data.db.get('SELECT * FROM items WHERE id = ?', [id]));
  const { result } = renderHook(() => useItemCommands(), { wrapper });
  const adjust = () => result.current.actions.adjust;
  await waitFor(() => expect(adjust().branches).toHaveLength(2));
  act(() => adjust().openFor(item));
  function type(values: Partial<StockAdjustValues>) {
    for (const [field, value] of Object.entries(values))
      act(() => adjust().set(field as keyof StockAdjustValues, value));
  }
  const moves = () => data.db.getAll('SELECT source_id, branch_id, qty_delta, moved_at FROM stock_movements');
  return { ...data, item, commands: result, adjust, type, moves };
}

test('a reduction dated yesterday is written once by a double tap, at noon UTC of its day', async () => {
  const { db, adjust, type, moves } = await openItem(shop.soap);
  const yesterday = addDays(todayIso(), -1);
  type({ reduce: true, delta: '2', cost: '1,250.50', date: yesterday });
  await waitFor(() => expect(adjust().preview).toBe('−2 PCS'));
  const { submit } = adjust();
  expect(await act(() => Promise.all([submit(), submit()]))).toEqual([true, false]);
  expect(await submit()).toBe(false);
  const written = await moves();
  expect(written).toMatchObject([
    { branch_id: shop.godownId, qty_delta: '-2', moved_at: `${yesterday}T12:00:00.000Z` },
  ]);
  expect(await journalOf(db, `${written[0]?.source_id}`, 'adjustment')).toEqual([
    'Dr STOCK_ADJ 250100',
    'Cr INVENTORY 250100',
  ]);
});

test('errors show after the first attempt to save, and a failed write keeps the form open', async () => {
  const { repos, adjust, type, moves } = await openItem(shop.soap);
  type({ delta: '-5', cost: '-1', date: '2025-02-30' });
  expect(adjust()).toMatchObject({ deltaError: null, preview: null });
  expect(await act(() => adjust().submit())).toBe(false);
  expect(adjust()).toMatchObject({
    deltaError: 'err_numberInvalid',
    costError: 'err_numberNegative',
    dateError: 'sales_err_dateInvalid',
  });
  type({ delta: '0' });
  expect(adjust().deltaError).toBe('items_adjustDeltaRequired');

  for (const [delta, deltaError] of [
    ['12,5', 'err_numberInvalid'],
    ['12.345', 'xferStock_err_decimals'],
  ]) {
    type({ delta });
    expect(adjust()).toMatchObject({ values: { delta }, deltaError });
  }

  type({ delta: '12.34', cost: '', date: todayIso(), branchId: shop.otherGodownId });
  vi.spyOn(repos.stock, 'adjustStock').mockRejectedValueOnce(new Error('disk full'));
  await act(() => adjust().submit());
  expect(adjust()).toMatchObject({ open: true, failed: 'err_unknown' });
  await act(() => adjust().submit());
  expect(await moves()).toMatchObject([{ branch_id: shop.otherGodownId, qty_delta: '12.34' }]);
});

test('serial numbers set the quantity and come into stock with it', async () => {
  const { db, adjust, type } = await openItem(shop.phone);
  await waitFor(() => expect(adjust().tracking).toBe('serial'));
  act(() => adjust().openDialog());
  await waitFor(() => expect(adjust().serialDialog.ready).toBe(true));
  act(() => void ['S1', 'S2'].map((code) => adjust().serialDialog.add(code)));
  act(() => void adjust().serialDialog.save());
  expect(adjust().preview).toBe('+2 PCS');
  type({ delta: '1' });
  await act(() => adjust().submit());
  expect(adjust()).toMatchObject({ open: true, failed: null, deltaError: 'bs_err_serialsAboveQty' });
  type({ delta: '2' });
  await act(() => adjust().submit());
  expect(await db.getAll('SELECT qty_delta FROM serial_movements')).toHaveLength(2);
});

test('a serial number that is already in stock cannot be added', async () => {
  const { finalizer, db, adjust } = await openItem(shop.phone);
  const buy = (serialNo: string) =>
    finalizer.finalizeNew(documentInput('purchase', { lines: [line('phone', '1', { serialNos: [serialNo] })] }));
  await buy('S1');
  await waitFor(() => expect(adjust().tracking).toBe('serial'));
  act(() => adjust().openDialog());
  await waitFor(() => expect(adjust().serialDialog.ready).toBe(true));
  act(() => void adjust().serialDialog.add('s1'));
  expect(adjust().serialDialog).toMatchObject({ selected: [], entryError: 'bs_err_serialHere' });
  act(() => void adjust().serialDialog.add('S2'));
  act(() => void adjust().serialDialog.save());

  // Meanwhile a colleague saves a purchase of the same phone.
  await buy('S2');
  await act(() => adjust().submit());
  expect(adjust()).toMatchObject({ open: true, failed: 'bs_err_serialsHere' });
  expect(await db.getAll('SELECT qty_delta FROM serial_movements')).toHaveLength(2);
});

test.each([
  ['batch', ''],
  ['serial', '3'],
] as const)(
  'switching the direction of a %s adjustment clears what was chosen and leaves the quantity "%s"',
  (tracking, delta) => {
    const blank = blankAdjustment(null, '2025-04-01');
    const picked = [{ batch: { batchNo: 'B1' }, batchId: 'b1', qty: '3' }];
    const chosen = { ...blank, values: { ...blank.values, delta: '3' }, typed: '3', picked, selected: ['S1'] };
    const switched = changeAdjustment(chosen, 'reduce', true, tracking);
    expect(switched).toMatchObject({ values: { delta }, picked: [], selected: [] });
    expect(changeAdjustment(switched, 'reduce', false, tracking)).toMatchObject({
      ...chosen,
      other: {},
    });
  },
);

test('a typed quantity stays when the direction is switched', () => {
  const typed = (form: ReturnType<typeof blankAdjustment>, delta: string, reduce: boolean) =>
    changeAdjustment(changeAdjustment(form, 'delta', delta, 'none'), 'reduce', reduce, 'none');
  const switched = typed(typed(blankAdjustment(null, '2025-04-01'), '5', true), '7', false);
  expect(switched.values).toMatchObject({ delta: '7', reduce: false });
});

test('a double tap makes one copy, and an undo that fails says so', async () => {
  const { db, repos, item, commands } = await openItem(shop.soap);
  await act(() => Promise.all([commands.current.duplicate(item), commands.current.duplicate(item)]));
  expect(await db.getAll("SELECT name FROM items WHERE name LIKE '%copy%'")).toEqual([{ name: 'Soap (copy)' }]);
  await act(() => commands.current.remove(item));
  vi.spyOn(repos.masters, 'update').mockRejectedValueOnce(new Error('disk full'));
  snackbar.current()?.action?.onPress();
  await waitFor(() => expect(snackbar.current()).toMatchObject({ tone: 'danger', detail: 'disk full' }));
});

test('deleting an item with stock in any godown asks first, and offers to deactivate it instead', async () => {
  const { db, finalizer, item, commands } = await openItem(shop.soap);
  const state = () => db.get('SELECT is_active, deleted_at IS NULL AS there FROM items WHERE id = ?', [item.id]);
  const bought = { branchId: shop.otherGodownId, lines: [line('soap', '46')] };
  await finalizer.finalizeNew(documentInput('purchase', bought));
  await act(() => commands.current.remove(item));
  expect(commands.current.removal).toMatchObject({ held: '46 PCS' });
  await act(() => commands.current.removal?.deactivate());
  expect([commands.current.removal, await state()]).toEqual([null, { is_active: 0, there: 1 }]);
  await act(() => commands.current.remove(item));
  await act(() => commands.current.removal?.confirm());
  expect([commands.current.removal, await state()]).toEqual([null, { is_active: 0, there: 0 }]);
  expect(snackbar.current()?.action?.label).toBe('Undo');
});

test.each([
  ['stock_keeper', '2025-04-01', 0],
  ['stock_keeper', '2025-04-02', 1_280_000],
  ['owner', '2025-04-02', 0],
])('an item typed twice is deleted by the %s, with books locked before %s', async (role, lock, left) => {
  const { db, repos, item, commands } = await openItem(shop.soap, role, lock);
  const { orgId, companyId, godownId: branchId } = shop;
  const goods = { qty: toDecimal('64'), costPerUnit: toDecimal('200'), asOf: new Date('2025-04-01') };
  await repos.stock.recordOpeningStock({ orgId, companyId, branchId, itemId: item.id, ...goods });
  const value = "SELECT SUM(debit_minor - credit_minor) FROM journal_lines WHERE account_code = 'INVENTORY'";
  const state = () =>
    db.get(`SELECT deleted_at IS NULL AS there, (${value}) AS value FROM items WHERE id = ?`, [item.id]);
  await act(() => commands.current.remove(item));
  await act(() => commands.current.removal?.confirm());
  expect(await state()).toEqual({ there: 0, value: left });
  snackbar.current()?.action?.onPress();
  await waitFor(async () => expect(await state()).toEqual({ there: 1, value: 1_280_000 }));
});

test('a salesman is refused every write', async () => {
  const { db, item, commands, adjust, type, moves } = await openItem(shop.soap, 'salesman');
  const { duplicate, remove, setActive } = commands.current.actions;
  const endings = await Promise.all([duplicate(item), remove(item), setActive(item, false)]);
  expect(endings).toEqual(Array(3).fill({ ok: false, message: 'err_noPermission' }));
  type({ delta: '1' });
  await act(() => adjust().submit());
  expect(adjust()).toMatchObject({ failed: 'err_noPermission', showCost: false, values: { cost: '60' } });
  expect([await moves(), await db.getAll("SELECT id FROM items WHERE sync_status = 'pending'")]).toEqual([[], []]);
});

test('stock can be reduced by one piece of a box, and the reason is kept even without a cost', async () => {
  const { db, adjust, type } = await openItem(shop.cup);
  await waitFor(() => expect(adjust().units.map(({ code }) => code)).toEqual(['BOX', 'PCS']));
  // Choosing the wrong unit and going back restores the exact cost. Converted back, it would be 12 × 8.3333 = 99.9996.
  for (const factor of ['12', '1']) type({ cost: factor === '12' ? '100' : adjust().values.cost, factor });
  expect(adjust().values.cost).toBe('100');
  type({ cost: '120', factor: '12' });
  expect(adjust().values.cost).toBe('10');
  type({ reduce: true, delta: '1', cost: '', reason: 'Broken' });
  expect(await act(() => adjust().submit())).toBe(true);
  expect(await db.getAll('SELECT qty_delta FROM stock_movements')).toEqual([{ qty_delta: '-0.08333333' }]);
  expect(await db.getAll('SELECT narration FROM journal_entries')).toEqual([{ narration: 'Broken' }]);
});

test.each([
  ['1', '45', '', '120', ['Dr INVENTORY 540000', 'Cr STOCK_ADJ 540000']],
  ['12', '6', '', '10', ['Dr INVENTORY 6000', 'Cr STOCK_ADJ 6000']],
  ['1', '45', '0', '', []],
])('in units of 1/%s, %s added at the price "%s" get the last cost if no price is typed', async (...row) => {
  const [factor, delta, cost, shown, expectedJournal] = row;
  const { db, finalizer, adjust, type } = await openItem(shop.cup);
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('cup', '50', { unitPrice: '120' })] }));
  await waitFor(() => expect(adjust().units).toHaveLength(2));
  type({ factor, delta, cost });
  await waitFor(() => expect(adjust().lastCost).toBe(shown));
  expect(await act(() => adjust().submit())).toBe(true);
  const { source_id } = await db.get("SELECT source_id FROM stock_movements WHERE source_type = 'adjustment'");
  expect(await journalOf(db, `${source_id}`, 'adjustment')).toEqual(expectedJournal);
});

test('the stock after the adjustment is shown in the chosen unit and for the chosen godown', async () => {
  const { db, finalizer, adjust, type } = await openItem(shop.cup);
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('cup', '2')] }));
  const after = (stock: string) => waitFor(() => expect(adjust().stockAfter).toBe(stock));
  await after('2 BOX');
  type({ factor: '12', delta: '23' });
  await after('47 PCS');
  type({ reduce: true, delta: '1' });
  await after('23 PCS');
  type({ branchId: shop.otherGodownId });
  await addSetting(db, 'godown.enabled', true);
  await after('-1 PCS');
});
