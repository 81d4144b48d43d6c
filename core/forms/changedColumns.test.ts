/*
 * Checks which columns a save writes after an edit. Each row's edits are laid over `filled`, and
 * the result is compared with it.
 */
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { changedColumns } from './changedColumns';

const filled = { name: 'Soap', price: toDecimal('10'), with_tax: 0, notes: null as string | null, tags: ['a'] };
const together = [['price', 'with_tax']] as const;

// Equal contents count as unchanged, even in a new array. An edit of `price` or `with_tax` brings
// the other along with its current value.
test.each([
  ['nothing', {}, {}],
  ['values to equal ones', { price: toDecimal('10.00'), tags: ['a'], name: 'Soap' }, {}],
  ['a text to an empty one', { name: '' }, { name: '' }],
  ['null to an empty text', { notes: '' }, { notes: '' }],
  ['a price, which includes its tax flag', { price: toDecimal('12') }, { price: toDecimal('12'), with_tax: 0 }],
  [
    'the tax flag of a price, which includes the price',
    { with_tax: 1, tags: [] },
    { price: toDecimal('10'), with_tax: 1, tags: [] },
  ],
])('the columns to write after changing %s', (_, typed, written) => {
  expect(changedColumns(filled, { ...filled, ...typed }, together)).toEqual(written);
});
