import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { documentInput, line } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { inEnglish } from '../../printing/model/printable';
import { formatQty } from '../../shared/values/quantities';
import { itemTxnPath, itemTxnSheetRows } from './itemTxnText';
import { useItemDetail } from './useItemDetail';
import { useItemTransactions } from './useItemTransactions';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const soapInMain = { ...owner, branchId: shop.godownId, itemId: shop.soap };

async function openSoap(qty: string, options?: Parameters<typeof openTestScope>[0]) {
  const scope = await openTestScope(options);
  const { db, repos } = scope.data;
  await addSetting(db, 'godown.enabled', true);
  const opening = { qty: toDecimal(qty), costPerUnit: toDecimal('25'), asOf: new Date('2025-04-01T00:00:00Z') };
  await repos.stock.recordOpeningStock({ ...soapInMain, ...opening });
  const { wrapper } = scope;
  const shown = {
    itemId: shop.soap,
    itemName: 'Soap',
    branchId: null,
    showGodown: true,
    baseUnit: 'PCS',
    fmtQty: formatQty,
  };
  return {
    ...scope.data,
    detail: (id: string = shop.soap) => renderHook(() => useItemDetail(id), { wrapper }).result,
    history: (of = {}) => renderHook(() => useItemTransactions({ ...shown, ...of }), { wrapper }).result,
  };
}

const moveToStore = (qty: string) => ({
  ...owner,
  date: '2025-05-01',
  fromGodownId: shop.godownId,
  toGodownId: shop.otherGodownId,
  lines: [{ itemId: shop.soap, qty: toDecimal(qty) }],
});

test("a godown's stock is worth its share of the whole", async () => {
  const { finalizer, detail } = await openSoap('10');
  const page = detail();
  const figures = () => `${page.current.item?.stock} worth ${page.current.stockValue}`;
  const godowns = () => page.current.branchStock.map(({ name, qty }) => `${name} ${qty}`);
  await waitFor(() => expect([figures(), godowns()]).toEqual(['10 worth 250', ['Main 10']]));
  expect(JSON.stringify(page.current.margin)).toBe('{"amount":"39.99","percent":"66.7"}');
  await finalizer.saveStockTransfer(moveToStore('4'));
  act(() => page.current.godown.set(shop.otherGodownId));
  await waitFor(() => expect([figures(), godowns()]).toEqual(['4 worth 100', ['Main 6', 'Store 4']]));
});

test('orders and challans reserve unbilled goods in their own godown', async () => {
  const { db, finalizer, detail } = await openSoap('8');
  const { invoiceId } = await finalizer.finalizeNew(documentInput('sale_order', { lines: [line('soap', '8')] }));
  const sourceLineId = `${(await db.get('SELECT id FROM invoice_lines')).id}`;
  const conversion = { sources: [invoiceId], bulk: false, keepOpen: true };
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '3', { sourceLineId })], conversion }));
  const page = detail();
  await waitFor(() => expect(JSON.stringify(page.current.reserved)).toBe('{"qty":"5","available":"0"}'));
  await finalizer.finalizeNew(documentInput('challan', { lines: [line('soap', '3')] }));
  await waitFor(() => expect(JSON.stringify(page.current.reserved)).toBe('{"qty":"8","available":"-3"}'));
  act(() => page.current.godown.set(shop.otherGodownId));
  await waitFor(() => expect(page.current).toMatchObject({ reserved: null, reservedLines: [] }));
  expect(page.current.branchStock.map(({ reserved }) => `${reserved}`)).toEqual(['8']);
});

test('the history shows every kind of row, and a search finds only documents', async () => {
  const { finalizer, repos, history } = await openSoap('10');
  await finalizer.saveStockTransfer(moveToStore('4'));
  const lost = { delta: toDecimal('-2.5'), costPerUnit: toDecimal('25'), at: new Date('2025-05-02T12:00:00Z') };
  await repos.stock.adjustStock({ ...soapInMain, ...lost });
  await finalizer.finalizeNew(documentInput('estimate', { docDate: '2025-05-03' }));
  await finalizer.finalizeNew(documentInput('sale', { dueDate: '2025-06-20' }));
  const list = history();
  await waitFor(() => expect(list.current.rows).toHaveLength(5));
  const shownRows = list.current.rows.map((row) => {
    const { type, date, qty, price, status } = list.current.text(row);
    return [type, date, qty, price, status?.text, itemTxnPath(row)?.replace(row.id, '')];
  });
  expect(shownRows).toEqual([
    ['Sale (Main)', '15/06/2025', '1', '100.00', 'Overdue', '/sales/'],
    ['Estimate (Main)', '03/05/2025', '1', '100.00', undefined, undefined],
    ['Stock Reduced (Main)', '02/05/2025', '−2.5', null, undefined, undefined],
    ['Transfer: Main → Store', '01/05/2025', '4', null, undefined, '/items/godowns/transfers/'],
    ['Opening Stock (Main)', '01/04/2025', '10', null, undefined, undefined],
  ]);
  const sheet = itemTxnSheetRows('Soap', list.current.rows, list.current.text, inEnglish).slice(3);
  expect(sheet.map((cells) => cells.slice(4))).toEqual([
    [1, '', 100, 'Overdue'],
    [1, '', 100, null],
    [-2.5, 'PCS', null, null],
    [4, 'PCS', null, null],
    [10, 'PCS', null, null],
  ]);
  act(() => list.current.setSearch('asha'));
  await waitFor(() => expect(list.current.total).toBe(2));
});

test('the history shows one cup from a box of twelve as one piece', async () => {
  const { repos, history } = await openSoap('1');
  const broken = { delta: toDecimal('-0.08333333'), costPerUnit: toDecimal('0'), reason: 'Broken' };
  await repos.stock.adjustStock({ ...soapInMain, itemId: shop.cup, ...broken });
  const list = history({ itemId: shop.cup, baseUnit: 'BOX' });
  const shownRows = () => list.current.rows.map((row) => list.current.text(row));
  await waitFor(() => expect(shownRows()).toMatchObject([{ qty: '−1', unit: 'PCS', party: 'Broken' }]));
  expect(itemTxnSheetRows('Cup', list.current.rows, list.current.text, inEnglish).at(-1)?.slice(4, 6)).toEqual([
    -1,
    'PCS',
  ]);
});

test('the history shows weights in the unit of the bill, with the price per gram and the free quantity', async () => {
  const { finalizer, history } = await openSoap('1');
  const grams = { unitCode: 'GMS', unitFactor: toDecimal('1000'), unitPrice: '0.095', freeQty: toDecimal('50') };
  const kilos = { unitCode: 'KGS', unitFactor: toDecimal('50') };
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '250', grams)], docDate: '2025-06-16' }));
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '0.125', kilos)] }));
  const list = history();
  const shownRows = () => list.current.rows.slice(0, 2).map((row) => list.current.text(row));
  await waitFor(() =>
    expect(shownRows()).toMatchObject([
      { qty: '250', unit: 'GMS', free: '+ 50 GMS free', price: '0.095', pricePlaces: 3 },
      { qty: '0.125', unit: 'KGS', free: '' },
    ]),
  );
});

test('without the right to see costs, neither the page nor the Excel file has any, and none are queried', async () => {
  const save = vi.fn(async (_: Uint8Array, file: { fileName: string; mimeType: string }) => ({ ...file, uri: '' }));
  const { db, finalizer, detail, history } = await openSoap('10', { role: 'salesman', platform: { files: { save } } });
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('soap', '1', { unitPrice: '61.23' })] }));
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '1')] }));
  const queries = vi.spyOn(db, 'getAll');
  const [page, list] = [detail(), history()];
  await waitFor(() => expect([page.current.tracksStock, list.current.total]).toEqual([true, 3]));
  expect(page.current).toMatchObject({ margin: null, stockValue: null });
  expect(await list.current.exportExcel()).toEqual({ ok: false, message: 'err_noPermission' });

  await addRow(db, 'roles', { id: 'clerk', name: 'Clerk', permissions: '["reports.export"]' });
  await addRow(db, 'company_members', { id: 'me', user_id: shop.userId, role: 'custom', custom_role_id: 'clerk' });
  await waitFor(() => expect(list.current.canExport).toBe(true));
  expect(await list.current.exportExcel()).toEqual({
    ok: true,
    savedAs: expect.stringMatching(/_\d\d_\d\d_\d\d\.xlsx$/),
  });
  const workbook = new TextDecoder().decode(save.mock.calls[0]?.[0]);
  expect(['99.99', 'Mills', '61.23'].map((text) => workbook.includes(text))).toEqual([true, true, false]);
  const statements = queries.mock.calls.map(([sql]) => sql).join();
  expect(['window_offset', 'row_kind'].map((word) => statements.includes(word))).toEqual([true, false]);
});

test('custom fields without a value are hidden, and a missing id finds no item', async () => {
  const { db, repos, detail } = await openSoap('1');
  const values = { date: '2025-03-31', text: ' ', checkbox: true, number: '0', select: 'Own' };
  for (const type of Object.keys(values)) {
    await addRow(db, 'custom_field_defs', { id: type, entity: 'item', label: type, type });
  }
  await addRow(db, 'custom_field_defs', { id: 'no', entity: 'item', label: 'no', type: 'checkbox' });
  await repos.items.save({ ...owner, id: shop.soap, fields: {}, customFields: { ...values, no: false } });
  const [page, nothing] = [detail(), detail('')];
  await waitFor(() =>
    expect(page.current.customFields.map(({ value }) => value)).toEqual(['Yes', '31/03/2025', '0', 'Own']),
  );
  expect(nothing.current).toMatchObject({ item: null, isLoading: false });
});
