import { focusManager } from '@tanstack/react-query';
import { waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { reply } from '@/core/testing';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { readQuery } from '@/data/store/readQuery';
import { addRow, shop } from '@/data/testing/company';
import { standingOf } from '@/domain/payments/partyAccount';
import { useLastPaymentType } from '../../cashbank/banks/lastPaymentType';
import { openTill } from '../testing';
import { type PaymentEditorModel, usePaymentEditor } from './usePaymentEditor';

vi.mock('../../cashbank/banks/lastPaymentType', { spy: true });
afterEach(() => vi.restoreAllMocks());

const asha = { id: shop.customer, name: 'Asha' };
const links = (amounts: Record<string, string>) => ({ links: new Map(Object.entries(amounts)) });

test('a form opened from a bill settles it, without counting as changed', async () => {
  const till = await openTill();
  const editor = await till.edit({ invoiceId: 'B' });
  await editor.becomes({
    state: { partyName: 'Asha', amount: '80.00', auto: false, ...links({ B: '80.00' }) },
    isDirty: false,
    firm: { locked: true, pickable: false },
  });
  expect(await editor.work((e) => e.setFirm(shop.otherFirmId))).toEqual({
    ok: false,
    message: 'firm_err_paymentKeeps',
  });
});

test('the form suggests what the party owes in total, and names firms whose bills it cannot settle', async () => {
  const till = await openTill();
  await till.owe('note', '130', { docType: 'credit_note' });
  await till.owe('south', '10', { firmId: shop.otherFirmId });
  const rupees = (text: string) => ({ text });
  const editor = await till.edit({ invoiceId: 'B' });
  await editor.becomes({
    state: { amount: '60.00', ...links({ B: '60.00' }) },
    isDirty: false,
    owed: { total: rupees('₹60.00'), bills: rupees('₹190.00'), older: null, credit: rupees('₹130.00') },
    otherFirms: [{ id: shop.otherFirmId, amount: rupees('₹10.00') }],
    needsSetOff: true,
  });
  await editor.work(() => till.pay('ahead', 6000n));
  await editor.becomes({ owed: { total: rupees('₹0.00') } });
  const settled = await till.edit({ invoiceId: 'B' });
  await settled.becomes({ state: { amount: '', auto: false }, isDirty: false });
  await settled.work((e) => e.setAmount('25'));
  expect(settled.now().state).toMatchObject(links({ B: '25.00' }));
});

test('an amount above the debt is reported, even after saving; an advance without any debt is not', async () => {
  const till = await openTill();
  const editor = await till.edit({ partyId: shop.customer });
  await editor.becomes({ owed: { total: { text: '₹180.00' } } });
  await editor.work((e) => e.setAmount('180'));
  expect(editor.now().aboveOwed).toBeNull();
  await editor.work((e) => e.setAmount('1800'));
  expect(editor.now().aboveOwed).toMatchObject({ text: '₹1,620.00' });
  await editor.save();
  await editor.becomes({ owed: { total: { text: '₹180.00' } }, aboveOwed: { text: '₹1,620.00' } });
  await editor.work((e) => e.saveAndNew());
  await editor.work((e) => e.pickParty(asha));
  await editor.work((e) => e.setAmount('50'));
  await editor.becomes({ owed: { total: { text: '₹0.00' } }, aboveOwed: null });
});

test('a form opened from an expense pays money out; one opened from a missing bill starts without a bill', async () => {
  const till = await openTill();
  await till.owe('rent', '40', { docType: 'expense', partyId: shop.supplier });
  const out = await till.edit({ invoiceId: 'rent' });
  await out.becomes({ kind: 'out', state: { amount: '40.00' }, isDirty: false });
  await out.save();
  expect(out.onSaved).toHaveBeenCalledExactlyOnceWith(expect.any(String), expect.any(String), 'out');
  expect(await till.links()).toEqual(['rent 4000']);

  const plain = await till.edit({ invoiceId: 'gone' });
  expect(plain.now()).toMatchObject({ kind: 'in', firm: { id: shop.firmId, locked: false }, isDirty: false });
});

test('an amount typed before the party has loaded is kept, and linked to its bills', async () => {
  const till = await openTill();
  const editor = till.use(() => usePaymentEditor({ id: null, partyId: shop.customer }, { onClose() {} }));
  await editor.work((e) => e.setAmount('150'));
  await editor.becomes({ state: { partyName: 'Asha', ...links({ A: '100.00', B: '50.00' }) }, isDirty: true });
});

test('automatic links follow the party and its open bills, and never use those of the previous party', async () => {
  const till = await openTill();
  await till.owe('C', '30', { partyId: shop.otherCustomer });
  const editor = await till.edit({ partyId: shop.customer });
  await editor.work((e) => e.setAmount('150'));
  await editor.becomes({ state: links({ A: '100.00', B: '50.00' }) });
  await editor.work(() => till.pay('elsewhere', 9000n, { links: [{ invoiceId: 'A', amountMinor: 9000n }] }));
  await editor.becomes({ state: links({ A: '10.00', B: '80.00' }) });

  // All in one step, so that the other party's bills are not loaded yet when the save begins.
  await editor.work((e) => {
    e.pickParty({ id: shop.otherCustomer, name: 'Bina' });
    e.toggleBill('A');
    return e.save();
  });
  expect(await till.links()).toEqual(['A 9000', 'C 3000']);
});

test('picking a wrong party and the right one again restores the opened bill and links made by hand', async () => {
  const till = await openTill();
  await till.owe('C', '30', { partyId: shop.otherCustomer });
  const editor = await till.edit({ invoiceId: 'B' });
  const pickWrongParty = async () => {
    await editor.work((e) => e.pickParty({ id: shop.otherCustomer, name: 'Bina' }));
    await editor.becomes({ state: links({ C: '30.00' }) });
    await editor.work((e) => e.pickParty(asha));
  };
  await editor.becomes({ state: links({ B: '80.00' }) });
  await pickWrongParty();
  await editor.becomes({ state: { forBillId: 'B', ...links({ B: '80.00' }) } });
  await editor.work((e) => e.setLink('B', '70'));
  await pickWrongParty();
  await editor.becomes({ state: links({ B: '70' }) });

  // Remembered links belong to the saved payment, not to the next one of the same party.
  await editor.work((e) => e.saveAndNew());
  await editor.work((e) => e.pickParty(asha));
  expect(editor.now().state).toMatchObject({ auto: true, ...links({}) });
});

test('linking or unlinking a bill by mistake and undoing it restores the payment', async () => {
  const till = await openTill();
  const editor = await till.edit({ partyId: shop.customer });
  await editor.becomes({ bills: [{}, {}] });
  // Linking the wrong bill fills in its amount. Unlinking it clears the amount again.
  for (const bill of ['B', 'B', 'A']) await editor.work((e) => e.toggleBill(bill));
  expect(editor.now().state).toMatchObject({ amount: '100.00', ...links({ A: '100.00' }) });
  await editor.work((e) => [e.setLink('A', ''), e.setLink('B', '60')]);
  for (const bill of ['B', 'B']) await editor.work((e) => e.toggleBill(bill));
  expect(editor.now().state).toMatchObject(links({ B: '60' }));
  await editor.work((e) => e.toggleBill('B'));
  await editor.work((e) => e.setNotes('Paid by Ravi'));
  await editor.work((e) => e.toggleBill('B'));
  expect(editor.now().state).toMatchObject(links({ B: '60' }));
  // If the payment's amount is changed to 70 while the bill is unlinked, linking the bill again does not restore the
  // former link of 60, but links all 70.
  await editor.work((e) => e.toggleBill('B'));
  await editor.work((e) => e.setAmount('70'));
  await editor.work((e) => e.toggleBill('B'));
  expect(editor.now().state).toMatchObject(links({ B: '70.00' }));
});

test('a payment is saved once, even if Save is tapped twice or a later step fails', async () => {
  const till = await openTill();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const remember = vi.fn(() => {
    throw new Error('disk full');
  });
  const initial = { mode: 'cash', bankAccountId: null };
  vi.mocked(useLastPaymentType).mockReturnValue({ initial, defaultBankId: null, remember });
  const editor = await till.edit();
  await editor.work((e) => [e.pickParty(asha), e.setAmount('150')]);
  const [first, second] = await editor.work((e) => Promise.all([e.save(), e.save()]));
  expect([first.ok, second.ok, remember.mock.calls.length]).toEqual([true, false, 1]);
  expect(await editor.save()).toEqual(first);
  expect(await till.payments('revision')).toEqual([{ revision: 1 }]);
  expect(editor.onSaved).toHaveBeenCalledOnce();

  await editor.work((e) => e.setNotes('late'));
  expect(await editor.save()).toEqual(first);
  expect(await till.payments('revision, notes')).toEqual([{ revision: 2, notes: 'late' }]);
  expect(await till.links()).toEqual(['A 10000', 'B 5000']);
  vi.mocked(useLastPaymentType).mockReset();
});

test('skipping a number asks first, an invalid form uses no number, and "Save & new" keeps the payment mode', async () => {
  const till = await openTill({
    handOut: ({ body }) =>
      (body as { allow_gap?: boolean }).allow_gap
        ? reply(200, { result: 'issued', series_id: 'series', n: 50, number: '50' })
        : reply(200, { result: 'gap', gap_from: 44, gap_to: 49 }),
  });
  const editor = await till.edit({ partyId: shop.customer });
  await editor.becomes({ state: { partyId: shop.customer }, bankAccountsLoading: false });
  expect(editor.now().error('amount')).toBeNull();
  expect(await editor.save()).toEqual({ ok: false, message: 'pay_err_amountRequired' });
  expect(till.handOuts()).toEqual([]);

  await editor.work((e) => [
    e.setAmount('5'),
    e.setMode('upi'),
    e.setBankAccount(shop.otherBankId),
    e.numbering.box.set('50'),
  ]);
  expect(await editor.work((e) => e.saveAndNew())).toMatchObject({ message: 'num_gapTitle' });
  expect(await editor.work((e) => e.numbering.answerGap(true))).toMatchObject({ ok: true, number: '50' });
  const way = { mode: 'upi', bankAccountId: shop.otherBankId };
  expect(editor.now()).toMatchObject({
    state: { ...way, partyId: null, amount: '' },
    isDirty: false,
    hasVisibleErrors: false,
  });
  expect(editor.onSaved).not.toHaveBeenCalled();
  await (await till.edit()).becomes({ state: way, isDirty: false });
});

test('a part payment settles the bill that it was opened from, even if typed before the bills have loaded', async () => {
  const till = await openTill();
  const editor = till.use(() => usePaymentEditor({ id: null, invoiceId: 'B' }, { onClose() {} }));
  await editor.work((e) => e.setAmount('30'));
  await editor.becomes({ totals: { linked: { value: '30.00' } }, isDirty: true });
  await editor.work((e) => e.setAmount('60'));
  expect(await editor.work((e) => e.save())).toMatchObject({ ok: true });
  expect(await till.links()).toEqual(['B 6000']);
});

test('a refused save keeps the typed values and shows why; saving from the question closes the editor once', async () => {
  const till = await openTill();
  const editor = await till.edit({ invoiceId: 'A' });
  await editor.becomes({ state: { amount: '100.00' } });
  await editor.work(() => till.pay('faster', 10000n, { links: [{ invoiceId: 'A', amountMinor: 10000n }] }));
  await editor.becomes({ bills: [{ invoiceId: 'B' }] });
  await editor.save();
  expect(editor.now()).toMatchObject({
    saveError: { message: 'pay_err_rowAboveBalance' },
    state: { amount: '100.00' },
  });

  await editor.work((e) => e.autoFill());
  await editor.work((e) => e.requestClose());
  expect(editor.now()).toMatchObject({ saveError: null, confirm: { open: true } });
  await editor.work((e) => e.confirm.save());
  expect(editor.onSaved.mock.calls.length + editor.onClose.mock.calls.length).toBe(1);
});

test('a save that ends after its editor was closed does not close another screen', async () => {
  const till = await openTill();
  const editor = await till.edit();
  await editor.work((e) => [e.pickParty(asha), e.setAmount('1')]);
  const saving = editor.now().save();
  editor.close();
  expect(await saving).toMatchObject({ ok: true });
  expect(editor.onSaved).not.toHaveBeenCalled();
});

test('a deposited cheque locks its row and the date; the rest can be amended, and typed values are not reloaded', async () => {
  const till = await openTill();
  await till.payByDepositedCheque('paid');
  // Two offline devices have each linked a part of the payment to the same bill.
  for (const id of ['one', 'other']) {
    await addRow(till.db, 'payment_allocations', { id, payment_id: 'paid', invoice_id: 'A', amount_minor: 1000 });
  }
  const editor = await till.edit({ id: 'paid' });
  const rows = editor.now().moreRows.map(({ key }) => key);
  await editor.becomes({ chequeLock: { head: false, rows, date: true, addRow: true }, state: links({ A: '20.00' }) });
  await editor.work((e) => [e.setAmount('60'), e.setDiscount('2')]);
  await editor.work(() => till.db.execute("UPDATE payments SET notes = 'from another phone'"));
  expect(await editor.save()).toMatchObject({ ok: true, id: 'paid' });
  expect(await till.payments('amount_minor, discount_minor, notes')).toEqual([
    { amount_minor: 16000, discount_minor: 200, notes: '' },
  ]);
});

test('the link of a payment that went to one bill as a whole follows its corrected amount; other links stay', async () => {
  const till = await openTill();
  await till.pay('whole', 7000n, { discountMinor: 1000n, links: [{ invoiceId: 'B', amountMinor: 8000n }] });
  const editor = await till.edit({ id: 'whole' });
  // The bills of the right party are not loaded yet when its amount is typed.
  await editor.work((e) => [e.pickParty({ id: shop.otherCustomer, name: 'Bina' }), e.setAmount('60')]);
  await editor.work((e) => e.pickParty(asha));
  await editor.becomes({ state: links({ B: '70.00' }) });
  await editor.work((e) => e.setDiscount(''));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await till.links()).toEqual(['B 6000']);

  await till.pay('partly', 3000n, { links: [{ invoiceId: 'A', amountMinor: 2000n }] });
  const partly = await till.edit({ id: 'partly' });
  await partly.becomes({ bills: [{}, {}] });
  await partly.work((e) => e.setAmount('10'));
  expect(await partly.save()).toMatchObject({ message: 'pay_err_overAllocated' });

  // With a zero too many, the payment was more than its bill took.
  await till.pay('above', 80_000n, { links: [{ invoiceId: 'A', amountMinor: 8000n }] });
  const above = await till.edit({ id: 'above' });
  await above.becomes({ bills: [{}, {}] });
  await above.work((e) => e.setAmount('70'));
  expect(await above.save()).toMatchObject({ ok: true });
  expect(await till.links()).toEqual(['A 2000', 'A 7000', 'B 6000']);
});

test.each([
  ['in', 'sale', shop.otherCustomer],
  ['out', 'purchase', shop.supplier],
] as const)(
  'a bill settled with a discount is lowered as its refusal says, money %s',
  async (kind, docType, partyId) => {
    const till = await openTill();
    await till.owe('bill', '11800', { docType, partyId });
    const paid = { kind, partyId, discountMinor: 800_00n, links: [{ invoiceId: 'bill', amountMinor: 11_800_00n }] };
    await till.pay('paid', 11_000_00n, paid);
    const setDiscount = async (discount: string) => {
      const payment = await till.edit({ id: 'paid' });
      await payment.becomes({ bills: [{}] });
      await payment.work((e) => e.setDiscount(discount));
      expect(await payment.save()).toMatchObject({ ok: true });
    };

    const bill = await till.open({ id: 'bill', docType });
    await waitFor(() => expect(bill.now().received.linked?.value).toBe('11800.00'));
    await bill.patch(0, { unitPrice: '10620' });
    expect(bill.now().received.discounts).toEqual([{ number: '1', amount: '₹800.00' }]);
    expect(await bill.save()).toMatchObject({ message: 'pay_err_discounted' });
    await setDiscount('0');
    await waitFor(() => expect(bill.now().received).toMatchObject({ discounts: [], toAdvance: { value: '380.00' } }));
    expect(await bill.save()).toMatchObject({ ok: true });
    await setDiscount('800');
    const account = await readQuery(till.db, partyAccountQuery(partyId), mapPartyAccount);
    expect(standingOf(account, kind)).toMatchObject({ owedMinor: -1180_00n, billsMinor: 0n });
  },
);

test('a payment moved to another year gets a new number only if its own is already used there', async () => {
  const till = await openTill({ handOut: () => reply(200, { result: 'issued', series_id: 's', n: 9, number: '9' }) });
  await till.pay('march', 100n, { payDate: '2025-03-31' });
  await till.pay('april', 100n, { payDate: '2025-04-01' });
  const editor = await till.edit({ id: 'march' });
  expect(editor.now()).toMatchObject({ takesNumber: false, number: '1' });
  await editor.work((e) => e.setDate('2025-04-01'));
  await editor.becomes({ takesNumber: true, numbering: { notice: { message: 'num_renumbered' } } });
  expect(await editor.save()).toMatchObject({ ok: true, number: '9' });
  expect(await till.payments('number, fy')).toEqual([
    { number: '1', fy: '25-26' },
    { number: '9', fy: '25-26' },
  ]);
});

test('nothing is saved without the right, if the payment is cancelled, or while the bills cannot be read', async () => {
  const barred = await (await openTill({ role: 'accountant' })).edit();
  expect(barred.now()).toMatchObject({ forbidden: true, canSave: false });
  expect(await barred.save()).toEqual({ ok: false, message: 'err_noPermission' });

  const till = await openTill();
  await till.pay('bounced', 100n);
  await till.data.finalizer.cancelPayment('bounced', 'why');
  expect(await (await till.edit({ id: 'bounced' })).save()).toEqual({ ok: false, message: 'pay_err_notEditable' });

  const editor = await till.edit();
  const getAll = till.db.getAll.bind(till.db);
  vi.spyOn(till.db, 'getAll').mockImplementation((sql, params) =>
    sql.includes('linked_here') ? Promise.reject(new Error('locked')) : getAll(sql, params),
  );
  await editor.work((e) => [e.pickParty({ id: shop.trader, name: 'Ravi' }), e.setAmount('1')]);
  await waitFor(() => expect(editor.now().billsError).toBeTruthy());
  expect(await editor.save()).toEqual({ ok: false, message: 'pay_saveFailed', detail: 'locked' });
});

/** The fields of a stored payment: name, how to read and set it, and a wrong value. */
const controls: readonly [
  name: string,
  read: (e: PaymentEditorModel) => unknown,
  set: (e: PaymentEditorModel, value: never) => unknown,
  wrongValue: unknown,
][] = [
  [
    'party',
    (e) => ({ id: e.state.partyId, name: e.state.partyName }),
    (e, party) => e.pickParty(party),
    { id: shop.otherCustomer, name: 'Bina' },
  ],
  ['amount', (e) => e.state.amount, (e, value) => e.setAmount(value), '1500.00'],
  ['emptied amount', (e) => e.state.amount, (e, value) => e.setAmount(value), ''],
  ['discount', (e) => e.state.discount, (e, value) => e.setDiscount(value), '30'],
  ['way of paying', (e) => e.state.mode, (e, value) => e.setMode(value), 'cash'],
  ['bank', (e) => e.state.bankAccountId, (e, value) => e.setBankAccount(value), shop.bankId],
  ['date', (e) => e.state.payDate, (e, value) => e.setDate(value), '2025-06-1'],
  ['reference', (e) => e.state.reference, (e, value) => e.setReference(value), 'R'],
  ['notes', (e) => e.state.notes, (e, value) => e.setNotes(value), 'late'],
  ['link', (e) => e.state.links.get('A'), (e, value) => e.setLink('A', value), '9'],
  ['emptied link', (e) => e.state.links.get('A'), (e, value) => e.setLink('A', value), ''],
  ['bill ticked', () => 'A', (e, id) => e.toggleBill(id), 'A'],
  ['other bill ticked', () => 'B', (e, id) => e.toggleBill(id), 'B'],
  ['second amount', (e) => e.moreRows[0]?.amount, (e, value) => e.setRowAmount(`${e.moreRows[0]?.key}`, value), '1'],
  ['second way', (e) => e.moreRows[0]?.mode, (e, value) => e.setRowMode(`${e.moreRows[0]?.key}`, value), 'cash'],
  [
    'second bank',
    (e) => e.moreRows[0]?.bankAccountId,
    (e, value) => e.setRowBankAccount(`${e.moreRows[0]?.key}`, value),
    shop.bankId,
  ],
];

test.each([
  ['two bills', { A: 5000n, B: 2000n }],
  ['one bill as a whole', { A: 8000n }],
])('changing each field of a payment for %s and changing it back leaves it unchanged', async (_, linked) => {
  const till = await openTill();
  const rows = [
    { mode: 'upi', amountMinor: 6000n, bankAccountId: shop.otherBankId, reference: 'R1' },
    { mode: 'bank', amountMinor: 2000n, bankAccountId: shop.otherBankId, reference: 'R1' },
  ];
  const links = Object.entries(linked).map(([invoiceId, amountMinor]) => ({ invoiceId, amountMinor }));
  await till.pay('stored', 8000n, { rows, links, notes: 'Soon' });
  const editor = await till.edit({ id: 'stored' });
  await editor.becomes({ isDirty: false, bills: [{}, {}] });
  const notRestored: string[] = [];
  for (const [name, read, set, wrongValue] of controls) {
    const { state } = editor.now();
    const shown = read(editor.now());
    await editor.work((e) => set(e, wrongValue as never));
    await editor.work((e) => set(e, shown as never));
    if (!editor.now().isDirty) continue;
    notRestored.push(name);
    await editor.work((e) => e.dispatch({ type: 'restore', state }));
  }
  expect(notRestored).toEqual([]);
});

test.each(['in', 'out'] as const)(
  'a new payment %s left open overnight gets the new date, and keeps its date once it is saved',
  async (kind) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 31, 21, 40) });
    try {
      const till = await openTill({ settings: { 'numbering.offline_hours': 720 } });
      const editor = await till.edit({ kind });
      const typed = await till.edit({ kind });
      await typed.work((e) => e.setDate('2025-04-01'));
      for (const day of [1, 2]) {
        vi.setSystemTime(new Date(2025, 3, day, 9));
        await editor.work(() => focusManager.onFocus());
        expect(editor.now()).toMatchObject({ isDirty: false, state: { payDate: `2025-04-0${day}` } });
        expect(typed.now().state.payDate).toBe('2025-04-01');
      }
      await editor.work((e) => e.pickParty(asha));
      await editor.work((e) => e.setAmount('10'));
      // The computer has woken from sleep. The window had the focus all the time, so no event has updated the date.
      vi.setSystemTime(new Date(2025, 3, 3, 9));
      expect(await editor.save()).toMatchObject({ ok: true });
      expect(await till.payments('pay_date, number')).toEqual([{ pay_date: '2025-04-03', number: '1' }]);

      // Money that is added on a later day gets the payment's own date, and the form shows this date.
      await editor.work((e) => e.setAmount('15'));
      expect(editor.now().addedOn).toBeNull();
      vi.setSystemTime(new Date(2025, 3, 4, 9));
      await editor.work((e) => e.setAmount('20'));
      expect(editor.now()).toMatchObject({ state: { payDate: '2025-04-03' }, addedOn: '03/04/2025' });
    } finally {
      vi.useRealTimers();
    }
  },
);

test('a refund names the discount that nobody paid, after a cancelled bill and after a return', async () => {
  const till = await openTill();
  const { finalizer } = till.data;
  await till.pay('first', 9500n, { discountMinor: 500n, links: [{ invoiceId: 'A', amountMinor: 10000n }] });
  await till.pay('second', 7000n, { discountMinor: 1000n, links: [{ invoiceId: 'B', amountMinor: 8000n }] });
  const discounts = async () => {
    const editor = await till.edit({ kind: 'out', partyId: shop.customer });
    await editor.becomes({ state: { partyId: shop.customer }, billsLoading: false });
    return editor;
  };
  expect((await discounts()).now().discounts).toEqual([]);
  await finalizer.cancelInvoice('A', 'Called off');
  await (await discounts()).becomes({ owed: { total: { text: '₹100.00' } }, discounts: [{ amount: '₹5.00' }] });
  await till.owe('back', '80', { docType: 'credit_note', refInvoiceId: 'B' });
  await (await discounts()).becomes({ discounts: [{ amount: '₹5.00' }, { amount: '₹10.00' }] });
});

test('with Multi Firm off, money of another firm can still be settled: the form then shows the firm', async () => {
  const till = await openTill();
  const firm = (id: string, pickable: boolean) => ({ firm: { id, pickable } });
  const plain = await till.edit({ partyId: shop.customer });
  await plain.becomes({ rows: [{}, {}], ...firm(shop.firmId, false) });

  await till.owe('south', '10', { firmId: shop.otherFirmId });
  await plain.becomes(firm(shop.firmId, true));
  await plain.work((e) => e.setFirm(shop.otherFirmId));
  await plain.becomes({ rows: [{ invoiceId: 'south' }] });
  await plain.work((e) => e.setAmount('10'));
  expect(await plain.work((e) => e.saveAndNew())).toMatchObject({ ok: true });
  expect(await till.links()).toEqual(['south 1000']);
  await plain.becomes({ state: { partyId: null }, ...firm(shop.firmId, false) });

  const [{ id }] = (await till.payments('id')) as [{ id: string }];
  await (await till.edit({ id })).becomes(firm(shop.otherFirmId, true));
  await till.pay('ahead', 6000n, { firmId: shop.otherFirmId, partyId: shop.otherCustomer });
  await (await till.edit({ partyId: shop.otherCustomer })).becomes(firm(shop.firmId, true));
});

test.each([
  ['in', 'sale', shop.customer, true],
  ['in', 'sale', shop.customer, false],
  ['out', 'purchase', shop.supplier, true],
  ['out', 'purchase', shop.supplier, false],
] as const)(
  'money %s for a %s begins in the only firm with open bills of %s, Multi Firm %s',
  async (kind, docType, partyId, multiFirm) => {
    const till = await openTill({ settings: { 'general.multi_firm': multiFirm } });
    for (const id of ['A', 'B']) await till.data.finalizer.cancelInvoice(id, 'Called off');
    await till.owe('south', '10', { docType, partyId, firmId: shop.otherFirmId });
    const editor = await till.edit({ kind, partyId });
    await editor.becomes({ firm: { id: shop.otherFirmId }, rows: [{ invoiceId: 'south' }], isDirty: false });
    await editor.work((e) => e.setAmount('10'));
    expect(await editor.work((e) => e.saveAndNew())).toMatchObject({ ok: true });
    await editor.becomes({ firm: { id: shop.firmId }, isDirty: false });
    expect(await till.links()).toEqual(['south 1000']);
  },
);

test("a firm that the user has chosen stays, even if the party's bills are read later, and for the next payment", async () => {
  const till = await openTill({ settings: { 'general.multi_firm': true } });
  const getAll = till.db.getAll.bind(till.db);
  let release = () => {};
  const firmChosen = new Promise<void>((resolve) => {
    release = resolve;
  });
  vi.spyOn(till.db, 'getAll').mockImplementation(async (sql, params) => {
    if (sql.includes("'balance' AS what")) await firmChosen;
    return getAll(sql, params);
  });
  const payment = till.use(() => usePaymentEditor({ id: null, partyId: shop.customer }, { onClose() {} }));
  await payment.becomes({ firm: { options: [{}, {}] } });
  await payment.work((e) => e.setFirm(shop.otherFirmId));
  release();
  await payment.becomes({ otherFirms: [{ id: shop.firmId }], firm: { id: shop.otherFirmId } });
  await payment.work((e) => e.setAmount('10'));
  expect(await payment.work((e) => e.saveAndNew())).toMatchObject({ ok: true });
  await payment.becomes({ state: { partyId: null }, firm: { id: shop.otherFirmId } });
});

test('a new payment belongs to the firm that was chosen on this device, even if the settings load after the firms', async () => {
  const till = await openTill({ settings: { 'general.multi_firm': true } });
  till.core.prefs.getState().setDeviceDefaultFirm(shop.companyId, shop.otherFirmId);
  const getAll = till.db.getAll.bind(till.db);
  let release = () => {};
  const firmsShown = new Promise<void>((resolve) => {
    release = resolve;
  });
  vi.spyOn(till.db, 'getAll').mockImplementation(async (sql, params) => {
    if (sql.includes('company_settings')) await firmsShown;
    return getAll(sql, params);
  });
  const payment = till.use(() => usePaymentEditor({ id: null }, { onClose: vi.fn(), onSaved: vi.fn() }));
  await payment.becomes({ firm: { options: [{}, {}] } });
  release();
  await payment.becomes({ firm: { id: shop.otherFirmId, pickable: true } });
});
