import { expect, test, vi } from 'vitest';
import { Hlc } from '@/data/store/clock';
import { registerUnsaved } from '../navigation/leaveQuestions';
import { currentMembership } from '../session/session';
import { fakeService, memoryStore, reply, testPlatform } from '../testing';
import { createCoreServices } from './services';

const profile = (id: string, ...companies: string[]) => ({
  user: { id, email: `${id}@shop.in`, name: id, account_type: 'seller' },
  memberships: companies.map((name) => ({ org_id: 'o', company_id: name, company_name: name, role: 'owner' })),
});
const tokens = { access_token: 'a', refresh_token: 'r', expires_in: 900 };
const credentials = { email: 'a@shop.in', password: 'secret' };
const uuidV7 = /^[0-9a-f]{8}-[0-9a-f]{4}-7/;

test('a device gets only one id, even for two requests at once, and keeps it', async () => {
  const platform = testPlatform();
  const { device } = createCoreServices(platform);
  const [one, two] = await Promise.all([device(), device()]);
  expect(one).toEqual({
    deviceId: expect.stringMatching(uuidV7),
    platform: 'android',
    name: 'android',
    appVersion: '1.2.3',
  });
  expect(two).toEqual(one);
  await vi.waitFor(async () => expect(await platform.prefs.get('garvel.prefs.v1')).toContain(one.deviceId));
  expect(await createCoreServices(platform).device()).toEqual(one);
});

test('the rows of two devices that were set up within a minute can be told apart', async () => {
  const phones = [testPlatform(), testPlatform()].map((platform) => createCoreServices(platform).device());
  const [one, two] = (await Promise.all(phones)).map(({ deviceId }) => new Hlc(deviceId).device);
  expect(one).not.toBe(two);
});

test("a device whose stored id can't be read gets no new one", async () => {
  const prefs = { ...memoryStore(), get: () => Promise.reject(new Error('locked')) };
  await expect(createCoreServices(testPlatform({ prefs })).device()).rejects.toThrow('identity');
});

test('cached answers of the service are deleted when another user signs in', async () => {
  let user = 'asha';
  const { fetch } = fakeService({
    'POST /v1/auth/login': () => reply(200, tokens),
    'POST /v1/auth/logout': () => reply(204),
    'GET /v1/auth/me': () => reply(200, profile(user)),
  });
  const { session, queryClient } = createCoreServices(testPlatform({ fetch }));
  await session.getState().signIn(credentials);
  queryClient.setQueryData(['report'], 'sales of Asha');
  await session.getState().refreshMe();
  expect(queryClient.getQueryData(['report'])).toBe('sales of Asha');

  user = 'ravi';
  await session.getState().signIn(credentials);
  expect(queryClient.getQueryData(['report'])).toBeUndefined();

  queryClient.setQueryData(['report'], 'sales of Ravi');
  await session.getState().signOut();
  expect(queryClient.getQueryData(['report'])).toBeUndefined();
});

test("a user's only company stays open when a second one is added", async () => {
  let companies = ['a'];
  const { fetch } = fakeService({
    'POST /v1/auth/login': () => reply(200, tokens),
    'GET /v1/auth/me': () => reply(200, profile('asha', ...companies)),
  });
  const { session, prefs } = createCoreServices(testPlatform({ fetch }));
  await session.getState().signIn(credentials);
  expect(prefs.getState().currentCompanyId).toBeNull();
  companies = ['b', 'a'];
  await session.getState().refreshMe();
  expect(prefs.getState().currentCompanyId).toBe('a');
});

test('a removed user is told so, and the company only stays open if something is unsaved', async () => {
  let companies = ['first'];
  const { fetch } = fakeService({ 'GET /v1/auth/me': () => reply(200, profile('asha', ...companies)) });
  const secureStore = memoryStore({ access_token: 'a', refresh_token: 'r' });
  for (const typing of [false, true]) {
    companies = ['first'];
    const { session } = createCoreServices(testPlatform({ fetch, secureStore }));
    await vi.waitFor(() => expect(session.getState().me?.memberships).toHaveLength(1));
    const stopTyping = typing ? registerUnsaved(1) : () => {};
    companies = [];
    // After a removal, the profile may be loaded several times, e.g. after each refused upload.
    for (let times = 0; times < 2; times++) await session.getState().refreshMe();
    expect(session.getState()).toMatchObject({ reading: typing, removedFrom: { companyId: 'first' } });
    session.getState().stopReading();
    stopTyping();
    companies = ['first'];
    await session.getState().refreshMe();
    expect(session.getState()).toMatchObject({ reading: false, removedFrom: null });
  }
});

test('a user who is removed from one of two companies is told so before the other one opens', async () => {
  let companies = ['first', 'second'];
  const { fetch } = fakeService({ 'GET /v1/auth/me': () => reply(200, profile('asha', ...companies)) });
  const secureStore = memoryStore({ access_token: 'a', refresh_token: 'r' });
  const { session, prefs } = createCoreServices(testPlatform({ fetch, secureStore }));
  await vi.waitFor(() => expect(session.getState().me?.memberships).toHaveLength(2));
  const openCompanyId = () => {
    const { me, removedFrom } = session.getState();
    return currentMembership(me, prefs.getState().currentCompanyId, removedFrom)?.companyId;
  };
  prefs.getState().setCurrentCompany('first');
  expect(openCompanyId()).toBe('first');
  companies = ['second'];
  await session.getState().refreshMe();
  expect(openCompanyId()).toBeUndefined();
  prefs.getState().setCurrentCompany('second');
  expect(openCompanyId()).toBe('second');
});

test('signing out twice at once still asks about unsent changes', async () => {
  const { fetch } = fakeService({ 'GET /v1/auth/me': () => reply(200, profile('asha', 'first')) });
  const secureStore = memoryStore({ access_token: 'a', refresh_token: 'r' });
  const prefs = memoryStore({ 'garvel.unsent.first': '1' });
  const database = { init: async () => {}, close: async () => {}, getAll: async () => [{ n: 2 }] };
  const platform = testPlatform({ fetch, secureStore, prefs, openDatabase: async () => database as never });
  const { session } = createCoreServices(platform);
  await vi.waitFor(() => expect(session.getState().me).not.toBeNull());
  await Promise.all([session.getState().signOut(), session.getState().signOut()]);
  expect(session.getState().leaving).toBe(2);
});

test('errors of the service are reported, and a refused version makes an update required', async () => {
  const busy = { status: 503, code: 'BUSY' };
  const { fetch, sent } = fakeService({
    'GET /v1/companies/c1/reports': () => reply(503, busy, { 'X-Request-Id': 'q7' }),
    'GET /v1/orgs': () => reply(426, { status: 426, min_version: '2.0' }),
    'POST /v1/diagnostics/client-errors': () => reply(204),
  });
  const { api, errors, updates } = createCoreServices(testPlatform({ fetch, kind: 'desktop' }));
  await expect(api.listReports('c1')).rejects.toThrow('BUSY');
  await expect(api.listOrgs()).rejects.toThrow('426');
  await errors.flush();
  expect(updates.getState()).toMatchObject({ required: true, minVersion: '2.0' });
  const report = sent.find(({ call }) => call.endsWith('client-errors'));
  expect(report?.headers['X-App-Platform']).toBe('windows');
  expect(report?.body).toMatchObject({
    entries: [{ source: 'api', message: 'GET /v1/companies/c1/reports → 503', detail: 'BUSY · req q7' }],
  });
});
