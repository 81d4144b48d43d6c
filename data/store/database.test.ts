/*
 * Writes a row in a transaction, then checks that it can be read back and that the upload queue
 * holds it as a single PUT with its table and id.
 */
import { expect, test } from 'vitest';
import { openTestDatabase } from '../testing/openTestDatabase';

test('written rows can be read, and are queued for upload as one transaction', async () => {
  const db = await openTestDatabase();
  await db.writeTransaction(async (tx) => {
    await tx.execute('INSERT INTO units (id, code) VALUES (?, ?)', ['u1', 'PCS']);
  });
  expect(await db.getAll('SELECT id, code FROM units')).toEqual([{ id: 'u1', code: 'PCS' }]);
  const queued = await db.getNextCrudTransaction();
  expect(queued?.crud.map(({ op, table, id }) => [op, table, id])).toEqual([['PUT', 'units', 'u1']]);
});
