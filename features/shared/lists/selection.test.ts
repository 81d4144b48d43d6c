/*
 * Checks that moving through a list stops at its ends, and that a removal selects a neighbour or
 * nothing.
 */
import { expect, test } from 'vitest';
import { moveSelection, neighbourAfterRemoval } from './selection';

const ids = ['a', 'b', 'c'];

// An id that is not in the list counts as no selection.
test.each([
  [null, 1, 'a'],
  ['gone', -1, 'c'],
  ['a', 1, 'b'],
  ['c', 1, 'c'],
  ['b', -5, 'a'],
])('from %s a step of %i selects %s', (from, step, to) => {
  expect(moveSelection(ids, from, step)).toBe(to);
});

test('after a removed row the next one is selected, and after the last row the one before', () => {
  expect(['a', 'c', 'gone'].map((id) => neighbourAfterRemoval(ids, id))).toEqual(['b', 'b', null]);
  expect([neighbourAfterRemoval(['a'], 'a'), moveSelection([], null, 1)]).toEqual([null, null]);
});
