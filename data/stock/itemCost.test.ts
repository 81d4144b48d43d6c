import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Fifo } from '@/domain/stock/fifo';
import type { LineInput } from '../finalizer/documents/documentInput';
import { Hlc } from '../store/clock';
import { documentInput, line, openBooks } from '../testing/books';
import { addRow, register, shop } from '../testing/company';
import { read } from '../testing/read';
import { ItemCost } from './itemCost';
import { StockRepository } from './stockRepository';

const { orgId, companyId, soap } = shop;
const place = { orgId, companyId, branchId: shop.godownId, itemId: soap };

async function openCosts() {
  const { db, finalizer } = await openBooks();
  const stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const costs = () => read(db, ItemCost.query(companyId, soap), ItemCost.map);
  /** Each event as text, e.g. "opening 10 worth 600 on 2024-04-01". */
  const events = async () =>
    (await costs()).events.map(({ kind, qty, value, date }) => `${kind} ${qty} worth ${value} on ${date}`).sort();
  return { db, finalizer, stock, costs, events };
}

test('the value of the remaining stock follows from opening stock, purchases, sales and adjustments', async () => {
  const { finalizer, stock, costs, events } = await openCosts();
  const asOf = new Date('2024-04-01T00:00:00Z');
  await stock.recordOpeningStock({ ...place, qty: toDecimal('10'), costPerUnit: toDecimal('60'), asOf });
  // 01:30 on 17 June in India.
  const at = new Date('2025-06-16T20:00:00Z');
  await stock.adjustStock({ ...place, delta: toDecimal('-2'), costPerUnit: toDecimal('60.5'), at });
  const purchaseLines = [line('soap', '5', { unitPrice: '70', freeQty: toDecimal('1') })];
  await finalizer.finalizeNew(documentInput('purchase', { lines: purchaseLines, docTime: '09:30' }), { id: 'bought' });
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '4')] }));
  await finalizer.finalizeNew(documentInput('estimate', { lines: [line('soap', '4')] }));
  expect(await events()).toEqual([
    'adjustment -2 worth 121 on 2025-06-17',
    'opening 10 worth 600 on 2024-04-01',
    'purchase 6 worth 350 on 2025-06-15',
    'sale 4 worth 399.96 on 2025-06-15',
  ]);
  const data = await costs();
  expect(data.events.find((event) => event.docId === 'bought')).toMatchObject({ time: '09:30:00', lineNo: 1 });
  const { at: snapshots } = Fifo.run(data.events, new Map([[soap, data.fallback]]), ['2025-06-30']);
  const atEndOfJune = snapshots.get('2025-06-30')?.get(soap);
  expect([atEndOfJune?.qty.toString(), atEndOfJune?.value.toString()]).toEqual(['10', '590']);
  expect(data.moves.map(({ branchId, date, qty }) => `${branchId} ${date} ${qty}`).sort()).toEqual([
    'main 2024-04-01 10',
    'main 2025-06-15 -4',
    'main 2025-06-15 6',
    'main 2025-06-17 -2',
  ]);
});

test('tax that cannot be claimed is part of the purchase cost, in the company’s currency', async () => {
  const { finalizer, events } = await openCosts();
  const buy = (more: Partial<LineInput>, currency = {}) =>
    finalizer.finalizeNew(
      documentInput('purchase', { lines: [{ ...line('soap', '1', { unitPrice: '10' }), ...more }], ...currency }),
    );
  await buy({ itc: 'input' }, { currency: 'USD', exchangeRate: toDecimal('83') });
  await buy({ itc: 'ineligible_other' });
  expect(await events()).toEqual(['purchase 1 worth 11.8 on 2025-06-15', 'purchase 1 worth 830 on 2025-06-15']);
});

test('a returned item takes its own price off the stock value, even if the firm cannot claim tax', async () => {
  const { db, finalizer, costs } = await openCosts();
  await register(db, 'unregistered');
  const expensive = line('soap', '1', { unitPrice: '100' });
  const lines = [expensive, line('soap', '1', { unitPrice: '85' })];
  await finalizer.finalizeNew(documentInput('purchase', { lines }), { id: 'bought' });
  await finalizer.finalizeNew(documentInput('debit_note', { refInvoiceId: 'bought', lines: [expensive] }));
  const { events } = await costs();
  const atEndOfJune = Fifo.run(events, new Map(), ['2025-06-30']).at.get('2025-06-30')?.get(soap);
  expect(`${atEndOfJune?.qty} worth ${atEndOfJune?.value}`).toBe('1 worth 100.3');
});

test('a purchase keeps its cost when the firm changes its GST scheme', async () => {
  const { db, finalizer, events } = await openCosts();
  const buy = (firmId: string) =>
    finalizer.finalizeNew(documentInput('purchase', { firmId, lines: [line('soap', '1', { unitPrice: '10' })] }));
  await register(db, 'unregistered', shop.firmId);
  await buy(shop.firmId);
  await buy(shop.otherFirmId);
  for (const registration of ['unregistered', 'regular', 'composition'] as const) {
    await register(db, registration, shop.firmId);
    expect(await events()).toEqual(['purchase 1 worth 10 on 2025-06-15', 'purchase 1 worth 11.8 on 2025-06-15']);
  }
});

test.each([
  ['unregistered', 'regular', '11.8'],
  ['unregistered', 'composition', '11.8'],
  ['regular', 'unregistered', '10'],
  ['regular', 'composition', '10'],
] as const)(
  'editing the notes of a purchase after the firm changed from %s to %s leaves the cost at %s',
  async (was, is, cost) => {
    const { db, finalizer, events } = await openCosts();
    const purchase = documentInput('purchase', { lines: [line('soap', '1', { unitPrice: '10' })] });
    await register(db, was);
    const { invoiceId } = await finalizer.finalizeNew(purchase);
    await register(db, is);
    await finalizer.amendInvoice(invoiceId, { ...purchase, notes: 'Paid' });
    expect(await events()).toEqual([`purchase 1 worth ${cost} on 2025-06-15`]);
  },
);

test('the fallback cost is the purchase price without tax if the firm can claim the tax', async () => {
  const { db, costs } = await openCosts();
  expect((await costs()).fallback.toString()).toBe('60');
  await db.execute('UPDATE items SET purchase_price_inclusive = 1 WHERE id = ?', [soap]);
  expect((await costs()).fallback.toString()).toBe('50.8475');
  await db.execute("UPDATE items SET gst_rate = '28', cess_rate = '12', purchase_price = '140' WHERE id = ?", [soap]);
  expect((await costs()).fallback.toString()).toBe('100');
  // Two devices have each stored the GST setting in a row of their own. The later row counts.
  const gst = (id: string, isOn: boolean) =>
    addRow(db, 'company_settings', { id, hlc: id, key: 'tax.gst_enabled', value: `${isOn}` });
  await gst('1', false);
  expect((await costs()).fallback.toString()).toBe('140');
  await gst('2', true);
  expect((await costs()).fallback.toString()).toBe('100');
  for (const scheme of ['composition', 'unregistered'] as const) {
    await register(db, scheme);
    expect((await costs()).fallback.toString()).toBe('140');
  }
  expect(ItemCost.map([])).toEqual({ events: [], fallback: toDecimal('0'), moves: [] });
});

test('the movements of one adjustment are one event, with the earliest time', async () => {
  const { db, costs } = await openCosts();
  const move = (id: string, qty: string, movedAt: string) =>
    addRow(db, 'stock_movements', {
      id,
      item_id: soap,
      qty_delta: qty,
      source_type: 'adjustment',
      source_id: 'count',
      moved_at: movedAt,
    });
  await move('1', '2', '2025-01-01T10:00:00Z');
  await move('2', '0.5', '2025-01-01T09:00:00Z');
  const event = { id: 'adjustment:count:soap', qty: toDecimal('2.5'), time: '14:30:00.000000', value: toDecimal('0') };
  expect((await costs()).events).toMatchObject([event]);
  await move('3', '-2.5', '2025-01-02T09:00:00Z');
  expect((await costs()).events).toEqual([]);
});
