import type { CompanyDatabase, Row } from './database';
import type { SqlQuery } from './sql';

/**
 * Minimum time between two runs of a query. Without it, many changes in quick succession, e.g. during a download, would
 * run every open query again each time.
 */
const throttleMs = 30;

function logFailure(error: unknown) {
  console.error('[garvel/data] watch failed', error);
}

/** Runs a query, and again whenever a table that it reads changes. Returns a function that stops it. */
export function watchQuery<T>(
  db: Pick<CompanyDatabase, 'resolveTables' | 'getAll' | 'onChange'>,
  query: SqlQuery,
  mapper: (rows: Row[]) => T,
  onResult: (result: T) => void,
  onError: (error: unknown) => void = logFailure,
): () => void {
  let stopped = false;
  let unregister: (() => void) | undefined;
  let lastStarted = 0;
  let lastDelivered = 0;

  const reportError = (error: unknown) => {
    if (!stopped) onError(error);
  };

  async function run() {
    lastStarted += 1;
    const runNumber = lastStarted;
    try {
      const rows = await db.getAll(query.sql, query.params);
      // Runs can overlap: an older result must not replace a newer one.
      if (stopped || runNumber < lastDelivered) return;
      lastDelivered = runNumber;
      onResult(mapper(rows));
    } catch (error) {
      reportError(error);
    }
  }

  async function start() {
    try {
      const tables = await db.resolveTables(query.sql, query.params);
      if (!stopped) unregister = db.onChange({ onChange: run }, { tables, throttleMs, triggerImmediate: true });
    } catch (error) {
      reportError(error);
    }
  }
  void start();

  return () => {
    stopped = true;
    unregister?.();
    unregister = undefined;
  };
}
