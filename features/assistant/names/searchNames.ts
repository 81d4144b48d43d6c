import { foldName } from './foldName';
import type { NameTarget } from './resolveName';

/** Whoever does not find it among these types another letter. */
const OFFERED_NAMES = 8;

/** A list is folded when it is first shown, and never for a key press. */
const foldedLists = new WeakMap<readonly NameTarget[], readonly string[]>();

export function searchNames(list: readonly NameTarget[], typed: string): NameTarget[] {
  const folded = foldedLists.get(list) ?? list.map(({ name }) => foldName(name));
  foldedLists.set(list, folded);
  const sought = foldName(typed);
  return list.filter((_, at) => folded[at]?.includes(sought)).slice(0, OFFERED_NAMES);
}
