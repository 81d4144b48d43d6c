import { NetworkError } from '@/core/api/errors';

/**
 * Query options for reports and the GST check: they are fetched whenever their screen opens, but not when the window
 * gets the focus.
 */
export const reportQueryOptions = {
  staleTime: 0,
  refetchOnWindowFocus: false,
  refetchOnReconnect: true,
  // Retries once, but not offline, where a retry would only delay the saved copy.
  retry: (failures: number, error: unknown) => failures < 1 && !(error instanceof NetworkError),
} as const;
