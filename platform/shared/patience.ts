// Adds time limits to requests. Without them, a request on a frozen connection might never end. Import only types here:
// the sync client's worker also loads this file, but none of the app's other files.
import type { FetchInit, PlatformFetch } from '@/core/device/platform';

const answerMs = 20_000;
/**
 * Uploads get more time for each byte. On a slow connection, a large picture could otherwise time out at each attempt.
 */
const bytesASecond = 2048;
/**
 * Time limit for requests that can take long: a report may read years of bills, and sending a sale to TallyPrime takes
 * as long as that program needs.
 */
const longWorkMs = 120_000;
const longWork = /\/v1\/companies\/[^/]+\/(reports|tally)\//;

const sizeOf = (body: FetchInit['body'] = '') =>
  typeof body === 'string' ? new TextEncoder().encode(body).byteLength : body.byteLength;

const limitOf = (url: string, body: FetchInit['body']) =>
  (longWork.test(url) ? longWorkMs : answerMs) + (sizeOf(body) / bytesASecond) * 1000;

interface Limit {
  readonly ms: number;
  /** Aborted when the time is up. */
  readonly end: AbortController;
  onLate?(): void;
}

async function within<T>({ ms, end, onLate }: Limit, work: () => Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      const error = new Error(`timed out after ${Math.round(ms / 1000)} s`);
      // Reject first: the platform's error for an aborted request may not mention the timeout.
      reject(error);
      end.abort(error);
      onLate?.();
    }, ms);
  });
  try {
    return await Promise.race([work(), late]);
  } finally {
    clearTimeout(timer);
  }
}

/** Browsers keep up to this many connections to one server. */
const mostConnections = 6;
const probeMs = 2000;

/**
 * Sends a short request over each idle connection to the server, so that dead ones are closed. After a network failure,
 * a connection can be dead without an error, and the next request on it would time out.
 */
function dropIdleConnections(fetch: typeof globalThis.fetch, url: string): void {
  const { origin } = new URL(url);
  for (let probe = 0; probe < mostConnections; probe += 1) {
    const end = new AbortController();
    const ask = () => fetch(origin, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: end.signal });
    within({ ms: probeMs, end }, ask).catch(() => undefined);
  }
}

/** `fetch` with a time limit, for the REST client. `onLate` is called after each timeout. */
export function patientFetch(fetch: typeof globalThis.fetch, onLate: () => void): PlatformFetch {
  return async (url, init) => {
    const end = new AbortController();
    const limit = {
      ms: limitOf(url, init?.body),
      end,
      onLate() {
        dropIdleConnections(fetch, url);
        onLate();
      },
    };
    const response = await within(limit, () => fetch(url, { ...init, signal: end.signal }));
    return {
      status: response.status,
      ok: response.ok,
      headers: response.headers,
      text: () => within(limit, () => response.text()),
      json: () => within(limit, () => response.json()),
      arrayBuffer: () => within(limit, () => response.arrayBuffer()),
    };
  };
}

const helloMs = 20_000;
/**
 * A stream that was silent for this long may be dead, since the service sends something at least every 20 s. The stream
 * is opened again when the user returns to the app.
 */
export const quietMs = helloMs + 5000;
/** A stream that was silent for this long counts as dead and is ended, so that the sync client connects again. */
export const silenceMs = 2 * helloMs + 5000;

interface OpenStream {
  heardMs: number;
  end(): void;
}

/** `fetch` for the sync client. `refresh` ends silent streams, so that the sync client connects again. */
export function syncTransport(fetch: typeof globalThis.fetch) {
  const streams = new Set<OpenStream>();

  function refresh(silentMs: number): void {
    for (const stream of streams) if (Date.now() - stream.heardMs >= silentMs) stream.end();
  }

  function readerOf(body: ReadableStream<Uint8Array>) {
    const reader = body.getReader();
    // Ends the stream. A pending `read` then resolves as if the service had ended the stream.
    const cancel = (reason?: unknown) => {
      streams.delete(stream);
      return reader.cancel(reason);
    };
    const stream = { heardMs: Date.now(), end: () => void cancel().catch(() => undefined) };
    streams.add(stream);
    async function read() {
      const timer = setTimeout(stream.end, silenceMs);
      try {
        return await reader.read();
      } finally {
        clearTimeout(timer);
        stream.heardMs = Date.now();
      }
    }
    return { read, cancel };
  }

  async function run(url: string, init: RequestInit = {}): Promise<Response> {
    const end = new AbortController();
    const { signal } = init;
    if (signal?.aborted) end.abort(signal.reason);
    signal?.addEventListener('abort', () => end.abort(signal.reason));
    function onLate() {
      dropIdleConnections(fetch, url);
      refresh(0);
    }
    const limit = { ms: answerMs, end, onLate };
    const response = await within(limit, () => fetch(url, { ...init, signal: end.signal }));
    const { ok, status, statusText, headers, body } = response;
    const text = () => within(limit, () => response.text());
    const json = () => within(limit, () => response.json());
    // The members of a response that the sync client uses.
    return {
      ok,
      status,
      statusText,
      headers,
      text,
      json,
      body: body && { getReader: () => readerOf(body) },
    } as Response;
  }

  return { fetch: run, refresh };
}

/**
 * Name of the channel on which a page asks the browser's sync client to connect again. The sync client runs in a worker
 * where browsers support that.
 */
const channel = 'garvel-sync-refresh';

const ofSync = /\/(sync\/stream|write-checkpoint2\.json)(\?|$)/;

/**
 * Supervises the requests of the sync client in a page or worker. The sync client always uses the global `fetch`, so
 * this function replaces the global `fetch` for these requests.
 */
export function superviseSync(scope: { fetch: typeof globalThis.fetch }): void {
  const fetch = scope.fetch.bind(scope);
  const transport = syncTransport(fetch);
  scope.fetch = (url, init) => (ofSync.test(`${url}`) ? transport.fetch(`${url}`, init) : fetch(url, init));
  new BroadcastChannel(channel).onmessage = ({ data }) => transport.refresh(Number(data));
}

/**
 * Returns a function that a page calls when the connection may be dead. The sync client then ends all streams that were
 * silent for the given time.
 */
export function refresher(): (silentMs: number) => void {
  const syncClients = new BroadcastChannel(channel);
  return (silentMs) => syncClients.postMessage(silentMs);
}
