/*
 * Checks how amounts travel between decimal text, paise and display text. Text becomes a decimal,
 * the decimal is rounded to whole minor units, and formatting turns those units back into grouped
 * digits. Halves are rounded away from zero at each of these steps, and a value that rounds to
 * zero loses its minus sign.
 */
import { expect, test } from 'vitest';
import { Decimal, fixedString, quotient, toDecimal } from './decimal';
import { formatIndian } from './indianFormat';
import { Money } from './money';
import { periodChange } from './periodChange';
import { Rounding } from './rounding';

test.each([
  ['-0.004', 2, '0.00'],
  ['2.5', 0, '3'],
  ['-2.5', 0, '-3'],
  ['100', 2, '100.00'],
  ['1.23456', 4, '1.2346'],
  ['-0.00005', 4, '-0.0001'],
])('writes %s with %i decimals as %s', (value, places, text) => {
  expect(fixedString(toDecimal(value), places)).toBe(text);
});

// The Decimal constructor itself would take "0x10", "NaN" and "Infinity", so these rows depend on
// a stricter check in `toDecimal`.
test.each(['', ' 1', '0x10', '1_000', 'NaN', 'Infinity', '1,000'])('"%s" is no number', (text) => {
  expect(() => toDecimal(text)).toThrow('[DecimalError] Invalid argument');
});

test('sums keep 40 digits, and a quotient is rounded to 10 decimals first', () => {
  expect(String(toDecimal('1e39').plus('0.5'))).toBe('1000000000000000000000000000000000000001');
  expect(String(new Decimal(2).div(3))).toBe(`0.${'6'.repeat(39)}7`);
  // Rounding to 10 decimals gives 1.0000500000, which then rounds up to 1.0001. Rounding straight
  // to 4 decimals would give 1.0000.
  expect(String(quotient(toDecimal('1.00004999999'), 1, 4))).toBe('1.0001');
});

test.each([
  ['12.3449', 1234n],
  ['12.345', 1235n],
  ['-0.005', -1n],
  ['-0.004', 0n],
])('%s rupees are %s paise', (amount, paise) => {
  expect(Rounding.toMinor(toDecimal(amount), 2)).toBe(paise);
});

test('paise are converted to rupees exactly, and zero has no sign', () => {
  expect(String(Rounding.fromMinor(-5n, 2))).toBe('-0.05');
  // This is 2^53 + 1, which a JavaScript number cannot hold, so a detour through `Number` would
  // change the last digit.
  expect(String(Rounding.fromMinor(9007199254740993n, 2))).toBe('90071992547409.93');
  // JSON text is compared because `String` hides the sign of a negative zero, while a Decimal's
  // JSON form would show "-0".
  expect(JSON.stringify(Rounding.round(toDecimal('-0.004'), 2))).toBe('"0"');
});

test.each([
  [new Money(123456n, 'INR'), { symbol: '₹' }, '₹1,234.56'],
  [new Money(-123456789n, 'INR'), {}, '-12,34,567.89'],
  [new Money(-123456789n, 'USD'), {}, '-1,234,567.89'],
  [new Money(123456789n, 'INR'), { indianGrouping: false }, '1,234,567.89'],
  [new Money(5n, 'INR'), {}, '0.05'],
  [new Money(1234n, 'INR', { minorUnits: 0 }), {}, '1,234'],
  [new Money(-5n, 'INR'), { symbol: 'Rs ' }, '-Rs 0.05'],
])('%s shows with %o as %s', (money, options, text) => {
  expect(money.format(options)).toBe(text);
});

test('amounts can be added in one currency only', () => {
  const price = Money.parse('10.005', 'INR');
  expect([price.minor, Money.parse('10.005', 'INR', { minorUnits: 3 }).minor]).toEqual([1001n, 10005n]);
  expect(String(price.minus(new Money(2001n, 'INR')))).toBe('INR -10.00');
  expect(price.compareTo(price.plus(Money.zero('INR')))).toBe(0);
  expect(() => price.gt(Money.zero('USD'))).toThrow(
    expect.objectContaining({ name: 'ArgumentError', message: 'currency mismatch: INR vs USD' }),
  );
  expect(price.equals(new Money(1001n, 'USD'))).toBe(false);
});

// Rounding comes before grouping, so 999.999 gains a comma. A fractional `fractionDigits` is cut
// to a whole number (1.7 counts as 1), and a negative one counts as 0.
test.each([
  ['1234567.891', {}, '₹12,34,567.89'],
  ['-0.001', {}, '₹0.00'],
  ['999.999', {}, '₹1,000.00'],
  ['100000', { fractionDigits: 0 }, '₹1,00,000'],
  ['-1234.5', { symbol: false, fractionDigits: 0 }, '-1,235'],
  ['1234.5678', { fractionDigits: 1.7 }, '₹1,234.6'],
  ['1234.5', { fractionDigits: -3 }, '₹1,235'],
])('%s with %o reads %s', (value, options, text) => {
  expect(formatIndian(value, options)).toBe(text);
});

// The difference is divided by the size of the previous amount, without its sign: from -200 to 100
// is 300 / 200, hence 150. The fall from 100000 to 99999 is -0.001 percent, which rounds to a
// plain 0.
test.each([
  [1125n, 1000n, '12.5'],
  [1n, 3n, '-66.67'],
  [99999n, 100000n, '0'],
  [100n, 0n, '100'],
  [-5n, 0n, '-100'],
  [0n, 0n, '0'],
  [100n, -200n, '150'],
])('%s after %s is a change of %s percent', (current, previous, change) => {
  expect(periodChange(current, previous)).toBe(change);
});
