import { useInfiniteQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { NetworkError } from '@/core/api/errors';
import { useApi } from '@/core/app/accessors';
import { isItemCode } from '@/domain/items/itemValidation';
import type { ItemKind } from '../items/sellKind';

const listOf = { goods: 'hsn', service: 'sac' } as const;

const TYPING_PAUSE_MS = 250;
const PAGE = 30;
/** How soon a network that was gone is tried again. */
const ASK_AGAIN_MS = 3_000;
/** The list of codes hardly ever changes. */
const FRESH_MS = 60 * 60 * 1000;

/**
 * Searches the service's list of HSN and SAC codes while the user types; for an item of a known kind, those that it can have.
 * It asks for nothing until it is enabled.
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
      // After an empty page the next would begin at the same place, and be asked for again and again.
      return last.items.length > 0 && loaded < last.total ? loaded : null;
    },
    enabled,
    staleTime: FRESH_MS,
    // Without it, the codes would stay away until something else was typed.
    refetchInterval: ({ state }) => (state.fetchFailureReason instanceof NetworkError ? ASK_AGAIN_MS : false),
  });
  // While it is tried again, the search has neither codes nor an error: the notice must not blink.
  const [offline, setOffline] = useState(false);
  const isOffline = error instanceof NetworkError;
  if (offline !== isOffline && !(isFetching && !data)) setOffline(isOffline);
  const found = data?.pages.flatMap(({ items }) => items) ?? [];

  return {
    query,
    setQuery,
    items: found.filter(({ code }) => !kind || isItemCode(kind === 'service', code)),
    total: data?.pages[0]?.total ?? 0,
    // While the typing has not paused, the codes at hand answer an earlier text.
    loading: isFetching || query.trim() !== text,
    hasMore: hasNextPage,
    loadMore() {
      // Asked for again, a page on its way would be given up and begun anew.
      if (!isFetching) void fetchNextPage();
    },
    offline,
    failed: error !== null && !offline,
  };
}
