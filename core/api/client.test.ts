/*
 * Tests how the API client handles tokens, sessions, errors and paths, by running a real
 * `GarvelApi` against a fake service. Answers are given per method and path, and the tests then
 * compare the recorded calls, the stored tokens and the callbacks. Each test starts with the
 * tokens `a1` and `r1`; most tests of renewal let the service refuse `a1`, so that the client has
 * to fetch `a2` and `r2`. The token store and the callbacks are shared variables, so they are
 * reset before each test.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import type { FetchResponse } from '../device/platform';
import { MemoryTokenStore, secureTokenStore } from '../session/tokenStore';
import { fakeService, memoryStore, reply, type SentCall } from '../testing';
import { ApiError, NetworkError, SessionExpiredError } from './errors';
import { GarvelApi } from './garvelApi';

const orgs = 'GET /v1/orgs';
const refresh = 'POST /v1/auth/refresh';
const logout = 'POST /v1/auth/logout';
const device = { deviceId: 'd1', platform: 'android', name: 'android' };
const fresh = { access_token: 'a2', refresh_token: 'r2', expires_in: 900 };
const updateRequired = { status: 426, min_version: '2.0', download_url: 'https://store/app' };

const callbacks = { onSessionExpired: vi.fn(), onServerError: vi.fn(), onUpdateRequired: vi.fn() };
let tokens: MemoryTokenStore;

beforeEach(async () => {
  // The callbacks are shared by all tests, and their recorded calls would otherwise count in the
  // next test.
  vi.clearAllMocks();
  tokens = new MemoryTokenStore();
  await tokens.write({ access: 'a1', refresh: 'r1' });
});

function connect(answers: Record<string, (call: SentCall) => FetchResponse | Promise<FetchResponse>>) {
  const service = fakeService(answers);
  // The slashes at the end of the base URL must be removed by the client, or the paths would not
  // match the keys of `answers`.
  const api = new GarvelApi({ baseUrl: 'http://service//', fetch: service.fetch, tokens, ...callbacks });
  return { api, ...service };
}

/**
 * Accepts one token and answers 401 to any other. `authorizedBy('a2')` thus makes the stored `a1`
 * look expired until it has been renewed.
 */
const authorizedBy = (token: string) => (call: SentCall) =>
  call.headers.Authorization === `Bearer ${token}` ? reply(200, []) : reply(401);

/** A response that the test sends later, by calling `give`. */
function laterResponse() {
  const { promise, resolve } = Promise.withResolvers<FetchResponse>();
  return { answer: () => promise, give: resolve };
}

const storedTokens = async () => [await tokens.readAccess(), await tokens.readRefresh()];

describe('an expired access token', () => {
  test('is renewed once for all waiting requests, and each is repeated once', async () => {
    const { api, calls } = connect({ [orgs]: authorizedBy('a2'), [refresh]: () => reply(200, fresh) });
    await Promise.all([api.listOrgs(), api.listOrgs(), api.listOrgs()]);
    // All three requests fail with `a1` before the renewal ends. The first starts it, the others
    // wait for the same promise, and then each is sent again with `a2`.
    expect(calls()).toEqual([orgs, orgs, orgs, refresh, orgs, orgs, orgs]);
    expect(await storedTokens()).toEqual(['a2', 'r2']);
  });

  test('ends the session for all requests if the service refuses to renew it', async () => {
    const { api, calls } = connect({ [orgs]: authorizedBy('a2'), [refresh]: () => reply(401) });
    // Waits for all three, since `Promise.all` would stop at the first rejection and hide how the
    // others ended.
    const results = await Promise.allSettled([api.listOrgs(), api.listOrgs(), api.listOrgs()]);
    expect(results).toEqual(Array(3).fill({ status: 'rejected', reason: expect.any(SessionExpiredError) }));
    expect(calls().filter((call) => call === refresh)).toHaveLength(1);
    expect(callbacks.onSessionExpired).toHaveBeenCalledOnce();
    expect(await storedTokens()).toEqual([null, null]);
  });

  test('is renewed only once, even if the service refuses the new one', async () => {
    const { api, calls } = connect({ [orgs]: () => reply(401), [refresh]: () => reply(200, fresh) });
    await expect(api.listOrgs()).rejects.toMatchObject({ status: 401 });
    // The repeated request goes out without another check for 401. Its refusal becomes an ordinary
    // API error, and so cannot start an endless series of renewals.
    expect(calls()).toEqual([orgs, refresh, orgs]);
  });

  test('is kept if the app must be updated first', async () => {
    const { api } = connect({ [orgs]: () => reply(401), [refresh]: () => reply(426, updateRequired) });
    await expect(api.listOrgs()).rejects.toMatchObject({ status: 426 });
    expect(callbacks.onUpdateRequired).toHaveBeenCalledWith({ minVersion: '2.0', downloadUrl: 'https://store/app' });
    // Status 426 says nothing about the session, so the user is still signed in after the update.
    expect(await storedTokens()).toEqual(['a1', 'r1']);
  });

  // With 503, reading the answer fails. With 200 and no body, there are no tokens to store.
  // Neither may be taken for a refused session, which is what 401 means.
  test.each([503, 200])('is kept if the service answers %s without new tokens', async (status) => {
    const { api } = connect({ [orgs]: () => reply(401), [refresh]: () => reply(status) });
    await expect(api.listOrgs()).rejects.not.toThrow(SessionExpiredError);
    expect(callbacks.onSessionExpired).not.toHaveBeenCalled();
    expect(await storedTokens()).toEqual(['a1', 'r1']);
  });
});

test('two browser tabs renew the session that they share only once', async () => {
  let last: Promise<unknown> = Promise.resolve();
  // Acts as a lock that both tabs share: each piece of work starts when the one before it has
  // ended.
  const exclusively = <T>(work: () => Promise<T>) => {
    const done = last.then(work);
    last = done;
    return done;
  };
  const store = { ...memoryStore({ access_token: 'a1', refresh_token: 'r1' }), exclusively };
  // Holds a single good answer. A second renewal would get 401, end the session and fail the test.
  const renewals = [reply(200, fresh)];
  const { fetch, calls } = fakeService({ [orgs]: authorizedBy('a2'), [refresh]: () => renewals.pop() ?? reply(401) });
  // Each page has its own client, so the promise that joins renewals within one client does not
  // help here. The pages share just the store.
  const page = () => new GarvelApi({ baseUrl: 'http://service', fetch, tokens: secureTokenStore(store), ...callbacks });
  expect(await Promise.all([page().listOrgs(), page().listOrgs()])).toEqual([[], []]);
  // When the second tab gets its turn, it finds `r2` where it had read `r1`. It takes the session
  // as renewed, and repeats its request with `a2` without a call of its own.
  expect(calls()).toEqual([orgs, orgs, refresh, orgs, orgs]);
  expect(callbacks.onSessionExpired).not.toHaveBeenCalled();
});

describe('a renewal that ends after the user has signed out or another one has signed in', () => {
  test.each([
    ['renewed', reply(200, fresh)],
    ['refused', reply(401)],
  ])('stores no tokens after a sign-out, if it is %s', async (_, answer) => {
    const renewal = laterResponse();
    const { api, calls } = connect({
      [orgs]: authorizedBy('a2'),
      [refresh]: renewal.answer,
      [logout]: () => reply(204),
    });
    // Not awaited, because the request hangs in the renewal until `give` is called.
    const waiting = api.listOrgs();
    // The sign-out has to come after the renewal was sent. Earlier, there would be no renewal left
    // that could bring the tokens back.
    await vi.waitFor(() => expect(calls()).toContain(refresh));
    await api.logout();
    renewal.give(answer);
    await expect(waiting).rejects.toThrow(SessionExpiredError);
    expect(await storedTokens()).toEqual([null, null]);
    // The user chose to sign out, so a late refusal must not be announced as an expired session.
    expect(callbacks.onSessionExpired).not.toHaveBeenCalled();
  });

  test("neither replaces the next user's tokens nor uses them", async () => {
    const renewal = laterResponse();
    const { api, calls, sent } = connect({
      [orgs]: authorizedBy('next'),
      [refresh]: renewal.answer,
      'POST /v1/auth/login': () => reply(200, { access_token: 'next', refresh_token: 'rn', expires_in: 900 }),
    });
    const waiting = api.listOrgs();
    await vi.waitFor(() => expect(calls()).toContain(refresh));
    await api.login({ email: 'b@shop.in', password: 'secret', device });
    renewal.give(reply(200, fresh));
    await expect(waiting).rejects.toThrow(SessionExpiredError);
    expect(await storedTokens()).toEqual(['next', 'rn']);
    // The service would accept the token `next`, so a repeated request would succeed with the data
    // of the wrong user. The count shows that it was not sent again.
    expect(sent.filter(({ call }) => call === orgs)).toHaveLength(1);
  });
});

test("a user's changes are never uploaded in the session of another user", async () => {
  const me = (id: string) => () => reply(200, { user: { id, email: '', name: id, account_type: '' }, memberships: [] });
  const answers = {
    'GET /v1/auth/me': me('asha'),
    'POST /v1/auth/login': () => reply(200, { access_token: 'next', refresh_token: 'rn', expires_in: 900 }),
    'POST /v1/sync/upload': () => reply(200, { applied: 0, rejected: 0 }),
  };
  const { api, calls } = connect(answers);
  // Gives "sent" or the name of the error, so that the outcomes of all steps can be compared in
  // one list.
  const upload = (as: string) =>
    api.uploadOps('shop', 'counter', '1.0', [], null, as).then(
      () => 'sent',
      (error) => error.name,
    );
  // The order of the steps matters. An upload needs the stored user id, which `me` writes and a
  // new sign-in clears. It therefore fails before the first `me`, and again between the sign-in
  // and the next `me`.
  const outcomes = [await upload('asha')];
  await api.me();
  outcomes.push(await upload('asha'));
  await api.login({ email: 'b@shop.in', password: 'secret', device });
  outcomes.push(await upload('asha'));
  answers['GET /v1/auth/me'] = me('ravi');
  await api.me();
  outcomes.push(await upload('asha'), await upload('ravi'));
  const expired = 'SessionExpiredError';
  expect(outcomes).toEqual([expired, 'sent', expired, expired, 'sent']);
  // Five uploads were tried, but the three refused ones failed before anything was sent.
  expect(calls().filter((call) => call.endsWith('/upload'))).toHaveLength(2);
});

test('signing out with an expired access token ends the renewed session', async () => {
  const { api, sent } = connect({ [logout]: authorizedBy('a2'), [refresh]: () => reply(200, fresh) });
  await api.logout();
  // The body is built again for the repeated request. With a fixed body, the second call would
  // still name `r1`, and the session renewed as `r2` would stay open at the service.
  expect(sent.filter(({ call }) => call === logout).map(({ body }) => body)).toEqual([
    { refresh_token: 'r1' },
    { refresh_token: 'r2' },
  ]);
  expect(await storedTokens()).toEqual([null, null]);
});

test('signing out works without a network, and without a session', async () => {
  // Without any answers, each request fails like one without a network.
  const { api, calls } = connect({});
  await api.logout();
  expect(await storedTokens()).toEqual([null, null]);
  await api.logout();
  // The second sign-out finds no refresh token, so it has nothing to end at the service and sends
  // no call.
  expect(calls()).toEqual([logout]);
});

test('signing out does not wait long for a service that does not answer', async () => {
  vi.useFakeTimers();
  const { api } = connect({ [logout]: () => new Promise(() => {}) });
  const out = api.logout();
  // Matches the longest wait in `logout`. With less time, `out` would still be pending, as the
  // answer never comes.
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  await out;
  expect(await storedTokens()).toEqual([null, null]);
});

test('public calls are sent without a token, and never renew the session', async () => {
  // Both paths are in `PUBLIC_PATHS`. The 401 for a wrong password must reach the caller as an
  // error, although a session with a refresh token is stored.
  const { api, sent } = connect({ 'GET /v1/healthz': () => reply(204), 'POST /v1/auth/login': () => reply(401) });
  expect(await api.reachable()).toBe(true);
  await expect(api.login({ email: 'a@shop.in', password: 'wrong', device })).rejects.toThrow(ApiError);
  expect(sent.map(({ headers }) => headers.Authorization)).toEqual([undefined, undefined]);
});

test('requests only have headers about the app if its platform is given', async () => {
  const { fetch, sent } = fakeService({ [orgs]: () => reply(200, []) });
  await new GarvelApi({ baseUrl: 'http://service', fetch, tokens, appPlatform: 'windows' }).listOrgs();
  await new GarvelApi({ baseUrl: 'http://service', fetch, tokens }).listOrgs();
  const common = { Accept: 'application/json', Authorization: 'Bearer a1' };
  // No `appVersion` is given, so the header falls back to `dev`. Without a platform, the version
  // is left out as well.
  expect(sent.map(({ headers }) => headers)).toEqual([
    { ...common, 'X-App-Platform': 'windows', 'X-App-Version': 'dev' },
    common,
  ]);
});

test('errors of the service are reported once, except errors while a report is sent', async () => {
  const { api } = connect({
    [orgs]: () => reply(503, { status: 503, code: 'BUSY' }, { 'X-Request-Id': 'q7' }),
    'POST /v1/diagnostics/client-errors': () => reply(503),
  });
  await expect(api.listOrgs()).rejects.toThrow(ApiError);
  // This 503 must not appear in the list below, since reporting a failed report would cause the
  // next one.
  await expect(api.reportClientErrors([])).rejects.toThrow(ApiError);
  expect(callbacks.onServerError.mock.calls).toEqual([
    [{ method: 'GET', path: '/v1/orgs', status: 503, code: 'BUSY', requestId: 'q7' }],
  ]);
});

test('the status in a problem document is used, not the HTTP status of the response', async () => {
  // The response has status 400, but its body says 426. The body decides, so the user is asked to
  // update.
  const { api } = connect({ [orgs]: () => reply(400, updateRequired) });
  await expect(api.listOrgs()).rejects.toMatchObject({ status: 426 });
  expect(callbacks.onUpdateRequired).toHaveBeenCalledOnce();
});

test('the error for an unreachable service names the call, and keeps the cause', async () => {
  const failure = await connect({})
    .api.listOrgs()
    .catch((error) => error);
  expect(failure).toBeInstanceOf(NetworkError);
  expect(failure.message).toBe('GET /v1/orgs failed: TypeError: fetch failed');
  expect(failure.cause).toBeInstanceOf(TypeError);
});

test('a connection that breaks during the answer is a network error, too', async () => {
  // The status and headers arrive, and the connection breaks while the body is read. The client
  // must wrap this step too, not just the call of `fetch`.
  const broken = { ...reply(200), status: 200, ok: true, text: () => Promise.reject(new TypeError('terminated')) };
  await expect(connect({ [orgs]: () => broken }).api.listOrgs()).rejects.toThrow(NetworkError);
});

test('files are returned as bytes, if the platform can read them', async () => {
  const xml = 'GET /v1/companies/c1/tally/sales/s1/xml?part=voucher';
  const { api, fetch } = connect({ [xml]: () => reply(200, '<v/>') });
  expect(new TextDecoder().decode(await api.saleTallyXml('c1', 's1', 'voucher'))).toBe('<v/>');

  // Simulates a platform whose responses have no `arrayBuffer`. The client then fails with a clear
  // message instead of returning damaged bytes.
  const textOnly = async (url: string) => ({ ...(await fetch(url)), status: 200, ok: true, arrayBuffer: undefined });
  const textOnlyApi = new GarvelApi({ baseUrl: 'http://service', fetch: textOnly as typeof fetch, tokens });
  await expect(textOnlyApi.saleTallyXml('c1', 's1', 'voucher')).rejects.toThrow('cannot read a binary body');
});

test('an id cannot turn a call into another one', async () => {
  // The slash and the question mark are encoded, so `a/b` stays one part of the path and `r?1`
  // does not start a query string.
  const { api, calls } = connect({ 'DELETE /v1/companies/a%2Fb/roles/r%3F1': () => reply(204) });
  await api.deleteRole('a/b', 'r?1');
  for (const id of ['', '.', '..']) await expect(api.deleteRole('c1', id)).rejects.toThrow(RangeError);
  // The three refused ids throw while the path is built, so the first deletion is the one call
  // that was sent.
  expect(calls()).toHaveLength(1);
});
