import { expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { openCounter } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

const settings = { 'sale.due_dates': true, 'sale.link_payments': true };

const mode = (mode: 'cash' | 'credit') => (e: DocumentEditor) => e.dispatch({ type: 'setMode', mode });

test.each(['sale', 'purchase', 'sale_order', 'credit_note'] as const)(
  'changes to the lines of a %s under another party stay when the first party is picked again',
  async (docType) => {
    for (const first of [shop.trader, null]) {
      const { open } = await openCounter();
      const editor = await open({ docType });
      if (first) await editor.pickParty(first);
      await editor.add(shop.soap, { unitPrice: '100' });
      await editor.pickParty(shop.farCustomer);
      await editor.add(shop.cup, { qty: '10', unitPrice: '200' });
      await editor.patch(0, { qty: '5', unitPrice: '90' });
      await editor.pickParty(shop.supplier);
      await (first ? editor.pickParty(first) : editor.work((e) => e.pickParty(null)));
      expect(editor.now().state.lines, `${first}`).toMatchObject([
        { itemId: shop.soap, qty: '5', unitPrice: '90', taxCode: 'gst' },
        { itemId: shop.cup, qty: '10', unitPrice: '200', taxCode: 'gst' },
      ]);
    }
  },
);

test('what was typed for a customer is restored when that customer is picked again', async () => {
  const { open } = await openCounter();
  const editor = await open();
  const set = (field: 'phone' | 'placeOfSupply', value: string) =>
    editor.work((e) => e.dispatch({ type: 'set', field, value }));
  for (const [id, phone, place] of [
    [shop.customer, '98', '33'],
    [shop.farCustomer, '97', '24'],
  ] as const) {
    await editor.pickParty(id);
    await set('phone', phone);
    await set('placeOfSupply', place);
  }
  await editor.pickParty(shop.otherCustomer);
  await editor.pickParty(shop.customer);
  expect(editor.now().state).toMatchObject({ phone: '98', placeOfSupply: '33' });
});

test('picking another firm by mistake does not change the place of supply of the customer', async () => {
  const { open } = await openCounter();
  const editor = await open();
  await editor.add(shop.soap);
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await editor.pickParty(shop.farCustomer);
  await editor.work((e) => e.setFirm(shop.firmId));
  expect(editor.now().state).toMatchObject({ placeOfSupply: '29', lines: [{ taxCode: 'igst' }] });
  // Without a party, the place of supply is the state of the current firm.
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await editor.work((e) => e.pickParty(null));
  expect(editor.now().state).toMatchObject({ placeOfSupply: '29', lines: [{ taxCode: 'gst' }] });
  // A place of supply that was typed for a walk-in customer stays, even if the firm changes or a party is picked in
  // between.
  await editor.work((e) => e.dispatch({ type: 'set', field: 'placeOfSupply', value: '33' }));
  await editor.work((e) => e.setFirm(shop.firmId));
  expect(editor.now().state.placeOfSupply).toBe('33');
  await editor.pickParty(shop.customer);
  for (const id of [shop.firmId, shop.otherFirmId]) await editor.work((e) => e.setFirm(id));
  await editor.work((e) => e.pickParty(null));
  expect(editor.now().state.placeOfSupply).toBe('33');
});

test('typing a due date changes no other field', async () => {
  const { open } = await openCounter({ settings });
  const editor = await open();
  const due = (value: string) => editor.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value }));
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await due('2030-01-20');
  await editor.work((e) => e.setFirm(shop.firmId));
  await editor.pickParty(shop.customer);
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await due('2030-01-21');
  expect(editor.now().state.placeOfSupply).toBe('27');
});

test('the due date of one customer is not used for the next', async () => {
  const { db, book, open } = await openCounter({ settings });
  await db.execute('UPDATE parties SET credit_days = 15 WHERE id = ?', [shop.trader]);
  const editor = await open();
  await editor.pickParty(shop.trader);
  await editor.work((e) => e.setDate('2025-06-10'));
  expect(editor.now().state.dueDate).toBe('2025-06-25');
  await editor.pickParty(shop.customer);
  expect(editor.now().state.dueDate).toBe('');
  // The due date is also cleared if the customer's record was changed meanwhile.
  await editor.pickParty(shop.trader);
  await db.execute("UPDATE parties SET phone = '98' WHERE id = ?", [shop.customer]);
  await editor.pickParty(shop.customer);
  expect(editor.now().state).toMatchObject({ dueDate: '', phone: '98' });
  // The due date is also cleared on a copy of the trader's bill, if a payment term was chosen meanwhile.
  await book('bill', 'sale', { partyId: shop.trader });
  const copy = await open({ copyOf: 'bill' });
  expect(copy.now().state.dueDate).not.toBe('');
  await copy.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Week', days: 7 } }));
  await copy.pickParty(shop.customer);
  await copy.work((e) => e.dispatch({ type: 'setTerm', term: null }));
  expect(copy.now().state.dueDate).toBe('');
  // Removing the payment term restores the trader's own due date, which must be cleared as well when the customer is
  // picked.
  const another = await open();
  await another.pickParty(shop.trader);
  await another.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Week', days: 7 } }));
  for (const id of [shop.customer, shop.trader]) await another.pickParty(id);
  await another.work((e) => e.dispatch({ type: 'setTerm', term: null }));
  await another.pickParty(shop.customer);
  expect(another.now().state.dueDate).toBe('');
});

test('a payment term that a customer had replaced does not return beside a due date that was typed since', async () => {
  const term = { name: 'Week', days: 7 };
  const { db, open } = await openCounter({ settings: { ...settings, 'sale.payment_terms': JSON.stringify([term]) } });
  await db.execute('UPDATE parties SET credit_days = 15 WHERE id = ?', [shop.trader]);
  const editor = await open();
  await editor.work((e) => e.dispatch({ type: 'setTerm', term }));
  await editor.pickParty(shop.trader);
  await editor.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value: '2030-01-20' }));
  await editor.pickParty(shop.customer);
  expect(editor.now().state).toMatchObject({ dueDate: '2030-01-20', paymentTerm: '' });
});

test('set-offs belong to their party, even if the bill was switched to cash in between', async () => {
  const { book, open } = await openCounter({ settings });
  await book('bought', 'purchase', { partyId: shop.trader });
  const editor = await open();
  await editor.add(shop.soap);
  await editor.pickParty(shop.trader);
  const links = [{ invoiceId: 'bought', amountMinor: '1000' }];
  await editor.work((e) => e.dispatch({ type: 'setBillLinks', links }));
  await editor.work(mode('cash'));
  expect(editor.now()).toMatchObject({ partyLocked: false, state: { billLinks: [] } });
  await editor.pickParty(shop.customer);
  await editor.work(mode('credit'));
  expect(editor.now().state.billLinks).toEqual([]);
  await editor.pickParty(shop.trader);
  expect(editor.now().state.billLinks).toEqual(links);
  // A set-off is removed when the bill moves to another firm.
  await editor.work(mode('cash'));
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await editor.work(mode('credit'));
  expect(await editor.save()).toMatchObject({ ok: true });
});

test.each(['sale', 'purchase'] as const)(
  'switching a stored %s to cash does not move its money out of the bank',
  async (docType) => {
    const { book, open, bills } = await openCounter();
    const upi = { mode: 'upi', amountMinor: 400n, bankAccountId: shop.bankId };
    await book('by UPI', docType, { receivedRows: [upi] });
    const whole = await open({ id: 'by UPI' });
    await whole.work(mode('cash'));
    expect(await whole.save()).toMatchObject({ ok: true });
    const way = { payment_mode: 'bank', received_mode: 'upi', received_bank_account_id: shop.bankId };
    expect(await bills(Object.keys(way).join(), docType)).toEqual([way]);

    await book('bill', docType, { receivedRows: [upi, { mode: 'cash', amountMinor: 100n }] });
    const editor = await open({ id: 'bill' });
    await editor.work(mode('cash'));
    expect(editor.now()).toMatchObject({ modeLockReason: 'sales_modeBanked', isDirty: false });
    // The user can still switch the bill to cash, after changing its UPI payment to cash.
    await editor.work((e) => e.received.setRowMode(`${e.received.rows[0]?.key}`, 'cash'));
    await editor.work(mode('cash'));
    expect(await editor.save()).toMatchObject({ ok: true });
    expect(await bills('payment_mode', docType)).toEqual([{ payment_mode: 'bank' }, { payment_mode: 'cash' }]);
  },
);
