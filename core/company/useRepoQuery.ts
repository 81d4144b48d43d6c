import { useLayoutEffect, useMemo, useRef, useSyncExternalStore } from 'react';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { useCompanyScope } from './companyContext';
import { queryKey } from './liveQueries';

export interface RepoQuery<Data> {
  readonly data: Data;
  /** No answer has come since the screen was opened. */
  readonly isLoading: boolean;
  /** What is shown answers an earlier question: the query or its parameters have changed since. */
  readonly isFetching: boolean;
  readonly error: unknown;
}

const readings = new WeakMap<readonly Row[], WeakMap<object, unknown>>();

/** Dozens of a screen's parts read the same settings, which takes longer than all else that they do: it is done once. */
function readOnce<Data>(rows: Row[], mapper: (rows: Row[]) => Data): Data {
  const byMapper = readings.get(rows) ?? new WeakMap<object, unknown>();
  readings.set(rows, byMapper);
  if (!byMapper.has(mapper)) byMapper.set(mapper, mapper(rows));
  return byMapper.get(mapper) as Data;
}

/** Runs a repository's query, and runs it again whenever a table that it reads changes. The mapper also takes no rows. */
export function useRepoQuery<Data>(query: SqlQuery, mapper: (rows: Row[]) => Data): RepoQuery<Data> {
  const { queries } = useCompanyScope();
  const key = queryKey(query);
  // biome-ignore lint/correctness/useExhaustiveDependencies: callers build an equal query in each render
  const live = useMemo(() => queries.ask(query), [queries, key]);
  // The query is on its way before the screen is painted.
  useLayoutEffect(() => live.hold(), [live]);
  const answer = useSyncExternalStore(live.subscribe, live.get);

  // A list that is searched keeps its former rows until the new ones are there.
  const former = useRef(answer);
  useLayoutEffect(() => {
    if (!answer.isLoading) former.current = answer;
  }, [answer]);
  const { rows, isLoading, error } = answer.isLoading ? former.current : answer;
  return { data: readOnce(rows, mapper), isLoading, isFetching: answer.isLoading, error };
}
