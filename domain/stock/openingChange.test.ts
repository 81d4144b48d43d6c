import { expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { type NamedGoods, openingChange } from './openingChange';

/** Reads goods: "A B:3" means one piece of A and three of B. */
const goods = (names: string): NamedGoods[] =>
  names
    .split(' ')
    .filter(Boolean)
    .map((name) => {
      const [id = '', qty = '1'] = name.split(':');
      return { id, qty: toDecimal(qty) };
    });

test.each([
  ['numbers are entered for existing stock', '7', '', '', 'A B C D E F G', '0'],
  ['another piece is found', '7', '', 'A B C D E F G', 'A B C D E F G H', '1'],
  ['numbers are entered for a part of the stock', '7', '', '', 'A B C', '0'],
  ['a number is removed while other stock has none', '7', '', 'A B C', 'A B', '0'],
  ['a number is removed while all stock has numbers', '7', '', 'A B C D E F G', 'A B C D E F', '-1'],
  ['the number of a sold piece is removed', '1', 'A:-1', 'A B', 'B', '-1'],
  ['the number of a sold piece is corrected', '1', 'A:-1', 'A B', 'C B', '0'],
  ['all numbers are entered after one of them was sold', '4', 'X:-1', '', 'A B C D X', '0'],
  ['purchased pieces already have numbers', '3', 'X Y', '', 'A B', '1'],
  ['the number of a sold piece is added', '1', 'X:-1', 'A B', 'A B X', '1'],
  ['batches are entered for existing stock', '7.5', 'B1:-3', '', 'B2:5 B3:2.5', '0'],
  ['a batch with more than the existing stock', '7.5', '', 'B2:5', 'B2:5 B3:4', '1.5'],
])('%s: change of the opening stock', (_, stock, besides, before, after, change) => {
  const existing = { stock: toDecimal(stock), besides: goods(besides) };
  expect(openingChange(existing, goods(before), goods(after)).toFixed()).toBe(change);
});
