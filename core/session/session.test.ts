import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiError, NetworkError, SessionExpiredError } from '../api/errors';
import type { Me } from '../api/records';
import { registerUnsaved } from '../navigation/leaveQuestions';
import { memoryStore } from '../testing';
import { BOOT_WAIT_MS, createSessionStore, currentMembership, type UnsentWork } from './session';

const KEY = 'garvel.me.v1';
const device = async () => ({ deviceId: 'd1', platform: 'android', name: 'android' });
const offline = new NetworkError('GET /v1/auth/me failed');

const profile = (id: string, ...companies: string[]): Me => ({
  user: { id, email: `${id}@shop.in`, name: id, accountType: 'seller' },
  memberships: companies.map((companyId) => ({ orgId: 'o', companyId, companyName: companyId, role: 'owner' })),
});
const [asha, ravi] = [profile('asha'), profile('ravi')];

const api = { login: vi.fn(), signup: vi.fn(), logout: vi.fn(), me: vi.fn<() => Promise<Me>>() };

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
});
afterEach(() => {
  vi.useRealTimers();
});

/** Starts the app on a device where the profile `kept` is stored. */
async function start({ kept = null as Me | null, token = true, work = undefined as UnsentWork | undefined } = {}) {
  const store = memoryStore(kept ? { [KEY]: JSON.stringify(kept) } : {});
  const session = createSessionStore(api, store, device, async () => token, work);
  await vi.advanceTimersByTimeAsync(0);
  const keptName = () => JSON.parse(store.entries.get(KEY) ?? 'null')?.user.id ?? null;
  const shown = () => {
    const { status, me, offline } = session.getState();
    return [status, me?.user.id ?? null, offline];
  };
  return { session, store, shown, keptName };
}

const after = (ms: number, result: Me | Error) =>
  new Promise<Me>((resolve, reject) => {
    setTimeout(() => (result instanceof Error ? reject(result) : resolve(result)), ms);
  });

test('if the service takes 5 s to answer, the app opens with the stored profile after 1.5 s', async () => {
  const renamed = { ...asha, user: { ...asha.user, name: 'Asha R' } };
  api.me.mockReturnValue(after(5000, renamed));
  const { session, shown } = await start({ kept: asha });
  await vi.advanceTimersByTimeAsync(1499);
  expect(shown()).toEqual(['loading', null, false]);
  await vi.advanceTimersByTimeAsync(1);
  expect(shown()).toEqual(['signedIn', 'asha', true]);
  await vi.advanceTimersByTimeAsync(3500);
  expect(shown()).toEqual(['signedIn', 'asha', false]);
  expect(session.getState().me).toEqual(renamed);
});

test.each<[string, Parameters<typeof start>[0], Me | Error, unknown[], string | null]>([
  ['without a token nobody is signed in', { kept: asha, token: false }, ravi, ['signedOut', null, false], 'asha'],
  ['a quick answer needs no kept profile', { kept: asha }, ravi, ['signedIn', 'ravi', false], 'ravi'],
  ['without a network the kept profile opens at once', { kept: asha }, offline, ['signedIn', 'asha', true], 'asha'],
  ['without network and profile there is nobody', {}, offline, ['signedOut', null, false], null],
  ['an ended session signs out', { kept: asha }, new SessionExpiredError(), ['signedOut', null, false], null],
  ['so does a refusal', { kept: asha }, new ApiError({ status: 401 }), ['signedOut', null, false], null],
  ['a failing service does not', { kept: asha }, new ApiError({ status: 500 }), ['signedIn', 'asha', true], 'asha'],
])('at the start %s', async (_, device, answer, expected, kept) => {
  api.me.mockReturnValue(after(200, answer));
  const { shown, keptName } = await start(device);
  await vi.advanceTimersByTimeAsync(2000);
  expect(shown()).toEqual(expected);
  expect(keptName()).toBe(kept);
});

test('an invalid stored profile is ignored, and a busy secure store signs nobody out', async () => {
  api.me.mockRejectedValue(offline);
  const broken = createSessionStore(api, memoryStore({ [KEY]: '{"user":1}' }), device, async () => true);
  const busy = createSessionStore(api, memoryStore({ [KEY]: JSON.stringify(asha) }), device, async () => {
    throw new Error('keystore busy');
  });
  await vi.advanceTimersByTimeAsync(0);
  expect(broken.getState().status).toBe('signedOut');
  expect(busy.getState()).toMatchObject({ status: 'signedIn', offline: true });
});

test('a late profile from the start does not replace the user who has signed in since', async () => {
  api.me.mockReturnValueOnce(after(4000, asha)).mockResolvedValueOnce(ravi);
  const { session, shown, keptName } = await start();
  await session.getState().signIn({ email: 'ravi@shop.in', password: 'secret' });
  await vi.advanceTimersByTimeAsync(5000);
  expect(shown()).toEqual(['signedIn', 'ravi', false]);
  expect(keptName()).toBe('ravi');
});

test('a profile that arrives after the sign-out is ignored', async () => {
  api.me.mockResolvedValueOnce(asha).mockReturnValueOnce(after(1000, asha));
  const { session, shown, keptName } = await start();
  const refreshed = session.getState().refreshMe();
  await session.getState().signOut();
  await vi.advanceTimersByTimeAsync(1000);
  await refreshed;
  expect(shown()).toEqual(['signedOut', null, false]);
  expect(keptName()).toBeNull();
});

test('a user with unsent changes is asked before signing out, and their session is kept for uploads', async () => {
  api.me.mockResolvedValue(asha);
  const unsent = new Map([
    ['shop', 2],
    ['stall', 1],
  ]);
  const leave = vi.fn(async () => {});
  const { session, shown } = await start({ work: { unsentOf: async () => unsent, leave } });
  const { signOut, answerLeaving } = session.getState();
  await signOut();
  expect([session.getState().leaving, ...shown()]).toEqual([3, 'signedIn', 'asha', false]);
  await answerLeaving(false);
  expect([session.getState().leaving, ...shown()]).toEqual([null, 'signedIn', 'asha', false]);
  await signOut();
  unsent.delete('stall');
  await answerLeaving(true);
  expect([session.getState().leaving, ...shown()]).toEqual([null, 'signedOut', null, false]);
  expect(leave.mock.calls).toEqual([['asha', ['shop']]]);
  expect(api.logout).not.toHaveBeenCalled();
});

test('a removed user reads how many changes were not sent, also after a restart and offline, until they are added again', async () => {
  api.me.mockResolvedValue(profile('asha', 'shop', 'stall'));
  const unsent = new Map([['shop', 3]]);
  const work = { unsentOf: async () => unsent, leave: async () => {} };
  const { session, store } = await start({ work });
  api.me.mockResolvedValue(profile('asha', 'stall'));
  await session.getState().refreshMe();
  const restart = async () => {
    const restarted = createSessionStore(api, store, device, async () => true, work);
    await vi.advanceTimersByTimeAsync(BOOT_WAIT_MS);
    return restarted;
  };
  const removal = { removedFrom: { companyId: 'shop', unsent: 3 }, me: { memberships: [{ companyId: 'stall' }] } };
  expect(session.getState()).toMatchObject(removal);
  expect((await restart()).getState()).toMatchObject(removal);
  api.me.mockRejectedValue(offline);
  expect((await restart()).getState()).toMatchObject({ ...removal, offline: true });
  api.me.mockResolvedValue(profile('asha', 'shop', 'stall'));
  expect((await restart()).getState().removedFrom).toBeNull();
  expect((await restart()).getState().removedFrom).toBeNull();
});

test('if a session ends, unsaved input is kept until the same user signs in, and closed for any other user', async () => {
  api.me.mockResolvedValue(asha);
  const { session, keptName } = await start();
  const { expire, signIn } = session.getState();
  const seen: unknown[] = [];
  session.subscribe(({ me, locked }) => seen.push([me?.user.id, locked]));
  const typed = registerUnsaved(1);
  expire();
  await signIn({ email: 'asha@shop.in', password: 'secret' });
  expect(seen.splice(0)).toEqual([
    ['asha', true],
    ['asha', false],
  ]);
  expire();
  api.me.mockResolvedValue(ravi);
  await session.getState().refreshMe();
  await signIn({ email: 'ravi@shop.in', password: 'secret' });
  expect(seen.splice(0)).toEqual([
    ['asha', true],
    [undefined, false],
    ['ravi', false],
  ]);
  typed();
  expire();
  expect([seen, keptName()]).toEqual([[[undefined, false]], 'ravi']);
});

test("the former user's profile is never shown once the tokens belong to the next one", async () => {
  api.me.mockResolvedValueOnce(asha).mockRejectedValueOnce(offline);
  const { session, shown, keptName } = await start();
  await expect(session.getState().signIn({ email: 'ravi@shop.in', password: 'secret' })).rejects.toBe(offline);
  expect(shown()).toEqual(['signedOut', null, false]);
  expect(keptName()).toBeNull();
});

test('a wrong password changes nothing', async () => {
  api.me.mockResolvedValue(asha);
  api.login.mockRejectedValue(new ApiError({ status: 401 }));
  const { session, shown, keptName } = await start();
  await expect(session.getState().signIn({ email: 'x@shop.in', password: 'wrong' })).rejects.toThrow(ApiError);
  expect(shown()).toEqual(['signedIn', 'asha', false]);
  expect(keptName()).toBe('asha');
});

test('the company is the chosen one, or the only one', () => {
  const one = profile('asha', 'a');
  const two = profile('asha', 'a', 'b');
  expect(currentMembership(two, 'b')?.companyId).toBe('b');
  expect(currentMembership(two, null)).toBeNull();
  expect(currentMembership(one, 'gone')?.companyId).toBe('a');
  expect(currentMembership(null, 'a')).toBeNull();
});
