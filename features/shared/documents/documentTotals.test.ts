import { expect, test } from 'vitest';
import { Gst } from '@/domain/gst/gst';
import type { GstLineInput } from '@/domain/gst/gstDocument';
import { sum, toDecimal } from '@/domain/money/decimal';
import { amountView, decimalView } from '../values/amounts';
import { billTotalsRows, lineAmountWithTax, taxComponentRows } from './documentTotals';

const line = (taxable: string, tax = '0', more: { kind?: string; description?: string } = {}) => ({
  kind: 'item',
  description: '',
  ...more,
  taxable: toDecimal(taxable),
  foreignTotal: toDecimal(taxable),
  inclusive: false,
  taxCode: 'gst',
  gstRate: toDecimal('18'),
  cessRate: toDecimal('0'),
  cgst: toDecimal(tax),
  sgst: toDecimal(tax),
  igst: toDecimal('0'),
  cess: toDecimal('0'),
  other: toDecimal('0'),
});
const bill = [
  line('1000', '90'),
  line('199.995'),
  line('50', '4.5', { kind: 'charge', description: 'Freight' }),
  line('0', '0', { kind: 'charge', description: 'Packing' }),
];
const shown = (...args: Parameters<typeof billTotalsRows>) => {
  const { subTotal, discountPct, charges } = billTotalsRows(...args);
  return [subTotal.toFixed(2), discountPct, ...charges.map(({ name, rate, amount }) => [name, rate, amount.toFixed()])];
};

test('the rows above the total of a bill', () => {
  expect(shown(bill, toDecimal('100'), false)).toEqual(['1380.00', '7.246', ['Freight', '18', '59']]);
  expect(shown(bill, toDecimal('120'), true)).toEqual(['1200.00', '10', ['Freight', null, '50']]);
  expect(shown([], toDecimal('100'), false)).toEqual(['0.00', null]);
});

test('the rows add up to the total, however the taxes are rounded', () => {
  const levied = (['cgst', 'sgst', 'other'] as const).map((kind) => ({ kind, rate: toDecimal('2.5') }));
  const priced = (price: number, more: Partial<GstLineInput>) => ({
    qty: toDecimal('1'),
    unitPrice: toDecimal(`${price}`),
    gstRate: toDecimal('18'),
    ...more,
  });
  const discount = toDecimal('7');
  for (let price = 1300; price < 1400; price++) {
    const inputs = [
      priced(price, { inclusive: true, components: price % 3 ? null : levied }),
      ...(price % 2 ? [priced(price % 50, { kind: 'charge', inclusive: true })] : []),
    ];
    const { lines, roundOff, grandTotal } = Gst.compute({
      lines: inputs,
      registration: 'regular',
      supplyType: 'regular',
      supplierState: '27',
      placeOfSupply: '27',
      currency: '',
      baseCurrency: 'INR',
      exchangeRate: toDecimal('1'),
      docDiscount: discount,
    });
    const billed = lines.map((result, at) => ({
      ...line('0', '0', { kind: inputs[at]?.kind ?? 'item' }),
      ...result,
      inclusive: true,
    }));
    const { subTotal, rest, charges } = billTotalsRows(billed, discount, false);
    const rows = [subTotal, discount.neg(), ...charges.map(({ amount }) => amount), roundOff.plus(rest)];
    expect(sum(rows).toFixed(), `at ${price}`).toBe(grandTotal.toFixed());
    // The bill shows the item at this price, so the sub-total below must be the same.
    expect(subTotal.toFixed()).toBe(`${price}`);
  }
});

test('a line in a foreign currency gets its tax in that currency', () => {
  const sold = { ...line('8300', '747'), taxCode: 'gst', foreignTotal: toDecimal('100'), inclusive: false };
  expect(lineAmountWithTax(sold).toFixed()).toBe('1594');
  expect(lineAmountWithTax(sold, toDecimal('83')).toFixed()).toBe('118');
  expect(lineAmountWithTax({ ...sold, inclusive: true }, toDecimal('83')).toFixed()).toBe('100');
});

test('a levy that is the only tax of a line is added to a price that includes tax', () => {
  const levied = { ...line('100'), other: toDecimal('2'), foreignTotal: toDecimal('100'), inclusive: true };
  const amounts = ['none', 'gst'].map((taxCode) => lineAmountWithTax({ ...levied, taxCode }).toFixed());
  expect(amounts).toEqual(['102', '100']);
});

test('CGST and SGST are both shown, even if one is zero', () => {
  const rows = taxComponentRows({ cgstMinor: 1n, sgstMinor: 0n, igstMinor: 0n, cessMinor: 5n });
  expect(rows.map(({ label, amount }) => [label, amount.value])).toEqual([
    ['sales_cgst', '0.01'],
    ['sales_sgst', '0.00'],
    ['sales_cess', '0.05'],
  ]);
});

test('amounts as texts for display and for input boxes', () => {
  expect(amountView(-150000n)).toEqual({ text: '-₹1,500.00', value: '-1500.00', negative: true });
  expect(decimalView(toDecimal('1234567.005'))).toEqual({
    text: '₹12,34,567.01',
    value: '1234567.01',
    negative: false,
  });
});
