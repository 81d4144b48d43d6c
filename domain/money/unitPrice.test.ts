/*
 * Checks that a price gets more than two decimals only where the amount needs them.
 */
import { expect, test } from 'vitest';
import { toDecimal } from './decimal';
import { unitPricePlaces } from './unitPrice';

// Three times 33.33 is 99.99, not the amount of 100.00, but three times 33.333 is 99.999, which
// rounds to it.
test.each([
  ['1133', '1', '1133.00'],
  ['0.985', '250', '0.985'],
  ['8.4745762712', '1', '8.47'],
  ['0.0985', '250', '0.0985'],
  ['33.3333333333', '3', '33.333'],
])('a price of %s for %s reads %s', (price, qty, shown) =>
  expect(toDecimal(price).toFixed(unitPricePlaces(toDecimal(price), toDecimal(qty)))).toBe(shown),
);
