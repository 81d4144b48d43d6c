import { AppState } from 'react-native';
import { patientFetch, quietMs, syncTransport } from '../shared/patience';

const plainFetch: typeof fetch = (...request) => fetch(...request);
const transport = syncTransport(plainFetch);

// Connects again when the user returns to the app and the sync connection was silent for a while. The phone may have
// changed its network meanwhile.
AppState.addEventListener('change', (state) => {
  if (state === 'active') transport.refresh(quietMs);
});

/** `fetch` for the REST client. If a request times out, the connection of the sync client is opened again as well. */
export const restFetch = patientFetch(plainFetch, () => transport.refresh(0));

export const syncFetch = {
  supportsStreams: true,
  run: ({ resource, request }: { resource: string; request: RequestInit }) => transport.fetch(resource, request),
};
