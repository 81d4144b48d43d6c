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
  ['discounts and what the MRP would have cost more', [line], '39'],
  ['an inclusive price is compared as it is', [{ ...line, inclusive: true }], '75'],
  ['a price above the MRP costs no savings', [{ ...line, mrp: '90' }], '15'],
  ['a charge has no MRP, but a discount', [{ ...line, kind: 'charge' }], '15'],
  ['never below nothing', [{ ...line, mrp: null, discount: '-50' }], '0'],
])('%s', (_, lines, saved) => {
  expect(youSaved(lines, '10').toString()).toBe(saved);
});
