import { expect, test } from 'vitest';
import { Hlc, mapMeta } from './clock';

const noon = new Date(1_700_000_000_000);

test('stamps rise whatever the clock does', () => {
  const hlc = new Hlc('0193a5b2-0000-7000-8000-000000000001', () => noon);
  expect([hlc.next(), hlc.next(noon), hlc.next(new Date(5))]).toEqual([
    '1700000000000-0000-0193a5b2',
    '1700000000000-0001-0193a5b2',
    '1700000000000-0002-0193a5b2',
  ]);
  for (let count = 3; count < 0xffff; count++) hlc.next();
  expect([hlc.next(), hlc.next(), hlc.next(new Date(1_700_000_000_002))]).toEqual([
    '1700000000000-ffff-0193a5b2',
    '1700000000001-0000-0193a5b2',
    '1700000000002-0000-0193a5b2',
  ]);
});

test('short device ids and early times are filled up, so that text order stays time order', () => {
  expect(new Hlc('ab-cd').next(new Date(42))).toBe('0000000000042-0000-abcd0000');
});

test.each([
  ['a later stamp moves the clock there', '1700000000009-00ff-other000', '1700000000009-0001-abcd0000'],
  ['an earlier one changes nothing', '1600000000000-0000-other000', '1700000000000-0001-abcd0000'],
  ['nor does one that is none', 'x700000000009-0000-other000', '1700000000000-0001-abcd0000'],
])('%s', (_, seen, next) => {
  const hlc = new Hlc('abcd', () => noon);
  hlc.next();
  hlc.observe(seen);
  expect(hlc.next()).toBe(next);
});

test.each([
  ['of this millisecond', '1700000000000-00ff-other000'],
  ['of a clock that is ahead', '1700000000009-00ff-other000'],
  ['of an hour ago', '1699996400000-00ff-other000'],
  ['that is none', ''],
])('the next stamp sorts after one that it follows: %s', (_, seen) => {
  const hlc = new Hlc('abcd', () => noon);
  const own = hlc.next();
  hlc.follow(seen);
  const next = hlc.next();
  expect([own, seen, next].sort().at(-1)).toBe(next);
  expect(next < '1700000000011').toBe(true);
});

test('a live row has no time of deletion', () => {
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
