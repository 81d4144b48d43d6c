/*
 * Sends large or oddly built bodies to the running service and checks that it refuses them with a
 * short answer and keeps answering others. The sizes are chosen around the limits of `readBody`.
 */
import { expect, test } from 'vitest';
import { openTestCompany } from '../testing/testCompany';

/**
 * `repeat` drops the fraction: `{}` with 1,000,000 bytes gives 333,333 copies with a comma and a
 * last one without, about a million characters.
 */
const list = (value: string, bytes: number) => `[${`${value},`.repeat(bytes / (value.length + 1))}${value}]`;
const upload = (ops: string) => `{"device_id":"counter","ops":${ops}}`;
const op = (more: object) => JSON.stringify([{ op_id: '1', op: 'PUT', row_id: 'x', hlc: '1', data: {}, ...more }]);
const long = 'x'.repeat(500_000);
const reports = '/diagnostics/client-errors';

// At one megabyte, `readBody` allows 1,048,576 / 16 = 65,536 values. The list of 90,000 bytes
// counts as 60,003, since each object adds a brace and nearly each a comma, so it is parsed and
// fails validation with 422.
test.each([
  ['a megabyte of empty reports', reports, () => `{"entries":${list('{}', 1_000_000)}}`, 413],
  ['the most empty reports that are parsed', reports, () => `{"entries":${list('{}', 90_000)}}`, 422],
  ['a short list of empty reports', reports, () => `{"entries":${list('{}', 4000)}}`, 422],
  ['ten megabytes of empty changes', '/sync/upload', () => upload(list('{}', 10_000_000)), 413],
  ['the most empty changes that are parsed', '/sync/upload', () => upload(list('{}', 3_000_000)), 422],
  ['lists within lists', '/sync/upload', () => upload('['.repeat(10_000_000)), 413],
  ['a long text where none belongs', '/sync/upload', () => upload(op({ table: 'items', op: long })), 422],
  ['a long name of a table', '/sync/upload', () => upload(op({ table: long })), 422],
  ['a long name of a column', '/sync/upload', () => upload(op({ table: 'items', data: { [long]: [] } })), 422],
])('%s: %s answers briefly, and other requests are still answered', async (_, path, body, status) => {
  const { service, token, companyId } = await openTestCompany();
  const [answer, health] = await Promise.all([
    service.call('POST', path, { token, headers: { 'X-Company-Id': companyId }, body: body() }),
    service.call('GET', '/healthz'),
  ]);
  expect([answer.body.status, health.status]).toEqual([status, 200]);
  // The long texts have 500,000 characters, so an answer that repeated one would fail here.
  expect(JSON.stringify(answer.body).length).toBeLessThan(5000);
});

test('commas and brackets within a text do not count as values', async () => {
  const { service } = await openTestCompany();
  // The backslash and the quote are escaped in the JSON. If the count mistook such a quote for the
  // end of the text, the brackets after it would count as values.
  const answer = await service.call('POST', '/auth/refresh', { body: { refresh_token: '\\"{[,'.repeat(100_000) } });
  expect(answer.body.code).toBe('SESSION_REVOKED');
});
