import { type RepoQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { useSettled } from './useSettled';

/** The number of rows to show. Users who don't find the record among them type another letter. */
export const PICK_ROWS = 30;

/**
 * Slightly longer than a scanner's pause between two keys, so that scanning a code does not start searches for parts of
 * it. For a person who types, it is too short to notice.
 */
const SEARCH_PAUSE_MS = 60;

/**
 * The rows of a list from which the user picks one record. If `typed` is null, the list is closed, and nothing is
 * loaded.
 */
export function usePickSearch<Data>(
  typed: string | null,
  queryOf: (search: string) => SqlQuery,
  mapper: (rows: Row[]) => Data,
): RepoQuery<Data> {
  const search = useSettled(typed ?? '', SEARCH_PAUSE_MS);
  // An empty box shows all rows at once. Otherwise a list that is opened again would briefly show the rows of the last
  // search.
  const searchText = typed === '' ? '' : search;
  const result = useRepoQuery(typed === null ? null : queryOf(searchText), mapper);
  return { ...result, isFetching: typed !== null && (result.isFetching || searchText !== typed) };
}
