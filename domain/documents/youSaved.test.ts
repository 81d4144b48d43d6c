import { expect, test } from 'vitest';
import { type SavedLine, youSaved } from './youSaved';

const line: SavedLine = {
  kind: 'item',
  qty: '2',
  unitPrice: '100',
  inclusive: false,
  gstRate: '18',
  cessRate: '0',
  discount: '5',
  mrp: '130',
};

test.each([
  ['discounts, and the difference to the MRP', [line], '39'],
  ['a price with tax is compared as it is', [{ ...line, inclusive: true }], '75'],
  ['a price above the MRP does not reduce the savings', [{ ...line, mrp: '90' }], '15'],
  ['a charge has a discount, but no MRP', [{ ...line, kind: 'charge' }], '15'],
  ['never below 0', [{ ...line, mrp: null, discount: '-50' }], '0'],
])('%s', (_, lines, saved) => {
  expect(youSaved(lines, '10').toString()).toBe(saved);
});
