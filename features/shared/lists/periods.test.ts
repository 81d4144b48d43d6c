/*
 * Checks the first and last dates of the periods, and the period to which a list changes when its
 * current one would hide a document. Today is passed in as a text, so the expected dates can be
 * fixed.
 */
import { expect, test } from 'vitest';
import { type PeriodId, periodBounds, periodToReveal } from './periods';

const april = 4;

// With a financial year from April, March is (3 - 4 + 12) % 12 = 11 months after its start, hence
// 2024-04-01.
test.each<[PeriodId, string, number, string | null, string | null]>([
  ['today', '2025-03-16', april, '2025-03-16', '2025-03-16'],
  // Weeks begin on Monday, so a Sunday is the last day of its week.
  ['week', '2025-03-16', april, '2025-03-10', '2025-03-16'],
  ['week', '2025-03-31', april, '2025-03-31', '2025-04-06'],
  ['month', '2024-02-10', april, '2024-02-01', '2024-02-29'],
  ['last_month', '2025-03-16', april, '2025-02-01', '2025-02-28'],
  ['last_month', '2025-01-31', april, '2024-12-01', '2024-12-31'],
  ['quarter', '2025-03-16', april, '2025-01-01', '2025-03-31'],
  ['quarter', '2025-12-31', april, '2025-10-01', '2025-12-31'],
  ['fy', '2025-03-16', april, '2024-04-01', '2025-03-31'],
  ['fy', '2025-04-01', april, '2025-04-01', '2026-03-31'],
  ['fy', '2025-03-16', 1, '2025-01-01', '2025-12-31'],
  ['all', '2025-03-16', april, null, null],
])('%s on %s', (period, today, fyStartMonth, from, to) => {
  expect(periodBounds(period, today, fyStartMonth)).toEqual({ from, to });
});

test.each<[PeriodId, string, PeriodId | null]>([
  ['month', '2025-03-02', null],
  ['today', '2025-02-28', 'last_month'],
  ['month', '2025-01-05', 'quarter'],
  ['month', '2024-05-05', 'fy'],
  ['today', '2022-03-16', 'all'],
  ['custom', '2025-03-10', null],
  ['custom', '2025-03-09', 'month'],
])('a list with the period "%s" that must show a document of %s changes to %s', (period, date, expected) => {
  // A range without an end. Its first day belongs to it, so only the document of the day before
  // needs another period.
  const custom = { from: '2025-03-10', to: null };
  expect(periodToReveal(period, date, '2025-03-16', april, custom)).toBe(expected);
});
