import { expect, test } from 'vitest';
import { mergedList } from './mergedList';

/** Entries are written as key and value: "a1" is the entry a with the value 1. */
const merged = (filled: string, typed: string, stored: string) => {
  const list = (text: string) => text.split(' ').filter(Boolean);
  return mergedList(list(filled), list(typed), list(stored), ([key = '']) => key).join(' ');
};

test.each([
  ['an entry added on each side', 'a1', 'a1 b1', 'a1 c1', 'a1 b1 c1'],
  ['the same entry added on both sides', 'a1', 'a1 b1', 'a1 b2', 'a1 b1'],
  ['one removed here, another there', 'a1 b1 c1', 'b1 c1', 'a1 b1', 'b1'],
  ['one changed here, another there', 'a1 b1', 'a2 b1', 'a1 b2', 'a2 b2'],
  ['one changed on both sides', 'a1', 'a2', 'a3', 'a2'],
  ['one changed here and removed there', 'a1 b1', 'a2 b1', 'b1', 'a2 b1'],
  ['one removed here and changed there', 'a1 b1', 'b1', 'a2 b1', 'b1'],
  ['a new order in the stored list, and no change by the user', 'a1 b1', 'a1 b1', 'b1 a1', 'b1 a1'],
  ['a new order by the user, and no change in the stored list', 'a1 b1', 'b1 a1', 'a1 b1', 'b1 a1'],
])('%s', (_, filled, typed, stored, expected) => {
  expect(merged(filled, typed, stored)).toBe(expected);
});
