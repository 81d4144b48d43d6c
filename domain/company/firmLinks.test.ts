import { expect, test } from 'vitest';
import { Firms } from './firmLinks';

test('money and returns stay within one firm, an order may be billed by another', () => {
  for (const kind of ['payment', 'return', 'bill_link'] as const) {
    expect(Firms.linkAllowed(kind, 'F', 'F')).toBe(true);
    expect(Firms.linkAllowed(kind, 'F', 'G')).toBe(false);
  }
  expect(Firms.linkAllowed('conversion', 'F', 'G')).toBe(true);
});
