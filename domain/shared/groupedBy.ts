/** Groups entries by key, in the order in which the keys first appear. No group is empty, and the type says so. */
export function groupedBy<Entry>(entries: readonly Entry[], keyOf: (entry: Entry) => unknown): [Entry, ...Entry[]][] {
  const groups = new Map<unknown, [Entry, ...Entry[]]>();
  for (const entry of entries) {
    const key = keyOf(entry);
    const group = groups.get(key);
    if (group) group.push(entry);
    else groups.set(key, [entry]);
  }
  return [...groups.values()];
}
