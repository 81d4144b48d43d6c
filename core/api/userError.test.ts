import { expect, test } from 'vitest';
import { ApiError, NetworkError, SessionExpiredError } from './errors';
import { toUserError } from './userError';

const problem = (status: number, body: object) => ApiError.fromBody(status, JSON.stringify({ status, ...body }));
const fields = [
  { field: 'name', message: 'too long' },
  { field: 'gstin', message: 'wrong' },
];

test.each<[string, unknown, string, string | null]>([
  ['no network', new NetworkError('GET / failed'), 'err_network', null],
  ['an ended session', new SessionExpiredError(), 'err_sessionExpired', null],
  ['a known code', problem(409, { code: 'EMAIL_TAKEN', detail: 'Taken' }), 'err_emailTaken', 'EMAIL_TAKEN · Taken'],
  ['an unknown code', problem(403, { code: 'NEW' }), 'rejectionReason_permission_denied', 'NEW'],
  ['a code named like a method', problem(404, { code: 'constructor' }), 'err_unknown', 'constructor'],
  ['wrong fields', problem(422, { errors: fields }), 'err_checkFields', 'about:blank · name: too long, gstin: wrong'],
  ["a proxy's page", ApiError.fromBody(502, '<html>'), 'err_server', 'about:blank'],
  ['a document without a status', ApiError.fromBody(409, '{"code":"EMAIL_TAKEN"}'), 'err_conflict', 'about:blank'],
  ['nothing at all', ApiError.fromBody(404, ''), 'err_unknown', 'about:blank'],
  ['any other error', new Error('disk full'), 'err_unknown', 'disk full'],
  ['a thrown text', 'no', 'err_unknown', 'no'],
  ['a thrown value without a text', Object.create(null), 'err_unknown', '[object Object]'],
])('the message for %s', (_, error, message, detail) => {
  expect(toUserError(error)).toEqual({ message, detail });
});

test('an error of the service names its status, code and detail', () => {
  expect(problem(409, { code: 'EMAIL_TAKEN', detail: 'Taken' }).message).toBe('ApiError(409 EMAIL_TAKEN: Taken)');
  expect(ApiError.fromBody(500, '').message).toBe('ApiError(500 HTTP 500)');
});
