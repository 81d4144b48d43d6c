import { expect, test } from 'vitest';
import type { TaxChoice } from '@/data/company/taxChoices';
import { toDecimal, zero } from '@/domain/money/decimal';
import { labelPrice, type PricedItem } from './labelPrice';

const item: PricedItem = {
  salePrice: toDecimal('2150.50'),
  priceInclusive: false,
  taxGroupId: null,
  taxRateId: null,
  gstRate: toDecimal('5'),
  cessRate: null,
};
const ownTax: TaxChoice = {
  ...{ kind: 'group', id: 'own', name: 'GST and mandi tax', system: false, exempt: false, cessRate: zero },
  parts: [
    { kind: 'cgst', rate: toDecimal('2.5') },
    { kind: 'sgst', rate: toDecimal('2.5') },
    { kind: 'other', rate: toDecimal('2') },
  ],
};
const exempt: TaxChoice = { ...ownTax, id: 'exempt', exempt: true, parts: [] };

test.each([
  ['with GST', {}, 'regular', '2258.02'],
  ['with cess', { cessRate: toDecimal('1') }, 'regular', '2279.53'],
  ["with the shop's own taxes", { taxGroupId: 'own' }, 'regular', '2301.03'],
  ['whose price includes tax', { priceInclusive: true }, 'regular', '2150.50'],
  ['without tax', { gstRate: null }, 'regular', '2150.50'],
  ['that is exempt', { taxGroupId: 'exempt' }, 'regular', '2150.50'],
  ['without a price', { salePrice: null }, 'regular', '0.00'],
  ['sold under the composition scheme', {}, 'composition', '2150.50'],
  ['sold by a firm without GSTIN', { taxGroupId: 'own' }, 'unregistered', '2150.50'],
] as const)('an item %s', (_, changes, registration, price) => {
  expect(labelPrice({ ...item, ...changes }, registration, [ownTax, exempt]).toFixed(2)).toBe(price);
});
