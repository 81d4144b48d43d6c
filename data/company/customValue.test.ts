import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { type CustomValueInput, writeCustomValue } from './customValue';

test.each<[string, CustomValueInput['value'], (string | number | null)[]]>([
  // type, value, [text, number, date and flag column]
  ['text', 'blue', ['blue', null, null, null]],
  ['select', null, [null, null, null, null]],
  ['number', 12.5, [null, '12.5', null, null]],
  ['date', '2025-05-01', [null, null, '2025-05-01', null]],
  ['checkbox', true, [null, null, null, 1]],
  ['checkbox', null, [null, null, null, 0]],
])('a %s field stores %s in its column and clears the others', async (type, value, expected) => {
  const db = await openTestCompany();
  await addRow(db, 'custom_field_defs', { id: 'field', entity: 'item', key: 'colour', type: 'text' });
  const ctx = { uuid: () => 'value', hlc: new Hlc(shop.deviceId), now: 'now' };
  const input = { orgId: shop.orgId, companyId: shop.companyId, entity: 'item', entityId: shop.soap } as const;
  await writeCustomValue(db, { ...input, fieldId: 'field', value: 'red' }, ctx);
  await db.execute('UPDATE custom_field_defs SET type = ?', [type]);
  await writeCustomValue(db, { ...input, fieldId: 'field', value }, ctx);
  await writeCustomValue(db, { ...input, fieldId: 'gone', value }, ctx);
  const rows = await db.getAll('SELECT text_value, number_value, date_value, bool_value FROM custom_field_values');
  expect(rows.map((row) => Object.values(row))).toEqual([expected]);
});
