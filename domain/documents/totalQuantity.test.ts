import { expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { totalQuantity } from './totalQuantity';

test.each([
  ['', '0'],
  ['2 PCS, 3 PCS', '5'],
  ['1.5 KGS, 1 KGS, 3 BOX', '2.5 KGS, 3 BOX'],
  ['2 , 3 BOX', '2, 3 BOX'],
])('%j is %j in all', (goods, total) => {
  const lines = goods.split(', ').flatMap((each) => {
    const [qty, unit = ''] = each.split(' ');
    return qty ? [{ qty: toDecimal(qty), unit }] : [];
  });
  expect(totalQuantity(lines)).toBe(total);
});
