import { createStore } from 'zustand/vanilla';
import type { KeyValueStore } from '../device/platform';
import type { Locale } from '../messages/locales';
import type { Accent, ThemeMode } from '../theme/tokens';
import {
  clampEditorTabLimit,
  cleanPreferences,
  type EditorTabMode,
  type PaymentTypeChoice,
  type Preferences,
  preferenceDefaults,
  preferenceFields,
} from './preferenceRules';
import { isStoppedQuestion } from './stoppedQuestions';

export interface PrefsState extends Preferences {
  /** True once loading has ended, even if it failed. */
  readonly hydrated: boolean;
  /** Reading from the store has failed. The stored preferences must not be overwritten while the app runs. */
  readonly unreadable: boolean;

  setThemeMode(mode: ThemeMode): void;
  toggleSunlight(): void;
  setLocale(locale: Locale | null): void;
  setShowShortcuts(shown: boolean): void;
  setSidebarCollapsed(collapsed: boolean): void;
  setNavGroupOpen(group: string, open: boolean): void;
  setCurrentCompany(companyId: string | null): void;
  setDeviceId(deviceId: string): void;
  setAccent(accent: Accent): void;
  setEditorTabLimit(limit: number): void;
  dismissHint(hint: string): void;
  /** Asks all questions again that were stopped on this device. */
  askAgain(): void;
  setEditorTabMode(editor: string, mode: EditorTabMode): void;
  setEditorDockWidth(width: number | null): void;
  toggleReportFavourite(reportId: string): void;
  setReportColumns(reportId: string, columns: readonly string[]): void;
  setReportView(reportId: string, view: string): void;
  setLastPaymentType(key: string, choice: PaymentTypeChoice): void;
  setDeviceDefaultFirm(companyId: string, firmId: string | null): void;
  setListFilter(key: string, value: string | null): void;
}

const STORAGE_KEY = 'garvel.prefs.v1';
const COMPANY_KEY = 'garvel.company.v1';

/** Pauses between the attempts to read the preferences, because the store may be busy for a moment. */
const READ_PAUSES_MS = [100, 200, 400];

async function readPatiently(store: KeyValueStore): Promise<string | null> {
  for (const pause of READ_PAUSES_MS) {
    try {
      return await store.get(STORAGE_KEY);
    } catch {
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
  return store.get(STORAGE_KEY);
}

function parse(json: string | null): unknown {
  try {
    return JSON.parse(json || '{}');
  } catch {
    return {};
  }
}

type PerKey<Value> = Readonly<Record<string, Value>>;

/** Sets or removes an entry. Returns the same object if nothing changes, so that nothing is rendered or written. */
function withEntry<Value>(record: PerKey<Value>, key: string, value: Value | null): PerKey<Value> {
  if ((record[key] ?? null) === value) return record;
  const { [key]: _former, ...others } = record;
  return value === null ? others : { ...record, [key]: value };
}

const without = (list: readonly string[], entry: string) => list.filter((other) => other !== entry);

const preferencesOf = (state: Preferences, fields = preferenceFields): Partial<Preferences> =>
  Object.fromEntries(fields.map((field) => [field, state[field]]));

/** `page` stores the open company of a single browser tab, since two tabs can have different companies open. */
export function createPrefsStore(keyValueStore: KeyValueStore, page?: KeyValueStore) {
  const store = createStore<PrefsState>()((set) => ({
    ...preferenceDefaults,
    hydrated: false,
    unreadable: false,

    setThemeMode: (mode) => set({ themeMode: mode, ...(mode !== 'sunlight' && { lastNonSunlight: mode }) }),
    toggleSunlight: () =>
      set(({ themeMode, lastNonSunlight }) => ({ themeMode: themeMode === 'sunlight' ? lastNonSunlight : 'sunlight' })),
    setLocale: (locale) => set({ locale }),
    setShowShortcuts: (showShortcuts) => set({ showShortcuts }),
    setSidebarCollapsed: (sidebarCollapsed) => set({ sidebarCollapsed }),
    setNavGroupOpen: (group, open) =>
      set(({ navClosed }) => {
        if (navClosed.includes(group) !== open) return {};
        return { navClosed: open ? without(navClosed, group) : [...navClosed, group] };
      }),
    setCurrentCompany: (currentCompanyId) => set({ currentCompanyId }),
    setDeviceId: (deviceId) => set({ deviceId }),
    setAccent: (accent) => set({ accent }),
    setEditorTabLimit: (limit) => set({ editorTabLimit: clampEditorTabLimit(limit) }),
    dismissHint: (hint) =>
      set(({ dismissedHints }) => (dismissedHints.includes(hint) ? {} : { dismissedHints: [...dismissedHints, hint] })),
    askAgain: () =>
      set(({ dismissedHints }) => ({ dismissedHints: dismissedHints.filter((hint) => !isStoppedQuestion(hint)) })),
    setEditorTabMode: (editor, mode) =>
      set(({ editorTabModes }) => ({ editorTabModes: withEntry(editorTabModes, editor, mode) })),
    setEditorDockWidth: (width) =>
      set({ editorDockWidth: width !== null && Number.isFinite(width) ? Math.round(width) : null }),
    toggleReportFavourite: (id) =>
      set(({ reportFavourites: list }) => ({
        reportFavourites: list.includes(id) ? without(list, id) : [...list, id],
      })),
    setReportColumns: (reportId, columns) =>
      set(({ reportColumns }) => ({ reportColumns: { ...reportColumns, [reportId]: [...columns] } })),
    setReportView: (reportId, view) =>
      set(({ reportViews }) => ({ reportViews: withEntry(reportViews, reportId, view) })),
    setLastPaymentType: (key, { mode, bankAccountId }) =>
      set(({ lastPaymentTypes: choices }) => {
        if (choices[key]?.mode === mode && choices[key].bankAccountId === bankAccountId) return {};
        return { lastPaymentTypes: { ...choices, [key]: { mode, bankAccountId } } };
      }),
    setDeviceDefaultFirm: (companyId, firmId) =>
      set(({ deviceDefaultFirms }) => ({ deviceDefaultFirms: withEntry(deviceDefaultFirms, companyId, firmId) })),
    setListFilter: (key, value) => set(({ listFilters }) => ({ listFilters: withEntry(listFilters, key, value) })),
  }));

  let lastWrite: Promise<unknown> = Promise.resolve();
  /** Changes that are not written yet, e.g. because a write has failed. The next write includes them. */
  let unwritten: Partial<Preferences> = {};

  /**
   * Replaces only the changed preferences in the store. The others may have been changed in another browser tab
   * meanwhile.
   */
  async function write(changed: Partial<Preferences>) {
    unwritten = { ...unwritten, ...changed };
    const stored = cleanPreferences(parse(await keyValueStore.get(STORAGE_KEY)));
    await keyValueStore.set(
      STORAGE_KEY,
      JSON.stringify({ ...preferencesOf(store.getState()), ...stored, ...unwritten }),
    );
    unwritten = {};
  }

  store.subscribe((state, former) => {
    if (!state.hydrated || state.unreadable) return;
    const { currentCompanyId } = state;
    if (currentCompanyId !== null) void page?.set(COMPANY_KEY, currentCompanyId);
    const fields = preferenceFields.filter((field) => !former.hydrated || state[field] !== former[field]);
    if (fields.length === 0) return;
    // Writes run one after another. Otherwise an earlier write could end last and restore old values.
    lastWrite = lastWrite.then(() => write(preferencesOf(state, fields))).catch(() => undefined);
  });

  async function load() {
    const stored = await readPatiently(keyValueStore).then(parse, () => undefined);
    const preferences = cleanPreferences(stored);
    const currentCompanyId = (await page?.get(COMPANY_KEY)) ?? preferences.currentCompanyId ?? null;
    store.setState({ ...preferences, currentCompanyId, hydrated: true, unreadable: stored === undefined });
  }

  void load();
  return store;
}
