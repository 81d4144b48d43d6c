/*
 * Checks how typed search text becomes an amount in minor units or a LIKE pattern, and when it
 * becomes null.
 */
import { expect, test } from 'vitest';
import { phonePattern, searchAmount, searchPattern } from './search';

// "1,250.5" loses its comma and is multiplied by 100, which gives 125050. A third decimal or a
// sign fails the pattern.
test.each([
  ['1,250.5', 125050],
  ['1250', 125000],
  [' 0.07 ', 7],
  ['12.345', null],
  ['-5', null],
  ['', null],
  // Too large for a safe integer: searched as text only, without an error.
  ['98765432109876543210', null],
])('"%s" is searched as the amount %s', (typed, amount) => {
  expect(searchAmount(typed)).toBe(amount);
});

test('a search without text or digits has no pattern', () => {
  expect([searchPattern('  '), searchPattern(undefined), searchPattern(' a%b ')]).toEqual([null, null, '%a%b%']);
  expect([phonePattern('('), phonePattern('-'), phonePattern('(022) 12-34')]).toEqual([null, null, '%0221234%']);
});
