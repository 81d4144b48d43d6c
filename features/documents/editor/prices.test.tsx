import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { LineItc } from '@/data/finalizer/documents/documentInput';
import { line } from '@/data/testing/books';
import { addRow, register, shop } from '@/data/testing/company';
import type { EditorTarget } from './editorTarget';
import { type CounterOptions, openCounter } from './testing';

type Row = Readonly<Record<string, string | number>>;

/** A shop whose soap has 18% GST and these prices. */
async function openShop(soap: Row, options: CounterOptions = {}) {
  const counter = await openCounter(options);
  const columns = Object.keys(soap).map((column) => `${column} = ?`);
  await counter.db.execute(`UPDATE items SET ${columns} WHERE id = '${shop.soap}'`, Object.values(soap));
  const open = async (target: Partial<EditorTarget> = {}) => {
    const editor = await counter.open(target);
    const total = () => {
      const { totals } = editor.now();
      return totals.ok ? totals.grandTotal.toFixed() : totals.error;
    };
    const price = (at = 0) => editor.now().state.lines[at]?.unitPrice;
    return { ...editor, total, price };
  };
  return { ...counter, open };
}

const marked118 = { sale_price: '118', price_inclusive: 1, purchase_price: '59', purchase_price_inclusive: 1 };

/**
 * `sold` tells whether the sale prices of soap, cups and phones include tax, and `bought` tells the same of their
 * purchase prices. For all other items it is the opposite.
 */
async function openPricedShop({ sold, bought }: { readonly sold: boolean; readonly bought: boolean }) {
  const counter = await openShop(marked118);
  await counter.db.execute("UPDATE items SET gst_rate = '0', tax_group_id = NULL WHERE id IN ('syrup', 'repair')");
  await counter.db.execute(
    `UPDATE items SET sale_price = '118', purchase_price = '59', price_inclusive = (id IN ('soap', 'cup', 'phone')) = ?,
      purchase_price_inclusive = (id IN ('soap', 'cup', 'phone')) = ?`,
    [Number(sold), Number(bought)],
  );
  return counter;
}

const retailer = { sold: true, bought: false };
const wholesaler = { sold: false, bought: true };

test.each([
  ['sale', retailer, { withTax: true, listed: ['118.00', '118'], typed: '1450' }],
  ['estimate', retailer, { withTax: true, listed: ['118.00', '118'], typed: '1450' }],
  ['credit_note', retailer, { withTax: true, listed: ['118.00', '118'], typed: '1450' }],
  ['purchase', retailer, { withTax: false, listed: ['59.00', '70'], typed: '1711' }],
  ['sale', wholesaler, { withTax: false, listed: ['118.00', '139'], typed: '1711' }],
  ['purchase', wholesaler, { withTax: true, listed: ['59.00', '59'], typed: '1450' }],
  ['purchase_order', wholesaler, { withTax: true, listed: ['59.00', '59'], typed: '1450' }],
  ['expense', { sold: true, bought: true }, { withTax: false }],
] as const)(
  'a new %s takes prices with or without tax, like most items of the shop: %o',
  async (docType, own, begins) => {
    const { open } = await openPricedShop(own);
    const editor = await open({ docType });
    const withTax = editor.now().priceMode.on;
    expect(editor.now().isDirty).toBe(false);
    if (docType === 'expense') return expect({ withTax }).toEqual(begins);
    await editor.add(shop.soap);
    const listed = [editor.price(), editor.total()];
    await editor.patch(0, { unitPrice: '1450' });
    expect({ withTax, listed, typed: editor.total() }).toEqual(begins);
  },
);

test('prices with or without tax, as chosen on a bill, apply to that bill and to documents made from it', async () => {
  const { open, bills } = await openPricedShop(retailer);
  const editor = await open();
  await editor.pickParty(shop.customer);
  await editor.work((e) => e.priceMode.set(false));
  await editor.add(shop.soap, { unitPrice: '100' });
  expect(await editor.work((e) => e.saveAndNew())).toMatchObject({ ok: true });
  expect(editor.now().priceMode.on).toBe(true);
  const id = `${(await bills('id'))[0]?.id}`;
  for (const target of [{ id }, { copyOf: id }, { docType: 'credit_note', returnOf: id }] as const) {
    const { now, total } = await open(target);
    expect([now().priceMode.on, total()]).toEqual([false, '118']);
  }
  const prefilled = await open({ prefill: { lines: [{ itemId: shop.soap, qty: '2' }] } });
  expect([prefilled.now().priceMode.on, prefilled.total()]).toEqual([true, '236']);
});

test.each([
  ['regular', {}],
  ['composition', {}],
  ['unregistered', {}],
  ['regular', { 'tax.gst_enabled': false }],
] as const)('an item at ₹118 with tax costs ₹118: %s, %o', async (registration, settings) => {
  const { db, open } = await openShop(marked118, { settings });
  await register(db, registration);
  for (const withTax of [false, true]) {
    const editor = await open();
    await editor.work((e) => e.priceMode.set(withTax));
    await editor.add(shop.soap);
    expect([withTax, editor.total()]).toEqual([withTax, '118']);
  }
});

test('a list price follows the firm, the tax and the switch for prices with tax; a typed price stays', async () => {
  const { open, db } = await openShop(marked118);
  await register(db, 'composition', shop.otherFirmId);
  const editor = await open();
  await editor.add(shop.soap);
  await editor.add(shop.soap, { unitPrice: '50' });
  expect([editor.price(0), editor.price(1), editor.total()]).toEqual(['100.00', '50', '177']);
  await editor.work((e) => e.priceMode.set(true));
  expect([editor.price(0), editor.price(1), editor.total()]).toEqual(['118.00', '50', '168']);
  await editor.work((e) => e.priceMode.set(false));
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  expect([editor.price(0), editor.price(1), editor.total()]).toEqual(['118.00', '50', '168']);
});

test('the price of a line is computed with its current tax group, not with the old rate on the item', async () => {
  const { open } = await openShop({ sale_price: '1180', price_inclusive: 1, gst_rate: '12' });
  const editor = await open();
  await editor.add(shop.soap);
  expect([editor.price(), editor.total()]).toEqual(['1000.00', '1180']);
});

test('a purchase from a composition supplier has no tax on top of the price', async () => {
  const { open, db } = await openShop(marked118);
  await db.execute("UPDATE parties SET gst_type = 'composition' WHERE id = ?", [shop.supplier]);
  const editor = await open({ docType: 'purchase' });
  await editor.add(shop.soap);
  expect(editor.price()).toBe('50.00');
  await editor.pickParty(shop.supplier);
  expect([editor.price(), editor.total()]).toEqual(['59.00', '59']);
});

test('a party’s own price applies whenever the party is picked, and to no other party', async () => {
  const { open, db, item } = await openShop(marked118, { settings: { 'item.party_wise_rate': true } });
  const rate = { party_id: shop.customer, item_id: shop.soap, side: 'sale', unit_price: '59', price_inclusive: 1 };
  await addRow(db, 'party_item_rates', { id: 'r', ...rate });
  const editor = await open();
  await editor.add(shop.soap);
  await editor.pickParty(shop.customer);
  await waitFor(() => expect(editor.price()).toBe('50.00'));
  const soap = await item(shop.soap);
  const inList = () => editor.now().priceOf(soap, editor.now().quick.key)?.toFixed(2);
  await editor.work((e) => e.setItemSearchOpen(true));
  await waitFor(() => expect(inList()).toBe('50.00'));
  await editor.pickParty(shop.otherCustomer);
  expect(editor.price()).toBe('100.00');
});

test.each([
  ['the last price of a party', 'item.party_wise_rate'],
  ['the last price of an item', 'item.update_sale_price_from_txn'],
])('%s is used again, exact to the rupee for a thousand pieces', async (_, setting) => {
  const { open } = await openShop({ sale_price: '100', price_inclusive: 0 }, { settings: { [setting]: true } });
  const bill = async (patch: { readonly qty: string; readonly unitPrice?: string }) => {
    const sale = await open();
    await sale.pickParty(shop.customer);
    await sale.work((e) => e.priceMode.set(true));
    await sale.add(shop.soap, patch);
    expect(await sale.save()).toMatchObject({ ok: true });
    return [Number(sale.price()).toFixed(2), sale.total()];
  };
  await bill({ qty: '1', unitPrice: '10' });
  expect(await bill({ qty: '1000' })).toEqual(['10.00', '10000']);
});

test('only typed prices update the price list, with or without tax as the list has them', async () => {
  const { open, item, book } = await openShop(
    { ...marked118, wholesale_price: '90', wholesale_min_qty: '10' },
    { settings: { 'item.update_sale_price_from_txn': true, 'item.wholesale_price': true } },
  );
  const listed = async () => {
    const { salePrice, priceInclusive } = await item(shop.soap);
    return `${salePrice} ${priceInclusive}`;
  };
  await book('old', 'sale', { lines: [line('soap', '1', { unitPrice: '10' })] });
  const note = await open({ id: 'old' });
  await note.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid by Ravi' }));
  await note.save();
  const copy = await open({ copyOf: 'old' });
  await copy.save();
  for (const patch of [{ qty: '12' }, { qty: '12', unitPrice: '80' }]) {
    const sale = await open();
    await sale.pickParty(shop.customer);
    await sale.add(shop.soap, patch);
    expect(await sale.save()).toMatchObject({ ok: true });
  }
  expect(await listed()).toBe('118 true');

  const sale = await open();
  await sale.pickParty(shop.customer);
  await sale.add(shop.soap, { unitPrice: '200' });
  await sale.save();
  expect(await listed()).toBe('236 true');
});

test('the wholesale switch is shown only where it changes prices', async () => {
  const { open, book } = await openShop(marked118, { settings: { 'item.wholesale_price': true } });
  await book('bill', 'sale');
  const targets = [{}, { docType: 'credit_note', returnOf: 'bill' }, { docType: 'purchase' }] as const;
  const offered = [];
  for (const target of targets) offered.push((await open(target)).now().wholesaleToggle.show);
  expect(offered).toEqual([true, false, false]);
});

test('the profit of a line leaves out only tax that the shop can claim back today', async () => {
  const { db, open } = await openShop({ ...marked118, gst_rate: '12' }, { settings: { 'sale.show_profit': true } });
  const profit = async () => {
    const editor = await open();
    await editor.add(shop.soap);
    const { totals } = editor.now();
    return totals.ok && totals.lines[0]?.profit;
  };
  expect(await profit()).toBe('50.00');
  await register(db, 'composition');
  // A form that is opened immediately would still use the former GST scheme.
  await waitFor(async () => expect(await profit()).toBe('59.00'));
});

test('a purchase with GST from a supplier without a GSTIN shows a warning', async () => {
  const { open, db } = await openShop({ purchase_price: '100' });
  const lacks = async (supplier: string, change: string[] = [], itc: LineItc = 'input') => {
    for (const sql of change) await db.execute(sql);
    const editor = await open({ docType: 'purchase' });
    await editor.pickParty(supplier);
    expect(editor.now().lacksGstin).toBe(false);
    await editor.add(shop.soap, { itc });
    return editor.now().lacksGstin;
  };
  expect(await lacks(shop.supplier)).toBe(false);
  expect(await lacks(shop.supplier, ["UPDATE parties SET gst_type = 'unregistered', gstin = NULL"])).toBe(true);
  expect(await lacks(shop.supplier, [], 'ineligible_other')).toBe(false);
  expect(await lacks(shop.supplier, [`UPDATE items SET tax_group_id = NULL, gst_rate = '0'`])).toBe(false);
});
