import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { testDevice as device, openTestService } from '../testing/testService';
import { cost } from './passwords';

// Hashing at its real cost would take most of the time of these tests.
cost.N = 2;

const email = 'asha@example.in';
const password = 'correct horse';
const minute = 60_000;

let service: ReturnType<typeof openTestService>;
const log = vi.spyOn(console, 'log');

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  service = openTestService();
  log.mockReset().mockImplementation(() => undefined);
});
afterEach(() => {
  vi.useRealTimers();
});

const pass = (ms: number) => vi.setSystemTime(Date.now() + ms);
const post = (path: string, body: unknown) => service.call('POST', `/auth/${path}`, { body });
const me = (token: string) => service.call('GET', '/auth/me', { token });
const signUp = async () =>
  (await post('signup', { email: ' Asha@Example.in', password, name: 'Asha', account_type: 'seller', device })).body;
const signIn = (given = password, as = email) => post('login', { email: as, password: given, device });
const codeOf = ({ status, body }: { status: number; body: { code?: string } }) => [status, body.code];

test('a new user is recognised by the token, and can sign in with the email address in any case', async () => {
  const { access_token, expires_in } = await signUp();

  const { body } = await me(access_token);
  expect(body).toEqual({ user: { id: body.user.id, email, name: 'Asha', account_type: 'seller' }, memberships: [] });
  expect(codeOf(await post('signup', { email, password, name: 'B', account_type: 'ca', device }))).toEqual([
    409,
    'EMAIL_TAKEN',
  ]);
  expect((await signIn(password, 'ASHA@example.in')).status).toBe(200);

  pass(expires_in * 1000 + 1);
  expect((await me(access_token)).status).toBe(401);
});

test('five wrong passwords lock an email address for 15 minutes, whether it has an account or not', async () => {
  await signUp();
  for (const address of [email, 'nobody@example.in']) {
    // Sent at the same moment, the wrong passwords must still be counted one by one.
    const tries = await Promise.all(Array.from({ length: 7 }, () => signIn('wrong', address)));
    expect(tries.map((answer) => codeOf(answer)[1])).toEqual([
      ...Array(5).fill('INVALID_CREDENTIALS'),
      'ACCOUNT_LOCKED',
      'ACCOUNT_LOCKED',
    ]);
  }
  expect(codeOf(await signIn())).toEqual([423, 'ACCOUNT_LOCKED']);
  pass(15 * minute + 1);
  expect((await signIn()).status).toBe(200);
});

test('wrong passwords of strangers do not lock out a known device or IP address', async () => {
  const from = (address: string, device_id: string, given = 'wrong') =>
    service
      .call('POST', '/auth/login', {
        from: address,
        body: { email, password: given, device: { ...device, device_id } },
      })
      .then((answer) => answer.body.code ?? 'signed in');
  await service.call('POST', '/auth/signup', {
    from: '10.0.0.2',
    body: { email, password, name: 'Asha', account_type: 'seller', device },
  });
  for (let at = 1; at <= 5; at += 1) await from(`10.9.9.${at}`, `made up ${at}`);
  expect(await from('10.9.9.6', 'made up 6', password)).toBe('ACCOUNT_LOCKED');
  // A stranger who knows the id of the owner's device cannot lock out any device at the owner's usual address.
  for (let at = 1; at <= 5; at += 1) await from('10.9.9.9', device.device_id);
  expect(await from('10.9.9.9', device.device_id, password)).toBe('ACCOUNT_LOCKED');
  expect(await from('10.0.0.2', 'a new phone', password)).toBe('signed in');
  expect(await from('10.0.0.2', device.device_id, password)).toBe('signed in');

  const reset = (address: string, code: string) =>
    service.call('POST', '/auth/password/reset', { from: address, body: { email, code, password: 'a new password' } });
  const asked = async () => {
    await post('password/forgot', { email });
    return /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0] ?? '';
  };
  const code = await asked();
  for (let at = 1; at <= 6; at += 1) await reset(`10.9.9.${at}`, 'no code');
  // Repeated requests neither replace the owner's code nor fill the log.
  for (let at = 1; at <= 50; at += 1) expect(await asked()).toBe(code);
  expect(log).toHaveBeenCalledOnce();
  expect((await reset('10.0.0.2', code)).status).toBe(204);
});

test('a reset code becomes invalid after 20 wrong tries by anybody, and the next code works', async () => {
  await signUp();
  const ask = async () => {
    await post('password/forgot', { email });
    return /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0] ?? '';
  };
  const reset = (code: string) => post('password/reset', { email, code, password: 'a new password' });
  const code = await ask();
  for (let at = 0; at < 20; at += 1) {
    service.store.run('DELETE FROM tries');
    await reset('no code');
  }
  service.store.run('DELETE FROM tries');
  expect(codeOf(await reset(code))).toEqual([422, 'RESET_CODE_INVALID']);
  expect((await reset(await ask())).status).toBe(204);
});

test('a lost answer does not sign a phone out, and a copied refresh token signs everyone out', async () => {
  const first = await signUp();
  const refresh = (token: string) => post('refresh', { refresh_token: token });
  const lost = await refresh(first.refresh_token);
  expect(lost.status).toBe(200);

  pass(24 * 60 * minute);
  const second = (await refresh(first.refresh_token)).body;
  expect((await me(second.access_token)).status).toBe(200);
  // Another tab of the browser may send the same token a moment later.
  expect((await refresh(first.refresh_token)).status).toBe(200);

  pass(2 * minute);
  expect(codeOf(await refresh(first.refresh_token))).toEqual([401, 'SESSION_REVOKED']);
  expect((await me(second.access_token)).status).toBe(401);
  expect(codeOf(await refresh(second.refresh_token))).toEqual([401, 'SESSION_REVOKED']);
});

test('a service that has lost its database signs nobody out, even after somebody has signed up again', async () => {
  const { refresh_token } = await signUp();
  const refresh = () => post('refresh', { refresh_token });
  service = openTestService();
  expect(codeOf(await refresh())).toEqual([503, 'USER_UNKNOWN']);
  await signUp();
  expect(codeOf(await refresh())).toEqual([503, 'USER_UNKNOWN']);
});

test('a thief who only renews a stolen token, and makes no other request, is detected, too', async () => {
  const { refresh_token } = await signUp();
  const refresh = (token: string) => post('refresh', { refresh_token: token });
  const copy = (await refresh(refresh_token)).body;
  const next = (await refresh(copy.refresh_token)).body;
  pass(2 * minute);
  expect(codeOf(await refresh(refresh_token))).toEqual([401, 'SESSION_REVOKED']);
  expect((await me(next.access_token)).status).toBe(401);
});

test.each([
  ['the pair that was used first', ['one'], 'one', 'other'],
  ['the pair that two tabs used last', ['one', 'other'], 'other', 'one'],
] as const)('of two token pairs for one refresh token, only %s stays valid', async (_, used, stays, ends) => {
  const { refresh_token } = await signUp();
  const refresh = (token: string) => post('refresh', { refresh_token: token });
  const pairs = { one: (await refresh(refresh_token)).body, other: (await refresh(refresh_token)).body };
  for (const name of used) {
    expect((await me(pairs[name].access_token)).status).toBe(200);
    pass(40_000);
  }
  // Using both pairs in turns does not extend the time in which both are valid.
  pass(30_000 * (2 - used.length));
  expect((await me(pairs[ends].access_token)).status).toBe(401);
  const renewed = (await refresh(pairs[stays].refresh_token)).body;
  expect((await me(renewed.access_token)).status).toBe(200);
  expect(codeOf(await refresh(pairs[ends].refresh_token))).toEqual([401, 'SESSION_REVOKED']);
  expect((await me(renewed.access_token)).status).toBe(401);
});

test('an expired session is deleted', async () => {
  await signUp();
  pass(181 * 24 * 60 * minute);
  await signIn();
  expect(service.store.all('SELECT id FROM sessions')).toHaveLength(1);
});

test('logging out ends one session', async () => {
  const phone = await signUp();
  const tablet = (await signIn()).body;
  expect((await post('logout', { refresh_token: phone.refresh_token })).status).toBe(204);
  expect((await me(phone.access_token)).status).toBe(401);
  expect((await me(tablet.access_token)).status).toBe(200);
});

test('a forgotten password is replaced by a code that works once, for 15 minutes, and ends every session', async () => {
  const { access_token } = await signUp();
  const reset = (code: string, as = email) => post('password/reset', { email: as, code, password: 'a new password' });
  const sentCode = async () => {
    expect((await post('password/forgot', { email })).status).toBe(204);
    return /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0] ?? '';
  };
  const refused = [422, 'RESET_CODE_INVALID'];

  const late = await sentCode();
  pass(15 * minute + 1);
  expect(codeOf(await reset(late))).toEqual(refused);

  const code = await sentCode();
  log.mockClear();
  expect((await post('password/forgot', { email: 'nobody@example.in' })).status).toBe(204);
  expect(log).not.toHaveBeenCalled();
  expect(codeOf(await reset(code, 'nobody@example.in'))).toEqual(refused);

  const twice = await Promise.all([reset(code), reset(code)]);
  expect(twice.map(({ status }) => status).sort()).toEqual([204, 422]);
  expect((await me(access_token)).status).toBe(401);
  expect((await signIn()).status).toBe(401);
  expect((await signIn('a new password')).status).toBe(200);
});

test('a new password unlocks a locked user, and no other user', async () => {
  await signUp();
  const others = 'ash@example.in';
  for (const address of [email, others, `x${email}`])
    for (const given of Array(5).fill('wrong')) await signIn(given, address);
  expect(codeOf(await signIn())).toEqual([423, 'ACCOUNT_LOCKED']);
  await post('password/forgot', { email });
  const code = /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0] ?? '';
  expect((await post('password/reset', { email, code, password: 'a new password' })).status).toBe(204);
  expect((await signIn('a new password')).status).toBe(200);
  for (const address of [others, `x${email}`]) expect((await signIn('wrong', address)).status).toBe(423);
});

test('a code cannot be guessed: after five tries even the right one is refused', async () => {
  await signUp();
  await post('password/forgot', { email });
  const code = /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0] ?? '';
  const wrong = code === '000000' ? '000001' : '000000';
  for (const given of Array(5).fill(wrong)) await post('password/reset', { email, code: given, password });
  expect(codeOf(await post('password/reset', { email, code, password }))).toEqual([429, 'TOO_MANY_ATTEMPTS']);
});

test('bad input is answered with a problem document', async () => {
  const body = { email: 'no address', password: 'short', name: ' ', account_type: 'boss', device };
  const refused = await post('signup', body);
  expect(refused).toMatchObject({ status: 422, body: { status: 422, code: 'VALIDATION_FAILED' } });
  expect(refused.body.errors.map((error: { field: string }) => error.field)).toEqual([
    'email',
    'password',
    'name',
    'account_type',
  ]);
  expect(codeOf(await post('login', '{"email":'))).toEqual([400, 'MALFORMED_BODY']);
  expect(codeOf(await post('login', `"${'x'.repeat(2 ** 20)}"`))).toEqual([413, 'BODY_TOO_LARGE']);
  expect((await post('google', {})).status).toBe(501);
  expect((await service.call('GET', '/no/such/call')).body.status).toBe(404);
});
