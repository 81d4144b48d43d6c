/*
 * These tests run the item repository against a company database opened for the test, so the SQL
 * itself is checked along with the mapping of its rows. Items and stock movements are added
 * directly as rows; the static queries are then read through their mappers, while methods that
 * write or watch go through a repository instance. Most list checks use `listed`, which compares
 * names and also holds the list and its count to the same filter. Some tests delete items first,
 * because their expected lists and totals must be exact.
 */
import { expect, test, vi } from 'vitest';
import { sum, toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { Hlc } from '../store/clock';
import type { CompanyDatabase, SqlValue } from '../store/database';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import type { ItemFilter } from './itemList';
import { ItemRepository } from './itemRepository';

const { orgId, companyId } = shop;
const owner = { orgId, companyId };

async function openItems() {
  const db = await openTestCompany();
  return { db, items: new ItemRepository(db, new Hlc(shop.deviceId)) };
}

/** The names of the listed items. Checks that the counting query agrees. */
async function listed(db: CompanyDatabase, filter: Omit<ItemFilter, 'companyId'>) {
  // No test may pass a `limit` or an `offset` here: the count covers all matches but the rows only
  // one window, so the two agree only while the whole list fits into it.
  const rows = await read(db, ItemRepository.itemsQuery({ companyId, ...filter }), ItemRepository.mapItems);
  const count = await read(db, ItemRepository.itemsCountQuery({ companyId, ...filter }), ItemRepository.mapCount);
  expect(count).toBe(rows.length);
  return rows.map((row) => row.name);
}

/**
 * An active goods item with tracked stock. Without `is_active` it would be missing from the
 * default lists, and without `track_stock` from the low and out of stock filters. Values in `more`
 * win, since they are spread last.
 */
const item = { kind: 'goods', is_active: 1, track_stock: 1, unit_id: 'pcs' };
const addItem = (db: CompanyDatabase, id: string, name: string, more: Record<string, SqlValue> = {}) =>
  addRow(db, 'items', { ...item, id, name, ...more });
/**
 * Shared by all tests of the file, so that no two movements get the same id.
 */
let moves = 0;
/**
 * Stock is the sum of these movements, so a sale is a negative `qty`. Quantities are decimal text.
 */
const move = (db: CompanyDatabase, itemId: string, qty: string, branchId: string = shop.godownId) =>
  addRow(db, 'stock_movements', {
    id: `move-${moves++}`,
    item_id: itemId,
    branch_id: branchId,
    qty_delta: qty,
  });

test('a search lists names before codes and custom fields, and cannot inject SQL', async () => {
  const { db } = await openItems();
  await addItem(db, 'a', 'Brush');
  await addRow(db, 'custom_field_values', { id: 'v', entity: 'item', entity_id: 'a', text_value: 'for soap' });
  await addItem(db, 'b', 'Bar', { sku: 'SOAP1' });
  await addItem(db, 'c', 'Hand Soap');
  await addItem(db, 'd', 'Soap Bar');
  await addItem(db, 'e', "x' OR 1=1 --", { is_active: 0 });
  // The spaces around the text are ignored. The ranks are 0 for the exact name, 2 for a name that
  // begins with the text, 3 for one with a later word that does, 5 for the code SOAP1, and 6 for
  // Brush, found only by its custom field.
  expect(await listed(db, { search: ' soap ' })).toEqual(['Soap', 'Soap Bar', 'Hand Soap', 'Bar', 'Brush']);
  expect(await listed(db, { search: 'soap1' })).toEqual(['Bar']);
  // The item with this very name is inactive, so nothing matches. If the quote ended the SQL text,
  // `OR 1=1` would list other items too.
  expect(await listed(db, { search: "x' OR 1=1 --" })).toEqual([]);
  expect(await listed(db, { search: "x' OR 1=1 --", includeInactive: true })).toEqual(["x' OR 1=1 --"]);
  // A search of spaces alone does not narrow the list, so only the kind counts.
  expect(await listed(db, { search: '  ', kind: 'service' })).toEqual(['Repair']);
  expect(await listed(db, { kind: 'product', sort: 'nameDesc' })).toContain('Soap');
});

test('an item is out of stock once its last gram, or the last piece of its box, is sold', async () => {
  const { db } = await openItems();
  // Removes the items that the company starts with, so that the total of 51 below is exact.
  await db.execute('DELETE FROM ps_data__items');
  const dice = seeded(7);
  for (let n = 0; n < 50; n += 1) {
    await addItem(db, `${n}`, `Spice ${n}`);
    // Weights in grams become kilograms with three decimals: 1,100 gives "1.100".
    const grams = [dice(5_000), dice(5_000), 1_100].map((weight) => (weight / 1_000).toFixed(3));
    // The whole weight comes in as one movement and leaves in three. Added as binary fractions,
    // such amounts may leave a tiny remainder instead of 0, as 0.1 + 0.2 - 0.3 does, and the item
    // would still seem to be in stock.
    await move(db, `${n}`, sum(grams.map(toDecimal)).toFixed());
    for (const kg of grams) await move(db, `${n}`, `-${kg}`);
  }
  // Earlier versions rounded a piece to 4 decimals: selling all 12 pieces left 0.0004 of the box in stock.
  await addItem(db, 'cup', 'Cup', { conversion_factor: '12', secondary_unit_id: 'pcs' });
  await move(db, 'cup', '1');
  for (let piece = 0; piece < 12; piece += 1) await move(db, 'cup', '-0.0833');
  expect(await listed(db, { stockFilter: 'inStock' })).toEqual([]);
  // The 50 spices and the cup, whose remainder of 0.0004 must count as nothing.
  expect(await listed(db, { stockFilter: 'outOfStock' })).toHaveLength(51);
});

test('lists show the stock of all godowns or of one, and filter by it', async () => {
  const { db } = await openItems();
  await db.execute("DELETE FROM ps_data__items WHERE id <> 'soap'");
  await addItem(db, 'low', 'Low', { min_stock: '5', sale_price: '9' });
  // Has no stock but is not low on it, since only a minimum above 0 counts.
  await addItem(db, 'out', 'Out', { min_stock: '0', sale_price: '10' });
  // Its stock of 3 is below its minimum of 9, yet it must never be listed as low, because its
  // stock is not tracked.
  await addItem(db, 'free', 'Untracked', { track_stock: 0, min_stock: '9' });
  await move(db, 'low', '0.1');
  await move(db, 'low', '0.2', shop.otherGodownId);
  await move(db, 'free', '3');
  await move(db, 'soap', '50');
  const query = ItemRepository.itemsQuery({ companyId, id: 'low' });
  const [low] = await read(db, query, ItemRepository.mapItems);
  // The stock is exactly 0.3, although 0.1 + 0.2 in binary fractions gives 0.30000000000000004.
  expect([low?.stock.toString(), low?.unitCode, low?.unitDecimals, low?.imageThumb]).toEqual(['0.3', 'PCS', 0, null]);

  const inStore = { branchId: shop.otherGodownId };
  expect(await listed(db, { stockFilter: 'lowStock' })).toEqual(['Low']);
  expect(await listed(db, { lowStockOnly: true })).toEqual(['Low']);
  // `stockFilter` wins over `lowStockOnly`; otherwise only Low would be listed.
  expect(await listed(db, { lowStockOnly: true, stockFilter: 'inStock' })).toEqual(['Low', 'Soap', 'Untracked']);
  expect(await listed(db, { stockFilter: 'outOfStock' })).toEqual(['Out']);
  // The other godown holds only 0.2 of Low. Untracked has nothing there either, but an item
  // without tracking is never out of stock.
  expect(await listed(db, { stockFilter: 'outOfStock', ...inStore })).toEqual(['Out', 'Soap']);
  expect(await listed(db, { stockFilter: 'inStock', ...inStore })).toEqual(['Low']);
  expect(await listed(db, { sort: 'stockDesc' })).toEqual(['Soap', 'Untracked', 'Low', 'Out']);
  // Untracked was given no price, and SQLite sorts NULL first. Prices compare as numbers: as text,
  // "10" would come before "9".
  expect(await listed(db, { sort: 'priceAsc' })).toEqual(['Untracked', 'Low', 'Out', 'Soap']);
  // Every plain object has a property of this name, so a lookup in one would find a function. The
  // sort must fall back to the name.
  expect(await listed(db, { sort: 'constructor' })).toEqual(['Low', 'Out', 'Soap', 'Untracked']);
});

test('the count of items with low stock is updated after every stock movement', async () => {
  const { db, items } = await openItems();
  await addItem(db, 'low', 'Low', { min_stock: '5' });
  const seen = vi.fn();
  items.watchLowStockCount(companyId, seen);
  // The first count must arrive before the movement is added, or the change from 1 to 0 could go
  // unseen.
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith(1));
  // Raises the stock from 0 to 6, above the minimum of 5. The row is written past the repository,
  // so the watch has to notice the table's change by itself.
  await db.execute("INSERT INTO stock_movements (id, company_id, item_id, qty_delta) VALUES ('m', ?, 'low', '6')", [
    companyId,
  ]);
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith(0));
});

test('a window of the list contains its offset, which is 0 if it is empty', async () => {
  const { db } = await openItems();
  const window = (offset: number) =>
    read(db, ItemRepository.itemsQuery({ companyId, limit: 2, offset }), ItemRepository.mapWindow);
  const { offset, rows } = await window(2);
  expect([offset, rows.map((row) => row.name)]).toEqual([2, ['Phone', 'Repair']]);
  // The offset is read from a column of the rows, so without rows there is none to report.
  expect(await window(99)).toEqual({ offset: 0, rows: [] });
});

test('saving an item writes its fields, custom fields and categories together', async () => {
  const { db, items } = await openItems();
  for (const name of ['Food', 'Gifts', 'Home']) await addRow(db, 'categories', { id: name, name });
  await addRow(db, 'custom_field_defs', { id: 'brand', entity: 'item', type: 'text' });
  const fields = { ...item, name: "x'); DROP TABLE items --", sale_price: '12.50' };
  // Without an `id` this creates an item and returns its new id. The empty category id is skipped.
  const id = await items.save({ ...owner, fields, customFields: { brand: 'Acme' }, categoryIds: ['Home', '', 'Food'] });
  const shown = async () => {
    const names = await read(db, ItemRepository.displayFieldsQuery([id]), ItemRepository.mapDisplayFields);
    return names[id]?.categoryName;
  };
  const [saved] = await read(db, ItemRepository.itemQuery(id), ItemRepository.mapItems);
  expect(saved).toMatchObject({ name: fields.name, syncStatus: 'pending', isActive: true });
  expect(await listed(db, { search: 'acme' })).toEqual([fields.name]);
  expect(await listed(db, { categoryId: 'Food' })).toEqual([fields.name]);
  // The names are in alphabetical order, not in the order in which they were saved.
  expect(await shown()).toBe('Food, Home');

  // Leaving out `categoryIds` keeps the categories, while a list replaces them, as the next save
  // shows.
  await items.save({ ...owner, id, fields: { name: 'Tea' } });
  expect(await shown()).toBe('Food, Home');
  await items.save({ ...owner, id, fields: {}, categoryIds: ['Gifts'] });
  expect(await shown()).toBe('Gifts');
  await items.save({ ...owner, id, fields: {}, categoryIds: ['Food', 'Gifts'] });
  expect((await items.categoryIds(id)).sort()).toEqual(['Food', 'Gifts']);
  // Deleted links are counted too. Food was linked, removed and linked again, so a fourth row
  // would mean that its old link was not reused.
  expect(await db.get('SELECT COUNT(*) AS n FROM item_categories')).toEqual({ n: 3 });

  // One unknown column rejects the whole save, so the valid new name must not be written either.
  const spoilt = items.save({ ...owner, id, fields: { name: 'Coffee', colour: 'red' } });
  await expect(spoilt).rejects.toThrow('unknown column items.colour');
  expect(await listed(db, { id })).toEqual(['Tea']);
});

test('a new item code skips those in use', async () => {
  const { db, items } = await openItems();
  await addItem(db, 'a', 'A', { sku: 'ITM0001' });
  await addItem(db, 'b', 'B', { sku: 'ITM0002' });
  // Without a series row no counter moves on, and the code is not yet on any item, so the second
  // call gives the same one.
  expect([await items.assignNextCode(companyId), await items.assignNextCode(companyId)]).toEqual([
    'ITM0003',
    'ITM0003',
  ]);
  // The series starts at a number in use: 2 is skipped, 3 is given out, and the stored counter
  // then leads to 4.
  await addRow(db, 'item_code_series', { id: 's', prefix: 'ITM', next_number: 2 });
  expect([await items.assignNextCode(companyId), await items.assignNextCode(companyId)]).toEqual([
    'ITM0003',
    'ITM0004',
  ]);
  // This frees ITM0002, but the series goes on from its counter and does not return to the gap.
  await items.setCode('b', ' K9 ');
  expect(await items.assignNextCode(companyId)).toBe('ITM0005');

  const isTaken = (code: string, except?: string) => items.isCodeTaken(companyId, code, except);
  expect([await isTaken(' K9'), await isTaken('k9'), await isTaken('K9', 'b'), await isTaken(' ')]).toEqual([
    true,
    false,
    false,
    false,
  ]);
  await db.execute('UPDATE item_code_series SET next_number = 0');
  await expect(items.assignNextCode(companyId)).rejects.toThrow('invalid_counter');
});

test("the price of a sale becomes the item's price, unless it was for another unit", async () => {
  const { db, items } = await openItems();
  const update = (itemId: string, price: string, unitCode = 'PCS', inclusive = false) => ({
    itemId,
    price: toDecimal(price),
    unitCode,
    inclusive,
  });
  const updates = [
    update(shop.soap, '99.990'),
    update(shop.oil, '240', '', true),
    update(shop.oil, '240', '', true),
    update(shop.cup, '11'),
    update('gone', '1'),
  ];
  // Only the oil is written, and it counts once although it is listed twice. The cup's base unit
  // is BOX, so a price per PCS does not apply to it, and no item has the id "gone".
  expect(await items.setSalePrices(updates)).toBe(1);
  expect(await db.getAll("SELECT id, sale_price, price_inclusive FROM items WHERE sync_status = 'pending'")).toEqual([
    { id: shop.oil, sale_price: '240', price_inclusive: 1 },
  ]);
});

test("an item's HSN code and tax can be changed separately, and the codes in use are counted", async () => {
  const { db, items } = await openItems();
  // Without any field, nothing is written.
  await items.setGstFields(shop.soap, {});
  await items.setGstFields(shop.soap, { hsnSac: ' 3401 ' });
  await items.setGstFields(shop.oil, { hsnSac: '1512', tax: { groupId: 'gst-18', gstRate: '18', cessRate: null } });
  await items.setGstFields(shop.cup, { hsnSac: '3401' });
  await items.setGstFields(shop.cup, { tax: { groupId: null, gstRate: '5', cessRate: '1' } });
  expect(
    await db.getAll('SELECT hsn_sac, tax_group_id, gst_rate, cess_rate FROM items WHERE hsn_sac IS NOT NULL'),
  ).toEqual(
    expect.arrayContaining([
      { hsn_sac: '3401', tax_group_id: null, gst_rate: '18', cess_rate: '0' },
      { hsn_sac: '1512', tax_group_id: 'gst-18', gst_rate: '18', cess_rate: null },
      { hsn_sac: '3401', tax_group_id: null, gst_rate: '5', cess_rate: '1' },
    ]),
  );
  // Soap and the cup share the code. The description is the alphabetically last of their names.
  expect(await items.recentHsnCodes(companyId, 1)).toEqual([{ code: '3401', description: 'Soap', uses: 2 }]);
  await items.delete(shop.soap);
  await items.setActive(shop.cup, false);
  // The inactive cup still counts for 3401, while the deleted soap does not.
  expect(await items.recentHsnCodes(companyId)).toHaveLength(2);
  expect(await listed(db, { search: '3401' })).toEqual([]);
});

test('only an item with two units and a factor offers a choice of units', async () => {
  const { db } = await openItems();
  const choices = (ids: string[]) => read(db, ItemRepository.unitChoicesQuery(ids), ItemRepository.mapUnitChoices);
  // One BOX holds 12 PCS. Soap has no entry, because the query joins both units and so drops an
  // item without a second one.
  expect(await choices([shop.soap, shop.cup])).toEqual({ cup: { base: 'BOX', secondary: 'PCS', factor: '12' } });
  // An empty list of ids must still give valid SQL that matches nothing.
  expect(await choices([])).toEqual({});
});
