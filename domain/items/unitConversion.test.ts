import { expect, test } from 'vitest';
import { Decimal, quotient } from '../money/decimal';
import { UnitConversion } from './unitConversion';

const d = (text: string) => new Decimal(text);

test.each([
  ['25 kg of a 50 kg bag', UnitConversion.toBase(d('25'), d('50')), '0.5'],
  ['a third', UnitConversion.toBase(d('1'), d('3')), '0.33333333'],
  ['no second unit', UnitConversion.toBase(d('7.00005'), d('0')), '7.00005'],
  ['a negative factor', UnitConversion.toBase(d('7'), d('-2')), '7'],
  ['half a bag in kg', UnitConversion.toSecondary(d('0.5'), d('50')), '25'],
  ['one bottle of 144', UnitConversion.wholePieces(d('-0.0069'), d('144')), '-1'],
  ['half a bottle', UnitConversion.wholePieces(d('0.0833'), d('6')), 'null'],
  ['whole pieces', UnitConversion.roundQuantity(d('2.5'), 0), '3'],
  ['more than the maximum of 4 decimals', UnitConversion.roundQuantity(d('-1.00005'), 7), '-1.0001'],
  ['a number of decimals that is not whole', UnitConversion.roundQuantity(d('1.25'), 1.9), '1.3'],
])('%s', (_, qty, text) => {
  expect(`${qty}`).toBe(text);
});

test('boxes of 2 to 1,000 pieces convert quantities, prices and the factor itself without rounding errors', () => {
  const [many, price] = [d('333'), d('4999.95')];
  for (let size = 2; size <= 1000; size += 1) {
    const factor = UnitConversion.inverse(d(`${size}`));
    const results = [UnitConversion.toBase(many, factor), quotient(price, factor), UnitConversion.inverse(factor)];
    expect(results.map(String)).toEqual([many.times(size), price.times(size), size].map(String));
  }
});
