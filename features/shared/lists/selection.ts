/**
 * The row to select after an arrow key. Stops at both ends. If no row is selected, "down" selects the first row, and
 * "up" the last.
 */
export function moveSelection(ids: readonly string[], selectedId: string | null, step: number): string | null {
  const at = selectedId === null ? -1 : ids.indexOf(selectedId);
  if (at < 0) return ids.at(step < 0 ? -1 : 0) ?? null;
  return ids[Math.min(Math.max(at + step, 0), ids.length - 1)] ?? null;
}

/** The row to select after the selected one was removed. */
export function neighbourAfterRemoval(ids: readonly string[], removedId: string): string | null {
  const at = ids.indexOf(removedId);
  return at < 0 ? null : (ids[at + 1] ?? ids[at - 1] ?? null);
}

const presentations = { expanded: 'split', medium: 'sheet', compact: 'page' } as const;

/** Where a layout shows the selected record: beside its list, in a sheet, or on a page of its own. */
export const presentationOf = (layout: keyof typeof presentations) => presentations[layout];
