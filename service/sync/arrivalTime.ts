import type { Store } from '../store/store';

const last = new WeakMap<Store, number>();

/**
 * The time at which an upload arrives. If the clock of this PC was set back, it goes on from where it was: else every later
 * edit would count as older than those before, and lose.
 */
export function arrivalTime(store: Store): number {
  const sql = 'SELECT SUBSTR(MAX(hlc), 1, 13) AS ms FROM column_edits';
  const before = last.get(store) ?? Number(store.get<{ ms: string | null }>(sql)?.ms);
  const ms = Math.max(Date.now(), before + 1);
  last.set(store, ms);
  return ms;
}
