import { expect, test } from 'vitest';
import { gstinCheckChar, validateGstin } from './gstin';
import { gstStateName } from './stateCodes';

const karnataka = '29ABCDE1234F1ZW';

test.each([
  [karnataka, undefined, null],
  [karnataka, '', null],
  [karnataka, '29', null],
  [' 27abcde1234f1z0 ', '27', null],
  [' 27abcde1234f1z0 ', '29', 'state_mismatch'],
  ['29ABCDE1234F1Z', undefined, 'length'],
  ['29ABCDE 1234F1ZW', undefined, 'length'],
  ['29ABCDE1234F0ZW', undefined, 'format'],
  ['29ABCDE1234F1YW', undefined, 'format'],
  ['25ABCDE1234F1ZW', undefined, 'state'],
  ['99ABCDE1234F1ZW', '29', 'state'],
  ['29ABCDE1234F1ZX', '27', 'checksum'],
])('%s where state %s is expected: %s', (gstin, state, problem) => {
  expect(validateGstin(gstin, state)).toBe(problem);
});

test('the check character catches every single wrong character', () => {
  const alphabet = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
  const first14 = karnataka.slice(0, 14);
  for (let at = 0; at < first14.length; at++) {
    const fitting = [...alphabet].filter(
      (other) => gstinCheckChar(first14.slice(0, at) + other + first14.slice(at + 1)) === karnataka.at(-1),
    );
    expect(fitting).toEqual([first14.charAt(at)]);
  }
});

test('state codes have two characters', () => {
  expect(['07', '7', '25', '97'].map(gstStateName)).toEqual(['Delhi', null, null, 'Other Territory']);
});
