import { expect, test } from 'vitest';
import { Decimal } from '@/domain/money/decimal';
import { parseAmount } from './parseAmount';
import { exceedsPlaces, formatQty, limitQtyText, qtyPlaces } from './quantities';

test.each([
  [' 1,999.50 ', '1999.5'],
  ['1,00,000.', '100000'],
  ['-5', '-5'],
  ['.5', '0.5'],
  ['+5.', '5'],
  ['007', '7'],
  [' ', 'null'],
  // A comma may be meant as the decimal point.
  ['2,5', 'invalid'],
  ['12,50', 'invalid'],
  ['0,500', 'invalid'],
  ['1,0000', 'invalid'],
  ['1.234,567', 'invalid'],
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
  expect([0, 1, null].map((places) => formatQty(new Decimal('16.55'), places))).toEqual(['17', '16.6', '16.55']);
  expect([qtyPlaces(2, 3), qtyPlaces(6, 0), qtyPlaces(2, null)]).toEqual([3, 4, 2]);
});

test('a text is cut to the allowed number of decimals', () => {
  const cut = [
    limitQtyText('12.3456', 2),
    limitQtyText('12.5', 0),
    limitQtyText('1,2x', 0),
    limitQtyText('1.23456', 9),
  ];
  expect(cut).toEqual(['12.34', '12', '1,2x', '1.2345']);
});

test.each([
  ['12.345', 2, true],
  ['12.340', 2, false],
  ['2.5', 0, true],
  ['2.', 0, false],
])('whether "%s" has more than %i decimals: %s', (typed, places, exceeds) => {
  expect(exceedsPlaces(typed, places)).toBe(exceeds);
});
