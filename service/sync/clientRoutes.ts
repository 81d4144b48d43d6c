import { Hono } from 'hono';
import * as v from 'valibot';
import { readBody } from '../body';
import { membershipOrProblem } from '../membership';
import type { Store } from '../store';
import { type Positions, syncLines } from './stream';
import { readerOf } from './syncTokens';
import { knowClient, lastUpload } from './uploads';

const Start = v.object({
  client_id: v.string(),
  buckets: v.optional(v.array(v.object({ name: v.string(), after: v.string() })), []),
});

/** What the sync client itself asks for, at the address that came with its token. */
export function syncClientRoutes(store: Store) {
  const app = new Hono();

  app.post('/sync/stream', async (c) => {
    const reader = readerOf(store, c.req.header('Authorization'));
    membershipOrProblem(store, reader.companyId, reader.userId);
    const { client_id: clientId, buckets } = await readBody(c, Start);
    knowClient(store, reader, clientId);
    const positions: Positions = new Map(buckets.map(({ name, after }) => [name, Number(after)]));
    const body = streamOf((signal) => syncLines(store, reader, positions, signal));
    return c.body(body, 200, { 'Content-Type': 'application/x-ndjson', 'Cache-Control': 'no-store' });
  });

  app.get('/write-checkpoint2.json', (c) => {
    const reader = readerOf(store, c.req.header('Authorization'));
    return c.json({ data: { write_checkpoint: `${lastUpload(store, reader)}` } });
  });

  return app;
}

/** One JSON document a line. No line is made before the one before it has left. */
function streamOf(start: (signal: AbortSignal) => AsyncGenerator<object>): ReadableStream<Uint8Array> {
  const end = new AbortController();
  const lines = start(end.signal);
  const encoder = new TextEncoder();
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      const { done, value } = await lines.next();
      if (done) controller.close();
      else controller.enqueue(encoder.encode(`${JSON.stringify(value)}\n`));
    },
    cancel: () => end.abort(),
  });
}
