/*
 * Checks the conversion between typed and stored dates in both directions. The day is read before
 * the month, so 12/25/2026 is no date and stays as typed, while a two-digit year such as 26
 * becomes 2026.
 */
import { expect, test } from 'vitest';
import { shownDay, storedDay } from './typedDay';

test.each([
  ['25/12/2026', '2026-12-25'],
  ['25-12-26', '2026-12-25'],
  ['1.4.2026', '2026-04-01'],
  [' 01/4/26 ', '2026-04-01'],
  ['29/2/24', '2024-02-29'],
  ['2026-12-25', '2026-12-25'],
  // Half-typed and impossible dates stay as they are, so that the form can report them.
  ['25/12', '25/12'],
  ['25/12/202', '25/12/202'],
  ['31/02/2026', '31/02/2026'],
  ['12/25/2026', '12/25/2026'],
  ['1/4/0026', '1/4/0026'],
  ['', ''],
])('%s is stored as %s', (typed, stored) => {
  expect(storedDay(typed)).toBe(stored);
});

test('an input box shows a stored date as 25/12/2026, and any other text as it was typed', () => {
  expect(['2026-12-25', '31/02/2026', '2026-1', ''].map(shownDay)).toEqual(['25/12/2026', '31/02/2026', '2026-1', '']);
});
