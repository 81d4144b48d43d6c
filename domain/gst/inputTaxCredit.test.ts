import { expect, test } from 'vitest';
import { Decimal, zero } from '../money/decimal';
import { Gst } from './gst';
import { GstDocResult } from './gstDocument';

test('only a regular firm claims input tax, and an unknown registration counts as regular', () => {
  expect(['regular', '', 'casual', 'composition', 'unregistered'].map(Gst.itcClaimable)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
});

test("blocked tax is a share of the document's tax, in proportion to the lines", () => {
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
