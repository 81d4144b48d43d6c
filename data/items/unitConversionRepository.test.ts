/*
 * Checks that `ensure` reuses a stored conversion with the same units and factor, and adds one
 * otherwise.
 */
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { UnitConversionRepository } from './unitConversionRepository';

test('a unit conversion is stored once, and a pair of units may have several', async () => {
  const db = await openTestCompany();
  const conversions = new UnitConversionRepository(db, new Hlc(shop.deviceId));
  const { orgId, companyId } = shop;
  const ensure = (factor: string) =>
    conversions.ensure({ orgId, companyId, baseUnitId: 'box', secondaryUnitId: 'pcs', factor: toDecimal(factor) });
  // This row has no factor, so the mapper leaves it out: it is neither matched nor listed.
  await addRow(db, 'unit_conversions', { id: 'unreadable', base_unit_id: 'box', secondary_unit_id: 'pcs' });
  // The test company already has this conversion with factor 12. Factors are compared as decimals,
  // so 12.0 finds it, and 10.00 later finds 10.
  expect(await ensure('12.0')).toBe('box-pcs');
  const ten = await ensure('10');
  expect(await ensure('10.00')).toBe(ten);
  const all = await read(db, UnitConversionRepository.listQuery(companyId), UnitConversionRepository.map);
  expect(all).toEqual([
    { id: 'box-pcs', baseUnitId: 'box', secondaryUnitId: 'pcs', factor: toDecimal('12') },
    { id: ten, baseUnitId: 'box', secondaryUnitId: 'pcs', factor: toDecimal('10') },
  ]);
});
