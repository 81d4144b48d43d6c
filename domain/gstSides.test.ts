import { expect, test } from 'vitest';
import { Buyer } from './buyer';
import { Decimal, zero } from './decimal';
import { Gst } from './gst';
import { GstDocResult } from './gstDocument';

test.each([
  ['sale', '27', 'regular', '29', '', '27 to 29, regular'],
  ['sale', '', 'regular', '29', '', '29 to 29, regular'],
  ['sale', '27', 'casual', '29', 'composition', '27 to 29, regular'],
  ['purchase_order', '27', 'unregistered', '29', 'regular', '27 to 29, unregistered'],
  ['purchase', '27', 'regular', '29', 'composition', '29 to 27, composition'],
  ['purchase', '27', 'unregistered', '29', '', '29 to 27, regular'],
  ['debit_note', '27', 'composition', '29', 'regular', '29 to 27, composition'],
])(
  '%s of a firm in "%s" (%s), place %s, supplier "%s": %s',
  (docType, firmState, firmRegistration, placeOfSupply, supplierGstType, expected) => {
    const sides = Gst.sides({ docType, firmState, firmRegistration, placeOfSupply, supplierGstType });
    expect(`${sides.supplierState} to ${sides.placeOfSupply}, ${sides.registration}`).toBe(expected);
  },
);

test('only a regular firm claims input tax, and an unknown registration counts as regular', () => {
  expect(['regular', '', 'casual', 'composition', 'unregistered'].map(Gst.itcClaimable)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
});

test("blocked tax is the document's tax shared out by its lines", () => {
  const lines = ['26.9973', '33.0027'].map((cgst) => ({
    foreignTotal: zero,
    taxable: zero,
    cgst: new Decimal(cgst),
    sgst: zero,
    igst: zero,
    cess: zero,
    other: zero,
  }));
  const result = new GstDocResult({
    lines,
    taxableTotal: zero,
    cgst: new Decimal(60),
    sgst: zero,
    igst: zero,
    cess: zero,
    roundOff: zero,
    grandTotal: zero,
    grandTotalMinor: 0n,
    foreignGrandTotalMinor: 0n,
  });
  expect(Gst.blockedItc(result, [true])).toEqual({ cgst: 2700n, sgst: 0n, igst: 0n, cess: 0n });
  expect([Gst.blockedItc(result, []).cgst, Gst.blockedItc(result, [true, true]).cgst]).toEqual([0n, 6000n]);
});

const gstin = '27ABCDE1234F1Z0';

test.each([
  ['sale', { gstin: ` ${gstin.toLowerCase()} `, gstType: 'regular' }, { gstin, gstType: 'regular' }],
  ['sale', { gstin, gstType: 'unregistered' }, { gstin: '', gstType: 'unregistered' }],
  ['sale', { gstin, gstType: null }, { gstin: '', gstType: 'unregistered' }],
  ['sale', null, { gstin: '', gstType: 'unregistered' }],
  ['purchase', { gstin, gstType: 'regular' }, { gstin: '', gstType: '' }],
])('a %s to %o keeps the buyer as %o', (docType, party, snapshot) => {
  expect(Buyer.snapshot(docType, party)).toEqual(snapshot);
  expect(Buyer.valid(docType, snapshot.gstin, snapshot.gstType)).toBe(true);
});

test.each([
  ['purchase', gstin, 'regular'],
  ['sale', '', ''],
  ['sale', gstin, 'overseas'],
  ['sale', gstin.toLowerCase(), 'regular'],
  ['sale', ` ${gstin}`, 'regular'],
  ['sale', '27ABCDE1234F0Z0', 'regular'],
  ['sale', '27ABCDE1234F1Y0', 'composition'],
])('a %s may not stand with "%s" as %s', (docType, text, gstType) => {
  expect(Buyer.valid(docType, text, gstType)).toBe(false);
});
