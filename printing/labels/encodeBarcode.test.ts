/*
 * Checks the exact Code 128 values of short texts, the choice between EAN-13 and Code 128, and the
 * texts that are refused.
 */
import { expect, test } from 'vitest';
import { code128Values } from './code128';
import { ean13Modules } from './ean13';
import { encodeBarcode } from './encodeBarcode';

// The last value is the check value: for `123` it is (105 + 1×12 + 2×100 + 3×19) mod 103 = 65.
test.each([
  ['5', [104, 21, 22]],
  ['12', [105, 12, 14]],
  ['123', [105, 12, 100, 19, 65]],
  ['12AB', [105, 12, 100, 33, 34, 37]],
  ['1A', [104, 17, 33, 84]],
  ['A1234', [104, 33, 99, 12, 34, 95]],
  ['AB123C', [104, 33, 34, 17, 18, 19, 35, 15]],
  ['ITM0001', [104, 41, 52, 45, 99, 0, 1, 65]],
  ['A12345', [104, 33, 99, 12, 34, 100, 21, 0]],
  ['12345678', [105, 12, 34, 56, 78, 47]],
  [' ', [104, 0, 1]],
])('%j is written as %j', (text, values) => {
  // Each value takes 11 modules and the stop pattern 13, so `5` has 46.
  expect([code128Values(text), encodeBarcode(text).modules.length]).toEqual([values, 11 * values.length + 13]);
});

// The second code has a wrong check digit, so it is written as Code 128, unchanged.
test.each([
  ['8901234567890', 'ean13', 95, 11, 7],
  ['8901234567891', 'code128', 123, 10, 10],
  ['96385074', 'code128', 79, 10, 10],
  ['036000291452', 'code128', 101, 10, 10],
  ['x'.repeat(80), 'code128', 915, 10, 10],
])('%s becomes %s', (text, symbology, length, left, right) => {
  const { modules, ...symbol } = encodeBarcode(text);
  expect([symbol, modules.length]).toEqual([{ symbology, text, quiet: { left, right } }, length]);
});

test('a text that no barcode can hold throws', () => {
  for (const text of ['', 'x'.repeat(81), 'a\tb', 'a\n', '₹5', 'é']) {
    expect(() => encodeBarcode(text)).toThrow(new RangeError(`not a Code 128 text: ${JSON.stringify(text)}`));
  }
  expect(() => ean13Modules('8901234567891')).toThrow(new RangeError('not an EAN-13 code: "8901234567891"'));
});
