// No request ends by itself: a link that freezes, as when a phone is carried out of the Wi-Fi, answers nothing and refuses
// nothing. The build hands this file to the sync client's worker too, so it takes nothing from other files but types.
import type { FetchInit, PlatformFetch } from '@/core/device/platform';

const answerMs = 20_000;
/** A logo on a slow line must arrive, not start anew for ever. */
const bytesASecond = 2048;
/** A report may go through years of bills, and a sale for TallyPrime waits for that program too. */
const longWorkMs = 120_000;
const longWork = /\/v1\/companies\/[^/]+\/(reports|tally)\//;

const sizeOf = (body: FetchInit['body'] = '') =>
  typeof body === 'string' ? new TextEncoder().encode(body).byteLength : body.byteLength;

const limitOf = (url: string, body: FetchInit['body']) =>
  (longWork.test(url) ? longWorkMs : answerMs) + (sizeOf(body) / bytesASecond) * 1000;

interface Limit {
  readonly ms: number;
  /** What is ended when the time is up. */
  readonly end: AbortController;
  onLate?(): void;
}

async function within<T>({ ms, end, onLate }: Limit, work: () => Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      const error = new Error(`timed out after ${Math.round(ms / 1000)} s`);
      // Rejected first: the words of a shell for an aborted request would not say why.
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

/** As many connections to one server as a browser keeps. */
const mostConnections = 6;
const probeMs = 2000;

/**
 * Uses up the connections that lie ready. After a freeze they are dead without a sign, and each next request would take one
 * and wait in vain.
 */
function dropIdleConnections(fetch: typeof globalThis.fetch, url: string): void {
  const { origin } = new URL(url);
  for (let probe = 0; probe < mostConnections; probe += 1) {
    const end = new AbortController();
    const ask = () => fetch(origin, { method: 'HEAD', mode: 'no-cors', cache: 'no-store', signal: end.signal });
    within({ ms: probeMs, end }, ask).catch(() => undefined);
  }
}

/** The transport of the REST client. `onLate` hears of requests that were given up. */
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
/** Longer than the service is ever silent on an open stream: whoever has a doubt has it made anew. */
export const quietMs = helloMs + 5000;
/** After two hellos that did not come, a stream is taken for dead in any case. */
export const silenceMs = 2 * helloMs + 5000;

interface OpenStream {
  heardMs: number;
  end(): void;
}

/**
 * The transport of the sync client, which would wait for ever on a connection that is dead. It connects anew by itself when
 * its stream ends; `refresh` ends those that have been silent for so long.
 */
export function syncTransport(fetch: typeof globalThis.fetch) {
  const streams = new Set<OpenStream>();

  function refresh(silentMs: number): void {
    for (const stream of streams) if (Date.now() - stream.heardMs >= silentMs) stream.end();
  }

  function readerOf(body: ReadableStream<Uint8Array>) {
    const reader = body.getReader();
    // Pending reads then end as if the service had ended the stream.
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
    // The little that the sync client asks of a response.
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

/** By this name a page tells the sync client of its browser, which runs in a worker where it can, to connect anew. */
const channel = 'garvel-sync-refresh';

const ofSync = /\/(sync\/stream|write-checkpoint2\.json)(\?|$)/;

/** Gives the sync client that runs in a page or worker its transport. It knows no other than the global one. */
export function superviseSync(scope: { fetch: typeof globalThis.fetch }): void {
  const fetch = scope.fetch.bind(scope);
  const transport = syncTransport(fetch);
  scope.fetch = (url, init) => (ofSync.test(`${url}`) ? transport.fetch(`${url}`, init) : fetch(url, init));
  new BroadcastChannel(channel).onmessage = ({ data }) => transport.refresh(Number(data));
}

/** What a page calls when it has reason to doubt the connection. */
export function refresher(): (silentMs: number) => void {
  const told = new BroadcastChannel(channel);
  return (silentMs) => told.postMessage(silentMs);
}
