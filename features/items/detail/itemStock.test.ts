import { expect, test } from 'vitest';
import { valuationDay } from './itemStock';

test('after midnight in India stock is valued on the new day, wherever the device is', () => {
  const now = new Date('2026-03-31T18:45:00Z');
  expect(valuationDay(now)).toBe('2026-04-01');
});
