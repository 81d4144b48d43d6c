/*
 * Feeds differently written timestamps to `indiaTime` and compares date, time and microseconds
 * together.
 */
import { expect, test } from 'vitest';
import { indiaTime } from './indiaTime';

/**
 * `Date.UTC` counts months from 0, so this is 20:00 UTC on 31 March; 5:30 more gives 01:30 on 1
 * April in India.
 */
const seq = Date.UTC(2024, 2, 31, 20) * 1000;

test.each<[stored: string, date: string, time: string, seq: number]>([
  ['2024-03-31T20:00:00Z', '2024-04-01', '01:30:00.000000', seq],
  ['2024-04-01T01:30:00+05:30', '2024-04-01', '01:30:00.000000', seq],
  [' 2024-04-01 01:30:00 +0530 ', '2024-04-01', '01:30:00.000000', seq],
  ['2024-03-31T12:00:00-08', '2024-04-01', '01:30:00.000000', seq],
  ['2024-03-31 20:00:00.1234567', '2024-04-01', '01:30:00.123456', seq + 123_456],
  ['2024-03-31T20:00:00.5Z', '2024-04-01', '01:30:00.500000', seq + 500_000],
  ['2024-03-31', '2024-03-31', '', 0],
  ['yesterday evening', 'yesterday ', '', 0],
  ['', '', '', 0],
])('%s', (stored, date, time, micros) => {
  expect(indiaTime(stored)).toEqual({ date, time, seq: micros });
});
