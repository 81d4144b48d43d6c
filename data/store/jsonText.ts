/**
 * Parses a column of JSON text. Returns `undefined` for an empty column and for invalid JSON: other versions of the app
 * write these columns too, and one unreadable row must not fail a whole list.
 */
export function readJson(json: string | null): unknown {
  if (!json) return undefined;
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}

/** The entries of a JSON list. Empty for anything else. */
export function jsonList(json: string | null): readonly unknown[] {
  const stored = readJson(json);
  return Array.isArray(stored) ? stored : [];
}

/** The strings in a JSON list. Skips all other entries. */
export function jsonTexts(json: string | null): string[] {
  return jsonList(json).filter((entry) => typeof entry === 'string');
}
