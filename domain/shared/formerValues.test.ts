import { expect, test } from 'vitest';
import { type FormerValues, rememberValues, valuesOn } from './formerValues';

/**
 * Applies changes, each written as "DD state", to a record. Gives its state at the end of the given days, and the
 * number of stored former values.
 */
function history(first: string, changes: string, days: string) {
  let past: readonly FormerValues[] = [];
  let now = { is: first };
  for (const change of changes.split(', ').filter(Boolean)) {
    const [day = '', is = ''] = change.split(' ');
    past = rememberValues(past, { before: now, now: { is }, day: `2026-04-${day}` });
    now = { is };
  }
  return [
    days
      .split(' ')
      .map((day) => valuesOn(past, now, `2026-04-${day}`).is)
      .join(' '),
    past.length,
  ];
}

test.each([
  ['a record that never changed', '', 'on on on', 0],
  ['the day of a change has the values at its end', '10 off', 'on off off', 1],
  ['a change that is undone on the same day', '10 off, 10 on', 'on on on', 0],
  ['a change that is undone on the same day, after an earlier change', '09 off, 10 on, 10 off', 'off off off', 1],
  ['off for some days', '10 off, 11 on', 'on off on', 2],
  ['an edit from a device whose clock is behind', '11 off, 08 on', 'on on on', 0],
  ['two changes on one day', '10 off, 10 else', 'on else else', 1],
])('%s', (_, changes, states, kept) => {
  expect(history('on', changes, '09 10 11')).toEqual([states, kept]);
});
