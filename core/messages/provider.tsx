import { type ReactNode, useEffect, useState } from 'react';
import { english } from './english';
import { type Catalogue, createFormatter } from './formatter';
import type { Locale } from './locales';
import { type Formatter, FormatterContext } from './useT';

const retryMs = 3000;

/** Loads Hindi only when it is needed. English fills in the texts that Hindi lacks. */
async function loadCatalogue(locale: Locale): Promise<Catalogue> {
  return locale === 'hi' ? { ...english, ...(await import('./hindi')).hindi } : english;
}

/**
 * Renders nothing until the first language is loaded. While another language loads, the former one stays on the screen.
 */
export function MessagesProvider({ locale, children }: { locale: Locale; children?: ReactNode }) {
  const [formatter, setFormatter] = useState<Formatter | null>(null);

  useEffect(() => {
    let isCurrent = true;
    let retry: ReturnType<typeof setTimeout> | undefined;
    async function load() {
      try {
        const catalogue = await loadCatalogue(locale);
        if (isCurrent) setFormatter(createFormatter(locale, catalogue));
      } catch {
        // In a browser, the Hindi texts may have to be loaded over the network, which can fail for a moment.
        if (isCurrent) retry = setTimeout(load, retryMs);
      }
    }
    void load();
    return () => {
      isCurrent = false;
      clearTimeout(retry);
    };
  }, [locale]);

  return formatter && <FormatterContext value={formatter}>{children}</FormatterContext>;
}
