/*
 * Checks the time limits of requests and the end of silent streams, with fake timers so that
 * minutes pass at once. Requests go to `frozen`, which never answers, or to streams that stop
 * sending when a test says so. `openStream` reads a stream as the sync client would and reports
 * whether it has ended. Tests start the work first, then move the clock to just before or after a
 * limit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { patientFetch, quietMs, silenceMs, syncTransport } from './patience';

// The fake timers replace `Date` as well, so the age of a stream grows together with the timers.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A connection that accepts requests but never answers. A request only ends when it is aborted. */
const frozen: typeof fetch = (_, init) =>
  new Promise((_, reject) => init?.signal?.addEventListener('abort', () => reject(new Error('aborted'))));

// The limit is 20 s, or 120 s for a report, plus one second for every 2048 bytes sent. The bill
// has 20,480 bytes and gets 20 + 10 = 30 s, and the picture has 1,048,576 bytes and gets 20 + 512
// = 532 s.
test.each([
  ['a question', '/v1/turn', '{}', 20],
  ['a bill of 20 KB', '/v1/sync/upload', 'x'.repeat(20 * 1024), 30],
  ['a picture of 1 MB', '/v1/companies/c/item-images/i/file', new Uint8Array(1024 * 1024), 532],
  ['a report', '/v1/companies/c/reports/sale', '{}', 120],
])('%s without an answer times out', async (_, path, body, seconds) => {
  const onLate = vi.fn();
  const failed = vi.fn();
  patientFetch(frozen, onLate)(`http://shop${path}`, { method: 'POST', body }).catch(failed);
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
  expect(failed).not.toHaveBeenCalled();
  // Goes 9 ms past the full second, because even the two bytes of `{}` add about 1 ms to the
  // limit.
  await vi.advanceTimersByTimeAsync(10);
  expect(failed).toHaveBeenCalledWith(new Error(`timed out after ${seconds} s`));
  expect(onLate).toHaveBeenCalledTimes(1);
});

test('an answer that stops in the middle times out, too', async () => {
  // The stream is never closed, so the headers arrive but `text` keeps waiting. Reading the body
  // has its own limit, which starts with the call of `text`.
  const half = new ReadableStream({ start: (sink) => sink.enqueue(new TextEncoder().encode('{"half":')) });
  const response = await patientFetch(async () => new Response(half), vi.fn())('http://shop/v1/orgs');
  // The expectation is attached before the clock moves. Otherwise the rejection would come while
  // nobody handles it.
  const read = expect(response.text()).rejects.toThrow('timed out');
  await vi.advanceTimersByTimeAsync(20_000);
  await read;
});

test('a request that the sync client has aborted beforehand is not sent', async () => {
  const send: typeof fetch = async (_, init) => {
    // Behaves like the real `fetch`. A signal that is already aborted fires no more `abort`
    // events, so the transport must pass on its state and reason itself.
    init?.signal?.throwIfAborted();
    return new Response();
  };
  const request = syncTransport(send).fetch('http://shop/sync/stream', { signal: AbortSignal.abort('left') });
  await expect(request).rejects.toBe('left');
});

/** A stream that sends a byte every 20 s while `alive` is true, and a sync client that reads the stream to its end. */
async function openStream(hello: { alive: boolean }) {
  let ended = false;
  const transport = syncTransport(async (url, init) => {
    if (`${url}`.endsWith('checkpoint')) return frozen(url, init);
    const body = new ReadableStream({
      start(sink) {
        // `hello.alive` is read at each tick, so a test can silence the stream while it is open.
        setInterval(() => hello.alive && sink.enqueue(Uint8Array.of(1)), 20_000);
      },
    });
    return new Response(body);
  });
  const response = await transport.fetch('http://shop/sync/stream');
  const reader = response.body?.getReader();
  async function readOn() {
    while (!(await reader?.read())?.done);
    ended = true;
  }
  // Not awaited, because it only finishes when the stream ends.
  void readOn();
  return { transport, isEnded: () => ended };
}

test('the sync client’s stream is ended when the service stops sending', async () => {
  const hello = { alive: true };
  const { transport, isEnded } = await openStream(hello);
  // Thirty bytes arrive in these ten minutes, the last one just now. The stream is thus 0 ms old
  // for `refresh`, far below the 25 s of `quietMs`, and stays open.
  await vi.advanceTimersByTimeAsync(600_000);
  transport.refresh(quietMs);
  await vi.advanceTimersByTimeAsync(0);
  expect(isEnded()).toBe(false);
  hello.alive = false;
  await vi.advanceTimersByTimeAsync(silenceMs);
  expect(isEnded()).toBe(true);
});

// Without such a hint, the stream would only end after the 45 s of `silenceMs`. `refresh` ends it
// after 25 s, and the unanswered request after 20 s, since its timeout ends all streams regardless
// of their age.
test.each([
  ['returns from the background', quietMs, (transport: ReturnType<typeof syncTransport>) => transport.refresh(quietMs)],
  [
    'gets no answer to another request of the sync client',
    20_000,
    (transport: ReturnType<typeof syncTransport>) => transport.fetch('http://shop/checkpoint').catch(() => undefined),
  ],
])('a dead stream is ended sooner if the app %s', async (_, waitMs, doubt) => {
  const hello = { alive: false };
  const { transport, isEnded } = await openStream(hello);
  // The first case needs the silence before the call and the second one after it, because there
  // the request's own limit has to run out.
  if (waitMs === quietMs) await vi.advanceTimersByTimeAsync(waitMs);
  void doubt(transport);
  await vi.advanceTimersByTimeAsync(waitMs === quietMs ? 0 : waitMs);
  expect(isEnded()).toBe(true);
});
