import { describe, expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { Conversion, type ConversionOptions } from './conversion';
import type { DocType } from './documentTypes';

const open = { closes: false };
const closing = { closes: true };
const numbers = (...texts: string[]) => texts.map(toDecimal);

test('the types that can be made from each type', () => {
  expect(Conversion.targets('estimate')).toEqual(['sale', 'sale_order']);
  expect(Conversion.canConvertTo('purchase_order', 'purchase')).toBe(true);
  expect(Conversion.canConvertTo('sale_order', 'purchase')).toBe(false);
  expect(Conversion.isSource('sale')).toBe(false);
});

test.each([
  ['sale_order', [], 'open', null],
  ['sale_order', [open, open], 'partial', 'order_partial_locked'],
  ['sale_order', [open, closing], 'completed', 'doc_converted'],
  ['purchase_order', [closing], 'completed', 'doc_converted'],
  ['challan', [closing], 'closed', 'doc_converted'],
  ['proforma', [closing], 'converted', 'doc_converted'],
  ['sale', [closing], 'converted', 'doc_converted'],
] as const)('%s with links %j is %s, its lock %s', (docType, links, state, lock) => {
  expect(Conversion.state(docType, links)).toBe(state);
  expect(Conversion.lock(state)).toBe(lock);
});

describe('an order can stay open only if it is billed alone and in part, and has no advance', () => {
  const partly = { reduced: true, keepOpen: true };
  test.each<[string, DocType, ConversionOptions, boolean, boolean]>([
    ['kept open', 'sale_order', partly, true, false],
    ['the user closes it', 'sale_order', { reduced: true }, true, true],
    ['billed whole', 'sale_order', { keepOpen: true }, false, true],
    ['an advance of one paisa', 'sale_order', { ...partly, advanceMinor: 1n }, false, true],
    ['in bulk', 'sale_order', { ...partly, bulk: true }, false, true],
    ['a purchase order', 'purchase_order', partly, false, true],
  ])('%s', (_, docType, options, asks, closes) => {
    expect(Conversion.asksPartial(docType, options)).toBe(asks);
    expect(Conversion.closes(docType, options)).toBe(closes);
  });
});

test('an open order or challan reserves its unbilled quantity', () => {
  const five = toDecimal('5');
  const billed = numbers('1.5', '1');
  expect(Conversion.reserved('sale_order', 'partial', five, billed).toString()).toBe('2.5');
  expect(Conversion.reserved('challan', 'open', five, []).toString()).toBe('5');
  expect(Conversion.reserved('challan', 'closed', five, billed).toString()).toBe('0');
  expect(Conversion.reserved('purchase_order', 'open', five, []).toString()).toBe('0');
  expect(Conversion.remaining(five, numbers('3', '4')).toString()).toBe('0');
});

test('only orders and challans without bills can be billed together', () => {
  expect(Conversion.bulkAllowed('challan', 'open')).toBe(true);
  expect(Conversion.bulkAllowed('sale_order', 'partial')).toBe(false);
  expect(Conversion.bulkAllowed('estimate', 'open')).toBe(false);
});
