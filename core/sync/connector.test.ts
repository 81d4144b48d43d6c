import { expect, test } from 'vitest';
import { documentInput, openBooks } from '@/data/testing/books';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import { noteAuthor } from '@/data/unsent/authors';
import { ApiError, NetworkError, SessionExpiredError } from '../api/errors';
import type { UploadOp } from '../api/sync';
import { GarvelConnector, UPLOAD_TX_PER_CALL } from './connector';

const taken = { applied: 1, rejected: 0 };

async function openDevice({ failAt = Number.POSITIVE_INFINITY } = {}) {
  const db = await openTestDatabase();
  const sent: (readonly UploadOp[])[] = [];
  let calls = 0;
  const connector = new GarvelConnector({
    db,
    companyId: 'shop',
    deviceId: 'counter',
    appVersion: '1.0',
    rewriteUrl: (url) => url.replace('localhost', '10.0.2.2'),
    api: {
      issueSyncToken: async (companyId, deviceId) => ({
        token: `${companyId} ${deviceId}`,
        expiresAt: new Date(0),
        powersyncUrl: 'http://localhost:8090',
      }),
      uploadAfterRestore: () => Promise.reject(new Error()),
      uploadOps: async (_company, _device, _version, ops) => {
        calls += 1;
        if (calls === failAt) throw new Error('offline');
        sent.push(ops);
        return { applied: 0, rejected: ops.length };
      },
    },
  });
  const addParties = async (count: number) => {
    for (let n = 0; n < count; n += 1) await db.execute('INSERT INTO parties (id, name) VALUES (?, ?)', [`${n}`, 'A']);
  };
  return { db, connector, sent, addParties };
}

test('queued transactions are uploaded in order, fifty per call, and a failed one stays first', async () => {
  const { db, connector, sent, addParties } = await openDevice({ failAt: 103 });
  await addParties(120);
  for (const call of [1, 2]) {
    await connector.uploadData(db);
    expect(sent).toHaveLength(call * UPLOAD_TX_PER_CALL);
  }
  await expect(connector.uploadData(db)).rejects.toThrow('offline');
  await connector.uploadData(db);
  expect(sent.map(([op]) => op?.row_id)).toEqual(Array.from({ length: 120 }, (_, n) => `${n}`));
  expect(await connector.uploadNext(db)).toBe(false);
});

test('a change is uploaded with its timestamp, and fractions as text', async () => {
  const { db, connector, sent } = await openDevice();
  await db.writeTransaction(async (tx) => {
    await tx.execute('INSERT INTO items (id, hlc, sale_price, is_active) VALUES (?, ?, ?, ?)', [
      'soap',
      'h1',
      '12.5',
      1,
    ]);
    await tx.execute('UPDATE items SET sale_price = 13.5 WHERE id = ?', ['soap']);
    await tx.execute('DELETE FROM items WHERE id = ?', ['soap']);
  });
  await connector.uploadData(db);
  const stamp = expect.stringMatching(/^\d{13}-0000-00000000$/);
  expect(sent).toEqual([
    [
      {
        op_id: '1:1',
        table: 'items',
        op: 'PUT',
        row_id: 'soap',
        hlc: 'h1',
        data: { hlc: 'h1', sale_price: '12.5', is_active: 1 },
      },
      { op_id: '1:2', table: 'items', op: 'PATCH', row_id: 'soap', hlc: stamp, data: { sale_price: '13.5' } },
      { op_id: '1:3', table: 'items', op: 'DELETE', row_id: 'soap', hlc: stamp, data: {} },
    ],
  ]);
});

test('the sync client gets an address at which the device can reach the service', async () => {
  const { connector } = await openDevice();
  expect(await connector.fetchCredentials()).toEqual({
    endpoint: 'http://10.0.2.2:8090',
    token: 'shop counter',
    expiresAt: new Date(0),
  });
});

test.each<[string, (() => Promise<typeof taken>) | null, object]>([
  ['is sent by her own session', async () => taken, { sent: ['asha', 'ravi'], left: 0, aside: [], notices: [] }],
  [
    'is refused: the notice names her',
    async () => ({ applied: 0, rejected: 1 }),
    { sent: ['asha', 'ravi'], left: 0, aside: [], notices: ['Asha'] },
  ],
  ['waits while there is no network', () => Promise.reject(new NetworkError()), { sent: ['asha'], left: 2, aside: [] }],
  ['waits for her when nobody kept her session', null, { sent: ['ravi'], left: 0, aside: ['asha'] }],
  [
    'waits for her when her session has ended',
    () => Promise.reject(new SessionExpiredError()),
    { sent: ['asha', 'ravi'], left: 0, aside: ['asha'] },
  ],
  [
    'waits for her when she was removed',
    () => Promise.reject(new ApiError({ status: 403, code: 'NOT_A_MEMBER' })),
    { sent: ['asha', 'ravi'], left: 0, aside: ['asha'] },
  ],
])('while Ravi has the company open, what Asha saved %s', async (_, answer, expected) => {
  const { db, finalizer } = await openBooks();
  for (const name of ['Asha', 'Ravi']) {
    await noteAuthor(db, { userId: name.toLowerCase(), name });
    await finalizer.finalizeNew(documentInput('sale'));
  }
  const sent: string[] = [];
  const sender = (userId: string, uploadOps: () => Promise<typeof taken>) => ({
    uploadOps: () => {
      sent.push(userId);
      return uploadOps();
    },
    uploadItemImage: async () => ({ bytes: 0 }),
  });
  const fails = () => Promise.reject(new Error());
  const connector = new GarvelConnector({
    db,
    api: { issueSyncToken: fails, uploadAfterRestore: fails, uploadOps: fails },
    companyId: 'shop',
    deviceId: 'counter',
    appVersion: '1.0',
    people: {
      userId: 'ravi',
      senderOf: async (userId) =>
        userId === 'ravi' ? sender(userId, async () => taken) : answer && sender(userId, answer),
    },
  });
  await connector.uploadData(db).catch(() => undefined);
  const column = async (sql: string) => (await db.getAll(sql)).map((row) => Object.values(row)[0]);
  expect({
    sent,
    left: (await column('SELECT DISTINCT tx_id FROM ps_crud')).length,
    aside: await column('SELECT user_id FROM set_aside'),
    notices: await column('SELECT saved_by FROM rejected_documents'),
  }).toEqual({ notices: [], ...expected });
});
