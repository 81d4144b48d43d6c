import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { writeRows } from '../store/companyRows';
import { Store } from '../store/store';
import { openTestDevice, type TestDevice } from '../testing/testDevice';
import { openTestService } from '../testing/testService';
import { openTestShop, type TestShop } from '../testing/testShop';
import { forgottenAfter, numberAnew } from './forgotten';

let company: TestShop;
let counter: TestDevice;
/**
 * Id of the last operation that the device has received from the service. It is 5 higher than the last id that the
 * service knows, as if a backup without the last 5 operations had been restored.
 */
let reached: number;

beforeEach(async () => {
  company = await openTestShop();
  counter = await openTestDevice(company, 'counter1');
  reached = (company.store.get<{ op: number }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0) + 5;
  numberAnew(company.store);
});

const party = (data: object, table = 'parties') => ({
  op_id: `${reached - 1}`,
  table,
  op: 'PUT',
  row_id: 'asha',
  hlc: '',
  data,
});

async function requestToken(position: number, as = company.token) {
  const { service, companyId } = company;
  const body = { company_id: companyId, device_id: counter.deviceId, position };
  const { body: answer } = await service.call('POST', '/sync/token', {
    token: service.signInOn(counter.deviceId, as),
    body,
  });
  return answer.code ?? Object.keys(answer)[0];
}

async function uploadLost(op: object, { through = reached, as = company.token } = {}) {
  const { service, companyId } = company;
  const headers = { 'X-Company-Id': companyId, 'X-Synced-Through': `${through}` };
  const body = { device_id: counter.deviceId, ops: [op] };
  const token = service.signInOn(counter.deviceId, as);
  const { status, body: answer } = await service.call('POST', '/sync/give-back', { token, headers, body });
  return [status, answer.code ?? company.row('parties', 'asha')?.name];
}

test('a device with data that the service has lost must upload that first, and nothing else before', async () => {
  const { companyId } = company;
  const send = async () => {
    const headers = { 'X-Company-Id': companyId, 'X-Synced-Through': `${reached}` };
    return (await counter.send([party({ name: 'Asha' })], headers)).status;
  };
  expect([await requestToken(reached), await send()]).toEqual(['forgotten_after', 503]);
  expect(await uploadLost(party({ name: 'Asha' }))).toEqual([204, 'Asha']);
  // The upload covers the operations `reached - 1` and `reached`. The service still lacks `reached - 2` and
  // `reached + 1`, so a device whose last operation is one of those must upload its data, too.
  for (const position of [reached - 1, reached]) expect(await requestToken(position)).toBe('token');
  for (const position of [reached - 2, reached + 1]) expect(await requestToken(position)).toBe('forgotten_after');
  expect(await send()).toBe(200);
});

test('only the owner can upload lost data, and only rows of the company', async () => {
  const asha = party({ name: 'Asha' });
  const bina = company.join('bina', 'secondary_admin');
  expect(await requestToken(reached, bina)).toBe('BOOKS_BEHIND');
  expect(await uploadLost(asha, { as: bina })).toEqual([403, 'PERMISSION_DENIED']);
  expect(await uploadLost(asha, { as: company.service.signUp('esha@example.in') })).toEqual([403, 'NOT_A_MEMBER']);
  for (const wrong of [
    party({ company_id: 'other' }),
    party({ owner: 'x' }),
    party({}, 'users'),
    party({}, 'set_aside'),
  ]) {
    expect(await uploadLost(wrong)).toEqual([422, 'VALIDATION_FAILED']);
  }
  // If the service continued its numbering from such a high number, it would run out of operation ids.
  expect(await uploadLost(asha, { through: 9e14 })).toEqual([422, 'VALIDATION_FAILED']);
});

test.each([
  ['a clock that is right', null],
  ['an empty clock', Date.UTC(2015, 0)],
])('two backups are restored one after another, with %s: a device uploads all that the second one lacks', (_, time) => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-copies-'));
  const file = join(folder, 'store.db');
  const open = () => openTestService({ store: new Store(file) }).store;
  let store = open();
  onTestFinished(() => {
    store.close();
    rmSync(folder, { recursive: true });
  });
  const sell = () => {
    writeRows(store, 'shop', [{ table: 'invoices', id: crypto.randomUUID(), data: {} }]);
    return store.get<{ op: number }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0;
  };
  const restore = (copy: string) => {
    store.close();
    copyFileSync(join(folder, copy), file);
    const clock = time === null ? null : vi.spyOn(Date, 'now').mockReturnValue(time);
    store = open();
    clock?.mockRestore();
  };
  const shared = sell();
  store.run('VACUUM INTO ?', join(folder, 'older.db'));
  sell();
  store.run('VACUUM INTO ?', join(folder, 'newer.db'));
  restore('older.db');
  const position = sell();
  restore('newer.db');
  expect(sell()).toBeGreaterThan(position);
  expect(forgottenAfter(store, 'shop', position)).toBe(shared);
});
