import { expect, test } from 'vitest';
import { ItemRepository } from '@/data/items/itemRepository';
import { marginOfItem } from './margin';

test.each([
  ['regular', 1, 0, '20 25%'],
  ['regular', 1, 1, '32.2034 47.5%'],
  ['composition', 1, 0, '38 47.5%'],
])('the margin of a %s shop, prices with tax %i and %i', (registration, sold, bought, expected) => {
  const prices = { sale_price: '118', price_inclusive: sold, purchase_price: '80', purchase_price_inclusive: bought };
  const [item] = ItemRepository.mapItems([{ id: 'tea', gst_rate: '18', ...prices }]);
  const margin = item && marginOfItem(item, { gst: true, registration });
  expect(`${margin?.amount} ${margin?.percent}%`).toBe(expected);
});
