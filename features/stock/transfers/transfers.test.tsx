import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { Platform } from '@/core/device/platform';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { branchStockQuery, mapBranchStock } from '@/data/stock/godownStock';
import { ItemTransactions } from '@/data/stock/itemTransactions';
import { StockTransferRepository, type StockTransferView } from '@/data/stock/stockTransferRepository';
import { documentInput, line } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { read } from '@/data/testing/read';
import { UnitConversion } from '@/domain/items/unitConversion';
import { toDecimal } from '@/domain/money/decimal';
import { addTransferRow } from './transferDraft';
import { transferWorkbook } from './transferPapers';
import { transferStock } from './transferQty';
import { useStockTransferForm } from './useStockTransferForm';
import { useStockTransfers } from './useStockTransfers';
import { useStockTransferView } from './useStockTransferView';

/** The main godown has 10 soaps in stock. */
async function openGodowns(role = 'owner', platform: Partial<Platform> = {}) {
  const { data, wrapper } = await openTestScope({ role, platform });
  const { db, finalizer, orgId, companyId } = data;
  await addSetting(db, 'godown.enabled', true);
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('soap', '10')] }));
  const move = (qty: string) =>
    finalizer.saveStockTransfer({
      ...{ orgId, companyId, date: '2026-12-17', fromGodownId: shop.godownId, toGodownId: shop.otherGodownId },
      lines: [{ itemId: shop.soap, qty: toDecimal(qty) }],
    });
  return { db, finalizer, wrapper, move };
}

function openList(wrapper: Awaited<ReturnType<typeof openGodowns>>['wrapper']) {
  const { result } = renderHook(useStockTransfers, { wrapper });
  act(() => result.current.report.setRange('2026-12-01', '2026-12-31'));
  return result;
}

async function openForm(settings: Record<string, unknown> = {}, role = 'owner') {
  const { db, finalizer, wrapper } = await openGodowns(role);
  for (const [key, value] of Object.entries({ 'item.units': false, ...settings })) await addSetting(db, key, value);
  await db.execute("UPDATE items SET sku = 'cup' WHERE id = 'cup'");
  const { result } = renderHook(useStockTransferForm, { wrapper });
  const form = () => result.current;
  await waitFor(() => expect(form()).toMatchObject({ loading: false, itemsLoading: false }));
  function add(itemId: string, qty: string, unit?: string) {
    act(() => form().picker.pick(itemId));
    if (unit) act(() => form().picker.setUnit(unit));
    act(() => form().picker.setQty(qty));
    act(() => void form().picker.add());
  }
  return { db, finalizer, form, add, save: () => act(() => form().save()) };
}

test('changing the source godown and back keeps the chosen destination', async () => {
  const { form } = await openForm();
  act(() => form().setTo(shop.otherGodownId));
  act(() => form().setFrom(shop.otherGodownId));
  expect(form().toId).toBe('');
  act(() => form().setFrom(shop.godownId));
  expect(form().toId).toBe(shop.otherGodownId);
});

test('items are listed without a search text, and an item that is added twice has one row', async () => {
  const { db, form, add } = await openForm();
  for (let n = 0; n < 60; n++)
    await addRow(db, 'items', { id: `${n}`, name: `Tin ${n}`, sku: `T-${n}`, kind: 'goods' });
  await db.execute("UPDATE items SET name = 'Tin' WHERE id = '0'");
  await waitFor(() => expect(form().picker.rows).toHaveLength(50));
  const asked = vi.spyOn(db, 'getAll');
  act(() => form().picker.setQuery(' t-59'));
  expect([form().picker.rows.map(({ name }) => name), asked.mock.calls]).toEqual([['Tin 59'], []]);

  for (const qty of ['1,5', '-1', '0']) {
    add(shop.soap, qty);
    expect(form().picker.error, qty).toBe('xferStock_err_qty');
  }
  add(shop.soap, '2');
  add(shop.oil, '1.23456');
  add(shop.soap, '3.5');
  expect(form()).toMatchObject({ rows: [{ qty: '5.5' }, { qty: '1.2346' }], totalQty: '6.7346' });
});

test('each scan adds one piece of its item, and a code of no or two items opens the list with that code', async () => {
  const { db, form, add } = await openForm();
  await db.execute("UPDATE items SET sku = CASE id WHEN 'soap' THEN 'SOAP1' ELSE 'ITM0001' END");
  await waitFor(() => expect(form().picker.rows.map(({ code }) => code)).toContain('SOAP1'));
  add(shop.soap, '2');
  act(() => form().picker.setQty('5'));
  act(() => void [1, 2].map(() => form().scan('SOAP1')));
  expect(form()).toMatchObject({ rows: [{ name: 'Soap', qty: '4' }], picker: { choosing: false, qty: '5' } });
  act(() => form().scan('ITM0001'));
  expect(form()).toMatchObject({ rows: [{ name: 'Soap' }], picker: { choosing: true, query: 'ITM0001' } });
  act(() => form().scan('SOAP1'));
  // The code stays listed until an item is picked for it, because this scan has closed the list.
  expect(form()).toMatchObject({ rows: [{ qty: '5' }], picker: { choosing: false }, openCodes: ['ITM0001'] });
  act(() => form().scan('LOST1'));
  act(() => form().scan('ITM0001'));
  act(() => form().picker.pick(shop.oil));
  expect(form()).toMatchObject({ openCodes: ['LOST1'] });
});

test('a code of an inactive item opens the list, which names that item', async () => {
  const { db, form } = await openForm();
  await db.execute("UPDATE items SET is_active = 0, sku = 'SOAP1' WHERE id = 'soap'");
  await waitFor(() => expect(form().picker.rows.map(({ id }) => id)).not.toContain(shop.soap));
  act(() => form().scan('SOAP1'));
  await waitFor(() => expect(form().inactiveItem).toBe('Soap'));
  act(() => form().scan('404'));
  await waitFor(() => expect(form().inactiveItem).toBeNull());
});

test("after a change of the source godown, the former one's stock is never shown", async () => {
  const { form, add } = await openForm();
  add(shop.soap, '1');
  act(() => form().setTo(shop.otherGodownId));
  expect(`${form().rows[0]?.available}`).toBe('10');
  act(() => form().setFrom(shop.otherGodownId));
  expect(form()).toMatchObject({ toId: '', toOptions: [{ name: 'Main' }], rows: [{ name: 'Soap', available: null }] });
  await waitFor(() => expect(`${form().rows[0]?.available}`).toBe('0'));
});

test('single bottles of a box can be transferred, even the last ones', async () => {
  const { db, finalizer, form, add, save } = await openForm({ 'godown.block_negative_transfer': true });
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('cup', '1')] }));
  await waitFor(() => expect(`${form().stockOf(shop.cup)}`).toBe('1'));
  const moveCups = async (qty: string) => {
    act(() => form().setTo(shop.otherGodownId));
    add(shop.cup, qty, 'PCS');
    return save();
  };
  for (const qty of ['5', '6']) expect(await moveCups(qty)).toMatchObject({ ok: true });
  expect(await moveCups('2')).toMatchObject({ ok: false });
  expect(form()).toMatchObject({ rows: [{ qty: '2', unit: 'PCS' }], error: 'xferStock_err_short' });
  act(() => form().setRowQty(0, '1'));
  expect(await save()).toMatchObject({ ok: true });

  const held = await read(db, branchStockQuery(shop.companyId, shop.cup), mapBranchStock);
  expect(held.map(({ qty }) => `${qty}`)).toEqual(['0', '1']);
  const list = StockTransferRepository.listQuery(shop.companyId, 9, 0);
  const listed = await read(db, list, StockTransferRepository.mapList);
  const history = ItemTransactions.windowQuery(shop.companyId, shop.cup, 3, 0);
  const texts = await read(db, history, ItemTransactions.mapRows);
  expect(texts.map(({ qty, unitCode }) => `${qty} ${unitCode}`).sort()).toEqual(['1 PCS', '5 PCS', '6 PCS']);
  expect(listed.map(({ items, totalQty }) => `${items} ${totalQty}`).sort()).toEqual([
    ...['Cup(1 PCS) 1', 'Cup(5 PCS) 5', 'Cup(6 PCS) 6'],
  ]);
});

test('a box and 5 bottles of the same item become one row with 17 bottles', async () => {
  const { form, add } = await openForm();
  add(shop.cup, '1');
  add(shop.cup, '5', 'PCS');
  expect(form().rows).toMatchObject([{ qty: '17', unit: 'PCS' }]);
  act(() => form().scan('cup'));
  expect(form().rows).toMatchObject([{ qty: '29', unit: 'PCS' }]);
});

test('a refused transfer shows the reason, and the form keeps its values', async () => {
  const { db, form, add, save } = await openForm();
  await addSetting(db, 'tax.lock_before', '2025-04-01');
  const refusal = async (change: () => void) => {
    act(change);
    await save();
    return [form().error, ...form().rows.map((row) => row.error)];
  };
  add(shop.soap, '1.255');
  add(shop.oil, '1');
  expect(await refusal(() => {})).toEqual(['xferStock_err_to', null, null]);
  expect(await refusal(() => form().setTo(shop.otherGodownId))).toEqual([null, 'xferStock_err_decimals', null]);
  expect(await refusal(() => form().setDate('2026-13-45'))).toEqual(['sales_err_dateInvalid', null, null]);
  expect(await refusal(() => form().setDate('2025-03-31'))).toEqual(['sales_err_locked', null, null]);
  expect(await refusal(() => form().setRowQty(1, '1,5'))).toEqual([null, null, 'xferStock_err_qty']);
  expect(await db.getAll('SELECT id FROM stock_transfers')).toEqual([]);
});

test('missing stock needs a confirmation until the user switches it off, and an error after "Yes" is shown in the question', async () => {
  const { db, form, add, save } = await openForm();
  const moveOil = () => {
    act(() => form().setTo(shop.otherGodownId));
    add(shop.soap, '1');
    add(shop.oil, '1');
    return save();
  };
  await moveOil();
  expect(form().confirm).toMatchObject({ open: true, names: 'Oil', error: null });
  await db.execute("UPDATE items SET deleted_at = 'now' WHERE id = ?", [shop.oil]);
  await act(() => form().confirm.yes());
  expect(form().confirm).toMatchObject({ open: true, error: 'xferStock_err_item' });

  await db.execute('UPDATE items SET deleted_at = NULL');
  act(() => form().confirm.setDontShow(true));
  await act(() => Promise.all([form().confirm.yes(), form().confirm.yes()]));
  expect(form()).toMatchObject({ rows: [], toId: '', confirm: { open: false } });
  await waitFor(() => expect(`${form().stockOf(shop.oil)}`).toBe('-1'));
  expect(await moveOil()).toMatchObject({ ok: true, message: 'xferStock_saved' });
  expect(await db.getAll('SELECT id FROM stock_transfers')).toHaveLength(2);
});

test('an item that was picked but not added is transferred, too, or shows what is missing', async () => {
  const { db, form, add, save } = await openForm();
  act(() => form().setTo(shop.otherGodownId));
  add(shop.soap, '2');
  act(() => form().picker.pick(shop.oil));
  await save();
  expect(form()).toMatchObject({ rows: [{ name: 'Soap' }], picker: { error: 'xferStock_err_qty' } });
  act(() => form().picker.setQty('3'));
  await save();
  expect(form().confirm.names).toBe('Oil');
  const { yes } = form().confirm;
  const [moved, again] = await act(async () => [await yes(), await yes()]);
  expect([moved, again]).toMatchObject([{ ok: true, message: 'xferStock_saved' }, { ok: false }]);
  const lines = await db.getAll('SELECT item_id, qty FROM stock_transfer_lines ORDER BY line_no');
  expect(lines).toEqual([
    { item_id: shop.soap, qty: '2' },
    { item_id: shop.oil, qty: '3' },
  ]);
  expect(form()).toMatchObject({ rows: [], unsaved: false });
});

test('a transfer whose goods were sold since cannot be deleted while negative stock is blocked', async () => {
  const { db, finalizer, wrapper, move } = await openGodowns();
  await addSetting(db, 'godown.block_negative_transfer', true);
  await move('4');
  await finalizer.finalizeNew(documentInput('sale', { branchId: shop.otherGodownId, docDate: '2026-12-18' }));
  const result = openList(wrapper);
  await waitFor(() =>
    expect(result.current.rowAt(0)).toMatchObject({ fromGodown: 'Main (Main Godown)', toGodown: 'Store' }),
  );
  act(() => result.current.deletion.ask(result.current.rowAt(0)?.id ?? null));
  expect(await act(() => result.current.deletion.confirm())).toEqual({
    ok: false,
    message: 'xferStock_err_deleteShort',
  });
  expect(result.current).toMatchObject({ deletion: { isAsking: false }, total: 1 });
});

test('the main godown is not marked if its name already says so', async () => {
  const { db, wrapper, move } = await openGodowns();
  await db.execute("UPDATE branches SET name = 'Main Godown' WHERE id = ?", [shop.godownId]);
  await move('4');
  const list = openList(wrapper);
  await waitFor(() => expect(list.current).toMatchObject({ isLoading: false, total: 1 }));
  expect(list.current.rowAt(0)?.fromGodown).toBe('Main Godown');
});

test('the list shows the transfers of its period and godown', async () => {
  const { wrapper, move } = await openGodowns();
  await move('4');
  const list = openList(wrapper);
  const counts = (total: number) => waitFor(() => expect(list.current).toMatchObject({ total, isLoading: false }));
  await counts(1);
  act(() => list.current.setGodown('another'));
  await counts(0);
  act(() => list.current.setGodown(shop.otherGodownId));
  await counts(1);
  act(() => list.current.report.shift(1));
  await counts(0);
});

test('a salesman cannot create, delete or export a transfer', async () => {
  const { form, save } = await openForm({}, 'salesman');
  await save();
  expect(form()).toMatchObject({ available: false, error: 'err_noPermission' });

  const files = { save: vi.fn() };
  const { wrapper, move } = await openGodowns('salesman', { files });
  const id = await move('4');
  const result = openList(wrapper);
  await waitFor(() => expect(result.current.rowAt(0)).not.toBeNull());
  act(() => result.current.deletion.ask(result.current.rowAt(0)?.id ?? null));
  expect(await act(() => result.current.deletion.confirm())).toEqual({ ok: false, message: 'err_noPermission' });

  const page = renderHook(() => useStockTransferView(id), { wrapper }).result;
  await waitFor(() => expect(page.current.totalQty).toBe('4'));
  expect(await act(() => page.current.xls())).toEqual({ ok: false, message: 'err_noPermission' });
  expect(files.save).not.toHaveBeenCalled();
});

test('a transfer is printed, saved as a workbook and shared, by e-mail with its page', async () => {
  const saved = async (_: unknown, { fileName }: { fileName: string }) => ({ uri: '', fileName, mimeType: '' });
  const print = { html: vi.fn(), pdf: saved, share: vi.fn() };
  const { wrapper, move } = await openGodowns('owner', { print, files: { save: saved } });
  const id = await move('2.50');
  const { result } = renderHook(() => useStockTransferView(id), { wrapper });
  await waitFor(() => expect(result.current.totalQty).toBe('2.5'));

  await act(() => result.current.print());
  const [html, options] = print.html.mock.calls[0] ?? [];
  for (const text of ['Test shop', 'Main → Store · Transfer Date 17/12/2026', '2.5 PCS']) expect(html).toContain(text);
  expect(options).toEqual({ title: 'Stock Transfer', fileName: 'stock-transfer-2026-12-17.pdf' });

  expect(await act(() => result.current.xls())).toMatchObject({ savedAs: 'Stock Transfer Details_17_12_26.xlsx' });
  const { rows } = transferWorkbook(result.current.view as StockTransferView, createFormatter('en', english).t);
  expect(rows.slice(5)).toEqual([[1, '', 'Soap', 2.5, 'PCS'], [], ['Total Items', 1, 'Total Quantity', 2.5]]);

  await result.current.share('email');
  await result.current.share('sms');
  const text = 'Stock transfer\nFrom: Main\nTo: Store\nItems: 1\nTotal quantity: 2.5\n\nTest shop';
  expect(print.share.mock.calls).toMatchObject([
    [{ fileName: 'Stock Transfer Details_2026-12-17.pdf' }, { channel: 'email', text }],
    [null, { channel: 'sms', text }],
  ]);
});

test.each([
  ['0.4167', 'BOX', '5 BTL'],
  ['0.4167', 'BTL', '5 BTL'],
  ['1.5', 'BOX', '1.5 BOX'],
  ['1.5', 'BTL', '18 BTL'],
  ['0.4123', 'BOX', '0.4123 BOX'],
])('%s boxes of twelve, asked for in %s, are %s', (stock, unit, text) => {
  expect(transferStock(toDecimal(stock), unit, { base: 'BOX', secondary: 'BTL', factor: '12' })).toBe(text);
});

test('stock in bottles is shown in boxes if it fills them, and adding a box adds 12 bottles', () => {
  const units = { base: 'BTL', secondary: 'BOX', factor: UnitConversion.inverse(toDecimal('12')).toFixed() };
  const texts = ['48', '47'].map((stock) => transferStock(toDecimal(stock), 'BOX', units));
  expect(texts).toEqual(['4 BOX', '47 BTL']);
  const item = { id: 'i', name: 'Juice', code: '', unit: 'BTL', units, stock: toDecimal('48') };
  const rows = addTransferRow([], { item, qty: toDecimal('5'), unit: 'BTL' });
  const more = addTransferRow(rows, { item, qty: toDecimal('1'), unit: 'BOX' });
  expect(more).toMatchObject([{ qty: '17', unit: 'BTL' }]);
  const invalid = rows.map((row) => ({ ...row, qty: '2,5' }));
  expect(addTransferRow(invalid, { item, qty: toDecimal('1'), unit: 'BTL' })).toMatchObject([{ qty: '2,5+1' }]);
});

test('a form left open overnight gets the new date, unless the user has chosen a date', async () => {
  const now = new Date(2025, 2, 31, 23, 59, 30);
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now, shouldAdvanceTime: true });
  try {
    const { form, add, save, db } = await openForm();
    const { form: typed } = await openForm();
    expect(form().date).toBe('2025-03-31');
    act(() => typed().setDate('2025-03-30'));
    act(() => void vi.advanceTimersByTime(60_000));
    expect([form().date, typed().date]).toEqual(['2025-04-01', '2025-03-30']);

    act(() => form().setTo(shop.otherGodownId));
    add(shop.soap, '1');
    // The soap was bought after this date, so the form first asks about the missing stock.
    await save();
    expect(await act(() => form().confirm.yes())).toMatchObject({ ok: true });
    expect(await db.getAll('SELECT transfer_date FROM stock_transfers')).toEqual([{ transfer_date: '2025-04-01' }]);
  } finally {
    vi.useRealTimers();
  }
});
