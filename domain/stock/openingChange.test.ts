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
  ['seven on the shelf are numbered in the third week', '7', '', '', 'A B C D E F G', '0'],
  ['an eighth is found', '7', '', 'A B C D E F G', 'A B C D E F G H', '1'],
  ['some are left for tomorrow', '7', '', '', 'A B C', '0'],
  ['a wrong number is taken out while others have none', '7', '', 'A B C', 'A B', '0'],
  ['a wrong number is taken out of all', '7', '', 'A B C D E F G', 'A B C D E F', '-1'],
  ['one that is sold is taken out of all', '1', 'A:-1', 'A B', 'B', '-1'],
  ['one that is sold is put right', '1', 'A:-1', 'A B', 'C B', '0'],
  ['the register of the first day is entered, one of it sold by number', '4', 'X:-1', '', 'A B C D X', '0'],
  ['pieces that were bought have theirs', '3', 'X Y', '', 'A B', '1'],
  ['one forgotten on the first day was sold', '1', 'X:-1', 'A B', 'A B X', '1'],
  ['batches of what is there', '7.5', 'B1:-3', '', 'B2:5 B3:2.5', '0'],
  ['more of a batch than is there', '7.5', '', 'B2:5', 'B2:5 B3:4', '1.5'],
])('%s: the opening stock changes as it should', (_, stock, besides, before, after, change) => {
  const there = { stock: toDecimal(stock), besides: goods(besides) };
  expect(openingChange(there, goods(before), goods(after)).toFixed()).toBe(change);
});
