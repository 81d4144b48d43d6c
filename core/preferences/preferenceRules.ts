import { isJsonObject } from '@/domain/shared/isJsonObject';
import { isLocale, type Locale } from '../messages/locales';
import { type Accent, accents, defaultAccent, type ThemeMode, themeModes } from '../theme/tokens';

export type EditorTabMode = 'docked' | 'fullscreen';

export interface PaymentTypeChoice {
  readonly mode: string;
  readonly bankAccountId: string | null;
}

type PerKey<Value> = Readonly<Record<string, Value>>;

/** Settings of this device and its user. Most apply to all companies. */
export interface Preferences {
  readonly themeMode: ThemeMode;
  /** The theme to return to when "sunlight" is switched off. */
  readonly lastNonSunlight: ThemeMode;
  /** Null if the user has chosen no language. */
  readonly locale: Locale | null;
  readonly showShortcuts: boolean;
  readonly sidebarCollapsed: boolean;
  /** Groups of the navigation that the user has collapsed. */
  readonly navClosed: readonly string[];
  readonly currentCompanyId: string | null;
  /** Created once per installation. It identifies this device, e.g. for its own series of bill numbers. */
  readonly deviceId: string | null;
  readonly accent: Accent;
  readonly editorTabLimit: number;
  readonly dismissedHints: readonly string[];
  readonly editorTabModes: PerKey<EditorTabMode>;
  readonly editorDockWidth: number | null;
  readonly reportFavourites: readonly string[];
  readonly reportColumns: PerKey<readonly string[]>;
  readonly reportViews: PerKey<string>;
  /** The keys are the company's id, ":" and the type of the document or payment. */
  readonly lastPaymentTypes: PerKey<PaymentTypeChoice>;
  /** This device's default firm, by company. */
  readonly deviceDefaultFirms: PerKey<string>;
  /** The keys are the company's id, ":" and the filter's name. */
  readonly listFilters: PerKey<string>;
}

/** How many forms can be open as tabs. */
export const editorTabLimit = { min: 1, max: 30, default: 10 };

export const preferenceDefaults: Preferences = {
  themeMode: 'system',
  lastNonSunlight: 'system',
  locale: null,
  showShortcuts: true,
  sidebarCollapsed: false,
  navClosed: [],
  currentCompanyId: null,
  deviceId: null,
  accent: defaultAccent,
  editorTabLimit: editorTabLimit.default,
  dismissedHints: [],
  editorTabModes: {},
  editorDockWidth: null,
  reportFavourites: [],
  reportColumns: {},
  reportViews: {},
  lastPaymentTypes: {},
  deviceDefaultFirms: {},
  listFilters: {},
};

export function clampEditorTabLimit(value: number): number {
  if (!Number.isFinite(value)) return editorTabLimit.default;
  return Math.min(Math.max(Math.round(value), editorTabLimit.min), editorTabLimit.max);
}

/** Checks a stored value. Gives undefined if it is invalid. */
type Rule<Value> = (stored: unknown) => Value | undefined;

const boolean: Rule<boolean> = (stored) => (typeof stored === 'boolean' ? stored : undefined);
const text: Rule<string> = (stored) => (typeof stored === 'string' ? stored : undefined);

const oneOf =
  <Value>(values: readonly Value[]): Rule<Value> =>
  (stored) =>
    values.find((value) => value === stored);

const texts =
  (most: number): Rule<readonly string[]> =>
  (stored) =>
    Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string').slice(0, most) : undefined;

const perKey =
  <Value>(rule: Rule<Value>, most = Number.POSITIVE_INFINITY): Rule<PerKey<Value>> =>
  (stored) => {
    if (!isJsonObject(stored)) return undefined;
    const entries = Object.entries(stored).slice(0, most);
    return Object.fromEntries(
      entries.flatMap(([key, value]) => {
        const usable = rule(value);
        return usable === undefined ? [] : [[key, usable]];
      }),
    );
  };

const paymentType: Rule<PaymentTypeChoice> = (stored) => {
  const { mode, bankAccountId } = (stored ?? {}) as Record<string, unknown>;
  return typeof mode === 'string' ? { mode, bankAccountId: text(bankAccountId) ?? null } : undefined;
};

const rules: { readonly [Field in keyof Preferences]: Rule<Preferences[Field]> } = {
  themeMode: oneOf(themeModes),
  lastNonSunlight: oneOf(themeModes),
  locale: (stored) => (stored === null || isLocale(stored) ? stored : undefined),
  showShortcuts: boolean,
  sidebarCollapsed: boolean,
  navClosed: texts(30),
  currentCompanyId: text,
  deviceId: text,
  accent: oneOf(accents),
  editorTabLimit: (stored) => (typeof stored === 'number' ? clampEditorTabLimit(stored) : undefined),
  dismissedHints: texts(50),
  editorTabModes: perKey(oneOf<EditorTabMode>(['docked', 'fullscreen'])),
  editorDockWidth: (stored) => (Number.isFinite(stored) ? Math.round(stored as number) : undefined),
  reportFavourites: texts(50),
  reportColumns: perKey((stored) => texts(40)(stored) ?? []),
  reportViews: perKey(text),
  lastPaymentTypes: perKey(paymentType, 100),
  deviceDefaultFirms: perKey(text, 100),
  listFilters: perKey(text, 200),
};

export const preferenceFields = Object.keys(preferenceDefaults) as readonly (keyof Preferences)[];

/**
 * Returns the valid fields of stored preferences. Unknown and invalid fields are left out, e.g. those of an earlier
 * version of the app.
 */
export function cleanPreferences(stored: unknown): Partial<Preferences> {
  const record = (stored ?? {}) as Record<string, unknown>;
  const entries = preferenceFields.map((field) => [field, rules[field](record[field])]);
  return Object.fromEntries(entries.filter(([, value]) => value !== undefined));
}
