/**
 * What a column of JSON text holds: `undefined` for an empty column and for text that is no JSON. Other versions of the
 * app write these columns too, and one unreadable row must not fail a whole list.
 */
export function readJson(json: string | null): unknown {
  if (!json) return undefined;
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}

/** The entries of a JSON list; none for anything else. */
export function jsonList(json: string | null): readonly unknown[] {
  const stored = readJson(json);
  return Array.isArray(stored) ? stored : [];
}

/** The texts in a JSON list, without what else it holds. */
export function jsonTexts(json: string | null): string[] {
  return jsonList(json).filter((entry) => typeof entry === 'string');
}
