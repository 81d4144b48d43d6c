/*
 * Checks that payments, returns and bill links need the same firm on both sides, while a
 * conversion does not.
 */
import { expect, test } from 'vitest';
import { Firms } from './firmLinks';

test('payments and returns stay within one firm, but another firm can bill an order', () => {
  for (const kind of ['payment', 'return', 'bill_link'] as const) {
    expect(Firms.linkAllowed(kind, 'F', 'F')).toBe(true);
    expect(Firms.linkAllowed(kind, 'F', 'G')).toBe(false);
  }
  expect(Firms.linkAllowed('conversion', 'F', 'G')).toBe(true);
});
