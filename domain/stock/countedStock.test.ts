import { expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { countedStock } from './countedStock';

test.each([
  ['the last bottle of a box of six, after movements with four decimals', '0.1665', 6, '6', '0.1667'],
  ['a box of twelve, completely sold by the piece', '0.0004', 13, '12', '0'],
  ['five bottles that were entered as 0.42 boxes', '0.00333333', 2, '12', '0'],
  ['24 kilos of a quintal of two bags, both in units without decimals', '0.24', 2, '2', '0.24'],
  ['half a box of three is not a whole number of pieces', '0.5', 2, '3', '0.5'],
  ['a few grams of a bag', '0.0004', 3, null, '0.0004'],
  ['a rest smaller than four decimals', '0.00000004', 13, null, '0'],
])('%s', (_, net, moves, pieces, counted) => {
  expect(countedStock(toDecimal(net), moves, pieces === null ? null : toDecimal(pieces)).toFixed()).toBe(counted);
});
