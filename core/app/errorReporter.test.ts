import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ClientErrorEntry } from '../api/diagnostics';
import { NetworkError } from '../api/errors';
import { describeError } from './describeError';
import { createErrorReporter } from './errorReporter';

const context = () => ({ platform: 'android', appVersion: '1.0', deviceId: 'd1' });
const send = vi.fn<(entries: readonly ClientErrorEntry[]) => Promise<'ok' | 'off'>>();
const sentCounts = () => send.mock.calls.map(([entries]) => entries.map(({ count }) => count));

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-07-01T10:00:00Z') });
  send.mockReset().mockResolvedValue('ok');
});
afterEach(() => {
  vi.useRealTimers();
});

test('repeated errors are sent as one entry, 3 seconds after the first', async () => {
  const reporter = createErrorReporter({ send, context });
  const report = { source: 'api', message: 'GET /v1/orgs → 503', companyId: 'c1' };
  reporter.report({ ...report, detail: 'BUSY' });
  await vi.advanceTimersByTimeAsync(1000);
  reporter.report(report);
  reporter.report({ ...report, companyId: 'c2', level: 'warn' });
  await vi.advanceTimersByTimeAsync(1999);
  expect(send).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  const common = { source: 'api', message: report.message, platform: 'android', app_version: '1.0', device_id: 'd1' };
  expect(send.mock.calls).toEqual([
    [
      [
        { ...common, at: '2026-07-01T10:00:00.000Z', level: 'error', detail: 'BUSY', company_id: 'c1', count: 2 },
        { ...common, at: '2026-07-01T10:00:01.000Z', level: 'warn', company_id: 'c2', count: 1 },
      ],
    ],
  ]);
});

test('many errors are sent in batches, and beyond the limit the oldest are dropped', async () => {
  const reporter = createErrorReporter({ send, context, maxBuffered: 120 });
  for (let n = 0; n <= 120; n++) reporter.report({ source: 'crash', message: `${n}` });
  await vi.advanceTimersByTimeAsync(3010);
  expect(send.mock.calls.map(([entries]) => [entries.length, entries[0]?.message])).toEqual([
    [50, '1'],
    [50, '51'],
    [20, '101'],
  ]);
});

test('a failed batch is sent again, with the errors since then', async () => {
  const reporter = createErrorReporter({ send, context });
  const again = { source: 'crash', message: 'again' };
  send.mockImplementationOnce(async () => {
    reporter.report(again);
    throw new NetworkError('offline');
  });
  reporter.report(again);
  reporter.report(again);
  await reporter.flush();
  await vi.advanceTimersByTimeAsync(3000);
  expect(sentCounts()).toEqual([[2], [3]]);

  send.mockRejectedValueOnce(new NetworkError('offline'));
  reporter.report(again);
  await reporter.flush();
  await vi.advanceTimersByTimeAsync(29_999);
  expect(send).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(1);
  expect(send).toHaveBeenCalledTimes(4);
});

test('a service that accepts no error reports gets no more until the app is restarted', async () => {
  const reporter = createErrorReporter({ send, context });
  send.mockResolvedValue('off');
  reporter.report({ source: 'crash', message: 'one' });
  await reporter.flush();
  reporter.report({ source: 'crash', message: 'two' });
  await reporter.flush();
  await vi.runAllTimersAsync();
  expect(send).toHaveBeenCalledOnce();
});

test('long texts are cut, and the token of an invitation is removed', async () => {
  const reporter = createErrorReporter({ send, context });
  const detail = `at fetch /v1/invitations/s3cret ${'d'.repeat(9000)}`;
  reporter.report({ source: 'api', message: 'POST /v1/invitations/s3cret/accept → 500', detail });
  reporter.report({ source: 'api', message: `${'m'.repeat(2000)}1` });
  reporter.report({ source: 'api', message: `${'m'.repeat(2000)}2` });
  await reporter.flush();
  const [[entries = []] = []] = send.mock.calls;
  expect(entries[0]?.message).toBe('POST /v1/invitations/…/accept → 500');
  expect(entries[0]?.detail).toHaveLength(8000);
  expect(entries[0]?.detail).toMatch(/^at fetch \/v1\/invitations\/… d/);
  expect(entries[1]).toMatchObject({ message: 'm'.repeat(2000), count: 2 });
});

test('every thrown value can be described', () => {
  const circular: Record<string, unknown> = {};
  circular.self = circular;
  const error = new RangeError('too deep', { cause: new NetworkError('gone') });
  const { message, detail } = describeError(error);
  expect(message).toBe('RangeError: too deep');
  expect(detail).toBe(`${error.stack}\ncaused by: NetworkError: gone`);
  const thrown = ['text', { code: 7 }, undefined, 12n, circular, Object.create(null, { toJSON: { value: () => 1n } })];
  expect(thrown.map((value) => describeError(value).message)).toEqual([
    'text',
    '{"code":7}',
    'undefined',
    '12',
    '[object Object]',
    '[object Object]',
  ]);
});
