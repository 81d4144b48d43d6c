import { expect, test } from 'vitest';
import { Gst } from './gst';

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
