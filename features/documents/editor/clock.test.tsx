import { focusManager } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorTarget } from './editorTarget';
import { snapshotEditor } from './state/editorState';
import { type CounterOptions, openCounter, recreate } from './testing';

const settings = {
  'sale.time_on_txn': true,
  'sale.due_dates': true,
  'txn.orders': true,
  'numbering.offline_hours': 720,
};
const evening = new Date(2025, 2, 31, 21, 40);
const morning = new Date(2025, 3, 1, 9, 5);
const lastNight = { docDate: '2025-03-31', docTime: '21:40' };
const thisMorning = { docDate: '2025-04-01', docTime: '09:05' };

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: evening }));
afterEach(() => vi.useRealTimers());

/** Simulates that the user returns to the app at this time. */
const returnToApp = (at: Date) =>
  act(async () => {
    vi.setSystemTime(at);
    focusManager.onFocus();
  });

/** A shop on the evening of 31 March, with a bill on credit and an order of that day. */
async function openEvening(options: CounterOptions = {}) {
  const counter = await openCounter({ ...options, settings: { ...settings, ...options.settings } });
  const today = { docDate: '2025-03-31', lines: [line('soap', '1')] };
  await counter.book('bill', 'sale', today);
  await counter.book('order', 'sale_order', today);
  return counter;
}

test.each<[string, Partial<EditorTarget>]>([
  ['sale', {}],
  ['purchase', { docType: 'purchase' }],
  ['expense', { docType: 'expense' }],
  ['bill of an order', { from: { sources: ['order'] } }],
  ['copy', { copyOf: 'bill' }],
  ['return', { docType: 'credit_note', returnOf: 'bill' }],
])(
  'a %s that is left open overnight gets the date of the morning, and still counts as unchanged',
  async (_, target) => {
    const { open } = await openEvening();
    const editor = await open(target);
    expect(editor.now()).toMatchObject({ isDirty: false, state: lastNight });
    await returnToApp(morning);
    expect(editor.now()).toMatchObject({ isDirty: false, state: thisMorning });
  },
);

test('a bill that was started last night gets the number, date and due date of the new year', async () => {
  const { open, bills } = await openEvening();
  const editor = await open();
  await editor.pickParty(shop.customer);
  await editor.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Net 15', days: 15 } }));
  await editor.add(shop.soap);
  await waitFor(() => expect(editor.now().number).toBe('2'));
  await returnToApp(morning);
  await waitFor(() => expect(editor.now()).toMatchObject({ number: '1', isDirty: true, state: thisMorning }));
  expect(await editor.save()).toMatchObject({ ok: true });
  const [, saved] = await bills('number, doc_date, doc_time, due_date, payment_term');
  const due = { due_date: '2025-04-16', payment_term: 'Net 15' };
  expect(saved).toEqual({ number: '1', doc_date: '2025-04-01', doc_time: '09:05', ...due });

  await returnToApp(new Date(2025, 3, 2, 10));
  expect(editor.now()).toMatchObject({ isDirty: false, state: thisMorning });
});

test('a typed date or time stays, even after the clock has passed it', async () => {
  const { open } = await openEvening();
  const tomorrow = await open();
  await tomorrow.work((e) => e.setDate('2025-04-01'));
  const hourAgo = await open();
  await hourAgo.work((e) => e.dispatch({ type: 'set', field: 'docTime', value: '20:40' }));
  for (const day of [1, 2]) {
    await returnToApp(new Date(2025, 3, day, 9));
    expect(tomorrow.now().state.docDate).toBe('2025-04-01');
    // A form whose time was typed no longer follows the clock, so it keeps its date as well.
    expect(hourAgo.now().state).toMatchObject({ docDate: '2025-03-31', docTime: '20:40' });
  }
});

test('a date that was mistyped and corrected still follows the clock', async () => {
  const { open } = await openEvening();
  const editor = await open();
  await editor.work((e) => ['2025-03-3', '2025-03-30', '2025-03-3', '2025-03-31'].map(e.setDate));
  await returnToApp(morning);
  expect(editor.now()).toMatchObject({ isDirty: false, state: thisMorning });
});

test('a computed due date moves with the date of the bill, and a typed one stays', async () => {
  const { db, open } = await openEvening();
  await db.execute('UPDATE parties SET credit_days = 7');
  const [ofParty, ofTerm, typed, typedAsTerm] = [await open(), await open(), await open(), await open()];
  const all = [ofParty, ofTerm, typed, typedAsTerm];
  for (const editor of all) await editor.pickParty(shop.customer);
  await ofTerm.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Net 15', days: 15 } }));
  await typed.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value: '2025-04-10' }));
  await typedAsTerm.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value: '2025-04-15' }));
  const due = () => all.map((editor) => editor.now().state.dueDate);
  expect(due()).toEqual(['2025-04-07', '2025-04-15', '2025-04-10', '2025-04-15']);
  expect(typedAsTerm.now().state.paymentTerm).toBe('Net 15');
  await returnToApp(morning);
  expect(due()).toEqual(['2025-04-08', '2025-04-16', '2025-04-10', '2025-04-15']);
  expect(typedAsTerm.now().state.paymentTerm).toBe('');
});

test('a draft of last night gets the date of this morning; stored and refused bills keep theirs', async () => {
  const counter = await openEvening();
  const editor = await counter.open();
  await editor.add(shop.soap);
  const draft = snapshotEditor(editor.now().state);
  editor.close();
  const refused = await recreate(counter, 'bill');
  const restored = await counter.open({ draft });
  await returnToApp(morning);
  expect(restored.now()).toMatchObject({ isDirty: false, state: thisMorning });
  for (const target of [{ id: 'order' }, refused]) {
    const reopened = await counter.open(target);
    await returnToApp(new Date(2025, 3, 2, 9));
    expect(reopened.now().state).toMatchObject({ docDate: '2025-03-31' });
  }
});

test('a bill that is being saved at midnight keeps the date on which the save began', async () => {
  const { open, bills, data } = await openEvening();
  const editor = await open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  const { finalizeNew } = data.finalizer;
  vi.spyOn(data.finalizer, 'finalizeNew').mockImplementationOnce(async (input) => {
    await returnToApp(morning);
    return finalizeNew.call(data.finalizer, input);
  });
  await editor.save();
  expect(await bills('doc_date')).toEqual([{ doc_date: '2025-03-31' }, { doc_date: '2025-03-31' }]);
  expect(editor.now()).toMatchObject({ isDirty: false, state: lastNight });
});

test('after a warning about the clock, the bill gets the corrected date, and a date that is still wrong is warned about again', async () => {
  const { open, db, bills } = await openEvening();
  const synced = { device_id: shop.deviceId, last_synced_at: new Date(2025, 3, 20, 10).toISOString() };
  await addRow(db, 'numbering_devices', { id: 'a', letter: 'A', letter_index: 0, ...synced });
  const editor = await open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  for (const today of ['2025-03-31', '2025-04-01']) {
    expect(await editor.save()).toMatchObject({ message: 'sales_clockTitle' });
    expect(editor.now().clockPrompt).toMatchObject({ today, synced: '2025-04-20' });
    await editor.work((e) => e.answerClock(false));
    vi.setSystemTime(morning);
  }
  // The clock is set while the app stays in front, so that no focus event updates the form.
  vi.setSystemTime(new Date(2025, 3, 20, 11));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await bills('doc_date')).toEqual([{ doc_date: '2025-03-31' }, { doc_date: '2025-04-20' }]);
});

const rowKey = (editor: { received: { rows: readonly { key: string }[] } }) => `${editor.received.rows[0]?.key}`;

test.each(['sale_order', 'purchase_order', 'sale', 'purchase'] as const)(
  'the form tells on which date money that is added to a stored %s counts',
  async (docType) => {
    const { open, book } = await openEvening();
    const received = { mode: 'cash', amountMinor: 2_000n };
    const partyId = docType.startsWith('purchase') ? shop.supplier : shop.customer;
    await book('paid', docType, { docDate: '2025-03-31', partyId, received });
    const editor = await open({ id: 'paid' });
    const receive = (amount: string) => editor.work((e) => e.received.setRowAmount(rowKey(e), amount));
    await receive('50');
    expect(editor.now().moneyDates.addedOn).toBeNull();
    vi.setSystemTime(morning);
    await receive('60');
    expect(editor.now().moneyDates.addedOn).toBe('31/03/2025');
    // On the same total, a lower amount corrects a typing mistake. On a lower total, it is a refund.
    await receive('10');
    expect(editor.now().moneyDates).toEqual({ addedOn: null, refundedOn: null });
    await editor.patch(0, { unitPrice: '5' });
    expect(editor.now().moneyDates).toEqual({ addedOn: null, refundedOn: '31/03/2025' });
  },
);

test('the form tells the same for a bill or an expense that is paid in full at once, also if money is paid back', async () => {
  const { open, book } = await openEvening();
  const cash = { docDate: '2025-03-31', paymentMode: 'cash', partyId: null } as const;
  const lines = [line('plain', '2', { gstRate: toDecimal('0') })];
  await book('sold', 'sale', { ...cash, lines });
  await book('bought', 'purchase', { ...cash, lines, partyId: shop.supplier });
  await book('rent', 'expense', { ...cash, lines });
  const dates = async (id: string, qty: string) => {
    const editor = await open({ id });
    expect(editor.now().moneyDates).toEqual({ addedOn: null, refundedOn: null });
    await editor.patch(0, { qty });
    return editor.now().moneyDates;
  };
  expect(await dates('sold', '1')).toEqual({ addedOn: null, refundedOn: null });
  vi.setSystemTime(morning);
  for (const id of ['sold', 'bought', 'rent']) {
    expect(await dates(id, '3')).toEqual({ addedOn: '31/03/2025', refundedOn: null });
    expect(await dates(id, '1')).toEqual({ addedOn: null, refundedOn: '31/03/2025' });
  }
});
