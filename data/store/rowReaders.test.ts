/*
 * Passes one stored value through six readers at once and compares the whole list of results, so
 * that each row of the table shows how the readers differ on the same input. A second test covers
 * a column that the row lacks.
 */
import { expect, test } from 'vitest';
import { bool, dec, int, minor, realDec, str, text } from './rowReaders';

/** The results of all readers for one stored value. Decimals are given as text. */
function read(v: unknown) {
  const row = { v };
  // The order must match the expected lists below.
  return [
    str(row, 'v'),
    int(row, 'v'),
    bool(row, 'v'),
    dec(row, 'v')?.toString() ?? null,
    `${realDec(row, 'v')}`,
    minor(row, 'v'),
  ];
}

// 2.5 gives 2n and -3.7 gives -3n, because `minor` cuts off the fraction instead of rounding.
// 9007199254740993n is 2^53 + 1, which `int` cannot hold exactly and turns into …992.
test.each([
  // stored value: str, int, bool, dec, realDec, minor
  [null, [null, null, false, null, '0', 0n]],
  ['12', ['12', 12, false, '12', '0', 0n]],
  [' +7 ', [' +7 ', 7, false, '7', '0', 0n]],
  [' 12.50 ', [' 12.50 ', null, false, '12.5', '0', 0n]],
  ['1e3', ['1e3', null, false, '1000', '0', 0n]],
  ['', ['', null, false, null, '0', 0n]],
  ['0x10', ['0x10', null, false, null, '0', 0n]],
  [1, ['1', 1, true, '1', '1', 1n]],
  [2.5, ['2.5', 2.5, false, '2.5', '2.5', 2n]],
  [-3.7, ['-3.7', -3.7, false, '-3.7', '-3.7', -3n]],
  [0.1 + 0.2, ['0.30000000000000004', 0.1 + 0.2, false, '0.30000000000000004', '0.3', 0n]],
  [
    9007199254740993n,
    ['9007199254740993', 9007199254740992, false, '9007199254740993', '9007199254740993', 9007199254740993n],
  ],
  [Number.POSITIVE_INFINITY, ['Infinity', Number.POSITIVE_INFINITY, false, null, '0', 0n]],
  [true, ['true', null, true, null, '0', 0n]],
])('%s', (stored, expected) => {
  expect(read(stored)).toEqual(expected);
});

test('an absent column reads like NULL', () => {
  expect([text({}, 'v'), text({ v: null }, 'v'), str({}, 'v'), int({}, 'v')]).toEqual(['', '', null, null]);
});
