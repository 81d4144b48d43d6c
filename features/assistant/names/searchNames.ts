import { foldName } from './foldName';
import type { NameTarget } from './resolveName';

/** Maximum number of names offered. The user can type another letter to find other names. */
const OFFERED_NAMES = 8;

/** The normalized names of each list, so that typing a letter does not normalize them all again. */
const foldedLists = new WeakMap<readonly NameTarget[], readonly string[]>();

export function searchNames(list: readonly NameTarget[], typed: string): NameTarget[] {
  const folded = foldedLists.get(list) ?? list.map(({ name }) => foldName(name));
  foldedLists.set(list, folded);
  const foldedQuery = foldName(typed);
  return list.filter((_, at) => folded[at]?.includes(foldedQuery)).slice(0, OFFERED_NAMES);
}
