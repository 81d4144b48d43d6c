/*
 * Inserts four rows into a test company, then changes them through `updateRow`, `deleteRow` and
 * `updateRows` with one shared clock, and reads them back in clock order. The expected rows
 * therefore check both the written columns and the order of the stamps.
 */
import { expect, test } from 'vitest';
import { openTestCompany, shop } from '../testing/company';
import { Hlc } from './clock';
import { deleteRow, insertStamp, updateRow, updateRows } from './rowStamp';
import { insertRows } from './sql';

const now = '2025-06-15T10:20:30.000Z';

test('every written row gets its own clock value and is marked for upload', async () => {
  const db = await openTestCompany();
  const stamps = { hlc: new Hlc(shop.deviceId, () => new Date(now)), now };
  // Calls `insertStamp` for each row, since a stamp shared by several rows would give them the
  // same clock value.
  const group = (id: string) => ({ id, name: id, ...insertStamp(shop, stamps) });
  await insertRows(db, 'party_groups', [group('a'), group('b'), group('c'), group('d')]);
  // Only the text for `updated_at` moves on; the `Hlc` is the same object.
  const later = { ...stamps, now: '2025-06-16T00:00:00.000Z' };
  await updateRow(db, 'party_groups', 'a', { name: 'Retail' }, later);
  await deleteRow(db, 'party_groups', 'b', later);
  // The id "gone" matches no row, so the join in the UPDATE passes over it.
  await updateRows(db, 'party_groups', ['c', 'd', 'gone'], { sort_order: 5 }, later);
  await updateRows(db, 'party_groups', [], { sort_order: 6 }, later);

  const row = { org_id: shop.orgId, company_id: shop.companyId, sync_status: 'pending', created_at: now };
  const changed = { ...row, updated_at: later.now };
  const rows = await db.getAll('SELECT * FROM party_groups ORDER BY hlc');
  expect(rows).toMatchObject([
    { ...changed, id: 'a', name: 'Retail', deleted_at: null },
    { ...changed, id: 'b', deleted_at: later.now },
    { ...changed, id: 'c', sort_order: 5 },
    { ...changed, id: 'd', sort_order: 5 },
  ]);
  expect(new Set(rows.map(({ hlc }) => hlc)).size).toBe(4);
  // The column check comes before any statement, so this name never reaches the SQL text.
  await expect(updateRows(db, 'party_groups', ['a'], { 'name = 1; --': 1 }, later)).rejects.toThrow('unknown column');
});
