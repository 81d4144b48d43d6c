import type { Store } from '../store/store';

const last = new WeakMap<Store, number>();

// Among the edits of earlier versions are some whose stamp tells no time. One of them would put an end to all order.
const LAST_SQL = `SELECT SUBSTR(MAX(hlc), 1, 13) AS ms FROM column_edits WHERE hlc GLOB '${'[0-9]'.repeat(13)}-*'`;

/**
 * The time at which an upload arrives. If the clock of this PC was set back, it goes on from where it was: else every later
 * edit would count as older than those before, and lose.
 */
export function arrivalTime(store: Store): number {
  const before = last.get(store) ?? Number(store.get<{ ms: string | null }>(LAST_SQL)?.ms);
  const ms = Math.max(Date.now(), before + 1);
  last.set(store, ms);
  return ms;
}
