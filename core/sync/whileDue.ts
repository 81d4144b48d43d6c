import type { CompanyDatabase, Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { watchQuery } from '@/data/store/watchQuery';

const askAgainMs = 20_000;

interface Task {
  readonly query: SqlQuery;
  readonly isDue: (rows: readonly Row[]) => boolean;
  readonly ask: () => Promise<unknown>;
  readonly onError: (error: unknown) => void;
}

/**
 * Watches a query, and calls `ask` whenever `isDue` is true for its rows. Repeats a failed call after some time.
 * Returns a function that stops watching.
 */
export function whileDue(db: CompanyDatabase, { query, isDue, ask, onError }: Task): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let stopped = false;
  const attempt = () =>
    ask().catch((error) => {
      if (stopped) return;
      onError(error);
      clearTimeout(timer);
      timer = setTimeout(attempt, askAgainMs);
    });
  const stop = watchQuery(
    db,
    query,
    isDue,
    (due) => {
      clearTimeout(timer);
      if (due) void attempt();
    },
    onError,
  );
  return () => {
    stopped = true;
    clearTimeout(timer);
    stop();
  };
}
