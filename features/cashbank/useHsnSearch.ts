import { useInfiniteQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { NetworkError } from '@/core/api/errors';
import { useApi } from '@/core/app/accessors';
import { isItemCode } from '@/domain/items/itemValidation';
import type { ItemKind } from '../items/sellKind';

const listOf = { goods: 'hsn', service: 'sac' } as const;

const TYPING_PAUSE_MS = 250;
const PAGE = 30;
/** Interval of retries while offline. */
const ASK_AGAIN_MS = 3_000;
/** Results count as fresh for an hour, since the codes hardly ever change. */
const FRESH_MS = 60 * 60 * 1000;

/**
 * Searches the service's list of HSN and SAC codes while the user types. `kind` limits the results to goods or
 * services. No request is sent before `enabled` is true.
 */
export function useHsnSearch(enabled: boolean, kind?: ItemKind) {
  const api = useApi();
  const [query, setQuery] = useState('');
  const [text, setText] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setText(query.trim()), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [query]);

  const { data, error, isFetching, hasNextPage, fetchNextPage } = useInfiniteQuery({
    queryKey: ['hsn', text, kind],
    queryFn: ({ pageParam }) =>
      api.searchHsnCodes(text, { kind: kind && listOf[kind], limit: PAGE, offset: pageParam }),
    initialPageParam: 0,
    getNextPageParam(last, pages) {
      const loaded = pages.reduce((count, { items }) => count + items.length, 0);
      // An empty page ends the list. Otherwise the next request would have the same offset, and the same page would be
      // requested endlessly.
      return last.items.length > 0 && loaded < last.total ? loaded : null;
    },
    enabled,
    staleTime: FRESH_MS,
    // While the service cannot be reached, retries without any action of the user.
    refetchInterval: ({ state }) => (state.fetchFailureReason instanceof NetworkError ? ASK_AGAIN_MS : false),
  });
  // Whether to show the offline notice. Keeps its value during a retry, so that the notice does not flicker.
  const [offline, setOffline] = useState(false);
  const isOffline = error instanceof NetworkError;
  if (offline !== isOffline && !(isFetching && !data)) setOffline(isOffline);
  const found = data?.pages.flatMap(({ items }) => items) ?? [];

  return {
    query,
    setQuery,
    items: found.filter(({ code }) => !kind || isItemCode(kind === 'service', code)),
    total: data?.pages[0]?.total ?? 0,
    // Until the user pauses typing, the results still belong to an earlier text.
    loading: isFetching || query.trim() !== text,
    hasMore: hasNextPage,
    loadMore() {
      // Another call would cancel the running request and start it again.
      if (!isFetching) void fetchNextPage();
    },
    offline,
    failed: error !== null && !offline,
  };
}
