import { expect, test } from 'vitest';
import { greetingFor } from './greeting';

test('the greeting turns at four, at noon and at five', () => {
  const hours = [3, 4, 11, 12, 16, 17, 23];
  expect(hours.map((hour) => greetingFor(hour).slice('greet_'.length))).toEqual([
    'evening',
    ...['morning', 'morning'],
    ...['afternoon', 'afternoon'],
    ...['evening', 'evening'],
  ]);
});
