import { type RepoQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { useSettled } from './useSettled';

/** Whoever does not find it among these types another letter. */
export const PICK_ROWS = 30;

/** Just longer than a scanner takes between two keys: a scanned code starts no search, and a typist never waits. */
const SEARCH_PAUSE_MS = 60;

/** The rows of a list that one record is picked from. Null stands for a list that is closed, and asks nothing. */
export function usePickSearch<Data>(
  typed: string | null,
  queryOf: (search: string) => SqlQuery,
  mapper: (rows: Row[]) => Data,
): RepoQuery<Data> {
  const search = useSettled(typed ?? '', SEARCH_PAUSE_MS);
  // An emptied box shows all at once, or a list that is opened again would flash the last search's rows.
  const asked = typed === '' ? '' : search;
  const read = useRepoQuery(typed === null ? null : queryOf(asked), mapper);
  return { ...read, isFetching: typed !== null && (read.isFetching || asked !== typed) };
}
