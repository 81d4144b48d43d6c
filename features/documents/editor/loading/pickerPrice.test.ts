import { expect, test } from 'vitest';
import { mapItemListRow } from '@/data/items/item';
import { toDecimal } from '@/domain/money/decimal';
import { pickerPrice } from './pickerPrice';

const bought = { purchase_price: '118', purchase_price_inclusive: 1 };
const sold = { sale_price: '236', price_inclusive: 1, wholesale_price: '150', wholesale_min_qty: '10' };

test.each([
  ['a purchase price with tax', { ...bought, ...sold }, '1', true, 'purchase', '100'],
  ['no purchase price', sold, '1', true, 'purchase', '0'],
  ['a sale price with tax', { ...sold, cess_rate: '12' }, '9', true, 'sale', '200'],
  ['the wholesale price from its minimum quantity on', sold, '10', true, 'sale', '150'],
  ['the sale price if the company has no wholesale prices', sold, '10', false, 'sale', '200'],
  ['a wholesale price alone, as it is stored', { wholesale_price: '150' }, '1', true, 'sale', '150'],
])('%s', (_, row, qty, wholesale, docType, price) => {
  const item = mapItemListRow({ id: 'soap', name: 'Soap', gst_rate: '18', ...row });
  expect(pickerPrice(item, toDecimal(qty), wholesale, docType).toFixed()).toBe(price);
});
