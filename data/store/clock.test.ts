/*
 * Checks that the stamps of `Hlc` sort as text in the order they were made, with a clock fixed at
 * `noon` so that each stamp is predictable. It also checks how `mapMeta` reads missing and null
 * columns.
 */
import { expect, test } from 'vitest';
import { Hlc, mapMeta } from './clock';

const noon = new Date(1_700_000_000_000);

test("stamps always increase, even if the device's clock is set back", () => {
  const hlc = new Hlc('0193a5b2-0000-7000-8000-000000000001', () => noon);
  expect([hlc.next(), hlc.next(noon), hlc.next(new Date(5))]).toEqual([
    '1700000000000-0000-0193a5b2',
    '1700000000000-0001-0193a5b2',
    '1700000000000-0002-0193a5b2',
  ]);
  // Counters 0 to 2 are used above, so the loop stops at fffe. The next stamp takes ffff, the last
  // counter, and the one after it has to borrow the following millisecond.
  for (let count = 3; count < 0xffff; count++) hlc.next();
  expect([hlc.next(), hlc.next(), hlc.next(new Date(1_700_000_000_002))]).toEqual([
    '1700000000000-ffff-0193a5b2',
    '1700000000001-0000-0193a5b2',
    '1700000000002-0000-0193a5b2',
  ]);
});

test('short device ids and early times are padded, so that stamps sort by time as text', () => {
  expect(new Hlc('ab-cd').next(new Date(42))).toBe('0000000000042-0000-abcd0000');
});

test.each([
  ['a later stamp moves the clock there', '1700000000009-00ff-other000', '1700000000009-0001-abcd0000'],
  ['an earlier stamp changes nothing', '1600000000000-0000-other000', '1700000000000-0001-abcd0000'],
  ['an invalid stamp changes nothing', 'x700000000009-0000-other000', '1700000000000-0001-abcd0000'],
])('%s', (_, seen, next) => {
  // The first `next` sets the clock to `noon` with counter 0. A stamp that is ignored therefore
  // leads to counter 0001 at the same time.
  const hlc = new Hlc('abcd', () => noon);
  hlc.next();
  hlc.observe(seen);
  expect(hlc.next()).toBe(next);
});

test.each([
  ['of this millisecond', '1700000000000-00ff-other000'],
  ['of a clock that is ahead', '1700000000009-00ff-other000'],
  ['of an hour ago', '1699996400000-00ff-other000'],
  ['that is empty', ''],
])('after `follow`, the next stamp sorts after the given one: %s', (_, seen) => {
  const hlc = new Hlc('abcd', () => noon);
  const own = hlc.next();
  hlc.follow(seen);
  const next = hlc.next();
  expect([own, seen, next].sort().at(-1)).toBe(next);
  // Limits how far `follow` may jump: a stamp at ...009 moves the clock to ...010 and no further.
  expect(next < '1700000000011').toBe(true);
});

test('a row that is not deleted has no deletion time', () => {
  expect(mapMeta({ id: 'a', org_id: 'o', hlc: 'h', deleted_at: null })).toEqual({
    id: 'a',
    orgId: 'o',
    companyId: '',
    hlc: 'h',
    syncStatus: '',
    createdAt: '',
    updatedAt: '',
    deletedAt: null,
  });
});
