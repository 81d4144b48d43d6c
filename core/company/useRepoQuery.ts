import { useLayoutEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { useInFront } from '../navigation/inFront';
import { useCompanyScope } from './companyContext';
import { nothingYet, queryKey, restingQuery } from './liveQueries';

export interface RepoQuery<Data> {
  readonly data: Data;
  /** True while the query has neither a result nor an error to show. */
  readonly isLoading: boolean;
  /** True while `data` is missing or still belongs to the former query. */
  readonly isFetching: boolean;
  readonly error: unknown;
  /** Runs the query again after an error. */
  readonly retry: () => void;
}

const mappedRows = new WeakMap<readonly Row[], WeakMap<object, unknown>>();

/**
 * Maps a query's rows only once for each mapper. Many components on a screen read the settings, and each would
 * otherwise map all of them again.
 */
function readOnce<Data>(rows: Row[], mapper: (rows: Row[]) => Data): Data {
  const byMapper = mappedRows.get(rows) ?? new WeakMap<object, unknown>();
  mappedRows.set(rows, byMapper);
  if (!byMapper.has(mapper)) byMapper.set(mapper, mapper(rows));
  return byMapper.get(mapper) as Data;
}

function useLiveQuery<Data>(
  query: SqlQuery | null,
  mapper: (rows: Row[]) => Data,
  keepsFormer: boolean,
): RepoQuery<Data> {
  const { queries } = useCompanyScope();
  const inFront = useInFront();
  const key = query && queryKey(query);
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers build an equal query in each render
  const live = useMemo(() => (query && inFront ? queries.ask(query) : restingQuery), [queries, key, inFront]);
  // A layout effect starts the query before the screen is painted.
  useLayoutEffect(() => live.hold(), [live]);
  const fresh = useSyncExternalStore(live.subscribe, live.get);

  const former = useRef({ key, answer: fresh });
  useLayoutEffect(() => {
    if (!fresh.isLoading || key === null) former.current = { key, answer: fresh };
  }, [key, fresh]);
  // A screen that returns to the front shows its former data until the same query has run again.
  const sameQuestion = former.current.key === key;
  const formerAnswer = key !== null && (keepsFormer || sameQuestion) ? former.current.answer : nothingYet;
  const answer = fresh.isLoading ? formerAnswer : fresh;
  const isLoading = key !== null && answer.isLoading;
  const isFetching = isLoading || (key !== null && fresh.isLoading && !sameQuestion);
  return { data: readOnce(answer.rows, mapper), isLoading, isFetching, error: answer.error, retry: live.retry };
}

/**
 * Runs a repository's query, and again whenever its tables change. `mapper` gets an empty list until the first rows
 * arrive.
 */
export const useRepoQuery = <Data>(query: SqlQuery | null, mapper: (rows: Row[]) => Data): RepoQuery<Data> =>
  useLiveQuery(query, mapper, true);

/**
 * Like `useRepoQuery`, for a page, sheet or printout of a single record. When another record is opened, the former
 * record disappears at once, not only when the new one is loaded.
 */
export const useRecordQuery = <Data>(query: SqlQuery | null, mapper: (rows: Row[]) => Data): RepoQuery<Data> =>
  useLiveQuery(query, mapper, false);

export type ReadState = Pick<RepoQuery<unknown>, 'isLoading' | 'error' | 'retry'>;

/**
 * Combines the states of several queries: loading while any query is loading, and with an error if any query has
 * failed.
 */
export function allReads(...reads: readonly ReadState[]): ReadState {
  const failed = reads.filter(({ error }) => error);
  return {
    isLoading: reads.some(({ isLoading }) => isLoading),
    error: failed[0]?.error ?? null,
    retry() {
      for (const read of failed) read.retry();
    },
  };
}
