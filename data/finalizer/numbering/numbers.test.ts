import { expect, test } from 'vitest';
import { Hlc } from '../../store/clock';
import type { CompanyDatabase, SqlValue } from '../../store/database';
import { documentInput, finalizerOf, now, openBooks, paymentInput } from '../../testing/books';
import { addRow, shop } from '../../testing/company';
import { operationContext } from '../context';
import { type NumberingDevice, offlineMode } from './numberingDevices';
import { moveNumber } from './numbers';

const device = (deviceId: string, more: Partial<NumberingDevice> = {}): NumberingDevice => ({
  deviceId,
  letter: '',
  sole: false,
  handover: false,
  lastBilledAt: null,
  lastSyncedAt: null,
  removedAt: null,
  ...more,
});
const daysAgo = (days: number) => new Date(now.getTime() - days * 86_400_000).toISOString();

test.each([
  ['no device is known', [], { mode: 'sole' }],
  ['only it may use the shared series', [device('me', { sole: true, letter: 'B' })], { mode: 'sole' }],
  [
    'it was asked to hand over the shared series',
    [device('me', { sole: true, handover: true, letter: 'B' })],
    { mode: 'letter', letter: 'B' },
  ],
  ['it has a letter', [device('me', { letter: 'B' })], { mode: 'letter', letter: 'B' }],
  ['it was removed', [device('me', { sole: true, letter: 'B', removedAt: daysAgo(1) })], { mode: 'removed' }],
  [
    'another device has billed recently',
    [device('me'), device('other', { lastBilledAt: daysAgo(29) })],
    { mode: 'none' },
  ],
  ['another has billed, by a clock that is ahead', [device('other', { lastBilledAt: daysAgo(-1) })], { mode: 'none' }],
  ['another has not billed for 30 days', [device('other', { lastBilledAt: daysAgo(30) })], { mode: 'sole' }],
  ['another was removed', [device('other', { lastBilledAt: daysAgo(1), removedAt: daysAgo(1) })], { mode: 'sole' }],
  ['another has an invalid billing time', [device('other', { lastBilledAt: 'yesterday' })], { mode: 'sole' }],
])('offline numbering of a device when %s', (_, devices, numbering) => {
  expect(offlineMode(devices, 'me', now)).toEqual(numbering);
});

const otherDevice = '0193a5b2-0000-7000-8000-00000000000f';

const addDevice = (db: CompanyDatabase, device_id: string, more: Record<string, SqlValue>) =>
  addRow(db, 'numbering_devices', { id: device_id, device_id, ...more });

const series = (db: CompanyDatabase) =>
  db.getAll('SELECT firm_id, fy, prefix, device_code, next_number FROM number_series ORDER BY firm_id, fy, prefix');

test('each firm, year and prefix has its own series', async () => {
  const { db, finalizer } = await openBooks();
  const sell = async (docDate: string, prefix: string, firmId: string = shop.firmId) => {
    const input = documentInput('sale', { docDate, firmId, issue: { kind: 'offline', prefix } });
    return (await finalizer.finalizeNew(input, { now })).number;
  };
  expect([
    await sell('2025-03-31', 'INV'),
    await sell('2025-04-01', 'INV'),
    await sell('2025-04-02', 'INV'),
    await sell('2025-04-02', ''),
    await sell('2025-04-02', 'INV', shop.otherFirmId),
  ]).toEqual(['INV1', 'INV1', 'INV2', '1', 'INV1']);
  const shared = { device_code: '', firm_id: shop.firmId };
  expect(await series(db)).toEqual([
    { ...shared, fy: '24-25', prefix: 'INV', next_number: 2 },
    { ...shared, fy: '25-26', prefix: '', next_number: 2 },
    { ...shared, fy: '25-26', prefix: 'INV', next_number: 3 },
    { ...shared, firm_id: shop.otherFirmId, fy: '25-26', prefix: 'INV', next_number: 2 },
  ]);
  expect((await finalizer.sharedCursors(shop.companyId)).map((cursor) => cursor.nextNumber).sort()).toEqual([
    2, 2, 2, 3,
  ]);
});

test('a number from the server raises the counter of its series, and never lowers it', async () => {
  const { db, finalizer } = await openBooks();
  const shared = { firm_id: shop.firmId, doc_type: 'sale', fy: '25-26', prefix: '', device_id: '', device_code: '' };
  await addRow(db, 'number_series', { ...shared, id: 'series', next_number: 5 });
  const next = async (n: number) => {
    const issue = { kind: 'issued', seriesId: 'series', n, number: `${n}` } as const;
    expect(await finalizer.finalizeNew(documentInput('sale', { issue }))).toMatchObject({ number: `${n}` });
    return (await db.get('SELECT next_number FROM number_series')).next_number;
  };
  expect([await next(7), await next(6)]).toEqual([8, 8]);
});

test('a device continues after the numbers of its bills and receipts, even if their series is not synced yet', async () => {
  const { finalizer } = await openBooks();
  const issued = (seriesId: string, n: number) => ({ issue: { kind: 'issued', seriesId, n, number: `${n}` } }) as const;
  for (const n of [1, 2]) {
    await finalizer.finalizeNew(documentInput('sale', issued('bills', n)));
    await finalizer.finalizePayment(paymentInput(100n, issued('receipts', n)));
  }
  await finalizer.finalizeNew(documentInput('sale', issued('bills', 5)));
  const { orgId, companyId, firmId } = shop;
  const request = { orgId, companyId, firmId, docType: 'sale', docDate: '2025-06-15' };
  expect(await finalizer.previewNumber(request)).toMatchObject({ next: 3, offline: '3' });
  const sell = async () => (await finalizer.finalizeNew(documentInput('sale'))).number;
  expect([await sell(), await sell(), await sell()]).toEqual(['3', '4', '6']);
  expect(await finalizer.finalizePayment(paymentInput(100n))).toMatchObject({ number: '3' });
  // These are the ids of the service's own series. If the device had created new series, the service could not tell
  // which of its counters to raise.
  expect(await finalizer.sharedCursors(companyId)).toEqual(
    expect.arrayContaining([
      { seriesId: 'bills', nextNumber: 7 },
      { seriesId: 'receipts', nextNumber: 4 },
    ]),
  );
});

test('a device that was told to share its series uses its letter, until a newer row allows the series again', async () => {
  const { db, finalizer } = await openBooks();
  const sell = async () => (await finalizer.finalizeNew(documentInput('sale'), { now })).number;
  await finalizer.noteShared('A');
  const numbers = [await sell()];
  await addDevice(db, shop.deviceId, { letter: 'A', sole: 1, hlc: '1' });
  numbers.push(await sell());
  await finalizer.noteShared('A');
  numbers.push(await sell());
  await db.execute("UPDATE numbering_devices SET hlc = '2'");
  numbers.push(await sell());
  expect(numbers).toEqual(['A-1', '1', 'A-2', '2']);
});

test('a device that may not number offline cannot save', async () => {
  const { db, finalizer } = await openBooks();
  await addDevice(db, otherDevice, { last_billed_at: daysAgo(1) });
  await expect(finalizer.finalizeNew(documentInput('sale'), { now })).rejects.toThrow(/^no_offline_series$/);
  const letter = documentInput('sale', { issue: { kind: 'letter', letter: 'C' } });
  expect(await finalizer.finalizeNew(letter, { now })).toMatchObject({ number: 'C-1' });
  await addDevice(db, shop.deviceId, { removed_at: daysAgo(1) });
  await expect(finalizer.finalizeNew(documentInput('sale'), { now })).rejects.toThrow(/^device_removed$/);
});

test('the preview has the next number of the shared series and of the device', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale'));
  const request = {
    orgId: shop.orgId,
    companyId: shop.companyId,
    firmId: shop.firmId,
    docType: 'sale',
    docDate: '2025-06-15',
  };
  const preview = { fy: '25-26', prefix: '', next: 2, number: '2', letter: '', otherSole: false, own: null };
  expect(await finalizer.previewNumber(request)).toEqual({ ...preview, offline: '2', offlineMode: 'sole', sole: true });

  await addDevice(db, shop.deviceId, { letter: 'B', letter_index: 1 });
  await addDevice(db, otherDevice, { letter: 'A', letter_index: 0, sole: 1 });
  await finalizer.finalizeNew(documentInput('sale'));
  const previewWithLetter = { ...preview, letter: 'B', offlineMode: 'letter', sole: false, otherSole: true };
  expect(await finalizer.previewNumber(request)).toEqual({ ...previewWithLetter, offline: 'B-2' });
  expect(await finalizer.previewNumber({ ...request, prefix: 'INV' })).toEqual({
    ...previewWithLetter,
    prefix: 'INV',
    next: 1,
    number: 'INV1',
    offline: 'INVB-1',
  });
  await expect(finalizer.previewNumber({ ...request, prefix: 'INVOICE24' })).rejects.toThrow('too_long');
});

test('a bill that moves to another firm gets a number there, and frees its old one if that was the last', async () => {
  const { db, finalizer } = await openBooks();
  for (const id of ['one', 'two', 'three']) await finalizer.finalizeNew(documentInput('sale'), { id });
  const move = (id: string) => finalizer.amendInvoice(id, documentInput('sale', { firmId: shop.otherFirmId }));
  const nextHere = async () =>
    (await db.get('SELECT next_number FROM number_series WHERE firm_id = ?', [shop.firmId])).next_number;
  expect([await move('one'), await nextHere()]).toMatchObject([{ number: '1' }, 4]);
  expect([await move('three'), await nextHere()]).toMatchObject([{ number: '2' }, 3]);
  expect(await db.get(`SELECT firm_id, seller_state_code, number, fy FROM invoices WHERE id = 'three'`)).toEqual({
    firm_id: shop.otherFirmId,
    seller_state_code: '29',
    number: '2',
    fy: '25-26',
  });
  const otherFinalizer = finalizerOf(db, otherDevice);
  expect(await otherFinalizer.finalizeNew(documentInput('sale'))).toMatchObject({ number: '3' });
});

test('the series of the old firm reuses the number only if it was the last', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale', { issue: { kind: 'offline', prefix: 'INV' } }), { id: 'sale' });
  const company = await db.get('SELECT * FROM companies');
  const parts = { hlc: new Hlc(shop.deviceId), deviceId: shop.deviceId };
  const moveToOtherFirm = async (next: number) => {
    await db.execute("UPDATE number_series SET next_number = ? WHERE prefix = 'INV'", [next]);
    const stored = { ...(await db.get("SELECT * FROM invoices WHERE id = 'sale'")), number: 'INV12' };
    const input = documentInput('sale', { firmId: shop.otherFirmId });
    const { number, fy } = await db.writeTransaction((tx) =>
      moveNumber(tx, operationContext(parts, now), stored, input, company),
    );
    const series = await db.get("SELECT next_number FROM number_series WHERE prefix = 'INV'");
    return [number, fy, series.next_number];
  };
  expect([await moveToOtherFirm(13), await moveToOtherFirm(14)]).toEqual([
    ['1', '25-26', 12],
    ['2', '25-26', 14],
  ]);
});

test('a record that is moved to another year keeps its number if it is free there, and no other record gets it', async () => {
  const { db, finalizer } = await openBooks();
  const [march, april] = ['2025-03-31', '2025-04-01'];
  const sell = async (id: string, docDate: string) =>
    (await finalizer.finalizeNew(documentInput('sale', { docDate }), { id })).number;
  const pay = async (id: string, payDate: string) =>
    (await finalizer.finalizePayment(paymentInput(100n, { payDate }), { id })).number;
  const sale = async (id: string, docDate: string, more = {}) =>
    (await finalizer.amendInvoice(id, documentInput('sale', { docDate, ...more }))).number;
  const receipt = async (id: string, payDate: string) =>
    (await finalizer.amendPayment(id, paymentInput(100n, { payDate }))).number;

  for (const [book, move] of [
    [sell, sale],
    [pay, receipt],
  ] as const) {
    expect([await book('a', march), await book('b', march), await move('b', april)]).toEqual(['1', '2', '2']);
    // New records in April skip number 2, which record b has kept. Record a needs a new number there, since c has
    // number 1.
    expect([await book('c', april), await book('d', april)]).toEqual(['1', '3']);
    expect(await move('a', april)).toBe('4');
    expect([await move('c', march), await move('b', march), await move('d', march)]).toEqual(['1', '2', '3']);
  }
  await finalizer.cancelInvoice('a', 'Wrong');
  expect([await sell('e', march), await sale('e', april)]).toEqual(['4', '5']);
  const years = 'SELECT id, number, fy, doc_date FROM invoices ORDER BY id';
  expect(await db.getAll(years)).toEqual([
    { id: 'a', number: '4', fy: '25-26', doc_date: april },
    { id: 'b', number: '2', fy: '24-25', doc_date: march },
    { id: 'c', number: '1', fy: '24-25', doc_date: march },
    { id: 'd', number: '3', fy: '24-25', doc_date: march },
    { id: 'e', number: '5', fy: '25-26', doc_date: april },
  ]);
});

test('a bill that moves to another year gets a new number if another device might issue its old one offline', async () => {
  const { db, finalizer } = await openBooks();
  const letter = documentInput('sale', { docDate: '2025-03-31', issue: { kind: 'letter', letter: 'C' } });
  for (const id of ['one', 'two']) await finalizerOf(db, otherDevice).finalizeNew(letter, { id });
  const april = documentInput('sale', { docDate: '2025-04-01' });
  expect([
    (await finalizer.amendInvoice('one', april)).number,
    (await finalizerOf(db, otherDevice).amendInvoice('two', april)).number,
  ]).toEqual(['1', 'C-2']);
});

test('a shared number whose prefix ends in a hyphen is not mistaken for a number with a device letter', async () => {
  const { db, finalizer } = await openBooks();
  const owner = { company_id: shop.companyId, firm_id: shop.firmId, doc_type: 'sale' };
  await addRow(db, 'doc_prefixes', { id: 'prefix', ...owner, prefix: 'INV-', selected: 1 });
  await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-03-31' }), { id: 'moved' });
  const move = async (by: typeof finalizer, docDate: string) =>
    (await by.amendInvoice('moved', documentInput('sale', { docDate }))).number;
  expect([await move(finalizer, '2025-04-01'), await move(finalizerOf(db, otherDevice), '2025-03-31')]).toEqual([
    'INV-1',
    'INV-1',
  ]);
});

test('the number of a bill is unique in the year of its date, even if an older version stored the former year', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-03-31' }), { id: 'moved' });
  await db.execute("UPDATE invoices SET doc_date = '2025-04-01'");
  expect((await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-04-01' }))).number).toBe('2');
  await finalizer.amendInvoice('moved', documentInput('sale', { docDate: '2025-04-01', notes: 'Thank you' }));
  expect(await db.get("SELECT number, fy FROM invoices WHERE id = 'moved'")).toEqual({ number: '1', fy: '25-26' });
});
