import { english } from './english';
import type { Catalogue } from './formatter';
import { hindi } from './hindi';
import type { Locale } from './locales';

// Both languages at once, for tests and tools. The app itself loads Hindi only when it is shown.

export const messages: Readonly<Record<Locale, Catalogue>> = { en: english, hi: { ...english, ...hindi } };

export const descriptions: Catalogue = {};

/** Ids of the texts that are not translated. The app shows them in English. */
export function missingKeys(locale: Locale): string[] {
  const own: Catalogue = { en: english, hi: hindi }[locale];
  return Object.keys(english).filter((id) => !(id in own));
}
