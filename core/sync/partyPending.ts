import type { RepoQuery } from '../company/useRepoQuery';

/**
 * Whether a document's party is still loading. Until it is loaded, `useRepoQuery` returns the party of the document
 * that was open before.
 */
export function partyPending(
  requestedId: string | null | undefined,
  loadedId: string | null | undefined,
  { isLoading, isFetching }: Pick<RepoQuery<unknown>, 'isLoading' | 'isFetching'>,
): boolean {
  return Boolean(requestedId) && loadedId !== requestedId && (isLoading || isFetching);
}
