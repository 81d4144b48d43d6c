import { expect, test } from 'vitest';
import { Decimal } from '@/domain/money/decimal';
import { parseAmount } from './parseAmount';
import { formatQty, limitQtyText, qtyPlaces } from './quantities';

test.each([
  [' 9,99.50 ', '999.5'],
  ['-5', '-5'],
  ['.5', '0.5'],
  ['+5.', '5'],
  [' , ', 'null'],
  ['1e3', 'invalid'],
  ['12.3.4', 'invalid'],
  ['₹5', 'invalid'],
  ['.', 'invalid'],
])('"%s" is read as %s', (typed, read) => {
  expect(String(parseAmount(typed))).toBe(read);
});

test('a quantity is shown rounded, without trailing zeros or a negative zero', () => {
  const shown = ['1.005', '-0.004', '1.50', '1000000'].map((qty) => formatQty(new Decimal(qty)));
  expect([...shown, formatQty(null)]).toEqual(['1.01', '0', '1.5', '1000000', '0']);
  expect([qtyPlaces(2, 3), qtyPlaces(6, 0), qtyPlaces(2, null)]).toEqual([3, 4, 2]);
});

test.each([
  ['12.3456', 2, '12.34'],
  ['12.', 2, '12.'],
  ['12.5', 0, '12'],
  ['12', 0, '12'],
  ['1.234567', 9, '1.2345'],
])('"%s" with %i decimals allowed becomes "%s"', (typed, places, kept) => {
  expect(limitQtyText(typed, places)).toBe(kept);
});
