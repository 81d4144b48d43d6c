import { expect, test } from 'vitest';
import { paiseText, toInt, toPaise } from './paiseText';

test.each([
  ['1,250.50', 125050n],
  ['-5', -500n],
  ['-.05', -5n],
  ['5.', 500n],
  ['12.340', 1234n],
  ['.5', 50n],
  [' ', null],
  ['12,50', 'invalid'],
  ['12.345', 'invalid'],
  ['1e3', 'invalid'],
  ['+5', 'invalid'],
  ['-.', 'invalid'],
])('"%s" rupees are %s paise', (text, paise) => {
  expect(toPaise(text)).toBe(paise);
});

test('the largest amount that can be stored is accepted, and one paisa more is refused', () => {
  expect(['90071992547409.91', '90071992547409.92'].map(toPaise)).toEqual([9007199254740991n, 'invalid']);
});

test('paise are shown in an input box without trailing zeros', () => {
  expect([0, 5, 1250n, 123400n, null].map(paiseText)).toEqual(['', '0.05', '12.5', '1234', '']);
});

test('a whole number has at most nine digits', () => {
  const typed = ['0012', '1,000', '-4', ' ', '3.5', '1234567890'];
  expect(typed.map(toInt)).toEqual([12, 'invalid', -4, null, 'invalid', 'invalid']);
});
