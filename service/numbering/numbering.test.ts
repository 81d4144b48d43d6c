import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mapServiceTime, serviceTimeQuery } from '@/data/store/serviceTime';
import { readRows, writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';
import { openTestDevice } from '../testing/testDevice';

let shop: Awaited<ReturnType<typeof openTestCompany>>;
let firmId: string;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-06-15T10:00:00Z') });
  shop = await openTestCompany();
  firmId = readRows(shop.store, shop.companyId, 'firms')[0]?.id ?? '';
});
afterEach(() => {
  vi.useRealTimers();
});

const pass = (ms: number) => vi.setSystemTime(Date.now() + ms);

const tokenOf = (deviceId: string) => shop.service.signInOn(deviceId, shop.token);

async function next(deviceId: string, more: object = {}) {
  const body = { device_id: deviceId, firm_id: firmId, doc_type: 'sale', fy: '25-26', prefix: 'INV', ...more };
  const answer = await shop.post('series/next', body, tokenOf(deviceId));
  return answer.status === 200 ? answer.body : [answer.status, answer.body.code];
}
const numberOf = async (deviceId: string, more: object = {}) => (await next(deviceId, more)).number;
const series = () => readRows(shop.store, shop.companyId, 'number_series')[0];
const deviceId = (data: Record<string, unknown>) => data.device_id;

/** Uploads a finalized sale, as a device does after it got the number. */
async function upload(device: string, { series_id, number }: { series_id: string; number: string }, more: object = {}) {
  const row = { doc_type: 'sale', status: 'finalized', firm_id: firmId, fy: '25-26', doc_date: '2025-06-15' };
  const data = { ...row, company_id: shop.companyId, series_id, number, ...more };
  const op = { op_id: '1:1', table: 'invoices', op: 'PUT', row_id: `bill ${device} ${number}`, hlc: '1', data };
  const answer = await shop.service.call('POST', '/sync/upload', {
    token: tokenOf(device),
    headers: { 'X-Company-Id': shop.companyId },
    body: { device_id: device, ops: [op] },
  });
  expect(answer.body).toEqual({ applied: 1, rejected: 0 });
}

test('each firm, type, year and prefix has its own sequence, in which each number is given out once', async () => {
  expect(await next('counter')).toEqual({
    result: 'issued',
    series_id: series()?.id,
    n: 1,
    number: 'INV1',
    letter: 'A',
    sole_device: true,
  });
  const others = [{}, { prefix: '' }, { doc_type: 'payment_in' }, { fy: '26-27' }, {}];
  expect(await Promise.all(others.map((other) => numberOf('counter', other)))).toEqual([
    'INV2',
    '1',
    'INV1',
    'INV1',
    'INV3',
  ]);

  // Even if a device sets the counter back, the numbers that were given out stay used.
  writeRows(shop.store, shop.companyId, [{ ...series(), data: { next_number: 1 } } as never]);
  expect(await numberOf('counter')).toBe('INV4');
});

test('a typed number must not be given out or used already, and leaves a gap only if the request allows it', async () => {
  const first = await next('counter');
  await upload('counter', first);
  expect(await next('counter', { typed_number: 1 })).toMatchObject({ result: 'duplicate' });
  const far = { typed_number: 5 };
  expect(await next('counter', far)).toMatchObject({ result: 'gap', gap_from: 2, gap_to: 4 });
  expect(await next('counter', { ...far, allow_gap: true })).toMatchObject({ result: 'issued', number: 'INV5' });
  expect(await next('counter', far)).toMatchObject({ result: 'duplicate' });
  expect(await numberOf('counter', { typed_number: 3 })).toBe('INV3');
  expect(await numberOf('counter')).toBe('INV6');
});

test('an impossible counter is refused, and does not hang the search for the next number', async () => {
  const { series_id } = await next('counter');
  const beyond = { next_number: Number.MAX_SAFE_INTEGER };
  const send = (op: string, row_id: string, data: object) => {
    const body = { device_id: 'counter', ops: [{ op_id: '1:1', table: 'number_series', op, row_id, hlc: '1', data }] };
    return shop.service.call('POST', '/sync/upload', {
      token: tokenOf('counter'),
      headers: { 'X-Company-Id': shop.companyId },
      body,
    });
  };
  const answers = [
    await send('PATCH', series_id, beyond),
    await send('PUT', 'own', { doc_type: 'sale', ...beyond }),
    await send('PUT', 'below', { doc_type: 'sale', next_number: -7 }),
  ];
  expect(answers.map(({ body }) => body.rejected)).toEqual([1, 1, 1]);
  expect(readRows(shop.store, shop.companyId, 'number_series').map(({ data }) => data.next_number)).toEqual([2, 1, 1]);

  // Earlier versions accepted a counter beyond the limit.
  writeRows(shop.store, shop.companyId, [{ table: 'number_series', id: series_id, data: beyond }]);
  expect([await numberOf('counter'), await numberOf('counter')]).toEqual(['INV2', 'INV3']);
  expect(await numberOf('counter', { typed_number: 999_999_999, allow_gap: true })).toBe('INV999999999');
  expect(await numberOf('counter')).toBe('INV4');
});

test("after offline billing the shared counter continues from the device's last number", async () => {
  const { series_id } = await next('counter');
  const cursors = [{ series_id, next_number: 8 }];
  expect(await numberOf('counter', { cursors })).toBe('INV8');

  // This series was begun offline and is not uploaded yet, so the service does not know which of its numbers are used.
  const offlineSeries = { prefix: 'NEW', cursors: [{ series_id: 'begun offline', next_number: 4 }] };
  expect(await next('counter', offlineSeries)).toEqual([503, 'NOT_SYNCED']);
  expect(await numberOf('counter', { cursors: offlineSeries.cursors })).toBe('INV9');
});

/**
 * Sends an empty upload. A device does this once all its changes are uploaded, if other devices wait for the shared
 * numbers.
 */
const sendEmptyUpload = (as = tokenOf('counter')) =>
  shop.service.call('POST', '/sync/upload', {
    token: as,
    headers: { 'X-Company-Id': shop.companyId },
    body: { device_id: 'counter', ops: [] },
  });
const offlineAnswer = { result: 'offline_series', letter: 'B', sole_device: false };

test.each<[string, string, (first: { series_id: string }) => Promise<unknown>]>([
  ['asks for a number', 'INV7', ({ series_id }) => next('counter', { cursors: [{ series_id, next_number: 6 }] })],
  [
    'has sent all that it had',
    'INV3',
    async ({ series_id }) => {
      await upload('counter', { series_id, number: 'INV2' });
      expect(await next('phone')).toEqual(offlineAnswer);
      await sendEmptyUpload();
    },
  ],
  ['had nothing to send', 'INV2', () => sendEmptyUpload()],
])('both share the numbers once the sole device %s', async (_, number, handOver) => {
  const first = await next('counter');
  for (const _ of [1, 2]) {
    pass(60_000);
    expect(await next('phone')).toEqual(offlineAnswer);
  }
  await handOver(first);
  expect(await next('phone')).toMatchObject({ result: 'issued', number, sole_device: false });
  expect(await next('counter')).toMatchObject({ result: 'issued', letter: 'A', sole_device: false });
});

test('somebody who signs in under the id of the billing device cannot say that it has no more bills', async () => {
  const first = await next('counter');
  await upload('counter', first);
  await shop.post('members', { email: 'bina@example.in', name: 'B', password: '0123456789', role: 'biller' });
  const bina = shop.service.signInOn('counter', shop.service.signIn('bina@example.in'));

  expect(await next('phone')).toEqual(offlineAnswer);
  await sendEmptyUpload(bina);
  expect(await next('phone')).toEqual(offlineAnswer);
  await sendEmptyUpload();
  expect(await next('phone')).toMatchObject({ result: 'issued', number: 'INV2' });
});

test('no number is given twice while the series that the service began is still on its way to the device', async () => {
  const till = await openTestDevice(shop, 'counter1');
  await till.pull();
  const sell = async (isOnline: boolean) => {
    const cursors = (await till.finalizer.sharedCursors(shop.companyId)).map(({ seriesId, nextNumber }) => ({
      series_id: seriesId,
      next_number: nextNumber,
    }));
    const issued = isOnline && (await next(till.deviceId, { fy: '26-27', prefix: '', cursors }));
    const issue = issued && { kind: 'issued' as const, seriesId: issued.series_id, n: issued.n, number: issued.number };
    return (await till.finalizer.finalizeNew(till.bill(issue ? { issue } : {}))).number;
  };
  const numbers = [];
  for (const isOnline of [true, true, false, false, true, false]) {
    pass(1000);
    numbers.push(await sell(isOnline));
  }
  expect(numbers).toEqual(['1', '2', '3', '4', '5', '6']);
  expect((await till.push()).filter(({ rejected }) => rejected > 0)).toEqual([]);
});

test("times stored while the service's clock was ahead are corrected with the next sync", async () => {
  const till = await openTestDevice(shop, 'counter1');
  const { sql, params } = serviceTimeQuery(shop.companyId, 'counter');
  const timeAfterSync = async () => {
    const body = { company_id: shop.companyId, device_id: 'counter' };
    await shop.service.call('POST', '/sync/token', { token: shop.service.signIn('asha@example.in'), body });
    await till.pull();
    return mapServiceTime(await till.db.getAll(sql, params));
  };
  const start = Date.now();
  const ahead = 100 * 24 * 3600_000;
  const times = [];
  for (const ms of [0, ahead, 60_000]) {
    vi.setSystemTime(start + ms);
    times.push((await timeAfterSync()) - start);
  }
  expect(times).toEqual([0, ahead, 60_000]);
});

test('a session can ask for numbers and upload only for its own device', async () => {
  const token = tokenOf('phone');
  const headers = { 'X-Company-Id': shop.companyId };
  const body = { company_id: shop.companyId, device_id: 'counter', ops: [] };
  const answers = [
    await shop.service.call('POST', '/sync/upload', { token, headers, body }),
    await shop.service.call('POST', '/sync/token', { token, body }),
    await shop.post('series/next', { ...body, firm_id: firmId, doc_type: 'sale', fy: '25-26', prefix: '' }, token),
  ];
  expect(answers.map(({ status, body }) => `${status} ${body.code}`)).toEqual(Array(3).fill('403 DEVICE_MISMATCH'));
});

test('when a lost device is removed, the numbers that it may have used are skipped', async () => {
  const first = await next('counter');
  await upload('counter', first);
  await next('phone');
  const removal = await shop.post('numbering/devices/counter/remove', { made_bills: true, skip: 50 });
  expect(removal.body).toMatchObject({
    device: { device_id: 'counter', sole: false, removed_at: new Date().toISOString() },
    skipped: [{ series_id: first.series_id, from: 2, to: 51 }],
  });
  expect(await next('counter')).toEqual([403, 'DEVICE_REMOVED']);
  expect(await next('phone')).toMatchObject({ result: 'issued', number: 'INV52', sole_device: true });

  const devices = (await shop.get('numbering/devices')).body;
  expect(devices.map(deviceId)).toEqual(['counter', 'phone']);
  expect((await shop.post('numbering/devices/phone/remove', { made_bills: false })).body.skipped).toEqual([]);
});

test('a removed device can bill again after somebody signs in on it, with a letter that no device had before', async () => {
  await next('counter');
  await next('phone');
  await shop.post('numbering/devices/phone/remove', { made_bills: false });
  expect(await next('phone')).toEqual([403, 'DEVICE_REMOVED']);

  const [email, password] = ['bina@example.in', '0123456789'];
  await shop.post('members', { email, name: 'B', password, role: 'biller' });
  const device = { device_id: 'phone', platform: 'android', name: 'Phone' };
  expect(await shop.service.call('POST', '/auth/login', { body: { email, password, device } })).toMatchObject({
    status: 200,
  });
  expect(await next('phone')).toEqual({ ...offlineAnswer, letter: 'C' });
  expect(await next('third')).toEqual({ ...offlineAnswer, letter: 'D' });
});

test('requests for which no number can be made are refused', async () => {
  expect(await next('counter', { prefix: 'much too long' })).toEqual([422, 'VALIDATION_FAILED']);
  expect(await next('counter', { doc_type: 'expense' })).toEqual([422, 'VALIDATION_FAILED']);
  expect(await next('counter', { typed_number: 0 })).toEqual([422, 'VALIDATION_FAILED']);
  expect((await shop.post('series/next', {}, shop.service.signUp('bina@example.in'))).status).toBe(403);
});
