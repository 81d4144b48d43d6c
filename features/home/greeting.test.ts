import { expect, test } from 'vitest';
import { greetingFor } from './greeting';

test('the greeting changes at 4:00, 12:00 and 17:00', () => {
  const hours = [3, 4, 11, 12, 16, 17, 23];
  expect(hours.map((hour) => greetingFor(hour).slice('greet_'.length))).toEqual([
    'evening',
    ...['morning', 'morning'],
    ...['afternoon', 'afternoon'],
    ...['evening', 'evening'],
  ]);
});
