import { expect, test } from 'vitest';
import { ArgumentError } from '../shared/argumentError';
import { ItemCode } from './itemCode';

test('an item code is its prefix and a counter', () => {
  expect(ItemCode.format('ITM', 1)).toBe('ITM0001');
  expect(ItemCode.format(' ITM ', 12345)).toBe('ITM12345');
  expect(ItemCode.format('A-', 7, { width: 2 })).toBe('A-07');
  expect(ItemCode.format('A-', 7, { width: 0 })).toBe('A-0007');
  for (const n of [0, 1.5, Number.NaN])
    expect(() => ItemCode.format('ITM', n)).toThrow(new ArgumentError('invalid_counter'));
});
