import { expect, test } from 'vitest';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import type { UploadOp } from '../api/sync';
import { GarvelConnector, UPLOAD_TX_PER_CALL } from './connector';

async function openDevice({ failAt = Number.POSITIVE_INFINITY } = {}) {
  const db = await openTestDatabase();
  const sent: (readonly UploadOp[])[] = [];
  let calls = 0;
  const connector = new GarvelConnector({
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

test('waiting transactions go up in order, fifty a call, and a failed one stays first', async () => {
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

test('a change travels with its stamp, and fractions as text', async () => {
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

test('the sync client finds the service where the device can reach it', async () => {
  const { connector } = await openDevice();
  expect(await connector.fetchCredentials()).toEqual({
    endpoint: 'http://10.0.2.2:8090',
    token: 'shop counter',
    expiresAt: new Date(0),
  });
});
