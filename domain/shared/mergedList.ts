/**
 * A list that was changed in two places: someone made `typed` out of `filled`, while others made `stored` out of it. What
 * each added, changed or removed holds; where both touched one entry, the typed one does.
 */
export function mergedList<Entry>(
  filled: readonly Entry[],
  typed: readonly Entry[],
  stored: readonly Entry[],
  keyOf: (entry: Entry) => string,
): Entry[] {
  if (JSON.stringify(filled) === JSON.stringify(typed)) return [...stored];
  const byKey = (entries: readonly Entry[]) => new Map(entries.map((entry) => [keyOf(entry), entry]));
  const [before, mine, theirs] = [byKey(filled), byKey(typed), byKey(stored)];
  const isUntouched = (entry: Entry) => JSON.stringify(before.get(keyOf(entry))) === JSON.stringify(entry);
  const kept = typed.flatMap((entry) => (isUntouched(entry) ? (theirs.get(keyOf(entry)) ?? []) : entry));
  const addedElsewhere = stored.filter((entry) => !before.has(keyOf(entry)) && !mine.has(keyOf(entry)));
  return [...kept, ...addedElsewhere];
}
