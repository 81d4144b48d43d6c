/*
 * Tests the preferences store against key-value stores in memory: what it accepts when loading,
 * what it writes back, and how it copes with failing or slow storage and with several browser
 * tabs. Loading and writing are asynchronous, so the tests use fake timers and must advance them
 * before they look at the state or at the stored JSON. Most tests go through `open`; those that
 * need a special store create it themselves.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { KeyValueStore } from '../device/platform';
import { memoryStore } from '../testing';
import { preferenceDefaults } from './preferenceRules';
import { createPrefsStore } from './preferences';

const KEY = 'garvel.prefs.v1';
const numbered = (count: number) => Array.from({ length: count }, (_, n) => `${n}`);
const filters = (count: number) => Object.fromEntries(numbered(count).map((n) => [`c1:${n}`, 'x']));

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Creates a store over the given stored preferences and waits until they are loaded. Without an
 * argument the storage starts empty.
 */
async function open(stored?: unknown) {
  const keyValueStore = memoryStore(stored === undefined ? {} : { [KEY]: JSON.stringify(stored) });
  const prefs = createPrefsStore(keyValueStore);
  // Lets pending writes finish, then reads what is stored. Gives null if nothing was written.
  const kept = async () => {
    await vi.advanceTimersByTimeAsync(0);
    return JSON.parse(keyValueStore.entries.get(KEY) ?? 'null');
  };
  await vi.advanceTimersByTimeAsync(0);
  return { prefs, kept, keyValueStore };
}

// Each row holds a field, its stored value and the value expected in use. A limit of 45.6 is
// rounded to 46 and then capped at 30, while the text "7" is no number and gives the default, 10.
// In `dismissedHints` the number 1 is removed before the list is cut, so the first 50 texts
// remain. Maps lose only their invalid entries.
test.each([
  ['themeMode', 'blue', 'system'],
  ['locale', 'ta', null],
  ['accent', 'vayal', 'vayal'],
  ['editorTabLimit', 0, 1],
  ['editorTabLimit', 45.6, 30],
  ['editorTabLimit', 7.5, 8],
  ['editorTabLimit', '7', 10],
  ['editorDockWidth', 480.4, 480],
  ['dismissedHints', [1, ...numbered(60)], numbered(50)],
  ['editorTabModes', { sale: 'docked', item: 'wide' }, { sale: 'docked' }],
  ['reportColumns', { sales: ['a', 2], stock: 'all' }, { sales: ['a'], stock: [] }],
  ['reportViews', ['a'], {}],
  [
    'lastPaymentTypes',
    { a: { mode: 'cash', bankAccountId: 7 }, b: { bankAccountId: 'k' }, c: null },
    { a: { mode: 'cash', bankAccountId: null } },
  ],
  ['listFilters', filters(201), filters(200)],
])('a stored %s of %j is used as %j, and kept so', async (field, stored, used) => {
  const { prefs, kept } = await open({ [field]: stored, fromAnotherApp: 1 });
  expect(prefs.getState()).toMatchObject({ [field]: used });
  // The exact comparison also proves that the unknown field `fromAnotherApp` is not written back.
  expect(await kept()).toEqual({ ...preferenceDefaults, [field]: used });
});

test('damaged preferences are replaced by the defaults', async () => {
  // The JSON breaks off after the colon, so parsing it fails.
  const keyValueStore = memoryStore({ [KEY]: '{"themeMode":' });
  const prefs = createPrefsStore(keyValueStore);
  await vi.advanceTimersByTimeAsync(0);
  expect(prefs.getState()).toMatchObject({ ...preferenceDefaults, hydrated: true });
  expect(JSON.parse(keyValueStore.entries.get(KEY) ?? '')).toEqual(preferenceDefaults);
});

test('a store that fails for a moment is read again, and one that keeps failing is not overwritten', async () => {
  const keyValueStore = memoryStore({ [KEY]: JSON.stringify({ deviceId: 'd1' }) });
  // Only the first read fails; later ones reach the real store and find "d1".
  const get = vi.spyOn(keyValueStore, 'get').mockRejectedValueOnce(new Error('locked'));
  const patient = createPrefsStore(keyValueStore);
  await vi.runAllTimersAsync();
  expect(patient.getState()).toMatchObject({ hydrated: true, unreadable: false, deviceId: 'd1' });

  // From here on every read fails, however often it is repeated.
  get.mockRejectedValue(new Error('locked'));
  const shut = createPrefsStore(keyValueStore);
  await vi.runAllTimersAsync();
  // The change must not reach the storage. Preferences that couldn't be read may still be there,
  // and a write would replace them with defaults.
  shut.getState().setDeviceId('d2');
  await vi.runAllTimersAsync();
  expect(shut.getState()).toMatchObject({ hydrated: true, unreadable: true });
  expect(JSON.parse(keyValueStore.entries.get(KEY) ?? '').deviceId).toBe('d1');
});

test('a slow write cannot overwrite a later one', async () => {
  const writtenAccents: string[] = [];
  // Durations of the three writes in milliseconds. If the writes overlapped, "kari" would be done
  // after 10 ms and "vayal" only after 100, leaving the older accent stored. They must wait for
  // each other instead.
  const pauses = [0, 100, 10];
  const keyValueStore: KeyValueStore = {
    ...memoryStore(),
    async set(_key, json) {
      await new Promise((resolve) => setTimeout(resolve, pauses.shift()));
      writtenAccents.push(JSON.parse(json).accent);
    },
  };
  const prefs = createPrefsStore(keyValueStore);
  // Completes loading and the first write, which stores the default accent, "vaanam".
  await vi.advanceTimersByTimeAsync(1);
  prefs.getState().setAccent('vayal');
  prefs.getState().setAccent('kari');
  await vi.runAllTimersAsync();
  expect(writtenAccents).toEqual(['vaanam', 'vayal', 'kari']);
});

test('switching "sunlight" off restores the former theme', async () => {
  const { prefs } = await open({ themeMode: 'dark', lastNonSunlight: 'dark' });
  const { setThemeMode, toggleSunlight } = prefs.getState();
  const mode = () => prefs.getState().themeMode;
  toggleSunlight();
  expect(mode()).toBe('sunlight');
  toggleSunlight();
  expect(mode()).toBe('dark');
  setThemeMode('sunlight');
  // Choosing "sunlight" directly must not record it as the theme to return to, or switching it off
  // would have no effect.
  expect(prefs.getState().lastNonSunlight).toBe('dark');
});

test('lists and maps change by entry, and are written only when they change', async () => {
  const { prefs, kept, keyValueStore } = await open();
  const set = vi.spyOn(keyValueStore, 'set');
  const change = prefs.getState();
  // Both calls ask for what already holds: the group isn't closed and the company has no default
  // firm. So nothing may be written.
  change.setNavGroupOpen('books', true);
  change.setDeviceDefaultFirm('c1', null);
  await vi.advanceTimersByTimeAsync(0);
  expect(set).not.toHaveBeenCalled();

  change.setNavGroupOpen('books', false);
  change.dismissHint('tax');
  change.dismissHint('tax');
  change.toggleReportFavourite('sales');
  change.toggleReportFavourite('stock');
  // The second toggle removes "sales" again and leaves "stock".
  change.toggleReportFavourite('sales');
  change.setDeviceDefaultFirm('c1', 'f1');
  change.setListFilter('c1:items.godown', 'g1');
  // Null removes the entry, which is why `listFilters` equals its empty default below.
  change.setListFilter('c1:items.godown', null);
  change.setLastPaymentType('c1:sale', { mode: 'bank', bankAccountId: 'b1' });
  // A width that isn't a number is ignored, so it stays null.
  change.setEditorDockWidth(Number.NaN);
  expect(await kept()).toEqual({
    ...preferenceDefaults,
    navClosed: ['books'],
    dismissedHints: ['tax'],
    reportFavourites: ['stock'],
    deviceDefaultFirms: { c1: 'f1' },
    lastPaymentTypes: { 'c1:sale': { mode: 'bank', bankAccountId: 'b1' } },
  });
});

test('two browser tabs can have different companies open, and a new tab opens the last one chosen', async () => {
  const shared = memoryStore();
  // `shared` stands for the storage common to all browser tabs, and `own` for the storage of a
  // single one. Passing the same `own` again imitates reloading that tab.
  const openPage = async (own = memoryStore()) => {
    const prefs = createPrefsStore(shared, own);
    await vi.advanceTimersByTimeAsync(0);
    return { own, choose: prefs.getState().setCurrentCompany, company: () => prefs.getState().currentCompanyId };
  };
  const [first, second] = [await openPage(), await openPage()];
  first.choose('a');
  await vi.advanceTimersByTimeAsync(0);
  second.choose('b');
  await vi.advanceTimersByTimeAsync(0);
  const reloaded = [await openPage(first.own), await openPage(second.own), await openPage()];
  // The reloaded tabs keep their own companies. The third has an empty store of its own and falls
  // back to the shared choice, which "b" was the last to set.
  expect(reloaded.map(({ company }) => company())).toEqual(['a', 'b', 'b']);
});

test('a change in one browser tab is kept when another tab changes another preference', async () => {
  const { prefs, kept, keyValueStore } = await open();
  // The second store loads before the accent changes. If it later wrote back everything it had
  // loaded, the default accent would replace "vayal".
  const other = createPrefsStore(keyValueStore);
  await vi.advanceTimersByTimeAsync(0);
  prefs.getState().setAccent('vayal');
  await vi.advanceTimersByTimeAsync(0);
  other.getState().setLocale('hi');
  expect(await kept()).toMatchObject({ accent: 'vayal', locale: 'hi' });
});
