import { Duplex } from 'node:stream';
import { constants, createGzip } from 'node:zlib';
import type { HttpBindings } from '@hono/node-server';
import { Hono } from 'hono';
import * as v from 'valibot';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { stopAwaiting } from '../numbering/billers';
import type { Store } from '../store/store';
import { membershipOrProblem } from '../team/membership';
import { bson } from './bson';
import { forgottenAfter } from './forgotten';
import { type Positions, reachedIn, syncLines } from './stream';
import { readerOf } from './syncTokens';
import { lastUpload } from './uploads';

const Start = v.object({
  buckets: v.optional(v.array(v.object({ name: v.string(), after: v.string() })), []),
});

/** The routes that the sync client calls, at the address that it got with its token. */
export function syncClientRoutes(store: Store) {
  const app = new Hono();

  app.post('/sync/stream', async (c) => {
    const reader = readerOf(store, c.req.header('Authorization'));
    membershipOrProblem(store, reader.companyId, reader.userId);
    const { buckets } = await readBody(c, Start);
    const positions: Positions = new Map(buckets.map(({ name, after }) => [name, Number(after)]));
    // Error 401 makes the device ask for a new sync token. The response to that request then says that the service
    // lacks data.
    if (forgottenAfter(store, reader.companyId, reachedIn(positions, reader.companyId)) !== null) {
      throw new Problem(401, 'BOOKS_BEHIND', 'This device knows more than the service.');
    }
    stopAwaiting(store, reader);
    const form = c.req.header('Accept')?.includes(binary.type) ? binary : lines;
    const hangUp = () => void (c.env as Partial<HttpBindings>).outgoing?.destroy();
    const body = streamOf(form.encode, (signal) => syncLines(store, reader, positions, { signal, hangUp }));
    const headers = { 'Content-Type': form.type, 'Cache-Control': 'no-store' };
    if (!c.req.header('Accept-Encoding')?.includes('gzip')) return c.body(body, 200, headers);
    return c.body(body.pipeThrough(gzip()), 200, { ...headers, 'Content-Encoding': 'gzip' });
  });

  app.get('/write-checkpoint2.json', (c) => {
    const reader = readerOf(store, c.req.header('Authorization'));
    membershipOrProblem(store, reader.companyId, reader.userId);
    return c.json({ data: { write_checkpoint: `${lastUpload(store, reader)}` } });
  });

  return app;
}

interface Form {
  readonly type: string;
  encode(document: object): Uint8Array;
}
const binary: Form = { type: 'application/vnd.powersync.bson-stream', encode: bson };
const lines: Form = {
  type: 'application/x-ndjson',
  encode: (document) => Buffer.from(`${JSON.stringify(document)}\n`),
};

/**
 * Compresses a first download to about an eighth. Each document is flushed at once: otherwise a single bill would stay
 * in the buffer until more data follows.
 */
const gzip = () =>
  Duplex.toWeb(createGzip({ level: 1, flush: constants.Z_SYNC_FLUSH })) as unknown as ReadableWritablePair;

/**
 * Returns a response body with the objects that `start` yields, e.g. a checkpoint or a list of changes. Each object is
 * created only after the one before it was read from the body. Otherwise the whole download of a slow device would wait
 * in memory.
 */
function streamOf(
  encode: Form['encode'],
  start: (signal: AbortSignal) => AsyncGenerator<object>,
): ReadableStream<Uint8Array> {
  const aborter = new AbortController();
  const documents = start(aborter.signal);
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      const { done, value } = await documents.next();
      if (done) controller.close();
      else controller.enqueue(encode(value));
    },
    async cancel() {
      aborter.abort();
      // A device that disconnects during a download never asks for the next document. Without this, its generator would
      // wait for ever and never stop listening for changes.
      await documents.return(undefined);
    },
  });
}
