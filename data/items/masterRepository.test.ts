/*
 * Runs `MasterRepository` against a fresh test company and reads the results back through its own
 * pairs of query and mapper, so SQL, mapping and writing are tested together. Rows that the
 * repository would not create itself, such as spoilt options or duplicate values, are added
 * straight to the database. Custom values are written with `writeCustomValue`, which gets the same
 * clock as the repository, and are read back with `customValues`.
 */
import { expect, test } from 'vitest';
import { writeCustomValue } from '../company/customValue';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { MasterRepository } from './masterRepository';

const { orgId, companyId } = shop;
const owner = { orgId, companyId };

/**
 * Hands out the clock too, so that values written outside the repository are stamped from the same
 * one.
 */
async function openMasters() {
  const db = await openTestCompany();
  const hlc = new Hlc(shop.deviceId);
  const masters = new MasterRepository(db, hlc);
  return { db, hlc, masters };
}

test("the company's own units come after the built-in ones", async () => {
  const { db, masters } = await openMasters();
  await masters.createUnit({ ...owner, code: ' bag2 ', name: ' Big bag ' });
  const units = await read(db, MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits);
  // By code alone, BAG2 would come before BOX. It is last because the query sorts by `is_system`
  // first.
  expect(units.map((unit) => unit.code)).toEqual(['BOX', 'PCS', 'BAG2']);
  expect(units[2]).toMatchObject({ name: 'Big bag', decimals: 0, isSystem: false, uqc: 'OTH', syncStatus: 'pending' });
});

test('a deleted category still has its name, and can be restored', async () => {
  const { db, masters } = await openMasters();
  const id = await masters.createCategory({ ...owner, name: ' Food ' });
  const categories = async () =>
    (await read(db, MasterRepository.categoriesQuery(companyId), MasterRepository.mapCategories)).map(
      ({ name }) => name,
    );
  await masters.softDelete('categories', id);
  expect(await categories()).toEqual([]);
  const names = await read(db, MasterRepository.namesQuery(companyId), MasterRepository.mapNames);
  expect([names.get(id), names.get('pcs'), names.get(shop.bankId)]).toEqual(['Food', 'Pieces', 'Current account']);
  // A deleted row can still be renamed. The quote and the dashes must come back as plain text,
  // which shows that the name is bound as a parameter and not pasted into the SQL.
  await masters.rename('categories', id, " x'; -- ");
  await masters.update('categories', id, { deleted_at: null });
  expect(await categories()).toEqual(["x'; --"]);
});

test('an unknown column name is refused', async () => {
  const { masters } = await openMasters();
  // `listQuery` throws at once, so the call is wrapped in a function. `insert` is async and
  // rejects its promise instead.
  expect(() => MasterRepository.listQuery('units', companyId, 'name; DROP TABLE units')).toThrow(
    'unknown column units.',
  );
  const insert = masters.insert('units', orgId, companyId, { 'name) --': 'x' });
  await expect(insert).rejects.toThrow('unknown column units.name) --');
});

test("custom fields keep their choices, and values are stored by the field's type", async () => {
  const { db, hlc, masters } = await openMasters();
  const field = { ...owner, entity: 'item' };
  const size = await masters.createCustomField({
    ...field,
    key: ' Shoe size! ',
    label: ' Size ',
    type: 'select',
    options: ['6" wide', 'C:\\'],
  });
  const fragile = await masters.createCustomField({ ...field, key: 'f', label: 'F', type: 'checkbox', sortOrder: 1 });
  const weight = await masters.createCustomField({ ...field, key: 'w', label: 'W', type: 'number', sortOrder: 2 });
  const soldSince = await masters.createCustomField({ ...field, key: 's', label: 'S', type: 'date', sortOrder: 3 });
  // The options are valid JSON but not a list. Such a field must still be listed, with no choices.
  await addRow(db, 'custom_field_defs', { id: 'spoilt', entity: 'item', options: '{"a":1}', sort_order: 4 });
  const fields = await read(db, MasterRepository.customFieldsQuery({ companyId }), MasterRepository.mapCustomFields);
  expect(fields.map((def) => def.id)).toEqual([size, fragile, weight, soldSince, 'spoilt']);
  // The key is trimmed and put in lower case, then the space and the exclamation mark each become
  // an underscore: "Shoe size!" gives "shoe_size_".
  expect(fields[0]).toMatchObject({ key: 'shoe_size_', label: 'Size', options: ['6" wide', 'C:\\'], required: false });
  expect(fields[4]).toMatchObject({ options: [], section: 'general', label: '' });

  const values = { [size]: '6" wide', [fragile]: false, [weight]: 2.5, [soldSince]: '2024-01-01' };
  for (const [fieldId, value] of Object.entries(values)) {
    // Each value needs an id of its own, so the id is built from the field's id.
    const ctx = { uuid: () => `value-${fieldId}`, hlc, now: 'now' };
    await writeCustomValue(db, { ...owner, fieldId, entity: 'item', entityId: shop.soap, value }, ctx);
  }
  await masters.softDelete('custom_field_defs', weight);
  // The number comes back as the text "2.5". It is still there although its field was deleted,
  // because the query does not filter out deleted fields.
  expect(await masters.customValues(shop.soap)).toEqual({ ...values, [weight]: '2.5' });
  expect(await masters.customValues(shop.oil)).toEqual({});
});

test('saving a custom field keeps a choice that another device added while the form was open', async () => {
  const { db, masters } = await openMasters();
  await addRow(db, 'custom_field_defs', { id: 'size', type: 'select', options: '["S","M","XL"]' });
  const options = async () => (await db.get("SELECT options FROM custom_field_defs WHERE id = 'size'")).options;
  // S was removed and L added in the form, while XL was stored without the form knowing of it.
  // Only S may disappear.
  await masters.updateCustomField('size', {}, { filled: ['S', 'M'], typed: ['M', 'L'] });
  expect(await options()).toBe('["M","L","XL"]');
  // The form changed nothing, so the stored list stays as it is. S is not added again, since it
  // was already there when the form was filled.
  await masters.updateCustomField('size', {}, { filled: ['S', 'M'], typed: ['S', 'M'] });
  expect(await options()).toBe('["M","L","XL"]');
});

test('if two devices each added a row for a custom value, the latest one is shown', async () => {
  const { db, hlc, masters } = await openMasters();
  const fieldId = await masters.createCustomField({
    ...owner,
    entity: 'item',
    key: 'c',
    label: 'Colour',
    type: 'text',
  });
  for (const [id, colour] of Object.entries({ a: 'red', b: 'blue' })) {
    // Two live rows for the same field and record, which `customValues` has to reduce to one.
    await addRow(db, 'custom_field_values', { id, field_id: fieldId, entity_id: shop.soap, text_value: colour });
  }
  const ctx = { uuid: () => 'c', hlc, now: '2025-06-15T10:00:00.000Z' };
  await writeCustomValue(db, { ...owner, fieldId, entity: 'item', entityId: shop.soap, value: 'green' }, ctx);
  expect(await masters.customValues(shop.soap)).toEqual({ [fieldId]: 'green' });
});
