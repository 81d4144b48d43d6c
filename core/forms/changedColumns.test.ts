import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { changedColumns } from './changedColumns';

const filled = { name: 'Soap', price: toDecimal('10'), with_tax: 0, notes: null as string | null, tags: ['a'] };
const together = [['price', 'with_tax']] as const;

test.each([
  ['nothing', {}, {}],
  ['an equal amount, list or text', { price: toDecimal('10.00'), tags: ['a'], name: 'Soap' }, {}],
  ['a text emptied', { name: '' }, { name: '' }],
  ['a blank that was none', { notes: '' }, { notes: '' }],
  ['a price, with what it means', { price: toDecimal('12') }, { price: toDecimal('12'), with_tax: 0 }],
  ['what a price means', { with_tax: 1, tags: [] }, { price: toDecimal('10'), with_tax: 1, tags: [] }],
])('of %s changed, writes what its user changed', (_, typed, written) => {
  expect(changedColumns(filled, { ...filled, ...typed }, together)).toEqual(written);
});
