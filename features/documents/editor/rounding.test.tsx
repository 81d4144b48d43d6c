import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';

const upToTen = { 'sale.round_off': true, 'sale.round_off_to': '10', 'sale.round_off_mode': 'up', 'txn.orders': true };
const untaxed = (unitPrice: string) => line('soap', '1', { unitPrice, taxCode: 'none' });

test("the company's rounding rule is for its own bills, and not for those of its suppliers", async () => {
  const counter = await openCounter({ settings: upToTen });
  const rounding = { mode: 'up', to: '10' } as const;
  const total = async (target: Partial<EditorTarget>, unitPrice = '141.60') => {
    const editor = await counter.open(target);
    if (editor.now().state.lines.length === 0)
      await editor.work((e) => e.dispatch({ type: 'addLine', line: { name: 'Power', qty: '1', unitPrice } }));
    return editor.now().summary?.grandTotal.value;
  };
  for (const [docType, rounded] of [
    ['sale', '150.00'],
    ['purchase', '142.00'],
    ['purchase_order', '142.00'],
    ['debit_note', '142.00'],
    ['expense', '141.60'],
  ] as const) {
    expect([docType, await total({ docType })]).toEqual([docType, rounded]);
  }

  // As earlier versions of the app rounded them.
  const older = { lines: [untaxed('141.60')], roundOff: true, rounding, partyId: shop.supplier };
  await counter.book('bought', 'purchase', older);
  await counter.book('power', 'expense', { ...older, paymentMode: 'cash', expenseAccountCode: 'RENT' });
  expect(await total({ id: 'bought' })).toBe('150.00');
  expect(await total({ docType: 'debit_note', returnOf: 'bought' })).toBe('150.00');
  expect(await total({ copyOf: 'bought' })).toBe('142.00');
  expect(await total({ copyOf: 'power' })).toBe('141.60');

  const entered = await counter.open({ docType: 'purchase' });
  await entered.pickParty(shop.supplier);
  await entered.add(shop.soap, { unitPrice: '120' });
  const { id } = (await entered.save()) as { id: string };
  const corrected = await counter.open({ docType: 'purchase', id });
  await corrected.patch(0, { unitPrice: '130' });
  expect(corrected.now().summary?.grandTotal.value).toBe('153.00');
});

test('a bill that is made from an order is paid in cash if the shop sells for cash, unless it has an advance', async () => {
  const counter = await openCounter({ settings: { ...upToTen, 'sale.cash_by_default': true } });
  const order = { lines: [untaxed('100')], paymentMode: 'credit' } as const;
  await counter.book('order', 'sale_order', order);
  const received = { mode: 'cash', amountMinor: 5_000n, bankAccountId: null, reference: '' };
  await counter.book('advance', 'sale_order', { ...order, receivedRows: [received] });
  await counter.book('bought', 'purchase_order', { ...order, partyId: shop.supplier });
  const modeOf = async (docType: 'sale' | 'purchase', source: string) =>
    (await counter.open({ docType, from: { sources: [source] } })).now().state.paymentMode;
  expect(await modeOf('sale', 'order')).toBe('cash');
  expect(await modeOf('sale', 'advance')).toBe('credit');
  expect(await modeOf('purchase', 'bought')).toBe('cash');
});
