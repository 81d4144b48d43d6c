import { expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { countedStock } from './countedStock';

test.each([
  ['the last bottle of six, the others stored to four places', '0.1665', 6, '6', '0.1667'],
  ['a box that was sold by the piece to the last of them', '0.0004', 13, '12', '0'],
  ['what 0.42 boxes left of five bottles', '0.00333333', 2, '12', '0'],
  ['24 kilos of a quintal that is two bags, in a unit somebody made without decimals', '0.24', 2, '2', '0.24'],
  ['half a box of three, which is no whole piece', '0.5', 2, '3', '0.5'],
  ['grams of a bag', '0.0004', 3, null, '0.0004'],
  ['twelfths that never add up to a box', '0.00000004', 13, null, '0'],
])('%s', (_, net, moves, pieces, counted) => {
  expect(countedStock(toDecimal(net), moves, pieces === null ? null : toDecimal(pieces)).toFixed()).toBe(counted);
});
