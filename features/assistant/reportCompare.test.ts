/*
 * Checks how figures of several cards are grouped, ordered and subtracted, and how the store
 * behind them holds one turn's facts. The comparison is tested as a pure function over a table of
 * cases, the store through a fresh instance with a counting subscriber.
 */
import { expect, test, vi } from 'vitest';
import { type CompareFact, createCompareFacts } from './compareFacts';
import { reportCompare } from './reportCompare';

const fact = (month: number, value: string, more: Partial<CompareFact> = {}): CompareFact => ({
  report: 'sale',
  scope: '[]',
  metric: 'total',
  label: 'Total',
  type: 'money',
  value,
  from: `2026-0${month}-01`,
  to: `2026-0${month}-28`,
  period: `month ${month}`,
  ...more,
});
const count = { type: 'count' };
const asha = { scope: '["Asha"]' };

// Expected values are the difference, direction, percentage, host card and card indexes from
// oldest to newest. In 'a fall in a count', 3 - 5 = -2, which is -40% of 5, and card 1 hosts
// because cards 0 and 2 have no fact.
test.each<[string, (CompareFact | null | undefined)[], unknown[] | null]>([
  ['a rise', [fact(2, '1500'), fact(1, '1200')], ['300.00', 'up', '25', 0, [1, 0]]],
  ['a fall in a count', [null, fact(1, '5', count), undefined, fact(2, '3', count)], ['-2', 'down', '-40', 1, [1, 3]]],
  ['no change', [fact(1, '7.10'), fact(2, ' 7.1')], ['0.00', 'same', '0', 0, [0, 1]]],
  ['a rise from a loss', [fact(1, '-5'), fact(2, '5')], ['10.00', 'up', null, 0, [0, 1]]],
  ['a series', [fact(2, '9'), fact(3, '4'), fact(1, '1')], ['3.00', 'up', null, 0, [2, 0, 1]]],
  [
    'the earlier of two pairs',
    [fact(1, '3', asha), fact(1, '1'), fact(2, '2'), fact(2, '1', asha)],
    ['-2.00', 'down', '-66.67', 0, [0, 3]],
  ],
  ['one period twice', [fact(1, '1'), fact(1, '2')], null],
  ['two parties', [fact(1, '1'), fact(2, '2', asha)], null],
  ['what is no number', [fact(1, '1'), fact(2, '1e3')], null],
  ['percentages', [fact(1, '1', { type: 'percent' }), fact(2, '2', { type: 'percent' })], null],
])('%s', (_, facts, expected) => {
  // Spreading the array gives an object keyed by position, so the position serves as the card
  // index.
  const found = reportCompare({ ...facts });
  const order = found?.entries.map(({ index }) => index);
  expect(found && [found.diff, found.direction, found.pct, found.host, order]).toEqual(expected);
});

test('facts are kept for one turn, and written only when they differ', () => {
  const store = createCompareFacts();
  const written = vi.fn();
  store.subscribe(written);
  const { put } = store.getState();
  // Two separate objects with equal contents, so the second must not cause a write.
  for (const value of [fact(1, '1'), fact(1, '1')]) put('t1', 0, value);
  // Only the first null is written: undefined equals the absent entry.
  for (const value of [undefined, null, null]) put('t1', 1, value);
  expect(written).toHaveBeenCalledTimes(2);
  put('t2', 1, null);
  expect(store.getState().facts).toEqual({ 1: null });
});
