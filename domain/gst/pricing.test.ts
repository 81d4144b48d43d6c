import { expect, test } from 'vitest';
import { Decimal } from '../money/decimal';
import { type PriceInput, Pricing, parseDiscountType } from './pricing';

const d = (text: string) => new Decimal(text);

test('tax is added to a price and removed again', () => {
  const prices = [
    [Pricing.addTax(d('100'), d('0')), '100'],
    [Pricing.addTax(d('100'), d('5'), d('1')), '106'],
    [Pricing.removeTax(d('118'), d('18')), '100'],
    [Pricing.removeTax(d('100'), d('18'), null), '84.7458'],
    [Pricing.removeTax(d('12.34567'), d('-100')), '12.3457'],
    // Rounded in two steps: with 10 decimals this is 0.00005, which becomes 0.0001 with 4.
    [Pricing.removeTax(d('0.00004999999999'), d('0')), '0.0001'],
  ] as const;
  for (const [price, text] of prices) expect(price.toString()).toBe(text);
  expect(Pricing.mrpTax(d('100'), d('18'))).toEqual({ taxable: d('84.7458'), tax: d('15.2542') });
});

test.each([
  ['100', 'amount', '150', '100', '0'],
  ['100', 'percent', '-5', '0', '100'],
  ['99.99', 'percent', '12.5', '12.4988', '87.4912'],
  ['100', 'percent', '120', '100', '0'],
] as const)('%s less a discount in %s of %s: %s off, %s left', (price, type, value, amount, net) => {
  expect(Pricing.applyDiscount(d(price), type, d(value))).toEqual({ amount: d(amount), net: d(net) });
});

test('the wholesale price applies from its minimum quantity on', () => {
  const item: PriceInput = {
    qty: d('10'),
    salePrice: d('118'),
    salePriceInclusive: true,
    rate: d('18'),
    wholesalePrice: d('90'),
    wholesaleMinQty: d('10'),
    discount: d('10'),
  };
  const priceOf = (change: Partial<PriceInput>) => {
    const { unitPriceExclusive, source } = Pricing.effectivePrice({ ...item, ...change });
    return [unitPriceExclusive.toString(), source];
  };
  expect(priceOf({})).toEqual(['81', 'wholesale']);
  expect(priceOf({ qty: d('9.9999') })).toEqual(['90', 'sale']);
  expect(priceOf({ wholesaleMinQty: d('0') })).toEqual(['90', 'sale']);
  expect(priceOf({ wholesalePriceInclusive: true, discountType: 'amount' })).toEqual(['66.2712', 'wholesale']);
});

test.each([
  ['250', '10', '225'],
  ['99.99', '12.5', '87.49'],
  ['250', '-10', '250'],
  ['250', '150', '0'],
])('an MRP of %s less %s percent is %s', (mrp, pct, price) => {
  expect(Pricing.priceFromMrp(d(mrp), d(pct)).toString()).toBe(price);
});

test('only the exact type "amount" makes a stored discount an amount', () => {
  expect(['amount', 'Amount', 'percent', ''].map(parseDiscountType)).toEqual([
    'amount',
    'percent',
    'percent',
    'percent',
  ]);
});
