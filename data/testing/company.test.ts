/*
 * Checks that the seeded company can be read through the client's tables and that seeding leaves
 * the upload queue empty.
 */
import { expect, test } from 'vitest';
import { openTestCompany, shop } from './company';

test('the test company exists, and none of its rows waits for upload', async () => {
  const db = await openTestCompany();
  expect(await db.get('SELECT name, gst_rate FROM items WHERE id = ?', [shop.soap])).toEqual({
    name: 'Soap',
    gst_rate: '18',
  });
  expect(await db.getNextCrudTransaction()).toBeNull();
});
