import { expect, test } from 'vitest';
import { Gst } from '../gst/gst';
import type { GstRegistration } from '../gst/gstTerms';
import { Decimal, toDecimal } from '../money/decimal';
import type { RoundOffMode } from '../money/roundOff';
import { offOnBill, type PriceList, priceInList, priceOnBill } from './priceOnBill';

const d = toDecimal;

const listed = (price: string, inclusive: boolean, more: Partial<PriceList> = {}): PriceList => ({
  retail: { price, inclusive },
  wholesale: null,
  party: null,
  mrpOff: null,
  batchMrp: null,
  ...more,
});

interface Sale {
  readonly qty?: string;
  readonly unitFactor?: string;
  readonly gstRate?: string;
  readonly billInclusive?: boolean;
  readonly registration?: GstRegistration;
  readonly roundOffMode?: RoundOffMode | null;
  readonly wholesaleOn?: boolean;
  /** Discount in rupees per unit. Includes tax if the list price does. */
  readonly off?: string;
}

/** The total of a bill with one line, priced from the list. */
function sold(list: PriceList, sale: Sale): string {
  const { qty = '1', unitFactor = '1', gstRate = '18', billInclusive: inclusive = false, roundOffMode = null } = sale;
  const { registration = 'regular', wholesaleOn = true, off } = sale;
  const taxRate = registration === 'regular' ? d(gstRate) : new Decimal(0);
  const line = { qty: d(qty), unitFactor: d(unitFactor), taxRate, inclusive, wholesaleOn };
  const { unitPrice } = priceOnBill(list, line);
  const discount = off ? offOnBill({ price: off, inclusive: list.retail.inclusive }, line) : null;
  return Gst.compute({
    lines: [{ qty: line.qty, unitPrice, discount, gstRate: d(gstRate), inclusive }],
    registration,
    supplyType: 'regular',
    supplierState: '27',
    placeOfSupply: '27',
    currency: '',
    baseCurrency: 'INR',
    exchangeRate: new Decimal(1),
    roundOff: roundOffMode !== null,
    ...(roundOffMode && { roundOffMode }),
  }).grandTotal.toFixed(2);
}

test('the customer pays the list price with every GST scheme, price mode and unit', () => {
  const differences: string[] = [];
  for (const registration of ['regular', 'composition', 'unregistered'] as const) {
    for (const withTax of [true, false]) {
      for (const billInclusive of [true, false]) {
        for (const [qty, unitFactor] of [
          ['3', '1'],
          ['30', '10'],
        ] as const) {
          const price = withTax ? 118 : 100;
          const expected = (3 * price * (registration === 'regular' && !withTax ? 1.18 : 1)).toFixed(2);
          const paid = sold(listed(`${price}`, withTax), { registration, billInclusive, qty, unitFactor });
          if (paid !== expected)
            differences.push(`${registration} ${price} ${billInclusive} ${qty}: ${paid}, not ${expected}`);
        }
      }
    }
  }
  expect(differences).toEqual([]);
});

test('a price with tax gives an exact total for 1 piece and for 1,000', () => {
  const differences: string[] = [];
  for (const pieces of [1, 10, 100, 500, 1000]) {
    for (const price of [1, 2, 10, 20]) {
      for (const gstRate of ['5', '12', '18']) {
        for (const billInclusive of [true, false]) {
          for (const roundOffMode of ['nearest', 'up', 'down', null] as const) {
            const paid = sold(listed(`${price}`, true), { qty: `${pieces}`, gstRate, billInclusive, roundOffMode });
            // Without a round-off, the total may differ by a paisa, since each tax is rounded to whole paise.
            const missing = Math.abs(Number(paid) - pieces * price);
            if (missing > (roundOffMode ? 0 : 0.011)) {
              differences.push(`${pieces} at ${price} with ${gstRate}%, ${billInclusive}, ${roundOffMode}: ${paid}`);
            }
          }
        }
      }
    }
  }
  expect(differences).toEqual([]);
});

const wholesale = { price: '90', inclusive: false, minQty: '10' };
const boxes = { qty: '120', unitFactor: '12' };

test.each<[string, PriceList, Sale, string]>([
  ['the minimum quantity for the wholesale price', listed('100', false, { wholesale }), { qty: '10' }, '1062.00'],
  ['the same quantity, sold by the piece', listed('100', false, { wholesale }), boxes, '1062.00'],
  [
    'ten pieces are less than ten boxes',
    listed('120', false, { wholesale }),
    { qty: '10', unitFactor: '12' },
    '118.00',
  ],
  ['wholesale prices turned off', listed('100', false, { wholesale }), { qty: '10', wholesaleOn: false }, '1180.00'],
  [
    'a party has its own price',
    listed('100', false, { wholesale, party: { price: '59', inclusive: true } }),
    { qty: '10' },
    '590.00',
  ],
  [
    'an MRP includes all taxes',
    listed('100', false, { mrpOff: { retail: '', wholesale: null }, batchMrp: '200' }),
    { roundOffMode: 'nearest' },
    '200.00',
  ],
  [
    'a discount on the MRP',
    listed('100', false, { mrpOff: { retail: '10', wholesale: null }, batchMrp: '200' }),
    { qty: '2', billInclusive: true },
    '360.00',
  ],
  ['a discount in rupees applies to each unit', listed('100', true), { qty: '5', off: '10' }, '450.00'],
  ['a discount on a price without tax is also without tax', listed('100', false), { qty: '5', off: '10' }, '531.00'],
  [
    'a discount in rupees is the same on a wholesale price',
    listed('118', true, { wholesale }),
    { qty: '10', off: '11.8' },
    '944.00',
  ],
])('%s', (_, list, sale, total) => {
  expect(sold(list, sale)).toBe(total);
});

test('a price typed on a bill is converted to the unit and the tax mode of the list', () => {
  const line = { qty: d('1'), unitFactor: d('12'), taxRate: d('18'), inclusive: false, wholesaleOn: true };
  const back = (inclusive: boolean, billInclusive = false) =>
    priceInList(d('10'), inclusive, { ...line, inclusive: billInclusive }).toFixed();
  expect([back(false), back(true), back(false, true)]).toEqual(['120', '141.6', '101.6949152542']);
});
