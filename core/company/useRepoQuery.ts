import { useLayoutEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { useInFront } from '../navigation/inFront';
import { useCompanyScope } from './companyContext';
import { nothingYet, queryKey, restingQuery } from './liveQueries';

export interface RepoQuery<Data> {
  readonly data: Data;
  /** No answer has come since the screen was opened. */
  readonly isLoading: boolean;
  /** What is shown answers an earlier question: the query or its parameters have changed since. */
  readonly isFetching: boolean;
  readonly error: unknown;
  /** Asks again, after a failure. */
  readonly retry: () => void;
}

const readings = new WeakMap<readonly Row[], WeakMap<object, unknown>>();

/** Dozens of a screen's parts read the same settings, which takes longer than all else that they do: it is done once. */
function readOnce<Data>(rows: Row[], mapper: (rows: Row[]) => Data): Data {
  const byMapper = readings.get(rows) ?? new WeakMap<object, unknown>();
  readings.set(rows, byMapper);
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
  // The query is on its way before the screen is painted.
  useLayoutEffect(() => live.hold(), [live]);
  const fresh = useSyncExternalStore(live.subscribe, live.get);

  const former = useRef({ key, answer: fresh });
  useLayoutEffect(() => {
    if (!fresh.isLoading || key === null) former.current = { key, answer: fresh };
  }, [key, fresh]);
  // A screen that comes to the front again shows what it showed, until the same question is answered anew.
  const sameQuestion = former.current.key === key;
  const meanwhile = key !== null && (keepsFormer || sameQuestion) ? former.current.answer : nothingYet;
  const answer = fresh.isLoading ? meanwhile : fresh;
  const isLoading = key !== null && answer.isLoading;
  const isFetching = isLoading || (key !== null && fresh.isLoading && !sameQuestion);
  return { data: readOnce(answer.rows, mapper), isLoading, isFetching, error: answer.error, retry: live.retry };
}

/**
 * Runs a repository's query, and runs it again whenever a table that it reads changes, for as long as its screen is in
 * front. A list that is searched keeps its former rows until the new ones are there. Null asks nothing and is not
 * loading. The mapper also takes no rows.
 */
export const useRepoQuery = <Data>(query: SqlQuery | null, mapper: (rows: Row[]) => Data): RepoQuery<Data> =>
  useLiveQuery(query, mapper, true);

/** As `useRepoQuery`, for a page, sheet or print of one record: asked for another, it is loading and shows none. */
export const useRecordQuery = <Data>(query: SqlQuery | null, mapper: (rows: Row[]) => Data): RepoQuery<Data> =>
  useLiveQuery(query, mapper, false);

export type ReadState = Pick<RepoQuery<unknown>, 'isLoading' | 'error' | 'retry'>;

/** Several reads as one: it is there when all are, and has failed when one has. */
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
