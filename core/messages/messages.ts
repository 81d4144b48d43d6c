import { english } from './english';
import type { Catalogue } from './formatter';
import { hindi } from './hindi';
import type { Locale } from './locales';

// Both languages at once, for tests and tools: the app itself loads only the one that it shows.

export const messages: Readonly<Record<Locale, Catalogue>> = { en: english, hi: { ...english, ...hindi } };

export const descriptions: Catalogue = {};

/** The texts that a language still lacks and shows in English. */
export function missingKeys(locale: Locale): string[] {
  const own: Catalogue = { en: english, hi: hindi }[locale];
  return Object.keys(english).filter((id) => !(id in own));
}
