import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { readRows, replaceRow, writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';

let company: Awaited<ReturnType<typeof openTestCompany>>;
beforeEach(async () => {
  company = await openTestCompany();
});

// biome-ignore lint/suspicious/noExplicitAny: lines have many shapes.
type Line = any;

async function syncToken() {
  const { service, token, companyId } = company;
  const body = { company_id: companyId, device_id: 'counter' };
  return service.call('POST', '/sync/token', { token, body });
}

/** A simple sync client. It keeps the rows that it receives, and adds up their checksums as the real one does. */
class Client {
  readonly positions = new Map<string, string>();
  readonly rows = new Map<string, string>();
  /** How often one bucket was complete before the others had arrived. */
  aheads = 0;
  private readonly sums = new Map<string, number>();

  /** Opens a stream. `next` reads up to the next complete checkpoint, and gives null once the stream has ended. */
  async open(encoding = 'identity') {
    const buckets = [...this.positions].map(([name, after]) => ({ name, after }));
    const response = await company.service.app.request('/sync/stream', {
      method: 'POST',
      headers: { Authorization: `Token ${(await syncToken()).body.token}`, 'Accept-Encoding': encoding },
      body: JSON.stringify({ buckets }),
    });
    const reader = response.body?.getReader();
    const close = async () => reader?.cancel();
    onTestFinished(close);
    const next = async () => {
      let operations = 0;
      let checkpoint: Line;
      for (;;) {
        const { done, value } = (await reader?.read()) ?? { done: true };
        if (done) return null;
        const line: Line = JSON.parse(new TextDecoder().decode(value));
        if (line.checkpoint) checkpoint = line.checkpoint;
        if (line.data) operations += this.take(line.data);
        if (line.partial_checkpoint_complete) this.aheads += 1;
        if (!line.checkpoint_complete) continue;
        const sums = checkpoint.buckets.map(({ bucket }: Line) => this.sums.get(bucket) ?? 0);
        expect(sums).toEqual(checkpoint.buckets.map(({ checksum }: Line) => checksum));
        return operations;
      }
    };
    return { next, close };
  }

  private take({ bucket, next_after, data }: Line): number {
    this.positions.set(bucket, next_after);
    for (const { op, object_type: table, object_id: id, checksum, data: row } of data) {
      this.sums.set(bucket, ((this.sums.get(bucket) ?? 0) + checksum) | 0);
      if (op === 'PUT') this.rows.set(`${table} ${id}`, row);
      if (op === 'REMOVE') this.rows.delete(`${table} ${id}`);
    }
    return data.length;
  }
}

const item = (id: string, name: string) => ({ table: 'items', id, data: { name } }) as const;

test('a device that reconnects gets only the changes that it lacks, and then has the same data as a new device', async () => {
  const { store, companyId } = company;
  const old = new Client();
  const first = await old.open();
  expect(await first.next()).toBeGreaterThan(0);
  writeRows(store, companyId, [item('soap', 'Soap'), item('oil', 'Oil')]);
  expect(await first.next()).toBe(2);
  await first.close();

  writeRows(store, companyId, [item('soap', 'Soap 2'), item('cup', 'Cup')]);
  writeRows(store, companyId, [item('soap', 'Soap 3')]);
  replaceRow(store, companyId, 'items', 'oil', null);
  const again = await old.open();
  // Four operations: "Soap 2", "Cup", "Soap 3", and the removal of "Oil". "Soap 2" is sent without its data, since
  // "Soap 3" has replaced it. The client only needs its checksum.
  expect(await again.next()).toBe(4);

  const fresh = new Client();
  await (await fresh.open()).next();
  expect(fresh.rows).toEqual(old.rows);
  const names = readRows(store, companyId, 'items').map(({ data }) => data.name);
  expect(names).toEqual(['Cup', 'Soap 3']);
});

test('the stream of a removed member ends, even in the middle of a download, and there is no new token', async () => {
  const stream = await new Client().open();
  await stream.next();
  const headers = { Authorization: `Token ${(await syncToken()).body.token}` };
  const late = new Client();
  const begun = await late.open();
  const [member] = readRows(company.store, company.companyId, 'company_members');
  writeRows(company.store, company.companyId, [
    { table: 'company_members', id: member?.id ?? '', data: { deleted_at: '2026-01-01' } },
  ]);
  expect(await stream.next()).toBe(null);
  expect(await begun.next()).toBe(null);
  expect(late.rows).toEqual(new Map());
  expect((await syncToken()).body.code).toBe('NOT_A_MEMBER');
  expect((await company.service.app.request('/write-checkpoint2.json', { headers })).status).toBe(403);
});

test.each(['identity', 'gzip'])(
  'the stream of a device that disconnects during a download (%s) ends',
  async (encoding) => {
    const stopListening = vi.fn();
    vi.spyOn(company.store, 'listen').mockReturnValue(stopListening);
    const { close } = await new Client().open(encoding);
    expect(stopListening).not.toHaveBeenCalled();
    await close();
    await vi.waitFor(() => expect(stopListening).toHaveBeenCalledOnce());
  },
);

test('only a sync token opens a stream', async () => {
  const open = (authorization: string) =>
    company.service.app.request('/sync/stream', {
      method: 'POST',
      headers: { Authorization: authorization },
      body: '{}',
    });
  expect((await open(`Bearer ${company.token}`)).status).toBe(401);
  expect((await open('')).status).toBe(401);
});

test('a refusal is sent before other changes, and without a partial checkpoint if it is the only change', async () => {
  const { store, companyId } = company;
  const client = new Client();
  const stream = await client.open();
  await stream.next();
  const refuse = (id: string) => replaceRow(store, companyId, 'sync_rejections', id, { reason: 'x' }, { urgent: true });
  refuse('alone');
  await stream.next();
  expect(client.aheads).toBe(0);
  refuse('beside a new item');
  writeRows(store, companyId, [item('soap', 'Soap')]);
  await stream.next();
  expect(client.aheads).toBe(1);
});

test('a compressed stream sends a single change at once', async () => {
  const { service, store, companyId } = company;
  const response = await service.app.request('/sync/stream', {
    method: 'POST',
    headers: { Authorization: `Token ${(await syncToken()).body.token}`, 'Accept-Encoding': 'gzip, deflate' },
    body: '{}',
  });
  const reader = response.body?.pipeThrough(new DecompressionStream('gzip')).getReader();
  async function heard(text: string) {
    const decoder = new TextDecoder();
    for (let all = ''; !all.includes(text); ) all += decoder.decode((await reader?.read())?.value, { stream: true });
  }
  await heard('"checkpoint_complete"');
  writeRows(store, companyId, [item('soap', 'Soap')]);
  await heard('Soap');
  await heard('"checkpoint_complete"');
  await reader?.cancel();
});
