import { expect, test } from 'vitest';
import { Uqc } from './uqc';

test('goods are reported in an official unit, and services in none', () => {
  expect(Uqc.forLine(false, 'KGS')).toBe('KGS');
  for (const code of ['kgs', 'NA', '', undefined]) expect(Uqc.forLine(false, code)).toBe('OTH');
  expect(Uqc.forLine(true, 'KGS')).toBe('NA');
  expect(Uqc.validUnitUqc('OTH')).toBe(true);
  expect(Uqc.validUnitUqc('NA')).toBe(false);
});
