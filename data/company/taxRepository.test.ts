/*
 * Checks tax rates and groups against a test company that already has an 18% GST group, its two
 * rates and an 18% IGST rate. Each test gets its own database and helpers from openTaxes. Most
 * changes go through TaxRepository; rows are added directly where a test needs a state that its
 * methods do not create, such as a duplicate member.
 */
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import type { SqlValue } from '../store/database';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { TaxRepository } from './taxRepository';

const { orgId, companyId } = shop;
const owner = { orgId, companyId };

async function openTaxes() {
  const db = await openTestCompany();
  const taxes = new TaxRepository(db, new Hlc(shop.deviceId));
  const groups = () => read(db, TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups);
  /** All groups as text, e.g. "GST@18% = 18 + 0: CGST@9% + SGST@9%". */
  const shown = async () =>
    (await groups()).map((group) => `${group.name} = ${group.gstRate} + ${group.cessRate}: ${group.components}`);
  const rate = (name: string, component: string, percent: string) =>
    taxes.createRate({ ...owner, name, component, percent: toDecimal(percent) });
  return { db, taxes, groups, shown, rate };
}

test('a tax group charges each of its live rates once', async () => {
  const { db, taxes, shown, rate } = await openTaxes();
  const cess = await rate(' Luxury ', 'cess', '12.50');
  const igst = await rate('IGST@28%', 'igst', '28');
  // The repeated cess id is dropped, so this creates two member rows.
  const group = await taxes.createGroup({ ...owner, name: ' Cars ', rateIds: [igst, cess, cess] });
  // A second live row for the same rate, as two offline devices could create. The group must still
  // total 28, not 56.
  await addRow(db, 'tax_group_members', { id: 'twice', group_id: group, rate_id: igst });
  expect(await shown()).toEqual(['Cars = 28 + 12.5: Luxury + IGST@28%', 'GST@18% = 18 + 0: CGST@9% + SGST@9%']);
  expect(await taxes.ratesForGroup(group)).toEqual({ gstRate: toDecimal('28'), cessRate: toDecimal('12.5') });

  // The group's member rows stay, but the join skips the deleted rate, so the GST part falls to 0.
  await taxes.deleteRate(igst);
  // Groups refer to rates by id, so the new name and percentage show up in the group without
  // changing it.
  await taxes.updateRate(cess, { name: 'Cess', component: 'cess', percent: toDecimal('10') });
  expect((await shown())[0]).toBe('Cars = 0 + 10: Cess');
  await taxes.deleteGroup(group);
  expect(await shown()).toHaveLength(1);
  // The two left belong to the 18% group. Deleting Cars also removed its three rows, including the
  // duplicate and the one whose rate was already deleted.
  expect(await read(db, TaxRepository.membersQuery(companyId), TaxRepository.mapMembers)).toHaveLength(2);
  // An unknown group has no rates to add up, which gives 0 and not an error.
  expect((await taxes.ratesForGroup('gone')).gstRate.toString()).toBe('0');
});

test('changing a tax group keeps the rows of rates that remain in it', async () => {
  const { db, taxes, shown, rate } = await openTaxes();
  // With 1, 2 and 4 each combination has a different total, so the 6 below can only be B + C.
  const rates = [await rate('A', 'igst', '1'), await rate('B', 'igst', '2'), await rate('C', 'igst', '4')];
  const [a = '', b = '', c = ''] = rates;
  const group = await taxes.createGroup({ ...owner, name: 'Mix', rateIds: [a, b] });
  // Deleted rows are included, and all columns are read, so that a rewritten row would show as a
  // difference.
  const members = () => db.getAll('SELECT * FROM tax_group_members WHERE group_id = ? ORDER BY hlc', [group]);
  const before = await members();
  // The same rates in another order leave nothing to remove or add.
  await taxes.updateGroup(group, { ...owner, name: 'Mix 2', rateIds: [b, a] });
  expect(await members()).toEqual(before);
  await taxes.updateGroup(group, { ...owner, name: 'Mix 2', rateIds: [b, c] });
  expect((await shown())[0]).toBe('Mix 2 = 6 + 0: B + C');
  // The row of A is marked as deleted but stays in the table, next to those of B and C.
  expect(await members()).toHaveLength(3);
});

test("built-in taxes come first by rate, then exempt ones, then the company's own", async () => {
  const { db } = await openTaxes();
  const add = (table: 'tax_rates' | 'tax_groups', id: string, more: Record<string, SqlValue>) =>
    addRow(db, table, { id, name: id, is_system: 1, ...more });
  await add('tax_rates', 'IGST@5%', { component: 'igst', percent: '5' });
  // CGST and SGST rates are not choices by themselves. They appear only as parts of a group, here
  // 2.5 + 2.5 = 5, which ties with IGST@5%.
  await add('tax_rates', 'CGST@2.5%', { component: 'cgst', percent: '2.5' });
  await add('tax_rates', 'SGST@2.5%', { component: 'sgst', percent: '2.5' });
  await add('tax_groups', 'GST@5%', { exempt: 0 });
  await addRow(db, 'tax_group_members', { id: '1', group_id: 'GST@5%', rate_id: 'CGST@2.5%' });
  await addRow(db, 'tax_group_members', { id: '2', group_id: 'GST@5%', rate_id: 'SGST@2.5%' });
  await add('tax_groups', 'Exempt', { exempt: 1 });
  // This group has no rates, yet it must still be listed. The company's own taxes are sorted by
  // creation date, whether group or rate.
  await add('tax_groups', 'Old', { is_system: 0, created_at: '2024-01-01' });
  await add('tax_rates', 'New', { is_system: 0, component: 'other', percent: '1', created_at: '2026-01-01' });
  const choices = await read(db, TaxRepository.choicesQuery(companyId), TaxRepository.mapChoices);
  // At an equal rate, the single rate comes before the group.
  expect(choices.map((choice) => choice.name)).toEqual([
    'IGST@5%',
    'GST@5%',
    'IGST@18%',
    'GST@18%',
    'Exempt',
    'Old',
    'New',
  ]);
  expect(choices[1]?.parts.map(({ kind, rate }) => `${kind} ${rate}`)).toEqual(['cgst 2.5', 'sgst 2.5']);
  expect(choices[5]).toMatchObject({ kind: 'group', system: false, exempt: false, parts: [] });
});

test('a tax in use is recognized, with its most important use', async () => {
  const { db, taxes, rate } = await openTaxes();
  const cess = await rate('Cess', 'cess', '1');
  // The first rate belongs to the 18% group; nothing uses the new one yet.
  expect([await taxes.usage('rate', 'cgst-9'), await taxes.usage('rate', cess)]).toEqual(['group', null]);
  // One row uses both taxes, so it covers the rate column and the group column.
  await addRow(db, 'expense_items', { id: 'e', tax_rate_id: cess, tax_group_id: 'gst-18' });
  expect([await taxes.usage('rate', cess), await taxes.usage('group', 'gst-18')]).toEqual(['item', 'item']);
  // A cancelled invoice still counts as a use, and it outranks the expense item.
  await addRow(db, 'invoices', { id: 'bill', status: 'cancelled', doc_type: 'sale' });
  await addRow(db, 'invoice_lines', { id: 'l', invoice_id: 'bill', tax_group_id: 'gst-18', tax_rate_id: cess });
  expect([await taxes.usage('rate', cess), await taxes.usage('group', 'gst-18')]).toEqual([
    'transaction',
    'transaction',
  ]);
  // The invoice line itself stays live; deleting its invoice is enough to end the use.
  await db.execute("UPDATE invoices SET deleted_at = 'now'");
  await db.execute("UPDATE expense_items SET deleted_at = 'now'");
  expect([await taxes.usage('rate', cess), await taxes.usage('group', 'gst-18')]).toEqual([null, null]);
});

test('a rate and a group cannot have the same name', async () => {
  const { taxes } = await openTaxes();
  const isTaken = (name: string, except?: string) => taxes.nameTaken(companyId, name, except);
  // Spaces and case are ignored, a record does not clash with itself, and GST is only a part of an
  // existing name, so it is free.
  expect([
    await isTaken(' gst@18% '),
    await isTaken('igst@18%'),
    await isTaken('GST@18%', 'gst-18'),
    await isTaken('GST'),
  ]).toEqual([true, true, false, false]);
  await taxes.renameGroup('gst-18', ' GST ');
  expect(await isTaken('gst')).toBe(true);
});
