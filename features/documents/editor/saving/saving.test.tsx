import { waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { isoDate } from '@/core/calendar/calendar';
import { reply } from '@/core/testing';
import { FinalizeException } from '@/data/finalizer/failures';
import { documentInput, line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { type CounterOptions, openCounter } from '../testing';
import { saveErrorOf } from './editorSaveResult';

const issued = (n: number) => reply(200, { result: 'issued', series_id: 's', n, number: `INV-${n}`, letter: 'B' });

/**
 * A cash sale of one soap. This device is the second one, with the letter B: the next number of its own series is 7,
 * and that of the shared series 43.
 */
async function openSale(options: CounterOptions = {}) {
  const counter = await openCounter({ ...options, settings: { 'sale.cash_by_default': true, ...options.settings } });
  const { db } = counter;
  const owner = { firm_id: shop.firmId, doc_type: 'sale', prefix: 'INV-' };
  await addRow(db, 'doc_prefixes', { id: 'p', ...owner, selected: 1 });
  await addRow(db, 'number_series', { id: 's', ...owner, fy: '25-26', next_number: 43 });
  await addRow(db, 'number_series', {
    id: 'b',
    ...owner,
    fy: '25-26',
    device_id: shop.deviceId,
    device_code: 'B',
    next_number: 7,
  });
  await addRow(db, 'numbering_devices', { id: 'a', device_id: 'other', letter: 'A', letter_index: 0 });
  await addRow(db, 'numbering_devices', { id: 'b', device_id: shop.deviceId, letter: 'B', letter_index: 1 });
  await addRow(db, 'custom_field_defs', { id: 'truck', entity: 'invoice', key: 'truck', label: 'Truck', type: 'text' });
  await db.execute("UPDATE items SET min_stock = '5' WHERE id = 'syrup'");
  const editor = await counter.open();
  await editor.work((e) => e.setDate('2025-06-15'));
  await editor.add(shop.soap);
  return { ...counter, editor };
}

test('if the service does not answer, the device numbers the bill', async () => {
  const { editor } = await openSale({ handOut: () => new Promise(() => {}) });
  expect(await editor.save()).toMatchObject({ ok: true, number: 'INV-B-7' });
}, 15_000);

test('too long after the last sync, a save is refused and the form stays as it is', async () => {
  const { editor, bills } = await openSale({ minutesSinceSync: 61 });
  const refusal = { message: 'num_err_offlineOverAllow', values: { hours: 1 } };
  expect(await editor.save()).toMatchObject({ ok: false, ...refusal });
  expect(editor.now()).toMatchObject({ saveError: refusal, isDirty: true, saving: false, summary: { items: 1 } });
  expect(await bills('id')).toEqual([]);
  await editor.patch(0, { qty: '2' });
  expect(editor.now().saveError).toBeNull();
});

test('an issued number is used again after a refused save, and two taps save one bill', async () => {
  let next = 43;
  const { editor, bills, handOuts } = await openSale({ handOut: () => issued(next++) });
  await editor.patch(0, { batch: { batchNo: 'X' } });
  expect(await editor.save()).toMatchObject({ ok: false, message: 'bs_err_notTracked' });

  await editor.patch(0, { batch: null });
  const presses = await editor.work((e) => Promise.all([e.save(), e.save()]));
  expect(presses).toMatchObject([{ ok: true }, { ok: false, silent: true }]);
  expect(await bills('number')).toEqual([{ number: 'INV-43' }]);
  expect(handOuts()).toHaveLength(1);
});

test('a bill that another device has changed takes no number when it is moved to another firm', async () => {
  const { book, data, open, handOuts } = await openCounter({ handOut: () => issued(43) });
  await book('bill', 'sale');
  const editor = await open({ id: 'bill' });
  await data.finalizer.amendInvoice('bill', documentInput('sale', { lines: [line('plain', '5')] }));
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  expect(await editor.save()).toMatchObject({ message: 'overtaken_title' });
  expect(editor.now().overtaken).not.toBeNull();
  expect(handOuts()).toEqual([]);
});

test('a bill that is moved to another year gets a new number only if its own is used there, and the form says so first', async () => {
  const { book, open, handOuts } = await openCounter({ handOut: () => issued(44) });
  await book('march', 'sale', { docDate: '2025-03-31' });
  await book('second', 'sale', { docDate: '2025-03-31' });
  await book('april', 'sale', { docDate: '2025-04-01' });
  const moved = async (id: string) => {
    const editor = await open({ id });
    await editor.work((e) => e.setDate('2025-04-01'));
    return editor;
  };
  const free = await moved('second');
  expect(await free.save()).toMatchObject({ ok: true, number: '2' });
  expect(handOuts()).toEqual([]);

  const used = await moved('march');
  const values = { fy: '25-26', own: '1', number: '3' };
  await waitFor(() => expect(used.now().numbering.notice).toEqual({ tone: 'info', message: 'num_renumbered', values }));
  expect(await used.save()).toMatchObject({ ok: true, number: 'INV-44' });
  expect(used.now()).toMatchObject({ takesNumber: false, number: 'INV-44' });
  expect(handOuts()).toMatchObject([{ fy: '25-26' }]);
});

test('a save asks each question once, and “Save & new” still empties the form afterwards', async () => {
  const { editor, bills } = await openSale({
    settings: { 'item_fields.batch': true, 'item_fields.expiry_date': true, 'item.low_stock_dialog': true },
    handOut: ({ body }) =>
      (body as { allow_gap?: boolean }).allow_gap
        ? issued(50)
        : reply(200, { result: 'gap', gap_from: 44, gap_to: 49 }),
  });
  await editor.add(shop.syrup, { batch: { batchNo: 'OLD', expDate: '2025-01-01' } });
  await editor.work((e) => {
    e.batchSerial.batchDialog.cancel();
    e.numbering.box.set('50');
  });

  expect(await editor.work((e) => e.saveAndNew())).toMatchObject({ message: 'bs_expiredTitle' });
  expect(editor.now().batchSerial.expiredPrompt?.items).toEqual([{ name: 'Syrup', batchNo: 'OLD', exp: '01/2025' }]);
  expect(await editor.work((e) => e.batchSerial.answerExpired(true, false))).toMatchObject({
    message: 'stk_lowStockTitle',
  });
  expect(editor.now().lowStockPrompt?.items).toEqual(['Syrup']);
  expect(await editor.work((e) => e.answerLowStock(true, false))).toMatchObject({ message: 'num_gapTitle' });
  expect(editor.now().numbering.gap).toEqual({ from: 44, to: 49 });
  expect(await editor.work((e) => e.numbering.answerGap(true))).toMatchObject({ ok: true });

  expect(await bills('number')).toEqual([{ number: 'INV-50' }]);
  expect(editor.now()).toMatchObject({ isNew: true, isDirty: false, hasVisibleErrors: false, lineViews: [] });
  expect(editor.onSaved).not.toHaveBeenCalled();
});

test('an expired batch is asked about even if only its number was typed', async () => {
  const { editor, book } = await openSale({
    settings: { 'item_fields.batch': true, 'item_fields.expiry_date': true, 'item.low_stock_dialog': false },
  });
  const batch = { batchNo: 'OLD', expDate: '2025-01-01' };
  await book('bought', 'purchase', { lines: [line('syrup', '5', { batch })] });
  await editor.add(shop.syrup, { batch: { batchNo: 'old' } });
  await editor.work((e) => e.batchSerial.batchDialog.cancel());
  expect(await editor.save()).toMatchObject({ message: 'bs_expiredTitle' });
  expect(editor.now().batchSerial.expiredPrompt?.items).toEqual([{ name: 'Syrup', batchNo: 'OLD', exp: '01/2025' }]);

  await editor.work((e) => e.batchSerial.answerExpired(false));
  await book('again', 'purchase', { lines: [line('syrup', '5', { batch: { ...batch, expDate: '2030-01-01' } })] });
  await editor.patch(1, { batch: { batchNo: 'old' } });
  const values = { item: 'Syrup', batch: 'old' };
  expect(await editor.save()).toMatchObject({ ok: false, message: 'bs_err_whichBatch', values });
});

test('the save warns about a clock that is years behind, but not if the user has typed a later date', async () => {
  const { open, db, bills, editor: other } = await openSale();
  // Closes the first form. While it is open, a new form would use the time of the last sync that the first form has
  // read.
  other.close();
  const synced = new Date(Date.now() + 400 * 86_400_000);
  await db.execute("UPDATE numbering_devices SET last_synced_at = ? WHERE id = 'b'", [synced.toISOString()]);
  const editor = await open();
  await editor.add(shop.soap);
  expect(await editor.save()).toMatchObject({ message: 'sales_clockTitle' });
  expect(editor.now().clockPrompt).toMatchObject({ today: isoDate(new Date()), synced: isoDate(synced) });
  expect(await editor.work((e) => e.answerClock(false))).toBeNull();
  expect(await bills('number')).toEqual([]);

  await editor.work((e) => e.setDate(isoDate(synced)));
  expect(await editor.save()).toMatchObject({ ok: true });
});

test.each([
  ['owner', [{ value: 'false' }]],
  ['biller', [{ value: 'true' }]],
])('“Don’t show again” changes the company’s setting only with the right to do so: %s', async (role, setting) => {
  const { editor, db } = await openSale({ role, settings: { 'item.low_stock_dialog': true } });
  await editor.add(shop.syrup);
  expect(await editor.save()).toMatchObject({ message: 'stk_lowStockTitle' });
  expect(await editor.work((e) => e.answerLowStock(false, true))).toBeNull();
  await waitFor(async () => expect(await editor.save()).toMatchObject({ ok: true }));
  expect(await db.getAll("SELECT value FROM company_settings WHERE key = 'item.low_stock_dialog'")).toEqual(setting);
});

test('if the custom fields cannot be stored, the bill is, and the next save amends it', async () => {
  const { editor, db, data, bills } = await openSale();
  vi.spyOn(data.repos.invoices, 'writeCustomValues').mockRejectedValueOnce(new Error('disk'));
  await editor.work((e) => e.setCustom('truck', 'MH 12'));
  expect(await editor.save()).toMatchObject({ ok: true, warning: 'sales_savedWithoutExtras' });
  expect(await editor.save()).not.toHaveProperty('warning');
  expect(await bills('number, revision')).toEqual([{ number: 'INV-B-7', revision: 2 }]);
  expect(await db.getAll('SELECT text_value FROM custom_field_values')).toEqual([{ text_value: 'MH 12' }]);
});

test('the save of a bill that was cancelled meanwhile is refused, even before the screen is updated', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale');
  const editor = await counter.open({ id: 'bill' });
  await editor.patch(0, { qty: '2' });
  const saved = await editor.work((e) => {
    void counter.data.finalizer.cancelInvoice('bill', 'Twice');
    return e.save();
  });
  expect(saved).toMatchObject({ ok: false, message: 'sales_err_notEditable' });
  await waitFor(() => expect(editor.now().notEditable).toBe(true));
});

test('a new sale starts with the last mode of payment, and "Cash" means the cash drawer until another mode is chosen', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale', {
    lines: [line('plain', '1')],
    receivedRows: [{ mode: 'upi', amountMinor: 100n, bankAccountId: shop.otherBankId }],
  });
  await (await counter.open({ id: 'bill' })).save();
  const byUpi = { mode: 'upi', bankAccountId: shop.otherBankId };
  const next = await counter.open();
  const [row] = next.now().received.rows;
  expect(next.now()).toMatchObject({ isDirty: false, received: { rows: [byUpi], way: null } });
  const key = `${row?.key}`;
  const tap = (mode: 'cash' | 'credit') => next.work((e) => e.dispatch({ type: 'setMode', mode }));
  await next.work((e) => e.received.setRowAmount(key, '50'));
  expect(next.now().received.way).toMatchObject(byUpi);
  await tap('cash');
  expect(next.now().received.way).toMatchObject({ mode: 'cash', bankAccountId: null });
  await tap('credit');
  expect(next.now().received.way).toMatchObject(byUpi);
  await next.work((e) => e.received.setRowMode(key, 'card'));
  await tap('cash');
  expect(next.now().received.way).toMatchObject({ ...byUpi, mode: 'card' });

  await next.add(shop.soap);
  await next.work((e) => e.saveAndNew());
  expect(next.now()).toMatchObject({ isDirty: false, received: { rows: [{ ...byUpi, mode: 'card' }] } });

  // A credit bill that is switched to "Cash" does not get the payment mode of the last bill.
  await next.pickParty(shop.customer);
  await next.add(shop.soap);
  expect(await next.save()).toMatchObject({ ok: true });
  await tap('cash');
  expect(next.now().received.way).toMatchObject({ mode: 'cash', bankAccountId: null });
});

test('moving a bill out of a locked month and a total below zero are refused with a message', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale', { docDate: '2025-05-20' });
  const editor = await counter.open({ id: 'bill', edit: true });
  await counter.data.repos.settings.set({
    orgId: shop.orgId,
    companyId: shop.companyId,
    key: 'tax.lock_before',
    value: '2025-06-01',
  });
  await editor.work((e) => e.setDate('2025-06-15'));
  expect(await editor.save()).toMatchObject({ ok: false, message: 'sales_err_locked', detail: '20/05/2025' });

  const next = await counter.open();
  await next.pickParty(shop.customer);
  await next.add(shop.soap);
  await next.work((e) => e.setCharge('Scheme', '-9999'));
  expect(await next.save()).toEqual({ ok: false, message: 'sales_err_belowZero' });
}, 15_000);

test.each([
  ['received_exceeds_total', 'debit_note', { message: 'sales_err_receivedAboveTotal', detail: null }],
  ['received_exceeds_total', 'credit_note', { message: 'purchase_err_paidAboveTotal', detail: null }],
  ['no_offline_series', 'sale', { message: 'num_err_noSeries', detail: null }],
  ['no_lines', 'sale', { message: 'sales_err_noLines', detail: null }],
] as const)('the refusal %s of a %s', (failure, docType, told) => {
  expect(saveErrorOf(new FinalizeException(failure), docType)).toEqual(told);
});
