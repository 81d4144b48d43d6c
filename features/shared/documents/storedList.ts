import { readJson } from '@/data/store/jsonText';

/**
 * A list of named entries as a setting keeps it: JSON text, or already read. `read` gives null for an entry that breaks
 * the rules; what is left is kept, without a second one of the same name.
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
