import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { openTestScope, syncStatus } from '@/core/company/testing';
import { constant, fakeService, memoryStore, reply, type SentCall } from '@/core/testing';
import type { NumberPreview } from '@/data/finalizer/records';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { offlineNotice } from './numberTake';
import { useBillNumbering } from './useBillNumbering';
import { parseSkip, useNumberingDevices } from './useNumberingDevices';
import { HAND_OUT_TIMEOUT_MS } from './useReachable';

afterEach(() => vi.useRealTimers());

type Answer = Parameters<typeof fakeService>[0][string];

const HAND_OUT = `POST /v1/companies/${shop.companyId}/series/next`;
const REMOVE = `POST /v1/companies/${shop.companyId}/numbering/devices/lost/remove`;

const issued = (n: number) => reply(200, { result: 'issued', series_id: 's', n, number: `INV-${n}`, letter: 'B' });

/**
 * This device is the second one, with the letter B. The next number of its own series is 7, and that of the shared
 * series 43.
 */
async function openCounter(answer: Answer, { minutesSinceSync = 30, role = 'owner' } = {}) {
  const service = fakeService({ 'GET /v1/healthz': () => reply(200, {}), [HAND_OUT]: answer, [REMOVE]: answer });
  const lastSyncedAt = new Date(Date.now() - minutesSinceSync * 60_000);
  const { data, wrapper } = await openTestScope({
    role,
    platform: { fetch: service.fetch, secureStore: memoryStore({ access_token: 'a', refresh_token: 'r' }) },
    status: constant(syncStatus({ connected: true, lastSyncedAt })),
  });
  const series = { firm_id: shop.firmId, doc_type: 'sale', fy: '25-26', prefix: 'INV-' };
  await addRow(data.db, 'doc_prefixes', {
    id: 'p',
    firm_id: shop.firmId,
    doc_type: 'sale',
    prefix: 'INV-',
    selected: 1,
  });
  await addRow(data.db, 'number_series', { id: 's', ...series, next_number: 43 });
  await addRow(data.db, 'number_series', {
    id: 'b',
    ...series,
    device_id: shop.deviceId,
    device_code: 'B',
    next_number: 7,
  });
  await addRow(data.db, 'numbering_devices', { id: 'a', device_id: 'lost', letter: 'A', letter_index: 0 });
  await addRow(data.db, 'numbering_devices', { id: 'b', device_id: shop.deviceId, letter: 'B', letter_index: 1 });
  const sent = (call: string) => service.sent.filter((one) => one.call === call).map(({ body }) => body);
  return { db: data.db, wrapper, sent };
}

const sale = { active: true, firmId: shop.firmId as string, docType: 'sale', docDate: '2026-03-31' };

async function openNumbering(...args: Parameters<typeof openCounter>) {
  const counter = await openCounter(...args);
  const hook = renderHook(useBillNumbering, { wrapper: counter.wrapper, initialProps: sale });
  await waitFor(() => expect(hook.result.current.number).toBe('INV-43'));
  const take = () => act(() => hook.result.current.take());
  return { ...counter, ...hook, take };
}

test('an issued number is shown and used again until a save succeeds', async () => {
  let next = 43;
  const { db, result, take, sent } = await openNumbering(() => issued(next++));
  const first = await take();
  await db.execute("UPDATE number_series SET next_number = 44 WHERE id = 's'");

  act(() => result.current.box.prefixes.set(''));
  await waitFor(() => expect(result.current.number).toBe('1'));
  act(() => result.current.box.prefixes.set('INV-'));
  await waitFor(() => expect(result.current.preview?.next).toBe(44));
  expect(result.current.box.value).toBe('43');
  expect(await take()).toEqual(first);
  expect(sent(HAND_OUT)).toHaveLength(1);

  act(() => result.current.saved());
  expect(result.current.number).toBe('INV-44');
  expect(await take()).toMatchObject({ issue: { number: 'INV-44' } });
});

const offline = { kind: 'issue', issue: { kind: 'offline', prefix: 'INV-' } };

test.each([
  [1, { issue: { number: 'INV-44' } }, 2],
  [9, offline, 5],
])(
  'numbers that %i bills kept when they were moved from another year are not used again',
  async (bills, taken, asked) => {
    let next = 43;
    const { db, take, sent } = await openNumbering(() => issued(next++));
    const moved = { firm_id: shop.firmId, doc_type: 'sale', status: 'finalized', doc_date: '2025-04-01', fy: '25-26' };
    for (let n = 43; n < 43 + bills; n += 1) await addRow(db, 'invoices', { id: `${n}`, ...moved, number: `INV-${n}` });
    expect(await take()).toMatchObject(taken);
    expect(sent(HAND_OUT)).toHaveLength(asked);
  },
);

test('a bill whose date was just moved into the next year is numbered in that year', async () => {
  const { result, sent } = await openNumbering(() => issued(1));
  await act(() => result.current.take({ ...sale, docDate: '2026-04-01' }));
  expect(sent(HAND_OUT)).toMatchObject([{ fy: '26-27', prefix: 'INV-' }]);
});

test('a typed number that skips others must be confirmed, and each confirmation counts for one request', async () => {
  const answer = ({ body }: SentCall) =>
    (body as { allow_gap?: true }).allow_gap ? issued(50) : reply(200, { result: 'gap', gap_from: 44, gap_to: 49 });
  const { result, take } = await openNumbering(answer);
  for (const typed of ['050', '5.0', '1234567890']) {
    act(() => result.current.box.set(typed));
    expect(await take()).toEqual({ kind: 'refuse', message: 'num_err_typedInvalid' });
    expect(result.current.box.value).toBe(typed);
  }

  act(() => result.current.box.set('50'));
  expect(result.current.number).toBe('INV-50');
  await take();
  expect(result.current.gap).toEqual({ from: 44, to: 49 });
  const { continueGap, take: again } = result.current;
  const continued = await act(() => {
    continueGap();
    return again();
  });
  expect(continued).toMatchObject({ issue: { number: 'INV-50' } });

  act(() => result.current.box.set('60'));
  expect(await take()).toMatchObject({ kind: 'gap' });
});

test.each<[string, Answer, object]>([
  ['is down', () => reply(503), offline],
  ['is overloaded', () => reply(429), offline],
  ['has a newer version', () => reply(200, { result: 'later' }), offline],
  ['refuses', () => reply(409), { kind: 'refuse', message: 'num_err_handOut' }],
  ['sends an incomplete answer', () => reply(200, { result: 'issued' }), { detail: 'incomplete answer' }],
  ['finds the number in use', () => reply(200, { result: 'duplicate' }), { message: 'num_err_duplicate' }],
  [
    'has removed this device',
    () => reply(403, { status: 403, code: 'DEVICE_REMOVED' }),
    { message: 'num_err_deviceRemoved' },
  ],
  [
    'waits for another device',
    () => reply(200, { result: 'offline_series', letter: 'B' }),
    { issue: { kind: 'letter' }, handover: 'B' },
  ],
])('a number is requested from a service that %s', async (_, answer, taken) => {
  const { take } = await openNumbering(answer);
  expect(await take()).toMatchObject(taken);
});

test('a typed number that is used already is marked until another one is typed', async () => {
  const { result, take } = await openNumbering(() => reply(200, { result: 'duplicate' }));
  act(() => result.current.box.set('5'));
  await take();
  expect(result.current.box.error).toBe('num_err_duplicate');
  act(() => result.current.box.set('6'));
  expect(result.current.box.error).toBeNull();
});

test('after two seconds without an answer, the bill is numbered in the series of the device', async () => {
  const { result, sent } = await openNumbering(() => new Promise(() => {}));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const taken = await act(async () => {
    const taking = result.current.take();
    while (sent(HAND_OUT).length === 0) await vi.advanceTimersByTimeAsync(0);
    await vi.advanceTimersByTimeAsync(HAND_OUT_TIMEOUT_MS);
    return taking;
  });
  expect(taken).toMatchObject(offline);
  expect(result.current).toMatchObject({
    number: 'INV-B-7',
    box: { value: 'INV-B-7', editable: false },
    notice: { tone: 'warning', message: 'num_offlineLetter', values: { number: 'INV-B-7', letter: 'B' } },
  });
});

test.each([
  ['owner', 'true', 'num_numberOwn'],
  ['salesman', 'false', 'num_numberOwnAsk'],
])(
  'while another device may bill offline, a %s is told the next number with the letter of this device',
  async (role, maySet, help) => {
    const { db, result, take } = await openNumbering(() => reply(200, { result: 'offline_series', letter: 'B' }), {
      role,
    });
    await db.execute("UPDATE numbering_devices SET sole = 1 WHERE id = 'a'");
    act(() => result.current.saved());
    await waitFor(() => expect(result.current.number).toBe('INV-B-7'));
    expect(result.current).toMatchObject({
      box: { value: 'INV-B-7', editable: false, help },
      notice: { message: 'num_handover', values: { number: 'INV-B-7', maySet } },
    });
    expect(await take()).toMatchObject({ issue: { kind: 'letter', letter: 'B', prefix: 'INV-' } });
  },
);

test('a letter that this device was given a moment ago is not announced with a number of the shared series', async () => {
  const { db, result, take } = await openNumbering(() => reply(200, { result: 'offline_series', letter: 'B' }));
  await db.execute(
    "UPDATE numbering_devices SET deleted_at = '2026-01-01', last_billed_at = '2026-01-01' WHERE id = 'b'",
  );
  await take();
  act(() => result.current.saved());
  await waitFor(() => expect(result.current.preview?.letter).toBe(''));
  expect(result.current.notice).toBeNull();
});

test.each([
  [30, 1, { left: 30, unit: 'minutes' }],
  [30, 24, { left: 23, unit: 'hours' }],
  [30, 720, { left: 29, unit: 'days' }],
  // The network has set the clock back, so the last sync seems to lie 4 minutes in the future. The notice still says 60
  // minutes, not 64.
  [-4, 1, { left: 60, unit: 'minutes' }],
])(
  '%i minutes after the last sync, with %i hours allowed, the notice tells how much time is left',
  (minutes, hours, left) => {
    const now = new Date('2026-12-27T10:00:00Z');
    const lastSyncedAt = new Date(now.getTime() - minutes * 60_000);
    const preview = { offlineMode: 'sole', offline: 'INV-43' } as NumberPreview;
    expect(offlineNotice({ hours, lastSyncedAt, now, preview, maySet: true })).toMatchObject({
      values: { number: 'INV-43', ...left },
    });
  },
);

test.each([
  // An owner can allow more hours in the settings, up to 30 days.
  [61, 1, 'owner', { message: 'num_err_offlineOverAllow', values: { hours: 1 } }],
  [1, 0, 'owner', { message: 'num_err_offlineOffAllow' }],
  [31 * 24 * 60, 1, 'owner', { message: 'num_err_offlineOver', values: { hours: 1 } }],
  [61, 1, 'salesperson', { message: 'num_err_offlineOver', values: { hours: 1 } }],
  [1, 0, 'salesperson', { message: 'num_err_offlineOff' }],
  [-6, 1, 'owner', { message: 'num_err_clockBehind' }],
])(
  '%i minutes after the last sync, with %i hours allowed, a device of the %s numbers nothing offline',
  async (minutes, hours, role, no) => {
    const { db, wrapper } = await openCounter(() => reply(503), { minutesSinceSync: minutes, role });
    await addSetting(db, 'numbering.offline_hours', hours);
    const { result } = renderHook(() => useBillNumbering(sale), { wrapper });
    await waitFor(() => expect(result.current.number).toBe('INV-43'));
    expect(await act(() => result.current.take())).toMatchObject({ kind: 'refuse', ...no });
    expect(result.current.notice).toMatchObject({ tone: 'negative', ...no });
  },
);

test('the count of numbers to skip is read from digits alone, up to 10,000', () => {
  // The dialog removes typed commas before.
  expect(['00012', ' 10000 ', '10001', '1,000', ''].map(parseSkip)).toEqual([12, 10_000, null, null, null]);
});

test.each([
  ['owner', { ok: true, message: 'dev_removedSkipped', values: { skip: 1012 } }, [{ made_bills: true, skip: 1012 }]],
  ['salesperson', { ok: false, error: { message: 'err_noPermission' } }, []],
])('a lost device is removed once, and only with the right: %s', async (role, outcome, requests) => {
  const skipped = [{ series_id: 's', from: 43, to: 54 }];
  const { wrapper, sent } = await openCounter(() => reply(200, { device: {}, skipped }), { role });
  const { result } = renderHook(useNumberingDevices, { wrapper });
  await waitFor(() =>
    expect(result.current.devices.map(({ canRemove }) => canRemove)).toEqual([role === 'owner', false]),
  );
  act(() => result.current.startRemove('lost'));
  expect(result.current.dialog).toMatchObject({ letter: 'A', skip: '50', skipValid: true });
  act(() => result.current.dialog?.setSkip('10001'));
  expect(await act(() => result.current.remove(true))).toMatchObject({ ok: false });

  act(() => result.current.dialog?.setSkip('1,012'));
  const { remove } = result.current;
  expect(await act(() => Promise.all([remove(true), remove(true)]))).toMatchObject([outcome, outcome]);
  expect(sent(REMOVE)).toEqual(requests);
  expect(result.current.devices[0]?.removed !== null).toBe(role === 'owner');
});
