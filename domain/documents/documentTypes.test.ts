import { expect, test } from 'vitest';
import { DocType, DocTypeSpecs, parseDocType } from './documentTypes';

test('only the ten codes are document types', () => {
  for (const code of Object.values(DocType)) expect(parseDocType(code)).toBe(code);
  for (const text of ['Sale', 'sales', 'payment_in', '', 'creditNote']) {
    expect(() => parseDocType(text)).toThrow(new Error(`unknown doc_type: ${text}`));
  }
  expect(() => DocTypeSpecs.of('payment_out')).toThrow(new Error('no document spec for payment_out'));
});

test('every type has its rules, and the sales types are listed', () => {
  for (const code of Object.values(DocType)) expect(DocTypeSpecs.of(code).docType).toBe(code);
  expect(DocTypeSpecs.sales.map((spec) => spec.docType)).toEqual([
    'sale',
    'estimate',
    'proforma',
    'sale_order',
    'challan',
    'credit_note',
  ]);
});
