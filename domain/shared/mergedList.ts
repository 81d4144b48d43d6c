/**
 * Three-way merge of a list that was changed in two places: the user changed `filled` to `typed`, while others changed
 * it to `stored`. Entries that either side added, changed or removed are merged. If both changed the same entry, the
 * user's version wins.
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
