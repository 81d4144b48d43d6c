import { describe, expect, test } from 'vitest';
import { Loyalty, type LoyaltyEntry, type LoyaltyRules, parsePoints, pointsText } from './loyalty';

const rules = (rest: Partial<LoyaltyRules> = {}): LoyaltyRules => ({
  earnAmountPerPointMinor: 10000n,
  minInvoiceToEarnMinor: 0n,
  redeemValuePerPointMinor: 100n,
  minInvoiceToRedeemMinor: 0n,
  maxRedeemPct: 100,
  expiryDays: 0,
  ...rest,
});

test('a bill earns whole hundredths of a point', () => {
  expect(Loyalty.pointsEarned(rules(), 123456n)).toBe(1234n);
  expect(Loyalty.pointsEarned(rules({ minInvoiceToEarnMinor: 123456n }), 123456n)).toBe(1234n);
  expect(Loyalty.pointsEarned(rules({ minInvoiceToEarnMinor: 123457n }), 123456n)).toBe(0n);
  expect(Loyalty.pointsEarned(rules({ earnAmountPerPointMinor: 0n }), 123456n)).toBe(0n);
  expect(Loyalty.pointsEarned(rules(), -500n)).toBe(0n);
});

test("redeemable points are limited by the maximum share, the party's points and the minimum bill", () => {
  const half = rules({ maxRedeemPct: 50 });
  expect(Loyalty.maxRedeemable(half, 100000n, 80000n)).toBe(50000n);
  expect(Loyalty.valueMinor(half, 50000n)).toBe(50000n);
  expect(Loyalty.maxRedeemable(half, 100000n, 30000n)).toBe(30000n);
  expect(Loyalty.maxRedeemable(rules({ maxRedeemPct: 0 }), 100000n, 180000n)).toBe(100000n);
  expect(Loyalty.maxRedeemable(rules({ minInvoiceToRedeemMinor: 100001n }), 100000n, 80000n)).toBe(0n);
  expect(Loyalty.maxRedeemable(rules({ redeemValuePerPointMinor: 0n }), 100000n, 80000n)).toBe(0n);
  expect(Loyalty.maxRedeemable(rules(), 100000n, -1n)).toBe(0n);
  expect(Loyalty.valueMinor(rules({ redeemValuePerPointMinor: 33n }), 150n)).toBe(49n);
});

test('points expire a number of days after they were earned', () => {
  expect(Loyalty.expiresOn(rules({ expiryDays: 30 }), '2024-01-15')).toBe('2024-02-14');
  expect(Loyalty.expiresOn(rules({ expiryDays: 366 }), '2024-02-29')).toBe('2025-03-01');
  expect(Loyalty.expiresOn(rules(), '2024-01-15')).toBeNull();
});

describe('points usable on 1 March', () => {
  const entry = (date: string, pointsC: bigint, expiresOn: string | null = null): LoyaltyEntry => ({
    date: `2024-${date}`,
    pointsC,
    expiresOn: expiresOn && `2024-${expiresOn}`,
  });

  test.each([
    [
      'points that expire first are used first',
      [entry('01-01', 1000n, '02-01'), entry('01-10', 500n), entry('01-20', -300n)],
      { availableC: 500n, expiredC: 700n, expiredByRow: [700n, 0n, 0n] },
    ],
    [
      'points cannot be used on their day of expiry',
      [entry('01-01', 1000n, '02-01'), entry('01-10', 500n), entry('02-01', -300n)],
      { availableC: 200n, expiredC: 1000n, expiredByRow: [1000n, 0n, 0n] },
    ],
    [
      'points are gone on their day of expiry',
      [entry('01-01', 1000n, '03-01'), entry('01-01', 10n, '03-02')],
      { availableC: 10n, expiredC: 1000n, expiredByRow: [1000n, 0n] },
    ],
    [
      'points used before any were earned reduce the next ones',
      [entry('01-20', 500n, '02-01'), entry('01-10', -200n), entry('02-10', -50n)],
      { availableC: -50n, expiredC: 300n, expiredByRow: [300n, 0n, 0n] },
    ],
    [
      'later entries do not count, but keep their place in the list',
      [entry('03-02', 900n), entry('03-01', 100n), entry('03-02', -100n)],
      { availableC: 100n, expiredC: 0n, expiredByRow: [0n, 0n, 0n] },
    ],
    [
      'points that were earned later can expire earlier',
      [entry('01-01', 100n), entry('01-02', 100n, '02-20'), entry('01-03', 100n, '02-10'), entry('01-04', -150n)],
      { availableC: 100n, expiredC: 50n, expiredByRow: [0n, 50n, 0n, 0n] },
    ],
  ])('%s', (_, entries, balance) => {
    expect(Loyalty.available(entries, '2024-03-01')).toEqual(balance);
  });
});

// Each entry is a date, its points in hundredths, and the date on which they expire, if they do.
test.each([
  ['nothing was used since', '01-01 1000', 1000n],
  ['a later bill has used some', '01-01 1000, 03-05 -700', 300n],
  ['a later bill has used more than there was', '01-01 1000, 03-05 -1200', 0n],
  ['a later bill has used points that were earned after 1 March', '01-01 1000, 03-04 700, 03-05 -700', 1000n],
  ['the points have expired since', '01-01 1000 03-10, 03-20 5', 1000n],
])('a bill of 1 March that is entered late can use the remaining points: %s', (_, rows, pointsC) => {
  const entries = rows.split(', ').map((row) => {
    const [date, points = '', expires] = row.split(' ');
    return { date: `2024-${date}`, pointsC: BigInt(points), expiresOn: expires ? `2024-${expires}` : null };
  });
  expect(Loyalty.spendable(entries, '2024-03-01')).toBe(pointsC);
});

test('points are converted to text and back', () => {
  const texts = { '0': 0n, '1.5': 150n, '1.05': 105n, '2': 200n, '10': 1000n, '0.05': 5n };
  for (const [text, pointsC] of Object.entries(texts)) {
    expect(pointsText(pointsC)).toBe(text);
    expect(parsePoints(` ${text} `)).toBe(pointsC);
  }
  expect(pointsText(-50n)).toBe('-0.5');
  for (const text of ['', '1.234', '-1', '.5', '1.', '1,000', '1 0']) expect(parsePoints(text)).toBeNull();
});
