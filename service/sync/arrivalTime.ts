import type { Store } from '../store/store';

const lastArrivals = new WeakMap<Store, number>();

// Some edits by earlier versions have an `hlc` that does not begin with a time. They are ignored, since one of them
// could count as later than all real times.
const LAST_SQL = `SELECT SUBSTR(MAX(hlc), 1, 13) AS ms FROM column_edits WHERE hlc GLOB '${'[0-9]'.repeat(13)}-*'`;

/**
 * The time at which an upload arrives, always later than the one before. If this PC's clock was set back, new edits
 * would otherwise count as older than stored ones, and lose.
 */
export function arrivalTime(store: Store): number {
  const previousMs = lastArrivals.get(store) ?? Number(store.get<{ ms: string | null }>(LAST_SQL)?.ms);
  const ms = Math.max(Date.now(), previousMs + 1);
  lastArrivals.set(store, ms);
  return ms;
}
