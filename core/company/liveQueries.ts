import { tableColumns } from '@/data/schema/schema';
import type { CompanyDatabase, Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { watchQuery } from '@/data/store/watchQuery';

/** What a watched query has given so far. */
interface LiveAnswer {
  readonly rows: Row[];
  /** Nothing has come yet, neither rows nor an error. */
  readonly isLoading: boolean;
  /** Null unless the last run failed. */
  readonly error: unknown;
}

interface LiveQuery {
  get(): LiveAnswer;
  subscribe(listener: () => void): () => void;
  /** The query runs, and runs again after every change, while at least one holder is left. */
  hold(): () => void;
  /** Runs it again now, as after a failure. */
  retry(): void;
}

export const nothingYet: LiveAnswer = { rows: [], isLoading: true, error: null };

/** Stands in for a query that is not to be run. */
export const restingQuery: LiveQuery = {
  get: () => nothingYet,
  subscribe: () => () => {},
  hold: () => () => {},
  retry() {},
};

const tableNames: ReadonlySet<string> = new Set([...Object.keys(tableColumns), 'ps_crud']);

/** Asking the database which tables a statement reads takes longer than most of our statements. */
const tablesNamedIn = (sql: string) => [...new Set(sql.match(/\w+/g))].filter((word) => tableNames.has(word));

/** Queries with the same key give the same rows. */
export const queryKey = ({ sql, params }: SqlQuery) =>
  JSON.stringify([sql, params], (_, value) => (typeof value === 'bigint' ? `${value}n` : value));

/**
 * The watched queries of one open company. A screen's parts often ask the same (the settings, the user's rights): the
 * database is asked once for all of them.
 */
export class LiveQueries {
  private readonly db: Pick<CompanyDatabase, 'getAll' | 'onChange' | 'resolveTables'>;
  private readonly shared = new Map<string, LiveQuery>();

  constructor(db: Pick<CompanyDatabase, 'getAll' | 'onChange'>) {
    this.db = {
      getAll: (sql, params) => db.getAll(sql, params),
      onChange: (handler, options) => db.onChange(handler, options),
      resolveTables: async (sql) => tablesNamedIn(sql),
    };
  }

  ask(query: SqlQuery): LiveQuery {
    const key = queryKey(query);
    const asked = this.shared.get(key) ?? this.watch(query, key);
    this.shared.set(key, asked);
    return asked;
  }

  private watch(query: SqlQuery, key: string): LiveQuery {
    const listeners = new Set<() => void>();
    let answer = nothingYet;
    let holders = 0;
    let stop = () => {};
    const tell = (next: LiveAnswer) => {
      answer = next;
      for (const listener of listeners) listener();
    };
    const start = () => {
      const onRows = (rows: Row[]) => tell({ rows, isLoading: false, error: null });
      const onError = (error: unknown) => tell({ rows: [], isLoading: false, error });
      stop = watchQuery(this.db, query, (rows) => rows, onRows, onError);
    };
    const live: LiveQuery = {
      get: () => answer,
      subscribe(listener) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
      hold: () => {
        holders += 1;
        if (holders === 1) {
          // The next screen takes hold just after the last one has let go: whoever asks later must still find this one.
          this.shared.set(key, live);
          start();
        }
        return () => {
          holders -= 1;
          if (holders > 0) return;
          stop();
          if (this.shared.get(key) === live) this.shared.delete(key);
        };
      },
      retry() {
        if (holders === 0) return;
        stop();
        start();
      },
    };
    return live;
  }
}
