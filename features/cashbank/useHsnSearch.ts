import { useInfiniteQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { NetworkError } from '@/core/api/errors';
import { useApi } from '@/core/app/accessors';

const TYPING_PAUSE_MS = 250;
const PAGE = 30;
/** The list of codes hardly ever changes. */
const FRESH_MS = 60 * 60 * 1000;

/** Searches the service's list of HSN and SAC codes while the user types. It asks for nothing until it is enabled. */
export function useHsnSearch(enabled: boolean) {
  const api = useApi();
  const [query, setQuery] = useState('');
  const [text, setText] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setText(query.trim()), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [query]);

  const { data, error, isFetching, hasNextPage, fetchNextPage } = useInfiniteQuery({
    queryKey: ['hsn', text],
    queryFn: ({ pageParam }) => api.searchHsnCodes(text, { limit: PAGE, offset: pageParam }),
    initialPageParam: 0,
    getNextPageParam(last, pages) {
      const loaded = pages.reduce((count, { items }) => count + items.length, 0);
      // After an empty page the next would begin at the same place, and be asked for again and again.
      return last.items.length > 0 && loaded < last.total ? loaded : null;
    },
    enabled,
    staleTime: FRESH_MS,
  });
  const offline = error instanceof NetworkError;

  return {
    query,
    setQuery,
    items: data?.pages.flatMap(({ items }) => items) ?? [],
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
