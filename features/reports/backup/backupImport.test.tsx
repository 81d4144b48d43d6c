/*
 * Tests the backup import through its hook, with a fake service in place of the network and timers
 * that move only when the test moves them. Each test gives the service an answer per request,
 * renders the hook, waits for the list of jobs, and then uploads, starts or lets time pass.
 * Requests are counted or inspected as well as the state, because some rules are about what must
 * not be sent.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { fakeService, reply } from '@/core/testing';
import { defaultStartDate, fileSize, MAX_BACKUP_BYTES } from './importRules';
import { useVyaparImport } from './useVyaparImport';

// Fake timers apply to the whole test process, so they are restored even after a failed test.
afterEach(() => vi.useRealTimers());

const imports = '/v1/companies/shop/imports';
const job = (status: string, report = {}) => ({
  id: 'j',
  status,
  file_name: 'a',
  file_bytes: 1,
  created_at: '2026-05-01',
  report,
});
/**
 * The stated size is separate from the data, which stays at 1024 bytes. A file over the limit can
 * thus be tested without allocating one.
 */
const file = (name: string, size = 1024) => ({ name, size, data: new Uint8Array(1024) });
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

async function openImport(answers: Parameters<typeof fakeService>[0]) {
  const service = fakeService(answers);
  const { wrapper } = await openTestScope({ platform: { fetch: service.fetch } });
  // Set only after the scope is open, and only for the two functions that the polling uses, so
  // other time functions stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { result } = renderHook(useVyaparImport, { wrapper });
  await vi.waitFor(() => expect(result.current.loading).toBe(false));
  const polls = () => service.calls().filter((call) => call === `GET ${imports}/j`).length;
  return { ...service, polls, model: () => result.current };
}

test('the start date and the size of a file', () => {
  // 2026-12-17 lies in the year from April 2026, so the previous one starts on 2025-04-01.
  // 2026-02-10 still belongs to the year from April 2025, which gives 2024-04-01.
  expect(['2026-12-17', '2026-02-10'].map((day) => defaultStartDate(day))).toEqual(['2025-04-01', '2024-04-01']);
  // 500 bytes round to 0 KB and are raised to 1. 1,048,000 / 1024 is 1023.4, just below the step
  // to MB.
  expect([500, 1_048_000, 1.5 * 2 ** 20].map(fileSize)).toEqual(['1 KB', '1023 KB', '1.5 MB']);
});

test('a backup with a problem is checked and cannot start; another kind of file is not even sent', async () => {
  const { model, calls } = await openImport({
    // A job with this status is neither at work nor checked, so it isn't picked up and the stage
    // stays at "pick".
    [`GET ${imports}`]: () => reply(200, [job('replaced')]),
    [`POST ${imports}/vyapar?file_name=shop.VYB`]: () => reply(201, job('checking')),
    [`GET ${imports}/j`]: () => reply(200, job('checked', { problems: ['unreadable'] })),
  });
  expect(await model().upload(file('shop.zip'))).toMatchObject({
    error: { message: 'import_err_type', detail: 'shop.zip' },
  });
  expect(await model().upload(file('a.vyp', MAX_BACKUP_BYTES + 1))).toMatchObject({
    error: { message: 'import_err_tooLarge' },
  });
  // The single call is the list of jobs from opening the hook: neither refused file reached the
  // service.
  expect([model().stage, calls().length]).toEqual(['pick', 1]);

  await act(() => model().upload(file('shop.VYB')));
  expect(model()).toMatchObject({ stage: 'checking', blocked: ['import_block_notChecked'] });
  // One poll interval. The answer is "checked", which is not a working status, so no further poll
  // follows.
  await pass(1500);
  expect(model().stage).toBe('checked');
  expect(await model().start()).toMatchObject({ ok: false, error: { message: 'import_block_problems' } });
});

test('a running import is polled, also after a failed request, until the service no longer has it', async () => {
  // A 500 may be temporary, so polling goes on; the 404 is final and ends it.
  const answers = [reply(500), reply(200, job('importing')), reply(404)];
  const { model, polls } = await openImport({
    [`GET ${imports}`]: () => reply(200, [job('importing')]),
    [`GET ${imports}/j`]: () => answers.shift() ?? reply(500),
  });
  await pass(1500);
  expect(model().error?.message).toBe('err_server');
  await pass(1500);
  expect(model().error).toBeNull();
  await pass(1500);
  // Time for ten more polls. The count below stays at 3, which proves that the polling has
  // stopped.
  await pass(15_000);
  expect([polls(), model().error?.message]).toEqual([3, 'err_unknown']);
});

test('only complete users are sent, and their passwords are cleared once the import has started', async () => {
  const user = (vyapar_id: string, login: string, joined = true) => ({
    vyapar_id,
    name: login,
    login,
    role: 'biller',
    joined,
    active: true,
  });
  // The three users cover a login that is an email with a stray space and capitals, a login that
  // is a phone number, and a user who hasn't joined and is therefore left out.
  const report = {
    counts: { bills: 4, items: 0, firms: 1 },
    users: [user('1', ' Esha@Shop.in'), user('2', '9876543210'), user('3', 'x@y.in', false)],
  };
  // The first commit fails and the second succeeds, to show that a password survives a failure and
  // is cleared only on success.
  const commits = [reply(500), reply(200, job('importing', report))];
  const { model, sent } = await openImport({
    [`GET ${imports}`]: () => reply(200, [job('checked', report)]),
    [`POST ${imports}/j/commit`]: () => commits.shift() ?? reply(500),
  });
  expect(model().counts.map(({ key }) => key)).toEqual(['firms', 'bills']);
  expect(model().users.map(({ problem }) => problem)).toEqual(['import_err_password', 'import_err_email', null]);
  // A well-formed date that doesn't exist, since February has no 30th.
  act(() => model().setStartDate('2025-02-30'));
  expect(model().blocked).toEqual(['import_block_startDate', 'import_block_users']);

  act(() => {
    model().setStartDate('2025-04-01');
    model().setUser('1', { password: 'ten letters' });
    model().setUser('2', { include: false });
  });
  await act(() => model().start());
  expect(model().users[0]?.password).toBe('ten letters');
  await act(() => model().start());
  expect(sent.at(-1)?.body).toEqual({
    start_date: '2025-04-01',
    users: [{ vyapar_id: '1', email: 'esha@shop.in', role: 'biller', password: 'ten letters' }],
  });
  expect([model().stage, model().users[0]?.password]).toEqual(['importing', '']);
});
