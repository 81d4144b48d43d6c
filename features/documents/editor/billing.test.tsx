import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { readQuery } from '@/data/store/readQuery';
import { line, paymentInput } from '@/data/testing/books';
import { addRow, register, shop } from '@/data/testing/company';
import { tradeWith } from '@/data/testing/oneParty';
import { Perm } from '@/domain/company/permissions';
import { toDecimal } from '@/domain/money/decimal';
import { spareMinor, standingOf } from '@/domain/payments/partyAccount';
import { leave } from '@/ui/testing/router';
import { useSaleView } from '../view/useSaleView';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';

const cash = { 'sale.cash_by_default': true };

test('the editor shows the same amounts as it stores', async () => {
  const counter = await openCounter({ settings: cash });
  const editor = await counter.open();
  expect(editor.now()).toMatchObject({
    isDirty: false,
    title: 'New Sale',
    state: { paymentMode: 'cash', placeOfSupply: '27' },
  });
  await editor.add(shop.soap, { qty: '3', discountEntry: 'pct', discountPct: '10' });

  expect(editor.now().lineViews[0]?.total).toMatchObject({ amount: '269.97', tax: '48.60', profit: '89.97' });
  expect(editor.now().summary).toMatchObject({ grandTotal: { value: '319.00' }, roundOff: { value: '0.43' } });
  expect(await editor.save()).toMatchObject({ ok: true, number: '1' });
  expect(
    await counter.bills('grand_total_minor, round_off_minor, cgst_minor + sgst_minor AS tax, taxable_total'),
  ).toEqual([{ grand_total_minor: 31_900, round_off_minor: 43, tax: 4_860, taxable_total: '269.9730' }]);
  expect(editor.onSaved).toHaveBeenCalledOnce();
  expect(editor.now()).toMatchObject({ isNew: false, isDirty: false, state: { revision: 1 } });
});

test("a long bill's round-off is the same in the form and on the saved bill, also if it was typed", async () => {
  const counter = await openCounter();
  // Each line shows 12.19, but 40 of them come to 487.58 in the books.
  await counter.book('bill', 'sale', {
    lines: Array.from({ length: 40 }, () => line('soap', '1', { unitPrice: '10.33' })),
  });
  const editor = await counter.open({ id: 'bill' });
  const { result } = renderHook(() => useSaleView('bill', { navigate: () => {} }), counter);
  const inForm = () => [editor.now().summary?.roundOff?.value, editor.now().roundOffBox.value];
  await waitFor(() => expect(result.current.view?.roundOff.value).toBe('0.40'));
  expect(inForm()).toEqual(['0.40', '0.40']);
  await editor.work((e) => e.roundOffBox.set('-0.60'));
  expect([editor.now().summary?.grandTotal.value, ...inForm()]).toEqual(['487.00', '-0.60', '-0.60']);
  expect(await editor.save()).toMatchObject({ ok: true });
  await waitFor(() => expect(result.current.view?.roundOff.value).toBe('-0.60'));
});

test('pieces count against the stock of boxes over all lines, and their price is remembered for a box', async () => {
  const settings = { 'sale.block_negative_stock': true, 'item.party_wise_rate': true, 'item.units': true };
  const more = { 'sale.merge_same_item': false, 'godown.enabled': true };
  const counter = await openCounter({ settings: { ...settings, ...more } });
  await counter.stock(shop.cup, '2');
  await counter.db.execute("UPDATE items SET sale_price = '150', purchase_price = '96' WHERE id = 'cup'");
  const pieces = { unitCode: 'PCS', qty: '18', unitPrice: '10.00' };
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.cup, pieces);
  await editor.add(shop.cup, pieces);
  expect(await editor.save()).toEqual({ ok: false, message: 'sales_err_negativeStock' });
  expect(editor.now().lineViews.map(({ hasError }) => hasError)).toEqual([true, true]);
  expect(editor.now().lineViews[0]?.total?.profit).toBe('36.00');

  await editor.work((e) => e.removeRow(`${e.state.lines[1]?.key}`));
  const saved = await editor.save();
  expect(await counter.stockOf(shop.cup)).toBe('0.5');

  const next = await counter.open();
  await next.pickParty(shop.customer);
  await next.add(shop.cup);
  expect(next.now().state.lines[0]).toMatchObject({ unitCode: 'BOX', unitPrice: '120.00' });

  // While a stored bill is edited, its own quantity counts as stock, but only in the bill's godown.
  const reopened = await counter.open({ id: saved.ok ? saved.id : null });
  await reopened.patch(0, { qty: '25' });
  expect(await reopened.save()).toMatchObject({ message: 'sales_err_negativeStock' });
  await reopened.patch(0, { qty: '24' });
  const moveTo = (value: string) =>
    reopened.work((e) => {
      e.dispatch({ type: 'set', field: 'branchId', value });
      return e.save();
    });
  expect(await moveTo(shop.otherGodownId)).toMatchObject({ message: 'sales_err_negativeStock' });
  expect(await moveTo(shop.godownId)).toMatchObject({ ok: true });
});

test('the credit warning counts a stored sale once, without what is paid on it', async () => {
  const counter = await openCounter();
  await counter.db.execute("UPDATE parties SET credit_limit_minor = 1000000 WHERE id = 'asha'");
  const untaxed = (unitPrice: string) => ({ lines: [line('plain', '1', { unitPrice, taxCode: 'none' })] });
  await counter.book('old', 'sale', untaxed('7000'));
  await counter.book('bill', 'sale', { ...untaxed('2000'), received: { mode: 'cash', amountMinor: 50_000n } });
  const editor = await counter.open({ id: 'bill' });

  await editor.patch(0, { unitPrice: '4000' });
  await waitFor(() => expect(editor.now().creditWarning).toMatchObject({ after: { value: '10500.00' } }));
  await editor.work((e) => e.received.setRowAmount(`${e.received.rows[0]?.key}`, '1000'));
  expect(editor.now().creditWarning).toBeNull();
});

test.each(['purchase_order', 'expense'] as const)('a %s gives its party no credit', async (docType) => {
  const counter = await openCounter();
  await counter.db.execute("UPDATE parties SET credit_limit_minor = 0 WHERE id = 'mills'");
  await counter.book('bought', docType, { partyId: 'mills', paymentMode: 'credit' });
  const editor = await counter.open({ id: 'bought' });
  await waitFor(() => expect(editor.now().party?.name).toBe('Mills'));
  expect(editor.now().creditWarning).toBeNull();
});

test('the due date follows a date that is retyped key by key, and a day that does not exist is refused', async () => {
  const counter = await openCounter({ settings: { 'sale.due_dates': true } });
  await counter.db.execute("UPDATE parties SET credit_days = 15 WHERE id = 'asha'");
  const editor = await counter.open();
  const type = (...texts: string[]) => editor.work((e) => texts.map(e.setDate));
  await type('2024-05-01');
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  expect(editor.now().state.dueDate).toBe('2024-05-16');

  await type('2024-05-0', '2024-05-', '2024-05-1', '2024-05-10');
  expect(editor.now().state.dueDate).toBe('2024-05-25');
  await type('2025-02-30');
  expect(await editor.save()).toEqual({ ok: false, message: 'sales_err_dateInvalid' });
  expect(editor.now().error('docDate')).toBe('sales_err_dateInvalid');
  await type('2025-02-2', '2025-02-28');
  expect(editor.now().state.dueDate).toBe('2025-03-15');
});

test('another buyer or firm changes the tax between IGST and CGST at once', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale', { lines: [line('plain', '1', { taxCode: 'gst' })] });
  const editor = await counter.open({ id: 'bill' });
  await editor.pickParty(shop.farCustomer);
  expect(editor.now().summary).toMatchObject({ mode: 'inter', igst: { value: '18.00' }, cgst: { value: '0.00' } });

  await editor.work((e) => e.setFirm(shop.otherFirmId));
  expect(editor.now()).toMatchObject({ firm: { moving: true }, summary: { cgst: { value: '9.00' } } });
  await waitFor(() => expect(editor.now().takesNumber).toBe(true));
  await editor.save();
  expect(await counter.bills('firm_id, cgst_minor, revision')).toEqual([
    { firm_id: shop.otherFirmId, cgst_minor: 900, revision: 2 },
  ]);
  expect(editor.now()).toMatchObject({ firm: { moving: false }, takesNumber: false });
});

test('a partly paid bill that is switched to cash is paid in full, and shows the amount that is unlinked from it', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale');
  await counter.data.finalizer.finalizePayment(
    paymentInput(4_000n, { links: [{ invoiceId: 'bill', amountMinor: 4_000n }] }),
  );
  const lines = [line('plain', '1', { unitPrice: '50' })];
  await counter.book('back', 'credit_note', { lines, billLinks: [{ invoiceId: 'bill', amountMinor: 5_900n }] });
  const editor = await counter.open({ id: 'bill' });
  await waitFor(() => expect(editor.now().received.linked).toMatchObject({ value: '99.00' }));
  await editor.work((e) => e.dispatch({ type: 'setMode', mode: 'cash' }));
  expect(editor.now().freed).toMatchObject({ value: '99.00' });
  expect(await editor.save()).toMatchObject({ ok: true });
  await waitFor(() => expect(editor.now().freed).toBeNull());
  for (const table of ['payment_allocations', 'bill_links'])
    expect(await counter.db.getAll(`SELECT id FROM ${table} WHERE deleted_at IS NULL`)).toEqual([]);
});

test.each([
  ['sale', 'in', 'sales_err_receivedAboveTotal'],
  ['purchase', 'out', 'purchase_err_paidAboveBill'],
] as const)(
  'linked payments beyond the lowered total of a %s become an advance again, but not if money was entered twice',
  async (docType, kind, aboveTotal) => {
    const counter = await openCounter();
    await counter.data.finalizer.finalizePayment(paymentInput(100_00n, { kind, partyId: shop.trader }), { id: 'paid' });
    const received = { mode: 'cash', amountMinor: 186_00n };
    const billed = { partyId: shop.trader, lines: [line('plain', '2')], received, usesAdvance: true };
    await counter.book('bill', docType, billed);
    const editor = await counter.open({ id: 'bill', docType });
    const money = () => {
      const { rows, linked, toAdvance, balance } = editor.now().received;
      return [rows[0]?.amount, linked?.value, toAdvance?.value, balance.value];
    };
    const receive = (amount: string) =>
      editor.work(({ received }) => received.setRowAmount(`${received.rows[0]?.key}`, amount));
    await waitFor(() => expect(money()).toEqual(['186.00', '50.00', undefined, '0.00']));
    await receive('236');
    expect(await editor.save()).toMatchObject({ message: aboveTotal });

    await receive('186');
    await editor.patch(0, { qty: '1' });
    expect(money()).toEqual(['186', undefined, '50.00', '-68.00']);
    expect(await editor.save()).toMatchObject({ message: aboveTotal });
    await receive('100');
    expect(money()).toEqual(['100', '18.00', '32.00', '0.00']);
    expect(await editor.save()).toMatchObject({ ok: true });
    await waitFor(() => expect(money()).toEqual(['100', '18.00', undefined, '0.00']));
  },
);

test.each(['in', 'out'] as const)(
  'a paid bill that was raised, set off for the difference and lowered again is saved as the form shows it, money %s',
  async (way) => {
    const { db, data, open } = await openCounter({ settings: { 'sale.link_payments': true } });
    const party = tradeWith(data, way, '2025-06-15', shop.trader);
    await party.bill('paid', 100);
    await party.pays(100, { billId: 'paid' });
    await party.oppositeBill(100);
    const editor = await open({ id: 'paid', docType: way === 'in' ? 'sale' : 'purchase' });
    await waitFor(() => expect(editor.now().received.linked?.value).toBe('100.00'));
    await editor.patch(0, { qty: '2' });
    await editor.work((e) => e.linkPayment.start());
    await waitFor(() => expect(editor.now().linkPayment.rows).toHaveLength(1));
    await editor.work((e) => e.linkPayment.auto());
    await editor.work((e) => e.linkPayment.done());
    await editor.patch(0, { qty: '1' });
    expect(editor.now().received).toMatchObject({ toAdvance: { value: '100.00' }, balance: { value: '0.00' } });
    expect(await editor.save()).toMatchObject({ ok: true });
    const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
    expect(standingOf(account, way)).toMatchObject({ owedMinor: -100_00n, billsMinor: 0n });
    expect(spareMinor(account, way, shop.firmId, 0n)).toBe(100_00n);
  },
);

test('a form does not announce an advance if its save would unlink the discount of a payment', async () => {
  const { data, open, book } = await openCounter();
  await book('bill', 'sale', { partyId: shop.trader, lines: [line('plain', '2')] });
  const payments = [
    paymentInput(136_00n, { links: [{ invoiceId: 'bill', amountMinor: 136_00n }] }),
    paymentInput(90_00n, { discountMinor: 10_00n, links: [{ invoiceId: 'bill', amountMinor: 100_00n }] }),
  ];
  // The later payment is unlinked first.
  const days = ['2025-06-16', '2025-06-15'];
  for (const [at, payment] of payments.entries()) {
    await data.finalizer.finalizePayment({ ...payment, partyId: shop.trader, payDate: `${days[at]}` });
  }
  const editor = await open({ id: 'bill' });
  await waitFor(() => expect(editor.now().received.linked?.value).toBe('236.00'));
  await editor.patch(0, { qty: '1' });
  expect(editor.now().received.toAdvance?.value).toBe('118.00');
  await editor.patch(0, { qty: '0.5' });
  expect(editor.now().received.toAdvance).toBeNull();
  expect(await editor.save()).toMatchObject({ message: 'pay_err_discounted' });
  await editor.work((e) => e.dispatch({ type: 'setMode', mode: 'cash' }));
  expect(editor.now().freed).toBeNull();
  expect(await editor.save()).toMatchObject({ message: 'sales_err_cashDiscounted' });
});

test('a bill that was set off against a return can be lowered, and the rest of the set-off becomes an advance again', async () => {
  const { db, data, open, book } = await openCounter();
  const party = tradeWith(data, 'in', '2025-06-15', shop.trader);
  await party.bill('paid', 200);
  await party.pays(200, { billId: 'paid' });
  await party.returnGoods('paid', 200);
  await party.pays(20);
  const received = { mode: 'cash', amountMinor: 16_00n };
  await book('bill', 'sale', { partyId: shop.trader, lines: [line('plain', '2')], received, usesAdvance: true });
  const editor = await open({ id: 'bill' });
  await waitFor(() => expect(editor.now().received.linked?.value).toBe('220.00'));
  await editor.patch(0, { qty: '1' });
  expect(editor.now().received).toMatchObject({ toAdvance: { value: '118.00' }, balance: { value: '0.00' } });
  expect(await editor.save()).toMatchObject({ ok: true });
  const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
  expect(spareMinor(account, 'in', shop.firmId, 0n)).toBe(118_00n);
});

test('a bill below the advance of its order is refused, and the message depends on whether the bill is stored', async () => {
  const counter = await openCounter({ settings: { 'txn.orders': true } });
  const received = { mode: 'cash', amountMinor: 100_000n };
  await counter.book('order', 'sale_order', { lines: [line('plain', '10')], received });
  const editor = await counter.open({ from: { sources: ['order'] } });
  await editor.patch(0, { qty: '5' });
  expect(await editor.save()).toMatchObject({ message: 'src_err_advanceAboveTotal' });
  await editor.patch(0, { qty: '10' });
  const saved = await editor.save();
  const reopened = await counter.open({ id: saved.ok ? saved.id : '' });
  await reopened.patch(0, { qty: '5' });
  expect(await reopened.save()).toMatchObject({ message: 'src_err_advanceKept' });
});

test('the bill of an order cannot move to another firm', async () => {
  const counter = await openCounter({ settings: { 'txn.orders': true } });
  await counter.book('order', 'sale_order');
  const billed = await (await counter.open({ from: { sources: ['order'] } })).save();
  const editor = await counter.open({ id: billed.ok ? billed.id : '' });
  expect(editor.now().firm.locked).toBe(true);
  expect(await editor.work((e) => e.setFirm(shop.otherFirmId))).toEqual({ ok: false, message: 'firm_err_linked' });
});

test('points, charges, a discount in percent and a typed round-off are unchanged when the bill is opened again', async () => {
  const charges = JSON.stringify([{ name: 'Freight', on: true, sac: '9965', rate: '18' }]);
  const settings = {
    'loyalty.enabled': true,
    'loyalty.redeem_value_per_point': 25,
    'sale.additional_charges': true,
    'sale.charges': charges,
  };
  const counter = await openCounter({ settings });
  await addRow(counter.db, 'loyalty_ledger', {
    id: 'p',
    party_id: shop.customer,
    kind: 'earn',
    points_c: 30_000,
    entry_date: '2020-01-01',
  });
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.work((e) => e.setCharge(' freight', '100'));
  await editor.add(shop.soap, { unitPrice: '1000' });
  await waitFor(() => expect(editor.now().loyalty.show).toBe(true));
  await editor.work((e) => {
    e.dispatch({ type: 'setDocDiscountPct', value: '10' });
    e.roundOffBox.set('-5');
    e.loyalty.toggle(true);
  });
  expect(editor.now().loyalty).toMatchObject({ points: '300', value: '75.00' });
  await editor.work((e) => e.loyalty.setPoints('301'));
  expect(editor.now().loyalty.error).toBe('loyalty_err_max');
  await editor.work((e) => e.loyalty.setPoints('30000'));
  expect(await editor.save()).toEqual({ ok: false, message: 'loyalty_err_max' });
  await editor.work((e) => {
    e.loyalty.setValue('50');
    e.received.receiveAll();
  });
  expect(editor.now()).toMatchObject({
    charges: [{ name: 'Freight', total: '118.00', sac: '9965', taxOn: true }],
    received: { rows: [{ amount: '1125.00' }], balance: { value: '0.00' } },
    linkPayment: { total: { value: '1125.00' } },
  });

  const saved = await editor.save();
  const reopened = await counter.open({ id: saved.ok ? saved.id : null });
  expect(reopened.now()).toMatchObject({
    isDirty: false,
    summary: { grandTotal: { value: '1175.00' }, docDiscount: { amount: '118.00' } },
    state: { loyaltyPoints: '200', lines: [{ kind: 'item' }, { kind: 'charge' }] },
  });
});

test('a shop that no longer charges GST bills items, charges, copies and orders without it', async () => {
  const charges = JSON.stringify([{ name: 'Freight', on: true, sac: '9965', rate: '18' }]);
  const settings = { 'tax.gst_enabled': false, 'sale.additional_charges': true, 'sale.charges': charges };
  const counter = await openCounter({ settings });
  await counter.db.execute("UPDATE items SET sale_price = '118', price_inclusive = 1 WHERE id = 'soap'");
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  await editor.work((e) => e.setCharge('Freight', '50'));
  expect(editor.now().summary).toMatchObject({ cgst: { value: '0.00' }, grandTotal: { value: '168.00' } });

  await counter.book('taxed', 'sale');
  const copy = await counter.open({ copyOf: 'taxed' });
  expect(copy.now().summary?.grandTotal.value).toBe('118.00');
  await counter.book('ordered', 'sale_order');
  const billed = await counter.open({ from: { sources: ['ordered'] } });
  expect(billed.now().summary?.grandTotal.value).toBe('118.00');
  // A return has the same total as its bill, so it still includes the tax.
  const returned = await counter.open({ docType: 'credit_note', returnOf: 'taxed' });
  expect(returned.now().summary?.grandTotal.value).toBe('118.00');
});

test.each([
  ['regular', null, '100.00', 0],
  ['unregistered', '27ABCDE1234F1Z0', '118.00', 1_800],
  ['', '27ABCDE1234F1Z0', '118.00', 1_800],
  ['composition', '27ABCDE1234F1Z0', '100.00', 0],
])(
  'a firm with the registration "%s" and the GSTIN %s sells soap for %s and claims %s',
  async (stored, gstin, total, claim) => {
    const { db, open } = await openCounter();
    await db.execute('UPDATE firms SET gst_registration = ?, gstin = ?', [stored, gstin]);
    const sold = await open();
    await sold.pickParty(shop.customer);
    await sold.add(shop.soap, { unitPrice: '100' });
    expect(sold.now().summary?.grandTotal.value).toBe(total);
    expect(await sold.save()).toMatchObject({ ok: true });
    const bought = await open({ docType: 'purchase' });
    await bought.pickParty(shop.supplier);
    await bought.add(shop.soap, { unitPrice: '100' });
    expect(await bought.save()).toMatchObject({ ok: true });
    const claimed = "SELECT SUM(debit_minor) AS minor FROM journal_lines WHERE account_code LIKE 'GST_IN_%'";
    expect((await db.get(claimed)).minor ?? 0).toBe(claim);
  },
);

test.each([
  ['regular', 'composition', '118.00'],
  ['regular', 'unregistered', '118.00'],
  ['composition', 'regular', '100.00'],
  ['unregistered', 'regular', '100.00'],
] as const)(
  'editing a bill of a firm that was %s and is %s now leaves its total at %s, and a return has the same total',
  async (registrationThen, registrationNow, total) => {
    const counter = await openCounter();
    await register(counter.db, registrationThen);
    await counter.book('bill', 'sale');
    await register(counter.db, registrationNow);
    const editor = await counter.open({ id: 'bill' });
    expect(editor.now().summary?.grandTotal.value).toBe(total);
    await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid by cheque' }));
    expect(await editor.save()).toMatchObject({ ok: true });
    const stored = `${Number(total) * 100}`;
    expect(await counter.bills('CAST(grand_total_minor AS TEXT) AS total, revision')).toEqual([
      { total: stored, revision: 2 },
    ]);

    const returned = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
    expect(returned.now().summary?.grandTotal.value).toBe(total);
    expect(await returned.save()).toMatchObject({ ok: true });
    expect(await counter.bills('CAST(grand_total_minor AS TEXT) AS total', 'credit_note')).toEqual([{ total: stored }]);
  },
);

test('an expense gets no number from a series, and its payment follows its total', async () => {
  const counter = await openCounter();
  const editor = await counter.open({ docType: 'expense' }, { tabKey: 'tab' });
  await editor.work((e) =>
    e.dispatch({ type: 'setLine', key: e.quick.key, patch: { name: 'Rent', qty: '1', unitPrice: '500' } }),
  );
  expect(editor.now().lineViews).toMatchObject([{ quick: true }]);
  expect(await editor.save()).toMatchObject({ message: 'exp_err_categoryPick' });
  await editor.work((e) => e.expense.setCategory(shop.rentAccount));
  const saved = await editor.save();
  expect(editor.onClose).toHaveBeenCalledOnce();

  const reopened = await counter.open({ id: saved.ok ? saved.id : null });
  await reopened.patch(0, { unitPrice: '700' });
  await reopened.save();
  expect(await counter.bills('number, received_minor', 'expense')).toEqual([{ number: null, received_minor: 70_000 }]);
});

test('an expense that was paid from a bank is still paid from there after an edit', async () => {
  const counter = await openCounter();
  const bank = { mode: 'bank', bankAccountId: shop.bankId };
  const rent = { description: 'Rent', qty: toDecimal('1'), unitPrice: toDecimal('500'), gstRate: toDecimal('0') };
  await counter.book('rent', 'expense', { partyId: null, paymentMode: 'bank', received: bank, lines: [rent] });
  const spent = () =>
    counter.db.get("SELECT SUM(credit_minor - debit_minor) AS minor FROM journal_lines WHERE bank_account_id = 'bank'");
  expect(await spent()).toEqual({ minor: 50_000 });
  const editor = await counter.open({ id: 'rent' });
  await editor.patch(0, { unitPrice: '700' });
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await spent()).toEqual({ minor: 70_000 });
});

test('switching GST on and off again removes only what GST has added to an expense', async () => {
  const counter = await openCounter();
  const editor = await counter.open({ docType: 'expense' });
  const patch = { name: 'Rent', qty: '2', unitPrice: '500' };
  await editor.work((e) => {
    e.dispatch({ type: 'setLine', key: e.quick.key, patch });
    e.dispatch({ type: 'set', field: 'number', value: 'R-9' });
    e.dispatch({ type: 'set', field: 'docDate', value: '2025-06-10' });
    e.expense.setCategory(shop.rentAccount);
  });
  const keptFields = { number: 'R-9', docDate: '2025-06-10', expenseAccountCode: shop.rentAccount, quick: patch };
  await editor.work((e) => e.expense.setGst(true));
  expect(editor.now().state).toMatchObject({ ...keptFields, expenseGst: true });

  await editor.pickParty(shop.supplier);
  await editor.work((e) => {
    e.dispatch({ type: 'set', field: 'dueDate', value: '2025-07-10' });
    e.dispatch({ type: 'setLine', key: e.quick.key, patch: { discountPct: '10', discountEntry: 'pct' } });
    e.expense.setGst(false);
  });
  const clearedFields = { partyId: null, dueDate: '', quick: { ...patch, discount: '', discountPct: '' } };
  expect(editor.now()).toMatchObject({ isDirty: true, state: { ...keptFields, ...clearedFields, expenseGst: false } });
  await editor.save();
  expect(await counter.bills('number, grand_total_minor, party_id', 'expense')).toEqual([
    { number: 'R-9', grand_total_minor: 100_000, party_id: null },
  ]);
});

test('the tax on an expense without a supplier is booked as an expense, and not claimed', async () => {
  const counter = await openCounter();
  const fields = { name: 'Internet', price: toDecimal('1000'), taxGroupId: 'gst-18' };
  await counter.data.repos.expenseItems.save({ orgId: shop.orgId, companyId: shop.companyId, fields });
  const editor = await counter.open({ docType: 'expense' });
  await editor.work((e) => e.setItemSearchOpen(true));
  await waitFor(() => expect(editor.now().expenseItems.rows).toHaveLength(1));
  await editor.work((e) => {
    e.expense.setCategory(shop.rentAccount);
    for (const item of e.expenseItems.rows) e.expenseItems.pick(e.quick.key, item);
  });
  expect(await editor.save()).toMatchObject({ ok: true });
  const posted = 'SELECT account_code AS account, debit_minor - credit_minor AS minor FROM journal_lines ORDER BY 2';
  expect(await counter.db.getAll(posted)).toEqual([
    { account: 'CASH', minor: -118_000 },
    { account: shop.rentAccount, minor: 118_000 },
  ]);
});

test('a supplier’s bill that was entered before is found, and the first bank account is filled in on the payment', async () => {
  const counter = await openCounter();
  await counter.db.execute('DELETE FROM bank_accounts');
  await counter.book('first', 'purchase', { supplierBillNo: 'M-1' });
  const editor = await counter.open({ docType: 'purchase' });
  await editor.pickParty(shop.supplier);
  await editor.work((e) => {
    e.setDate('2025-07-01');
    e.supplierBill.setNo(' m-1');
    e.received.setRowMode(`${e.received.rows[0]?.key}`, 'upi');
  });
  await waitFor(() => expect(editor.now().supplierBill.duplicate).toMatchObject({ id: 'first' }));
  await counter.db.execute("INSERT INTO bank_accounts (id, company_id, name) VALUES ('new', 'shop', 'New')");
  await waitFor(() => expect(editor.now().received.rows[0]?.bankAccountId).toBe('new'));
});

test('going back asks about unsaved changes, also in a copy, and the editor is closed only once', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale');
  const editor = await counter.open({ copyOf: 'bill' });
  expect(leave()).toBe(true);
  await editor.patch(0, { qty: '2' });
  expect(await editor.work(leave)).toBe(false);
  expect(editor.now().confirm).toMatchObject({ open: true, name: 'Sale · Asha' });

  await editor.work((e) => e.confirm.save());
  expect([editor.onSaved.mock.calls.length, editor.onClose.mock.calls.length]).toEqual([1, 0]);
  expect(editor.now().confirm.open).toBe(false);
});

test('a purchase order uses purchase prices, not sale prices and discounts', async () => {
  const counter = await openCounter({ settings: { 'txn.orders': true } });
  await counter.db.execute("UPDATE items SET sale_price = '100', purchase_price = '60', sale_discount = '5'");
  const editor = await counter.open({ docType: 'purchase_order' });
  await editor.add(shop.soap);
  const e = editor.now();
  expect(e.state.lines).toMatchObject([{ unitPrice: '60.00', discountEntry: null }]);
  expect(e.priceOf(await counter.item(shop.soap), e.quick.key)?.toFixed()).toBe('60');
});

test('a new bill with the name of a party suggests that party, and a stored one does not', async () => {
  const { db, open } = await openCounter({ settings: cash });
  await db.execute("UPDATE parties SET name = 'आशा' WHERE id = ?", [shop.otherCustomer]);
  const editor = await open();
  await editor.add(shop.soap);
  const write = (name: string) => editor.work((e) => e.dispatch({ type: 'set', field: 'billingName', value: name }));
  const offered = () => editor.now().namesakes.map(({ id }) => id);
  await write(' asha ');
  await waitFor(() => expect(offered()).toEqual([shop.customer]));
  await write('Ash');
  expect(offered()).toEqual([]);
  await write('आशा');
  await waitFor(() => expect(offered()).toEqual([shop.otherCustomer]));
  await db.execute("UPDATE parties SET name = 'आशा' WHERE id = ?", [shop.customer]);
  await waitFor(() => expect(offered()).toHaveLength(2));

  expect(await editor.save()).toMatchObject({ ok: true });
  expect(offered()).toEqual([]);
});

test('a sale that is switched to cash loses its set-offs', async () => {
  const counter = await openCounter();
  await counter.book('note', 'credit_note');
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  await editor.work((e) => {
    e.dispatch({ type: 'setBillLinks', links: [{ invoiceId: 'note', amountMinor: '5000' }] });
    e.dispatch({ type: 'setMode', mode: 'cash' });
  });
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.db.getAll('SELECT id FROM bill_links')).toEqual([]);
});

test.each(['purchase', 'purchase_order'] as const)(
  'without the right to see costs, a %s neither shows nor fills in any',
  async (docType) => {
    const counter = await openCounter({ settings: { 'item.party_wise_rate': true }, role: 'salesman' });
    await addRow(counter.db, 'party_item_rates', {
      id: 'r',
      party_id: shop.supplier,
      item_id: shop.soap,
      side: 'purchase',
      unit_price: '55',
    });
    const editor = await counter.open({ docType });
    await editor.pickParty(shop.supplier);
    await editor.add(shop.soap);
    await editor.work((e) => e.setItemSearchOpen(true));
    await waitFor(() => expect(editor.now().itemRows).toHaveLength(6));

    const e = editor.now();
    expect(e.state.lines[0]?.unitPrice).toBe('0.00');
    expect(e.itemRows.filter((item) => item.purchasePrice || e.priceOf(item, e.quick.key))).toEqual([]);
    expect(e).toMatchObject({ canSave: false, cannotSave: 'err_noPermission' });
    expect(await editor.save()).toEqual({ ok: false, message: 'err_noPermission' });
  },
);

test('a user who may enter purchases but not see costs cannot open a stored one, or copy or return it', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'purchase');
  const permissions = JSON.stringify(Object.values(Perm).filter((perm) => perm !== Perm.costView));
  await addRow(counter.db, 'roles', { id: 'own', name: 'Own role', permissions });
  await addRow(counter.db, 'company_members', {
    id: 'me',
    user_id: shop.userId,
    role: 'custom',
    custom_role_id: 'own',
  });
  const cannotSave = async (target: Partial<EditorTarget>) => {
    const editor = await counter.open({ docType: 'purchase', ...target });
    return editor.now().cannotSave;
  };
  expect(await cannotSave({})).toBeNull();
  for (const target of [{ id: 'bill' }, { copyOf: 'bill' }, { docType: 'debit_note', returnOf: 'bill' } as const])
    expect(await cannotSave(target)).toBe('err_noPermission');

  // The form does not send this user to "Use Advance" on the bill's page, which hides it together with the amounts.
  await tradeWith(counter.data, 'out').pays(50);
  const editor = await counter.open({ docType: 'purchase' });
  await editor.pickParty(shop.trader);
  await editor.add(shop.soap, { unitPrice: '100' });
  await waitFor(() => expect(editor.now().advance?.text).toBe('₹50.00'));
  expect(editor.now().received.advance).toBeNull();
});

test('values in fields that were switched off since are kept when a bill is edited', async () => {
  const counter = await openCounter({ settings: { 'sale.free_qty': false, 'party.shipping_address': false } });
  const lines = [line(shop.soap, '2', { freeQty: toDecimal('1') })];
  await counter.book('bill', 'sale', { lines, shippingAddress: 'Dock 4' });
  expect(await counter.stockOf(shop.soap)).toBe('-3');
  const editor = await counter.open({ id: 'bill' });
  expect(editor.now()).toMatchObject({ show: { freeQty: true }, shipping: { text: 'Dock 4' }, isDirty: false });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Call first' }));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.bills('shipping_address')).toEqual([{ shipping_address: 'Dock 4' }]);
  expect(await counter.stockOf(shop.soap)).toBe('-3');

  const copy = await counter.open({ copyOf: 'bill' });
  expect(copy.now()).toMatchObject({ show: { freeQty: true }, shipping: null });
});

test('a new bill takes no points if loyalty points are switched off before it is saved', async () => {
  const counter = await openCounter({ settings: { 'loyalty.enabled': true } });
  const earned = { kind: 'earn', points_c: 3000, entry_date: '2025-01-01' };
  await addRow(counter.db, 'loyalty_ledger', { id: 'p', party_id: shop.customer, ...earned });
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  await waitFor(() => expect(editor.now().loyalty.show).toBe(true));
  await editor.work((e) => [e.loyalty.toggle(true), e.loyalty.setPoints('10')]);
  await counter.db.execute("UPDATE company_settings SET value = 'false' WHERE key = 'loyalty.enabled'");
  await waitFor(() => expect(editor.now().loyalty.show).toBe(false));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.bills('loyalty_points_c')).toEqual([{ loyalty_points_c: 0 }]);
});

test('points can be removed from a bill after the shop has switched off loyalty points', async () => {
  const counter = await openCounter({ settings: { 'loyalty.enabled': true } });
  const earned = { kind: 'earn', points_c: 30_000, entry_date: '2020-01-01' };
  await addRow(counter.db, 'loyalty_ledger', { id: 'p', party_id: shop.customer, ...earned });
  await counter.book('bill', 'sale', { loyaltyPointsC: 1000n });
  await counter.db.execute("UPDATE company_settings SET value = 'false' WHERE key = 'loyalty.enabled'");
  const editor = await counter.open({ id: 'bill' });
  await waitFor(() => expect(editor.now()).toMatchObject({ loyalty: { show: true, points: '10' }, isDirty: false }));
  await editor.work((e) => e.loyalty.toggle(false));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.bills('loyalty_points_c')).toEqual([{ loyalty_points_c: 0 }]);
});

test('a new shipping address is stored with the party, and a deposited cheque locks its payment', async () => {
  const counter = await openCounter({ settings: { 'party.shipping_address': true } });
  const receivedRows = ['cash', 'cheque'].map((mode) => ({ id: mode, mode, amountMinor: 100n }));
  await counter.book('bill', 'sale', { receivedRows });
  await addRow(counter.db, 'cash_transfers', { id: 'deposit', cheque_source_id: 'bill', cheque_row_id: 'cheque' });
  const editor = await counter.open({ id: 'bill' });
  expect(editor.now().chequeLock).toEqual({ rows: [editor.now().received.rows[1]?.key], date: true });

  expect(await editor.work((e) => e.shipping?.add(' Dock 4 \n\nMIDC\nPune'))).toBe(true);
  expect(editor.now().state.shippingAddress).toBe('Dock 4\nMIDC\nPune');
  await waitFor(() =>
    expect(editor.now().shipping?.choices).toEqual([{ index: 0, label: '', text: 'Dock 4\nMIDC, Pune' }]),
  );
});

test("a supplier's freight can have GST, although the shop bills its own freight without", async () => {
  const charges = JSON.stringify([{ name: 'Freight', sac: '', rate: null, on: true }]);
  const counter = await openCounter({ settings: { 'sale.additional_charges': true, 'sale.charges': charges } });
  const freightOn = async (docType: 'sale' | 'purchase') => {
    const editor = await counter.open({ docType });
    await editor.pickParty(docType === 'sale' ? shop.customer : shop.supplier);
    await editor.add(shop.soap);
    await editor.work((e) => e.setCharge('Freight', '100'));
    expect(editor.now().charges).toMatchObject([{ total: '100.00', taxOn: docType === 'purchase' }]);
    return editor;
  };
  await freightOn('sale');
  const editor = await freightOn('purchase');
  await editor.work((e) => e.setLineTax(`${e.charges[0]?.lineKey}`, 'gst-18'));
  await editor.work((e) => e.setCharge('Freight', '200'));
  expect(editor.now().charges).toMatchObject([{ total: '236.00' }]);
  const saved = await editor.save();
  const back = await counter.open({ docType: 'debit_note', returnOf: saved.ok ? saved.id : undefined });
  expect(back.now().charges).toMatchObject([{ total: '236.00', taxOn: true }]);
});
