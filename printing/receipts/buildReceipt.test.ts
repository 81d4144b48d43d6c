import { expect, test } from 'vitest';
import { isZeroAmount } from '../model/printedAmount';
import type { PrintTotals } from '../model/printModel';
import { defaultReceiptOptions, type ReceiptOptions } from '../model/receiptOptions';
import { sampleItemDetails, sampleModel } from '../sample/sampleModel';
import { buildReceipt } from './buildReceipt';
import { latin } from './latin';

const sample = sampleModel();
const receiptOf = (totals: Partial<PrintTotals>, options: Partial<ReceiptOptions> = {}) =>
  buildReceipt(sampleModel({ totals: { ...sample.totals, ...totals } }), { ...defaultReceiptOptions, ...options });
const rowsOf = (...args: Parameters<typeof receiptOf>) =>
  receiptOf(...args).totals.map(({ label, value, bold }) => `${label}|${value}${bold ? '|bold' : ''}`);

test('if the subtotal includes the tax, the tax is printed only once, in the notes', () => {
  expect(rowsOf({ taxIncluded: true, roundOff: null })).toEqual([
    'Total qty|3 BAG, 7 PCS',
    'Sub total|Rs 4,970.00',
    'Total|Rs 5,784.00|bold',
    'Received|Rs 0.00',
    'Balance|Rs 5,784.00|bold',
    'You saved|Rs 50.00',
  ]);
  expect(receiptOf({}).notes?.slice(0, 3)).toEqual([
    '1006 @18% on 4,350.00: CGST 391.50, SGST 391.50',
    '0910, 1512 @5% on 620.00: CGST 15.50, SGST 15.50',
    'Bank details',
  ]);
});

test('all possible rows of the totals, in their order', () => {
  const totals = {
    ...{
      taxMode: 'mixed' as const,
      igst: '₹1',
      cess: '₹2',
      docDiscount: '₹3',
      docDiscountPct: '5',
      roundOff: '-₹0.40',
    },
    ...{ charges: [{ label: 'Freight', value: '₹4' }], reverseCharge: { total: '₹9', tax: '₹5' } },
    ...{ loyalty: { value: '₹6', points: '12' }, receivedRows: [{ label: 'UPI', value: '₹7' }] },
    ...{ previousBalance: '₹8', partyBalance: '₹10', pointsEarned: '1.5', pointsAvailable: '20' },
  } as const;
  expect(rowsOf(totals, { partyBalance: true, totalQty: false, youSaved: false }).slice(1)).toEqual([
    ...['IGST|Rs 1', 'CGST|Rs 407.00', 'SGST|Rs 407.00', 'Cess|Rs 2', 'Discount (5%)|-Rs 3', 'Freight|Rs 4'],
    ...['Round off|-Rs 0.40', 'Total|Rs 9', 'Tax under reverse charge|-Rs 5', 'Payable|Rs 5,784.00|bold'],
    ...['Loyalty Redeemed|Rs 6 (12)', 'Received|Rs 0.00', '  UPI|Rs 7', 'Balance|Rs 5,784.00|bold'],
    ...['Previous Balance|Rs 8', 'Current balance|Rs 10', 'Earned Points|1.5', 'Available Points|20'],
  ]);
});

test('the footer prints the balance even if the balance row is switched off, unless it is zero', () => {
  expect(receiptOf({}, { balance: false, terms: false }).footer).toEqual([
    'Balance to be paid: Rs 5,784.00',
    'Thank you! Visit again.',
  ]);
  expect(receiptOf({ balance: '₹0' }, { terms: false }).footer).toEqual(['Thank you! Visit again.']);
  expect(['₹0.00', '-₹0', '₹ 0', '-0', '0.50', '10.00', ''].map(isZeroAmount)).toEqual([
    true,
    true,
    true,
    true,
    false,
    false,
    false,
  ]);
});

test('an item with all its details', () => {
  const line = {
    ...sample.lines[1],
    ...sampleItemDetails[1],
    serial: 'S1',
    free_qty: '1',
    sub: 'From 4',
    description: 'Hot',
  };
  const itemDetailLabels = { batch_no: 'B', expiry: 'E', mfg_date: 'M', size: 'Z', model: 'O', serial: 'S' };
  const itemDetails = ['serial', 'expiry', 'model'] as const;
  expect(
    buildReceipt(sampleModel({ lines: [line], itemDetailLabels }), { ...defaultReceiptOptions, itemDetails }).lines,
  ).toEqual([
    {
      ...{ name: '1. Sambar Powder 200g', qty: '5 PCS+1', rate: '64.00', amount: '300.00' },
      extra: [
        'From 4',
        'O: A12345, E: 11/2027',
        'S: S1',
        'HSN/SAC 0910',
        'Hot',
        'MRP 70.00',
        'Discount 6.25% -20.00',
        'Rate 5% 15.00',
      ],
    },
  ]);
});

test('an exempt item has a word for its rate, not a percentage', () => {
  const line = { ...sample.lines[1], discount: '', mrp: '', hsn: '', tax_pct: 'Exmp.', tax_amount: '0.00' };
  expect(buildReceipt(sampleModel({ lines: [line] })).lines[0]?.extra).toEqual(['Rate Exmp. 0.00']);
});

test('a cash sale that was amended, and cancelled without a reason', () => {
  const { meta, party } = buildReceipt(
    sampleModel({ billTo: null, doc: { ...sample.doc, revision: 3, cancelled: '' } }),
  );
  expect([meta?.slice(-2), party]).toEqual([
    ['Revision 3', '*** CANCELLED ***'],
    ['Cash sale', 'Place of supply: 33 - Tamil Nadu'],
  ]);
});

test('characters that a receipt printer lacks are replaced', () => {
  expect(latin('₹ 5 — ‘é’ “a”…\u00a0चा😀')).toBe(`Rs 5 - 'é' "a"... ????`);
});
