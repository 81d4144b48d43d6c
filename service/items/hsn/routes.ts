import { Hono } from 'hono';
import { isItemCode } from '@/domain/items/itemValidation';
import { requireUser } from '../../auth/sessions';
import { wholeNumber } from '../../http/wholeNumber';
import type { Store } from '../../store/store';
import { goods } from './goods';
import { services } from './services';

interface HsnCode {
  readonly kind: 'hsn' | 'sac';
  readonly code: string;
  readonly description: string;
}

const read = (kind: HsnCode['kind'], list: string): HsnCode[] =>
  [...list.matchAll(/^(\d+) (.+)$/gm)].map(([, code = '', description = '']) => ({ kind, code, description }));

const codes = [...read('hsn', goods), ...read('sac', services)];

const plain = (text: string) => text.toLowerCase().replace(/[^a-z0-9]+/g, ' ');

/**
 * Finds the codes for a search text. Each word of the text must match the code, or the start of a word in the
 * description.
 */
export function searchCodes(text: string, kind?: string): readonly HsnCode[] {
  const words = plain(text).split(' ').filter(Boolean);
  return codes.filter(({ kind: codeKind, code, description }) => {
    const descriptionWords = ` ${plain(description)}`;
    // Packs show longer codes than this list has: 34011110 is found as 3401.
    const beginsCode = (word: string) => code.startsWith(word) || (/^\d{4}/.test(word) && word.startsWith(code));
    return (
      (!kind || kind === codeKind) && words.every((word) => beginsCode(word) || descriptionWords.includes(` ${word}`))
    );
  });
}

/** Searches the HSN and SAC codes. */
export function hsnRoutes(store: Store) {
  const app = new Hono();

  app.get('/hsn-codes', requireUser(store), (c) => {
    const { q = '', kind, limit, offset } = c.req.query();
    // A search for goods only, or for services only, leaves out codes that cannot be saved on such an item.
    const found = searchCodes(q, kind).filter(({ code }) => !kind || isItemCode(kind === 'sac', code));
    const start = wholeNumber(offset, 0);
    return c.json({ items: found.slice(start, start + wholeNumber(limit, 30)), total: found.length });
  });

  return app;
}
