import { existsSync, mkdtempSync, openSync, rmSync, statSync, writeSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import Database from 'better-sqlite3';
import { expect, onTestFinished, test, vi } from 'vitest';
import { isBillerAwaited, stopAwaiting } from '../numbering/billers';
import { openTestService } from '../testing/testService';
import { writeRows } from './companyRows';
import { Store } from './store';

function openOnFile() {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-health-'));
  const store = new Store(join(folder, 'store.db'));
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => {
    log.mockRestore();
    store.close();
    rmSync(folder, { recursive: true });
  });
  return { ...openTestService({ store }), log };
}

test('damage in a part of the file that no request has read yet is found and logged', async () => {
  const { store, call, log } = openOnFile();
  const name = 'x'.repeat(500);
  writeRows(
    store,
    'shop',
    Array.from({ length: 500 }, (_, n) => ({ table: 'items', id: `${n}`, data: { name } })),
  );
  new Database(store.file).pragma('wal_checkpoint(TRUNCATE)');
  const { size } = statSync(store.file);
  writeSync(openSync(store.file, 'r+'), Buffer.alloc(20_000, 'x'), 0, 20_000, Math.floor(size / 2));
  // On a busy machine the check of the file can take longer than the first request waits for it.
  const asked = async () => expect(await call('GET', '/healthz')).toEqual({ status: 503, body: { ok: false } });
  await vi.waitFor(asked, 20_000);
  expect(log.mock.calls).toEqual([[expect.stringMatching(/ is damaged\. /)]]);
});

test('a full disk is explained in the log, and the service recovers once there is room', async () => {
  const { store, call, log, signUp } = openOnFile();
  const token = signUp('asha@example.in');
  const full = Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' });
  const write = vi.spyOn(store, 'run').mockImplementation(() => {
    throw full;
  });
  const answer = await call('POST', '/orgs', { token, body: { name: 'Asha' } });
  expect([answer.status, answer.body.code]).toEqual([503, 'STORE_FAILED']);
  expect(log.mock.calls).toEqual([[expect.stringMatching(/^The disk of .* is full\. /)]]);
  expect((await call('GET', '/healthz')).status).toBe(503);
  write.mockRestore();
  expect((await call('GET', '/healthz')).status).toBe(200);
});

test('an undamaged file is copied, and the restored copy waits for devices that may have billed since', async () => {
  const { store, call, signUp } = openOnFile();
  const file = join(dirname(store.file), 'copies', `${new Date().getDay()}.db`);
  const biller = { companyId: 'shop', deviceId: 'counter' };
  const data = { device_id: biller.deviceId, last_billed_at: new Date().toISOString() };
  writeRows(store, biller.companyId, [{ table: 'numbering_devices', id: 'a', data }]);
  signUp('asha@example.in');
  await call('GET', '/healthz');
  await vi.waitFor(() => expect(existsSync(file)).toBe(true), 20_000);
  const copy = new Store(file);
  onTestFinished(() => copy.close());
  openTestService({ store: copy });
  expect([store, copy].map((one) => isBillerAwaited(one, biller.companyId))).toEqual([false, true]);
  stopAwaiting(copy, biller);
  expect(isBillerAwaited(copy, biller.companyId)).toBe(false);
  if (process.platform !== 'win32') expect(statSync(file).mode & 0o777).toBe(0o600);
});
