import { tableColumns } from '@/data/schema/schema';
import type { CompanyDatabase, Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { watchQuery } from '@/data/store/watchQuery';

/** The latest result of a watched query. */
interface LiveAnswer {
  readonly rows: Row[];
  /** True until the first result or error. */
  readonly isLoading: boolean;
  /** The error of the last run, or null if there was none. */
  readonly error: unknown;
}

interface LiveQuery {
  get(): LiveAnswer;
  subscribe(listener: () => void): () => void;
  /** Runs the query, and again when its tables change, until every caller has called the returned function. */
  hold(): () => void;
  /** Runs the query again now, e.g. after an error. */
  retry(): void;
}

export const nothingYet: LiveAnswer = { rows: [], isLoading: true, error: null };

/** Used in place of a query that is not to be run. */
export const restingQuery: LiveQuery = {
  get: () => nothingYet,
  subscribe: () => () => {},
  hold: () => () => {},
  retry() {},
};

const tableNames: ReadonlySet<string> = new Set([...Object.keys(tableColumns), 'ps_crud']);

/** Finds the tables of a query in its SQL text, which saves a call to the database. */
const tablesNamedIn = (sql: string) => [...new Set(sql.match(/\w+/g))].filter((word) => tableNames.has(word));

/** A text that is equal for queries with the same SQL and parameters. */
export const queryKey = ({ sql, params }: SqlQuery) =>
  JSON.stringify([sql, params], (_, value) => (typeof value === 'bigint' ? `${value}n` : value));

/**
 * The watched queries of an open company. Parts of a screen often need the same rows, e.g. the settings. Such a query
 * runs only once for all of them.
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
    const liveQuery = this.shared.get(key) ?? this.watch(query, key);
    this.shared.set(key, liveQuery);
    return liveQuery;
  }

  private watch(query: SqlQuery, key: string): LiveQuery {
    const listeners = new Set<() => void>();
    let answer = nothingYet;
    let holders = 0;
    let stop = () => {};
    const publish = (next: LiveAnswer) => {
      answer = next;
      for (const listener of listeners) listener();
    };
    const start = () => {
      const onRows = (rows: Row[]) => publish({ rows, isLoading: false, error: null });
      const onError = (error: unknown) => publish({ rows: [], isLoading: false, error });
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
          // Adds the query to `shared` again: the former screen may have just released the query, and so removed it.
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
