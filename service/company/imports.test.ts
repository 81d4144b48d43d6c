import { afterEach, expect, test, vi } from 'vitest';
import { MAX_BACKUP_BYTES } from '@/domain/company/backupLimit';
import { openTestCompany } from '../testing/testCompany';
import { openTestShop } from '../testing/testShop';

afterEach(() => vi.useRealTimers());

test('a backup is checked, found unreadable, and never imported', async () => {
  const { get, post } = await openTestCompany();
  vi.useFakeTimers({ toFake: ['Date'] });
  const upload = () => post('imports/vyapar?file_name=..%2Fshop.VYB', 'x'.repeat(1024));
  const { body: job } = await upload();
  const commit = async () =>
    (await post(`imports/${job.id}/commit`, { start_date: '2025-04-01', users: [] })).body.code;
  expect(job).toMatchObject({ status: 'checking', file_name: '../shop.VYB', file_bytes: 1024 });
  expect([await commit(), (await upload()).body.code]).toEqual(['NOT_CHECKED', 'IMPORT_RUNNING']);

  vi.advanceTimersByTime(1500);
  const { status, report } = (await get(`imports/${job.id}`)).body;
  expect([status, report]).toEqual(['checked', { counts: {}, users: [], problems: [expect.anything()] }]);
  expect(await commit()).toBe('IMPORT_HAS_PROBLEMS');

  await upload();
  expect((await get('imports')).body).toMatchObject([{ status: 'checking' }, { id: job.id, status: 'replaced' }]);
  expect((await get('imports/another')).status).toBe(404);
});

test('only a manager may upload a backup, and only to an empty company', async () => {
  const { service, companyId, token, join } = await openTestShop();
  const upload = (as: string) =>
    service.call('POST', `/companies/${companyId}/imports/vyapar`, { token: as, body: 'x' });
  expect((await upload(token)).body.code).toBe('COMPANY_NOT_EMPTY');
  expect((await upload(join('biller'))).status).toBe(403);
});

test.each([
  [0, 201],
  [1, 413],
])('a backup that exceeds the largest size by %i bytes is answered with %i', async (extraBytes, status) => {
  const { service, companyId, token } = await openTestCompany();
  const mebibyte = new Uint8Array(2 ** 20);
  const parts = [...Array(MAX_BACKUP_BYTES / mebibyte.length).fill(mebibyte), new Uint8Array(extraBytes)];
  const body = new ReadableStream({
    pull: (controller) => (parts.length > 0 ? controller.enqueue(parts.shift()) : controller.close()),
  });
  const request = { method: 'POST', headers: { Authorization: `Bearer ${token}` }, body, duplex: 'half' };
  expect((await service.app.request(`/v1/companies/${companyId}/imports/vyapar`, request)).status).toBe(status);
});
