/*
 * Runs the assistant's repository against a test company's database, to check how aliases, habits
 * and preferences are counted, aged and merged. Two repositories for different users work on the
 * same database, which shows that aliases are shared while habits are not. Fixed dates keep the
 * expected weights exact.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { clampVadSilenceMs, DEFAULT_AI_PREFERENCES } from './aiPreferences';
import { AiRepository } from './aiRepository';
import { decayedWeight } from './habits';

const { orgId, companyId, userId } = shop;

async function openMemory() {
  const db = await openTestCompany();
  const hlc = new Hlc(shop.deviceId);
  const memoryOf = (user: string) => new AiRepository(db, hlc, { orgId, companyId, userId: user });
  return { db, memory: memoryOf(userId), other: memoryOf('staff') };
}

/**
 * Ages are measured from this moment, so the results do not depend on the day the tests run.
 */
const now = new Date('2025-06-30T00:00:00.000Z');
const daysAgo = (days: number) => new Date(now.getTime() - days * 86_400_000);

test('an alias counts its uses, and starts again when it stands for another record', async () => {
  const { db, memory, other } = await openMemory();
  const pick = { kind: 'party', phrase: ' Asha ji ', phraseFolded: 'asha ji', targetId: shop.customer };
  const id = await memory.recordPick(pick, daysAgo(2));
  // The second user gets the same id, because the alias belongs to the company. It still names the
  // first user as its creator.
  expect(await other.recordPick({ ...pick, lang: 'hi' }, daysAgo(1))).toBe(id);
  const lastUsedAt = daysAgo(1).toISOString();
  expect(await memory.aliases('party')).toMatchObject([
    { phrase: 'Asha ji', hits: 2, lang: 'hi', lastUsedAt, createdBy: userId },
  ]);
  await memory.recordPick({ ...pick, targetId: shop.trader });
  // The new target sets the count back to 1. The language becomes null because this pick gave
  // none.
  expect(await memory.aliases()).toMatchObject([{ targetId: shop.trader, hits: 1, lang: null }]);
  expect(await memory.aliases('item')).toEqual([]);
  const names = await read(db, AiRepository.targetNamesQuery(companyId), AiRepository.mapTargetNames);
  expect(names.get(shop.trader)).toBe('Ravi');
  await memory.deleteAlias(id);
  expect(await memory.aliases()).toEqual([]);
  // A deleted alias is not revived: the same words get a new row.
  expect(await memory.recordPick(pick)).not.toBe(id);
});

test('habits lose weight over time, and belong to one user', async () => {
  const { memory, other } = await openMemory();
  const use = async (key: string, times: number, days: number) => {
    for (let time = 0; time < times; time++) await memory.bumpHabit({ kind: 'report', key }, daysAgo(days));
  };
  // Four uses, one half-life of 30 days ago, weigh 4 × 0.5 = 2, which is less than three uses
  // today.
  await use('sales', 4, 30);
  await use('stock', 1, 0);
  await use('gst', 3, 0);
  await use('day', 1, 0);
  const top = async (options?: Parameters<typeof memory.topHabits>[1]) =>
    (await memory.topHabits('report', { now, ...options })).map(({ key, weight }) => `${key} ${weight}`);
  // "day" and "stock" tie in weight and time, so the key decides, and the default limit of 3 cuts
  // off "stock".
  expect(await top()).toEqual(['gst 3', 'sales 2', 'day 1']);
  // A half-life of 0 turns the decay off, so the plain counts are compared.
  expect(await top({ halfLifeDays: 0, limit: 9 })).toEqual(['sales 4', 'gst 3', 'day 1', 'stock 1']);
  expect(await other.topHabits('report')).toEqual([]);
  await memory.clearHabits();
  expect(await top()).toEqual([]);
  await use('sales', 1, 0);
  // The count starts at 1 again, not at 5.
  expect(await top()).toEqual(['sales 1']);
});

// A date that cannot be parsed and a date in the future both count as age 0. The last row is 60
// days old, which is two half-lives: 8 becomes 2.
test.each([
  [0, null, 0],
  [2, 'never', 2],
  [2, '2099-01-01', 2],
  [8, '2025-05-01', 2],
])('%d uses, the last at %s, have the weight %d', (count, lastAt, weight) => {
  expect(decayedWeight(count, lastAt, now, 30)).toBe(weight);
});

test('preferences start with the defaults, and only the given ones change', async () => {
  const { db, memory } = await openMemory();
  expect(await memory.getPreferences()).toEqual(DEFAULT_AI_PREFERENCES);
  await memory.savePreferences({});
  // An empty change must not create a row.
  expect(await db.getAll('SELECT id FROM ai_preferences')).toEqual([]);
  await memory.savePreferences({ vadSilenceMs: 200 });
  expect(await memory.getPreferences()).toEqual({ ...DEFAULT_AI_PREFERENCES, vadSilenceMs: 500 });
  await memory.savePreferences({ languages: ['hi', 'en'], micGesture: 'tap', speakResults: false });
  const changed = { languages: ['hi', 'en'], micGesture: 'tap', speakResults: false, vadSilenceMs: 500 };
  expect(await memory.getPreferences()).toEqual({ ...DEFAULT_AI_PREFERENCES, ...changed });
  expect([9000, 1234.6, Number.NaN, null, undefined].map(clampVadSilenceMs)).toEqual([5000, 1235, 1500, 1500, 1500]);

  // This row is older than the saved one, so it is the one that is read. Its languages are not
  // valid JSON and its gesture is unknown, so both fall back.
  const row = { id: 'old', user_id: userId, created_at: '2020-01-01', languages: 'hi', mic_gesture: 'shout' };
  await addRow(db, 'ai_preferences', row);
  const silent = { speakResults: false, learningEnabled: false, recentEnabled: false };
  expect(await memory.getPreferences()).toEqual({ ...DEFAULT_AI_PREFERENCES, ...silent });
});
