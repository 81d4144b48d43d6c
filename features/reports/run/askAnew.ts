import { NetworkError } from '@/core/api/errors';

/** How a report and its check are asked for: at every opening, never because a window got the focus. */
export const askAnew = {
  staleTime: 0,
  refetchOnWindowFocus: false,
  refetchOnReconnect: true,
  // A second try without a network would only keep the saved copy waiting.
  retry: (failures: number, error: unknown) => failures < 1 && !(error instanceof NetworkError),
} as const;
