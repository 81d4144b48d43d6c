/*
 * Checks what becomes of forms, stored documents and saved data when a setting is switched off,
 * and in several cases on again. A typical test opens the shop with `openCounter`, begins or books
 * a document, flips a setting with `set`, and compares the form's state or the database rows with
 * what is expected. The moment of opening matters: a form opened before the switch may keep what a
 * form opened after it no longer offers. `bill` is the shortcut for tests that need a saved bill
 * and not the steps that lead to it.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow, register, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openCounter } from './testing';

type Counter = Awaited<ReturnType<typeof openCounter>>;

const saved = { ok: true };

/** Saves a bill with one soap for Asha, and returns its firm and tax. */
async function bill({ open, db }: Counter, target: Parameters<Counter['open']>[0] = {}) {
  const editor = await open(target);
  // A copy arrives with the party and lines of its source. Entering them again would add a second
  // soap line, and the copy would no longer show what copying alone does.
  if (!target.copyOf) {
    await editor.pickParty(shop.customer);
    await editor.add(shop.soap);
  }
  // Taken from the form before saving, while the firm could still be chosen. The firm and the tax
  // are read from the stored row instead, so `facts` tells both what the user could do and what
  // was saved.
  const { pickable } = editor.now().firm;
  const result = await editor.save();
  if (!result.ok) throw new Error(result.message);
  const { firm_id, cgst_minor } = await db.get('SELECT firm_id, cgst_minor FROM invoices WHERE id = ?', [result.id]);
  return { id: result.id, facts: [firm_id, Number(cgst_minor) > 0, pickable] };
}

test('with Multi Firm off, new bills and copies are of the default firm, and a bill of another firm shows its firm', async () => {
  const counter = await openCounter({ settings: { 'general.multi_firm': true } });
  const { db, core, open, set } = counter;
  // An unregistered firm charges no GST, so its bills have a `cgst_minor` of 0 and the second of
  // the `facts` is false. This shows that the tax follows the firm and not just that the id was
  // stored.
  await register(db, 'unregistered', shop.otherFirmId);
  core.prefs.getState().setDeviceDefaultFirm(shop.companyId, shop.otherFirmId);
  const old = await bill(counter);
  expect(old.facts).toEqual([shop.otherFirmId, false, true]);
  // Has to be opened before the switch, since it stands for a form that already has the other firm
  // when the choice of firm goes away.
  const halfFilled = await open();

  await set('general.multi_firm', false);
  // The device's default is still the other firm here, and the copied bill belongs to that firm
  // too. Both must give way to `shop.firmId`, with its tax.
  for (const target of [{}, { copyOf: old.id }]) {
    expect((await bill(counter, target)).facts).toEqual([shop.firmId, true, false]);
  }
  // A document that already has another firm keeps it and stays `pickable`, so that the user can
  // see the firm and move the document to the default one, as the next step does.
  for (const editor of [halfFilled, await open({ id: old.id })]) {
    expect(editor.now().firm).toMatchObject({ id: shop.otherFirmId, pickable: true });
  }
  await halfFilled.work((e) => e.setFirm(shop.firmId));
  expect(halfFilled.now().firm.id).toBe(shop.firmId);

  // The default firm of the device was ignored while the setting was off, but not erased, so a new
  // bill gets the other firm again.
  await set('general.multi_firm', true);
  expect((await bill(counter)).facts).toEqual([shop.otherFirmId, false, true]);
});

test('prices of a party stay up to date while party-wise prices are off, but are not used, and no new ones are added', async () => {
  const counter = await openCounter({ settings: { 'item.party_wise_rate': true } });
  const { open, set, db } = counter;
  const sell = async (party: string, price?: string) => {
    const editor = await open();
    await editor.pickParty(party);
    await editor.add(shop.soap);
    // Read before a price is typed, so `sell` returns the price that the editor offered and not
    // the one that was saved.
    const [offered] = editor.now().state.lines;
    if (price) await editor.work((e) => e.dispatch({ type: 'setPrice', key: `${offered?.key}`, price }));
    expect(await editor.save()).toMatchObject(saved);
    return offered?.unitPrice;
  };
  await sell(shop.customer, '90');
  await set('item.party_wise_rate', false);
  // The party's stored 90 is not offered, but the typed 140 still replaces it. Otherwise the old
  // 90 would come back once the setting is on again.
  expect(await sell(shop.customer, '140')).toBe('99.99');
  await sell(shop.otherCustomer, '150');
  await set('item.party_wise_rate', true);
  // The customer gets the 140 typed while the setting was off. The other customer's 150 was not
  // kept, as there was no stored price to update, so the item's own 99.99 is offered.
  expect([await sell(shop.customer), await sell(shop.otherCustomer)]).toEqual(['140.00', '99.99']);
  // Also shows that the last sale to the other customer, at the offered price, stored no price for
  // that party.
  expect(await db.getAll('SELECT party_id FROM party_item_rates')).toEqual([{ party_id: shop.customer }]);
});

test('MRPs and item descriptions that are off are on no new bill, but stay on stored ones', async () => {
  const details = ['item_fields.mrp', 'item.description'];
  const counter = await openCounter({ settings: { 'item_fields.mrp': true, 'txn.orders': true } });
  const { db, open, set, book } = counter;
  // The details are set on the item itself, so every new line of soap would take them over if the
  // settings allowed it.
  await db.execute("UPDATE items SET mrp = '120', description = 'with neem'");
  const ofSoap = { lines: [{ ...line(shop.soap, '2'), mrp: toDecimal('120'), itemDescription: 'with neem' }] };
  await book('old', 'sale', ofSoap);
  await book('order', 'sale_order', ofSoap);
  const detailsOf = async (id: string) =>
    (await db.getAll('SELECT mrp, item_description AS text FROM invoice_lines WHERE invoice_id = ?', [id])).map(
      ({ mrp, text }) => [mrp, text],
    );
  const halfFilled = await open();
  await halfFilled.pickParty(shop.customer);
  await halfFilled.add(shop.soap);
  for (const key of details) await set(key, false);

  // The description stays in the form, where it can be seen and cleared. The MRP is no longer shown.
  expect(halfFilled.now().show.description).toBe(true);
  // The two details part ways on saving: the hidden MRP is dropped and stored as null, while the
  // description that is still visible is kept.
  const finished = await halfFilled.save();
  expect(await detailsOf(finished.ok ? finished.id : '')).toEqual([[null, 'with neem']]);

  const fresh = await bill(counter);
  const copy = await bill(counter, { copyOf: 'old' });
  const billed = await open({ from: { sources: ['order'] } });
  const order = await billed.save();
  // A new bill, a copy and a bill made from an order all count as new, even though the sources of
  // the last two have both details stored.
  for (const id of [fresh.id, copy.id, order.ok ? order.id : '']) expect(await detailsOf(id)).toEqual([[null, '']]);

  const stored = await open({ id: 'old' });
  expect(stored.now().show.description).toBe(true);
  // Changes something unrelated so that the stored bill is really saved again. Its lines must come
  // through that save with the MRP and description intact.
  await stored.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid' }));
  expect(await stored.save()).toMatchObject(saved);
  expect(await detailsOf('old')).toEqual([['120', 'with neem']]);

  for (const key of details) await set(key, true);
  expect(await detailsOf((await bill(counter)).id)).toEqual([['120', 'with neem']]);
});

test('an MRP typed in the column of that name is saved while the MRPs of items are off', async () => {
  // A column named MRP is enough to show the field, whatever `item_fields.mrp` says.
  const { open, db } = await openCounter({ settings: { 'sale.columns': 'MRP', 'item_fields.mrp': false } });
  const editor = await open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  expect(editor.now().show.mrp).toBe(true);
  const key = `${editor.now().state.lines[0]?.key}`;
  await editor.work((e) => e.dispatch({ type: 'setLine', key, patch: { mrp: '120' } }));
  expect(await editor.save()).toMatchObject(saved);
  expect(await db.getAll('SELECT mrp FROM invoice_lines')).toEqual([{ mrp: '120' }]);
});

test('a field that is off shows on a document that has a value in it, where it can be cleared', async () => {
  // Maps each setting to a document value that belongs to it. The keys become the settings to
  // switch off, and the values are merged into one purchase that has all of them filled in.
  const fields = {
    'tax.reverse_charge': { reverseCharge: true },
    'tax.place_of_supply': { placeOfSupply: '29' },
    'sale.terms': { termsText: 'No returns' },
    'sale.due_dates': { dueDate: '2040-01-01' },
    'sale.eway_bill': { ewayBillNo: '331001234567' },
  };
  // Transport has no entry in `fields`, because a custom field of that section makes it appear.
  // The order counts: `fieldsOf` filters this list, and `toEqual` compares the results in
  // sequence.
  const shown = ['reverseCharge', 'placeOfSupply', 'terms', 'dueDate', 'ewayBill', 'transport'] as const;
  const off = Object.fromEntries(Object.keys(fields).map((key) => [key, false]));
  const { data, db, open, book, set } = await openCounter({ settings: { ...off, 'sale.transport': false } });
  await addRow(db, 'custom_field_defs', {
    id: 'truck',
    entity: 'invoice',
    key: 'truck',
    label: 'Truck',
    type: 'text',
    section: 'transport',
  });
  const bought = { partyId: shop.supplier, lines: [line(shop.soap, '1')] };
  await book('plain', 'purchase', bought);
  await book('filled', 'purchase', { ...bought, ...Object.assign({}, ...Object.values(fields)) });
  const { orgId, companyId } = shop;
  await data.repos.invoices.writeCustomValues({ orgId, companyId, invoiceId: 'filled', values: { truck: 'UP32' } });
  const fieldsOf = async (target: Parameters<typeof open>[0]) => {
    const { show } = (await open({ docType: 'purchase', ...target })).now();
    return shown.filter((field) => show[field]);
  };
  expect(await fieldsOf({})).toEqual([]);
  expect(await fieldsOf({ id: 'plain' })).toEqual([]);
  expect(await fieldsOf({ id: 'filled' })).toEqual(shown);
  // A copy has its own due date and e-way bill number.
  expect(await fieldsOf({ copyOf: 'filled' })).toEqual(['reverseCharge', 'placeOfSupply', 'terms']);

  const editor = await open({ id: 'filled', docType: 'purchase' });
  await editor.work((e) => e.reverseCharge.set(false));
  await editor.work((e) => e.dispatch({ type: 'setDocTerms', id: null, text: '' }));
  // Cleared fields stay visible until the document is saved, so they do not vanish under the
  // user's hands. After the save they go, while the e-way bill, which still has its number, stays.
  expect(editor.now().show).toMatchObject({ reverseCharge: true, terms: true });
  expect(await editor.save()).toMatchObject(saved);
  await waitFor(() => expect(editor.now().show).toMatchObject({ reverseCharge: false, terms: false, ewayBill: true }));

  await set('sale.terms', true);
  // Here the terms have not been saved at all: a value typed into an open form is enough to keep
  // its field visible.
  const halfFilled = await open();
  await halfFilled.work((e) => e.dispatch({ type: 'setDocTerms', id: null, text: 'Cash only' }));
  await set('sale.terms', false);
  expect(halfFilled.now().show.terms).toBe(true);
});

test('an order that was begun before orders were switched off can still be saved, and no further one can be made', async () => {
  const { open, set } = await openCounter({ settings: { 'txn.orders': true } });
  const begun = await open({ docType: 'sale_order' });
  await begun.pickParty(shop.customer);
  await begun.add(shop.soap);
  await set('txn.orders', false);
  // Being allowed to save depends on when the form was opened. The same document type opened after
  // the switch is refused with `sales_err_typeOff`.
  expect(begun.now().cannotSave).toBeNull();
  expect(await begun.save()).toMatchObject(saved);
  expect((await open({ docType: 'sale_order' })).now().cannotSave).toBe('sales_err_typeOff');
});

test('pieces of a box keep their unit and price while item units are off', async () => {
  const { open, set, stock, stockOf } = await openCounter({ settings: { 'item.units': false } });
  await stock(shop.cup, '2');
  // A piece is a twelfth of a box. Two boxes less one piece are 2 − 1/12 = 1.9167, and less two
  // pieces 2 − 2/12 = 1.8333. Taking off a rounded 0.0833 twice would give 1.8334.
  for (const [on, left] of [
    [false, '1.9167'],
    [true, '1.8333'],
  ] as const) {
    await set('item.units', on);
    const sale = await open();
    await sale.pickParty(shop.customer);
    await sale.add(shop.cup, { unitCode: 'PCS' });
    expect(sale.now().state.lines).toMatchObject([{ qty: '1', unitCode: 'PCS', unitPrice: '10.00' }]);
    expect(await sale.save()).toMatchObject(saved);
    expect(await stockOf(shop.cup)).toBe(left);
  }
});

test('an expired batch is sold without a question while expiry dates are off', async () => {
  const settings = { 'item_fields.batch': true, 'item_fields.expiry_date': true, 'item.low_stock_dialog': false };
  const { open, set, book } = await openCounter({ settings });
  const batch = { batchNo: 'B1', expDate: '2020-01-31' };
  await book('in', 'purchase', { lines: [line(shop.syrup, '10', { batch })] });
  // Booked without the editor, so nobody is asked about the expired batch, and the loop has a sale
  // to copy.
  await book('sold', 'sale', { lines: [line(shop.syrup, '1', { batch })] });
  // Returning to true shows that the expiry date outlives the time when it was off. With it on,
  // the save fails and leaves the prompt open; with it off, the same batch is saved at once.
  for (const on of [true, false, true]) {
    await set('item_fields.expiry_date', on);
    const copy = await open({ copyOf: 'sold' });
    expect(copy.now().state.lines).toMatchObject([{ batch }]);
    expect((await copy.save()).ok).toBe(!on);
    expect(copy.now().batchSerial.expiredPrompt !== null).toBe(on);
  }
});

test('inactive parties can be picked, and credit limits cause no warning, while these are off', async () => {
  const { data, db, open, set } = await openCounter();
  const bina = shop.otherCustomer;
  await data.repos.parties.setActive(bina, false);
  // The limit is 50.00 in minor units, which one soap at 99.99 already exceeds.
  await db.execute("UPDATE parties SET credit_limit_minor = 5000 WHERE id = 'asha'");
  const sale = await open();
  await sale.pickParty(shop.customer);
  await sale.add(shop.soap);
  await sale.work((e) => e.setPartySearch('b'));
  // The same open form is used throughout, so the party list and the warning must both react to
  // the switch without being reopened.
  for (const on of [true, false, true]) {
    for (const key of ['party.status', 'party.credit_limit']) await set(key, on);
    await waitFor(() => {
      expect(sale.now().partyRows.some(({ id }) => id === bina)).toBe(!on);
      expect(sale.now().creditWarning !== null).toBe(on);
    });
  }
  expect(await db.get("SELECT credit_limit_minor FROM parties WHERE id = 'asha'")).toEqual({
    credit_limit_minor: 5000,
  });
});

test('the tax of a purchase can be corrected while item-wise tax is off', async () => {
  const { open } = await openCounter({ settings: { 'item.item_wise_tax': false } });
  // The supplier's bill decides the tax of a purchase, so the field stays there even when sales
  // hide it.
  const shown = async (docType: 'sale' | 'purchase') => (await open({ docType })).now().show.itemWiseTax;
  expect([await shown('sale'), await shown('purchase')]).toEqual([false, true]);
});
