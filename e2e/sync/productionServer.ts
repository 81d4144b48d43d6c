import { Hono } from 'hono';
import { streamText } from 'hono/streaming';
import * as v from 'valibot';
import { readBody } from '@/service/http/body';
import { readerOf } from '@/service/sync/syncTokens';
import { lastUpload } from '@/service/sync/uploads';
import type { TestShop } from '@/service/testing/testShop';
import type { Server } from './phones';

const Start = v.object({ buckets: v.optional(v.array(v.object({ after: v.string() }))) });

interface Row {
  readonly name: string;
  readonly row_id: string;
  readonly data: string | null;
}

const ROWS_SQL = `SELECT name, row_id, data FROM company_rows
  WHERE company_id = ? AND op_id > ? AND name IS NOT NULL ORDER BY name, row_id`;

/**
 * Simulates production, where the numbers of operations come from a separate sync service. The server does not know
 * these numbers, so it sends its own position to the devices, in the table `sync_progress`.
 */
export function openProductionServer({ service, store, companyId }: TestShop): Server {
  const operations: object[] = [];
  let last = 0;
  const mark = () => `upload-${last}`;
  const opId = (count: number) => `${1_000_000 + 7 * count}`;

  function copy() {
    const rows = store.all<Row>(ROWS_SQL, companyId, last);
    last = store.get<{ op: number }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0;
    const progress = { name: 'sync_progress', row_id: companyId, data: JSON.stringify({ through: mark() }) };
    for (const { name, row_id, data } of [...rows, progress]) {
      const row = { object_type: name, object_id: row_id, ...(data !== null && { data }) };
      operations.push({
        op_id: opId(operations.length + 1),
        op: data === null ? 'REMOVE' : 'PUT',
        checksum: 1,
        ...row,
      });
    }
  }
  copy();
  store.listen(companyId, copy);

  const app = new Hono();
  app.post('/sync/stream', async (c) => {
    const reader = readerOf(store, c.req.header('Authorization'));
    const { buckets } = await readBody(c, Start);
    let sentCount = buckets?.[0] ? (Number(buckets[0].after) - Number(opId(0))) / 7 : 0;
    return streamText(c, async (stream) => {
      const write = (line: object) => stream.writeln(JSON.stringify(line));
      let wake = () => {};
      const stop = store.listen(companyId, () => wake());
      stream.onAbort(() => wake());
      while (!stream.aborted) {
        const changed = new Promise<void>((resolve) => {
          wake = resolve;
        });
        const count = operations.length;
        const bucket = { bucket: 'company', priority: 3, checksum: count, count };
        const write_checkpoint = `${lastUpload(store, reader)}`;
        await write({ checkpoint: { last_op_id: opId(count), write_checkpoint, buckets: [bucket], streams: [] } });
        const data = operations.slice(sentCount, count);
        await write({
          data: { bucket: 'company', after: opId(sentCount), next_after: opId(count), has_more: false, data },
        });
        await write({ checkpoint_complete: { last_op_id: opId(count) } });
        sentCount = count;
        await changed;
      }
      stop();
    });
  });
  app.post('/v1/sync/upload', async (c) => {
    const headers = new Headers(c.req.raw.headers);
    const position = headers.get('X-Synced-Through') ?? '';
    headers.delete('X-Synced-Through');
    // A device sends the position from its row of `sync_progress`, e.g. "upload-7". Before it has received this row, it
    // sends a number that only the separate sync service knows. Such a number is not passed on to `service`.
    if (position.startsWith('upload-')) headers.set('X-Synced-Through', position.slice('upload-'.length));
    return service.app.request(c.req.url, { method: 'POST', headers, body: await c.req.text() }, c.env);
  });
  app.all('*', (c) => service.app.fetch(c.req.raw, c.env));
  return { fetch: app.fetch, last: mark };
}
