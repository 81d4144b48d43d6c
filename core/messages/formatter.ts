import { IntlMessageFormat } from 'intl-messageformat';
import type { Locale } from './locales';
import type { Formatter, T, Values } from './useT';

export type Catalogue = Readonly<Record<string, string>>;

/** Formats texts and dates. Parsed texts are kept, since a list needs the same text in every row. */
export function createFormatter(locale: Locale, catalogue: Catalogue): Formatter {
  const tag = `${locale}-IN`;
  const patterns = new Map<string, IntlMessageFormat>();
  const dates = new Map<string, Intl.DateTimeFormat>();

  function parse(id: string, text: string) {
    // Doubles each apostrophe, because a single one right before a brace would make the brace plain text.
    const pattern = new IntlMessageFormat(text.replaceAll("'", "''"), tag, undefined, { ignoreTag: true });
    patterns.set(id, pattern);
    return pattern;
  }

  function t(id: string, values?: Values): string {
    const text = catalogue[id];
    if (text === undefined) return id;
    if (!text.includes('{')) return text;
    try {
      return String((patterns.get(id) ?? parse(id, text)).format(values));
    } catch {
      // Formatting fails if a value is missing. Showing the id keeps the rest of the screen usable.
      return id;
    }
  }

  return {
    t: t as T,
    date(date, options) {
      const key = JSON.stringify(options);
      const format = dates.get(key) ?? new Intl.DateTimeFormat(tag, options);
      dates.set(key, format);
      return format.format(date);
    },
  };
}
