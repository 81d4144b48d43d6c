import { readJson } from '@/data/store/jsonText';

/**
 * Reads a list of named entries from a setting, which is JSON text or already parsed. `read` returns null for an
 * invalid entry, which is left out. If several entries have the same name, the first one counts.
 */
export function readStoredList<Entry extends { readonly name: string }>(
  stored: unknown,
  read: (entry: Readonly<Record<string, unknown>>) => Entry | null,
): Entry[] {
  const list = typeof stored === 'string' ? readJson(stored) : stored;
  const byName = new Map<string, Entry>();
  for (const item of Array.isArray(list) ? list : []) {
    if (typeof item !== 'object' || item === null) continue;
    const entry = read(item);
    const key = entry?.name.toLowerCase();
    if (entry && key && !byName.has(key)) byName.set(key, entry);
  }
  return [...byName.values()];
}

export const storedName = ({ name }: Readonly<Record<string, unknown>>): string => String(name ?? '').trim();
