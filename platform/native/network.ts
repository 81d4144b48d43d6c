import { AppState } from 'react-native';
import { patientFetch, quietMs, syncTransport } from '../shared/patience';

const plainFetch: typeof fetch = (...request) => fetch(...request);
const transport = syncTransport(plainFetch);

// A phone may have changed its network while the app was in the background.
AppState.addEventListener('change', (state) => {
  if (state === 'active') transport.refresh(quietMs);
});

/** For the REST client. When it waits in vain, the sync client's open connection is made anew too. */
export const restFetch = patientFetch(plainFetch, () => transport.refresh(0));

/** For the sync client. */
export const syncFetch = {
  supportsStreams: true,
  run: ({ resource, request }: { resource: string; request: RequestInit }) => transport.fetch(resource, request),
};
