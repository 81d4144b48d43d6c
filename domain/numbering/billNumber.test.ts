/*
 * Checks the numbers printed on bills: building them from a prefix, an optional device letter and
 * a counter, and taking them apart again. It also covers the choice of prefixes and the rules that
 * move a counter. Refused input is expected to throw a `NumberingException` whose code tells the
 * reason, and some rows break two rules at once to fix the order of the checks.
 */
import { expect, test } from 'vitest';
import { BillNumbers } from './billNumber';
import { NumberingException } from './numberingException';

/**
 * Given an error object, `toThrow` compares the message, which contains the code.
 */
const refusal = (code: ConstructorParameters<typeof NumberingException>[0]) => new NumberingException(code);

test('shared and offline numbers are formatted and parsed', () => {
  expect(BillNumbers.formatShared('INV', 12)).toBe('INV12');
  expect(BillNumbers.formatShared('', 12)).toBe('12');
  expect(BillNumbers.formatOffline('INV', 'B', 7)).toBe('INVB-7');
  expect(BillNumbers.formatOffline('S', 'AA', 1)).toBe('SAA-1');

  expect(BillNumbers.parse('INV12', 'INV')).toEqual({ letter: '', n: 12 });
  expect(BillNumbers.parse('INVB-7', 'INV')).toEqual({ letter: 'B', n: 7 });
  expect(BillNumbers.parse('2024-25/AA-7', '2024-25/')).toEqual({ letter: 'AA', n: 7 });
  // In turn: a leading zero, a lower-case letter, text after the counter, no counter, a hyphen
  // without a letter, and another prefix. Parsing returns null for these and does not throw.
  for (const number of ['INV007', 'INVb-7', 'INV12A', 'INV', 'INV-7', 'PB12']) {
    expect(BillNumbers.parse(number, 'INV')).toBeNull();
  }
});

// The prefix is checked first, then the letter, then the counter, and the length of the whole
// number last. That is why rows with counter 0 can still expect another code. "INV24-25" has the 8
// characters allowed for a prefix, and 9 digits bring the number to 17.
test.each([
  ['a wrong character is reported before the length', () => BillNumbers.formatShared('INV 24-25', 0), 'invalid_chars'],
  ['a prefix of 9 characters', () => BillNumbers.formatShared('INV24-25/', 0), 'too_long'],
  ['a number of 17 characters', () => BillNumbers.formatShared('INV24-25', 123456789), 'too_long'],
  ['counter 0', () => BillNumbers.formatShared('INV', 0), 'invalid_counter'],
  ['half a counter', () => BillNumbers.formatOffline('INV', 'B', 1.5), 'invalid_counter'],
  ['a lower-case letter', () => BillNumbers.formatOffline('INV', 'b', 1), 'invalid_chars'],
  ['no letter', () => BillNumbers.formatOffline('INV', '', 0), 'invalid_chars'],
  ['a negative device index', () => BillNumbers.deviceLetter(-1), 'invalid_counter'],
  ['an empty letter', () => BillNumbers.letterIndex(''), 'invalid_chars'],
] as const)('refused: %s', (_, act, code) => {
  expect(act).toThrow(refusal(code));
});

test('device letters go on after Z like the columns of a sheet', () => {
  // The indexes lie on both sides of each change in length: 26 single letters and 676 pairs make
  // 702, so 701 is the last pair.
  const letters = { 0: 'A', 25: 'Z', 26: 'AA', 27: 'AB', 51: 'AZ', 52: 'BA', 701: 'ZZ', 702: 'AAA' };
  for (const [index, letter] of Object.entries(letters)) {
    expect(BillNumbers.deviceLetter(Number(index))).toBe(letter);
    expect(BillNumbers.letterIndex(letter)).toBe(Number(index));
  }
});

test("prefixes are suggested from the firm's other prefixes, the year, the type and the firm's name", () => {
  // "A", "B" and the empty prefix occur twice each. The empty one is ignored, and "A" wins because
  // it comes first. Both year prefixes have exactly the 8 characters allowed.
  expect(BillNumbers.prefixSuggestions(['A', '', 'B', 'B', 'A', ''], '24-25', 'sale', 'Apex Stationery Mart')).toEqual([
    { value: 'A', kind: 'most_used' },
    { value: '2024-25/', kind: 'fy' },
    { value: 'FY24-25/', kind: 'fy_short' },
    { value: 'INV-', kind: 'code' },
    { value: 'ASM-', kind: 'initials' },
  ]);
  // A prefix is suggested only once, with the first reason for it. Nothing is suggested from a type without a code,
  // from a name without Latin letters, or from a year that is too long for a prefix.
  expect(BillNumbers.prefixSuggestions(['INV-'], '24-25', 'sale', 'I N V').map((one) => one.kind)).toEqual([
    'most_used',
    'fy',
    'fy_short',
  ]);
  // The long year would give "202024-25/", which has 10 characters.
  expect(BillNumbers.prefixSuggestions([], '2024-25', 'expense', 'दुकान')).toEqual([]);
  expect(BillNumbers.initials('a.b-c 12')).toBe('ABC1');
  // Eight words give only seven initials, which leaves room for the hyphen.
  expect(BillNumbers.initials('one two three four five six seven eight')).toBe('OTTFFSS');
});

test('a typed counter can only move the series forward', () => {
  // Typing 15 when 12 is due leaves out 12 to 14, and the series goes on at 16.
  expect(BillNumbers.typedNumber(15, 12, [11])).toEqual({ kind: 'gap', from: 12, to: 14, next: 16 });
  expect(BillNumbers.typedNumber(12, 12, [])).toEqual({ kind: 'ok', next: 13 });
  // A number below the next one is accepted if it is not in use, but the counter stays at 12.
  expect(BillNumbers.typedNumber(5, 12, [])).toEqual({ kind: 'ok', next: 12 });
  expect(BillNumbers.typedNumber(15, 12, [15])).toEqual({ kind: 'duplicate' });
  // 0 is also in the list of used numbers, so this shows that the counter is checked before
  // duplicates.
  expect(() => BillNumbers.typedNumber(0, 12, [0])).toThrow(refusal('invalid_counter'));
});

test('the numbers of a lost device are skipped', () => {
  // Ten numbers from 40 on are skipped, so the range ends at 49 and not at 50.
  expect(BillNumbers.lostDeviceSkip(40, 10)).toEqual({ next: 50, range: { from: 40, to: 49 } });
  expect(BillNumbers.lostDeviceSkip(40, 0)).toEqual({ next: 40, range: null });
  expect(() => BillNumbers.lostDeviceSkip(40, -1)).toThrow(refusal('invalid_counter'));
});
