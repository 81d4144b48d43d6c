import { expect, test } from 'vitest';
import { Decimal } from '../money/decimal';
import { Gst } from './gst';
import type { GstDocInput, GstDocResult, GstLineInput } from './gstDocument';
import { parseTaxCode, parseTaxComponentKind, type TaxComponentKind } from './gstTerms';

const dec = (text: string) => new Decimal(text);

/** Reads a line such as "3 x 99.99 at 18": quantity, unit price and GST rate. */
function line(text: string, more: Partial<GstLineInput> = {}): GstLineInput {
  const [qty = '', , unitPrice = '', , gstRate = ''] = text.split(' ');
  return { qty: dec(qty), unitPrice: dec(unitPrice), gstRate: dec(gstRate), ...more };
}

const parts = (rates: Partial<Record<TaxComponentKind, string>>) =>
  Object.entries(rates).map(([kind, rate]) => ({ kind: kind as TaxComponentKind, rate: dec(rate) }));

const document = (lines: GstLineInput[], more: Partial<GstDocInput> = {}): GstDocInput => ({
  lines,
  registration: 'regular',
  supplyType: 'regular',
  supplierState: '27',
  placeOfSupply: '27',
  currency: 'INR',
  baseCurrency: 'INR',
  exchangeRate: dec('1'),
  ...more,
});

const compute = (lines: GstLineInput[], more?: Partial<GstDocInput>) => Gst.compute(document(lines, more));

/** The amounts that are not 0, as text. */
const amounts = (record: object) =>
  Object.fromEntries(
    Object.entries(record).flatMap(([name, value]) =>
      (value instanceof Decimal && !value.isZero()) || (typeof value === 'bigint' && value !== 0n)
        ? [[name, String(value)]]
        : [],
    ),
  );

test('a bill within the state, with charges and a discount on the document', () => {
  const bill = compute(
    [
      line('3 x 99.99 at 18'),
      line('2 x 250 at 12', { discount: dec('25') }),
      line('1 x 50 at 18', { kind: 'charge' }),
      line('1 x -10 at 0', { kind: 'charge', taxCode: 'none' }),
    ],
    { docDiscount: dec('100') },
  );
  expect(bill.lines.map(amounts)).toEqual([
    { foreignTotal: '299.97', taxable: '299.97', cgst: '26.9973', sgst: '26.9973' },
    { foreignTotal: '475', taxable: '475', cgst: '28.5', sgst: '28.5' },
    { foreignTotal: '50', taxable: '50', cgst: '4.5', sgst: '4.5' },
    { foreignTotal: '-10', taxable: '-10' },
  ]);
  expect(amounts(bill)).toEqual({
    taxableTotal: '814.97',
    cgst: '60',
    sgst: '60',
    subTotal: '885.96',
    chargesTaxable: '40',
    docDiscount: '100',
    grandTotal: '835',
    roundOff: '0.03',
    grandTotalMinor: '83500',
  });
  expect([bill.taxableTotalMinor, bill.cgstMinor, bill.roundOffMinor, bill.chargesTaxableMinor]).toEqual([
    81497n,
    6000n,
    3n,
    4000n,
  ]);
});

/** Taxable value and taxes of each line, as text. */
const taxed = (result: GstDocResult) =>
  result.lines.map(({ foreignTotal: _, ...rest }) =>
    Object.entries(amounts(rest))
      .map(([name, amount]) => `${name} ${amount}`)
      .join(', '),
  );

const inclusive = { inclusive: true };
const lut = { supplyType: 'export_lut' } as const;
const igstExport = { supplyType: 'export_igst' } as const;
const otherState = { placeOfSupply: '29' };

test.each<[string, GstLineInput[], Partial<GstDocInput>, string[], string]>([
  ['both halves round up', [line('1 x 0.01 at 5')], {}, ['taxable 0.01, cgst 0.0003, sgst 0.0003'], '0.01'],
  [
    'a price with its tax',
    [line('1 x 100 at 18', inclusive)],
    {},
    ['taxable 84.7458, cgst 7.6271, sgst 7.6271'],
    '100',
  ],
  [
    'the same without round-off misses by a paisa',
    [line('1 x 100 at 18', inclusive)],
    { roundOff: false },
    ['taxable 84.7458, cgst 7.6271, sgst 7.6271'],
    '100.01',
  ],
  [
    'a price with tax and cess',
    [line('1 x 130 at 18', { ...inclusive, cessRate: dec('12') })],
    {},
    ['taxable 100, cgst 9, sgst 9, cess 12'],
    '130',
  ],
  [
    'a price with tax, 10% off',
    [line('2 x 59 at 18', { ...inclusive, discount: dec('11.8') })],
    {},
    ['taxable 90, cgst 8.1, sgst 8.1'],
    '106',
  ],
  [
    'the same exported without tax',
    [line('2 x 59 at 18', { ...inclusive, discount: dec('11.8') })],
    lut,
    ['taxable 106.2'],
    '106',
  ],
  ['a composition firm', [line('1 x 100 at 18')], { registration: 'composition' }, ['taxable 100'], '100'],
  ['a deemed export', [line('1 x 100 at 18')], { supplyType: 'deemed' }, ['taxable 100, cgst 9, sgst 9'], '118'],
  [
    'tax codes of lines take precedence over the states',
    [line('1 x 100 at 18', { taxCode: 'gst' }), line('1 x 100 at 18'), line('1 x 100 at 18', { taxCode: 'exempt' })],
    otherState,
    ['taxable 100, cgst 9, sgst 9', 'taxable 100, igst 18', 'taxable 100'],
    '336',
  ],
  [
    'an export pays all GST as IGST',
    [
      line('1 x 100 at 18', { taxCode: 'gst' }),
      line('1 x 100 at 0', { components: parts({ cgst: '9', sgst: '9', other: '1' }) }),
    ],
    igstExport,
    ['taxable 100, igst 18', 'taxable 100, igst 18, other 1'],
    '237',
  ],
  [
    'a tax other than GST is added to a price with tax',
    [line('1 x 100 at 0', { ...inclusive, taxCode: 'none', components: parts({ other: '2' }) })],
    {},
    ['taxable 100, other 2'],
    '102',
  ],
  [
    'an unknown supplier state',
    [line('1 x 100 at 18')],
    { supplierState: '', placeOfSupply: '' },
    ['taxable 100, igst 18'],
    '118',
  ],
])('%s', (_, lines, more, expected, total) => {
  const result = compute(lines, more);
  expect(taxed(result)).toEqual(expected);
  expect(String(result.grandTotal)).toBe(total);
});

test('under reverse charge, the tax is computed but not added to the total', () => {
  const result = compute([line('1 x 1000 at 18')], { reverseCharge: true, docDiscount: dec('100') });
  expect(amounts(result)).toEqual({
    taxableTotal: '1000',
    cgst: '90',
    sgst: '90',
    subTotal: '1000',
    docDiscount: '100',
    grandTotal: '900',
    grandTotalMinor: '90000',
  });
});

test('a document in another currency', () => {
  const dollars = { ...otherState, currency: 'USD', exchangeRate: dec('83.25') };
  const result = compute([line('2 x 10.50 at 18')], dollars);
  expect(taxed(result)).toEqual(['taxable 1748.25, igst 314.685']);
  expect(amounts(result)).toMatchObject({
    igst: '314.69',
    grandTotal: '2063',
    roundOff: '0.06',
    foreignGrandTotalMinor: '2478',
  });
  expect(amounts(compute([line('2 x 10.50 at 18')], { ...dollars, docDiscount: dec('1') }))).toMatchObject({
    docDiscount: '83.25',
    grandTotal: '1980',
    foreignGrandTotalMinor: '2378',
  });
});

const exempt = { taxCode: 'exempt' } as const;
const charge = { kind: 'charge', taxCode: 'none' } as const;

test.each<[string, GstLineInput[], Partial<GstDocInput>]>([
  ['document has no lines', [], {}],
  ['exchange rate must be positive', [line('1 x 1 at 0')], { exchangeRate: dec('0') }],
  [
    'line 2: a charge below zero takes no tax',
    [line('1 x 90 at 0'), line('1 x -10 at 18', { kind: 'charge', taxCode: 'gst' })],
    {},
  ],
  ['line 1: negative qty/price/discount', [line('1 x -10 at 0')], {}],
  ['line 1: discount exceeds line total', [line('1 x 10 at 0', { discount: dec('10.01') })], {}],
  ['document discount is negative', [line('1 x 10 at 0')], { docDiscount: dec('-1') }],
  ['document discount exceeds the value of the items', [line('1 x 100 at 18')], { docDiscount: dec('119') }],
  [
    'document discount exceeds the value of the items',
    [line('1 x 50 at 0', { kind: 'charge' })],
    { docDiscount: dec('1') },
  ],
  ['a discount cannot take a taxed bill to zero', [line('1 x 100 at 18')], { docDiscount: dec('118') }],
  ['round-off multiple must be positive', [line('1 x 10 at 0')], { roundOffTo: dec('0') }],
  ['total below zero', [line('1 x 10 at 0'), line('1 x -20 at 0', charge)], {}],
])('refuses: %s', (message, lines, more) => {
  expect(() => compute(lines, more)).toThrow(expect.objectContaining({ name: 'GstCalculationError', message }));
});

test('an exempt item can be free while a taxed charge is paid', () => {
  const result = compute([line('1 x 100 at 18', exempt), line('1 x 20 at 18', { kind: 'charge' })], {
    docDiscount: dec('100'),
  });
  expect(amounts(result)).toMatchObject({ grandTotal: '24', roundOff: '0.4' });
});

test('half a paisa in the lines does not unbalance the journal entry', () => {
  const free = compute([line('3 x 3.335 at 0')], { docDiscount: dec('10.01') });
  expect(amounts(free)).toEqual({ taxableTotal: '10.005', subTotal: '10.01', docDiscount: '10.01' });
  const reverse = compute([line('3 x 3.335 at 18')], { reverseCharge: true, roundOffMode: 'up' });
  expect(reverse.taxableTotalMinor + reverse.roundOffMinor).toBe(reverse.grandTotalMinor);
});

test.each([
  ['1234.50', { roundOffMode: 'nearest' }, '1235', '0.5'],
  ['1234.49', { roundOffMode: 'nearest' }, '1234', '-0.49'],
  ['1231', { roundOffMode: 'up', roundOffTo: dec('10') }, '1240', '9'],
  ['1249.99', { roundOffMode: 'down', roundOffTo: dec('50') }, '1200', '-49.99'],
  ['1235', { roundOffTo: dec('10') }, '1240', '5'],
  ['1275', { roundOffTo: dec('50') }, '1300', '25'],
  ['476.94', { roundOffTo: dec('1000') }, '476.94', '0'],
  ['999.99', { roundOffMode: 'down', roundOffTo: dec('1000') }, '999.99', '0'],
  ['500', { roundOffTo: dec('1000') }, '1000', '500'],
  ['1234.56', { roundOffAmount: dec('-0.4'), roundOffTo: dec('0') }, '1234.16', '-0.4'],
] as const)('rounds %s off with %o', (price, roundOff, total, difference) => {
  const result = compute([line(`1 x ${price} at 0`)], roundOff);
  expect([String(result.grandTotal), String(result.roundOff)]).toEqual([total, difference]);
});

test.each([
  ['down', '1', '1 x 33 at 3', {}, '34'],
  ['down', '100', '1 x 446.42 at 12', {}, '500'],
  ['up', '10', '1 x 42.38 at 18', {}, '50'],
  ['up', '100', '1 x 2678.58 at 12', {}, '3000'],
  ['nearest', '1', '1 x 2.42 at 3', {}, '3'],
  ['nearest', '10', '1 x 15 at 18', { inclusive: true }, '20'],
] as const)(
  'a paisa from tax rounding does not change the rounded total: %s to %s, %s',
  (roundOffMode, to, item, price, total) => {
    const { grandTotal } = compute([line(item, price)], { roundOffMode, roundOffTo: dec(to) });
    expect(String(grandTotal)).toBe(total);
  },
);

test('a total just below zero is accepted if it rounds to zero', () => {
  const result = compute([line('1 x 10 at 0'), line('1 x -10.40 at 0', charge)], { roundOffMode: 'up' });
  expect(JSON.stringify([result.grandTotal, result.roundOff])).toBe('["0","0.4"]');
});

test('a discount in percent, converted to an amount', () => {
  expect(String(Gst.discountFromPct(dec('3'), dec('99.99'), dec('10')))).toBe('29.997');
  expect(() => Gst.discountFromPct(dec('1'), dec('1'), dec('100.5'))).toThrow(
    'discount percent must be between 0 and 100',
  );
});

test.each([
  ['100 300 300', '100', '14.2857 42.8572 42.8571'],
  ['10 10 10', '10', '3.3334 3.3333 3.3333'],
  ['5 5', '0', '0 0'],
])('spreads over lines of %s a discount of %s', (values, discount, shares) => {
  expect(Gst.allocateDiscount(values.split(' ').map(dec), dec(discount)).join(' ')).toBe(shares);
});

test.each([
  ['5 5', '11', 'document discount exceeds the value of the items'],
  ['0 0', '7', 'document discount exceeds the value of the items'],
  ['5 5', '-1', 'document discount cannot be negative'],
])('spreads no discount over %s of %s', (values, discount, message) => {
  expect(() => Gst.allocateDiscount(values.split(' ').map(dec), dec(discount))).toThrow(message);
});

test.each([
  ['318.57', '31.86', '10'],
  ['1000', '125', '12.5'],
  ['579.88', '10.05', '1.733'],
])('of %s, %s is %s percent', (value, discount, percent) => {
  expect(Gst.pctFromDiscount(dec(value), dec(discount)).toFixed()).toBe(percent);
});

test('an unknown tax code follows the document, an unknown tax component is refused', () => {
  expect(parseTaxCode('')).toBeNull();
  expect(() => parseTaxComponentKind('vat')).toThrow('unknown tax component vat');
});
