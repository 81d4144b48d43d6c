/*
 * Tests the assistant over HTTP, from opening a session through turns to its outcome, along with
 * credits and settings. Each test gets a new company and a clock that stands still until
 * `minutesLater` moves it, so expiry and the change of month can be checked exactly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { endSession, userOf } from '../auth/sessions';
import { openTestCompany } from '../testing/testCompany';
import type { Answer } from '../testing/testService';

let shop: Awaited<ReturnType<typeof openTestCompany>>;

beforeEach(async () => {
  // Only `Date` is faked, so real timers still run while requests are awaited. The time is 23:50
  // in India on the last day of February, ten minutes before a new month there.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-02-28T18:20:00Z') });
  shop = await openTestCompany();
});
afterEach(() => {
  vi.useRealTimers();
});

const open = async (as?: string, lang = 'en'): Promise<string> =>
  (await shop.post('ai/sessions', { screen: 'home', lang }, as)).body.token;
const ask = (token: string, turn_id: string, text = 'sales', history: object[] = []) =>
  shop.service.call('POST', '/turn', { token, body: { turn_id, text, history } });
const refusal = ({ status, body }: Answer) => [status, body.type];
const minutesLater = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);

async function addAccountant() {
  const body = { email: 'bina@example.in', name: 'Bina', password: 'a long password', role: 'accountant' };
  const id: string = (await shop.post('members', body)).body.member.user_id;
  return { token: shop.service.signIn(body.email), id };
}

test('a conversation asks back in its language, costs one credit for each turn, and ends with its outcome', async () => {
  const session = (await shop.post('ai/sessions', { screen: 'home', lang: 'hi' })).body;
  expect(session).toMatchObject({
    gateway_url: 'http://localhost',
    credits_left: '1000',
    expires_at: '2026-02-28T18:35:00.000Z',
  });
  const { token } = session;
  const { clarify_text } = (await ask(token, 't1', 'total last month')).body;
  expect(clarify_text).toContain('इस महीने की बिक्री');

  const history = [
    { role: 'user', content: 'total last month' },
    { role: 'assistant', content: clarify_text },
  ];
  const intents = [{ capability: 'report.run', args: { report: 'purchase', period: 'last_month', ask: 'total' } }];
  // The same turn is sent twice but charged once: after t1 and t2, both answers show 99,800,000
  // units, which is 998 credits of 100,000 units. The intent takes its period and total from the
  // first question in the history.
  for (const _sent of [1, 2]) {
    expect((await ask(token, 't2', 'purchases', history)).body).toMatchObject({ intents, credits_left: 99_800_000 });
  }
  // Here the history ends with intents instead of a question back, so "sales" starts afresh with
  // the current month and does not inherit `last_month`.
  const answered = [history[0], { role: 'assistant', content: JSON.stringify(intents) }] as object[];
  expect((await ask(token, 't3', 'sales', answered)).body.intents[0].args).toEqual({ report: 'sale', period: 'month' });
  // One character over the limit. The refused turn costs nothing, as the usage below counts only
  // t1 to t3.
  expect((await ask(token, 't4', 'a'.repeat(501))).status).toBe(422);
  expect((await shop.get('ai/usage')).body).toEqual({
    credits_left: '997',
    credits_left_units: 99_700_000,
    month_used: '3',
    month_used_units: 300_000,
  });

  const outcome = await shop.service.call('POST', '/outcome', { token, body: { turn_id: 't3', outcome: 'accepted' } });
  expect([outcome.status, refusal(await ask(token, 't5'))]).toEqual([200, [409, 'ai.session_closed']]);
  // The tables must hold neither the session's token, which is stored as a hash, nor the words of
  // a question.
  const kept = JSON.stringify(['ai_sessions', 'ai_turns'].map((table) => shop.store.all(`SELECT * FROM ${table}`)));
  for (const secret of [token, 'purchases']) expect(kept).not.toContain(secret);
});

test('a session ends when it expires, when its member is removed, and when the user signs out', async () => {
  const bina = await addAccountant();
  const [ownersSession, binasSession] = [await open(), await open(bina.token)];
  // The token of the sign-in is not accepted in place of a session's token.
  expect(refusal(await ask(shop.token, 't'))).toEqual([401, 'ai.unauthorized']);
  await shop.remove(`members/${bina.id}`);
  // Bina's session has not expired, but membership is checked again on each turn, so her removal
  // takes effect at once.
  expect([(await ask(binasSession, 't')).status, (await shop.get('ai/usage', bina.token)).status]).toEqual([403, 403]);
  // Exactly the lifetime of a session, which already counts as expired at that moment.
  minutesLater(15);
  const fresh = await open();
  expect(refusal(await ask(ownersSession, 't'))).toEqual([401, 'ai.session_expired']);
  endSession(shop.store, userOf(shop.store, shop.token)?.sessionId ?? '');
  // Signing out removes the session's row, so the answer is that it is unknown, not that it has
  // expired.
  expect(refusal(await ask(fresh, 't'))).toEqual([401, 'ai.unauthorized']);
});

test('credits run out, and are renewed when a new month begins in India', async () => {
  const token = await open();
  // Uses up 999 of the 1000 credits, which leaves one for the turn "last".
  for (let turn = 1; turn < 1000; turn += 1)
    shop.store.run("INSERT INTO ai_turns VALUES (?, '2026-02', ?)", shop.companyId, `t${turn}`);
  expect((await ask(token, 'last')).body.credits_left).toBe(0);
  // A new turn is refused, while repeating "last" still works because it has already been paid
  // for.
  expect([refusal(await ask(token, 'more')), (await ask(token, 'last')).status]).toEqual([[402, 'ai.quota'], 200]);
  // Midnight in India, though still 18:30 on 28 February in UTC. The session lasts 15 minutes and
  // is therefore still open.
  minutesLater(10);
  expect((await ask(token, 'more')).body.credits_left).toBe(99_900_000);
});

test('only members who manage the settings can change the storage of recordings', async () => {
  const saveSettings = (retention_days: number, token = shop.token) =>
    shop.service.call('PUT', `/companies/${shop.companyId}/ai/settings`, {
      token,
      body: { storage_enabled: true, retention_days },
    });
  const { token } = await addAccountant();
  const refused = [
    await saveSettings(0),
    await saveSettings(2.5),
    await saveSettings(3651),
    await saveSettings(30, token),
    await shop.get('ai/settings', token),
  ];
  expect(refused.map(({ status }) => status)).toEqual([422, 422, 422, 403, 403]);
  // The defaults show that none of the refused requests stored anything.
  expect((await shop.get('ai/settings')).body).toEqual({ storage_enabled: false, retention_days: 90 });
  await saveSettings(3650);
  expect((await shop.get('ai/settings')).body).toEqual({ storage_enabled: true, retention_days: 3650 });
});
