/*
 * Checks the rules for document numbers: the label of the fiscal year, the allowed characters and
 * length, templates, and the counters of series. The later tests build on a small `series` helper,
 * whose defaults describe a shared series, and override only the fields that matter. The last test
 * joins the parts, since moving a document formats a new number and may also step the old counter
 * back.
 */
import { describe, expect, test } from 'vitest';
import { Numbering, type NumberTemplate, type SeriesRef } from './numbering';
import { NumberingException } from './numberingException';

const refusal = (code: ConstructorParameters<typeof NumberingException>[0]) => new NumberingException(code);

// A year that starts in January lies in one calendar year, so both halves of its label are the
// same. Start months 0 and 13 do not exist and fall back to April. The `Date` row is still 31
// March in UTC, though it is already April in India.
test.each([
  ['2025-03-31', 4, '24-25'],
  ['2025-04-01', 4, '25-26'],
  ['2099-04-01', 4, '99-00'],
  ['2009-02-01', 4, '08-09'],
  ['2025-01-01', 1, '25-25'],
  ['2025-12-31', 1, '25-25'],
  ['2025-11-30', 12, '24-25'],
  ['2025-12-01', 12, '25-26'],
  ['2025-03-31', 0, '24-25'],
  ['2025-04-01', 13, '25-26'],
  [new Date('2025-03-31T23:59:59Z'), 4, '24-25'],
])('%s lies in the year from month %i named %s', (date, startMonth, label) => {
  expect(Numbering.fiscalYear(date, startMonth)).toBe(label);
});

test('a document number has 1 to 16 letters, digits, slashes and hyphens', () => {
  // Exactly 16 characters, the longest number allowed. The next line adds one more digit.
  expect(() => Numbering.validate('INV24-25/0000001')).not.toThrow();
  expect(() => Numbering.validate('INV24-25/00000001')).toThrow(refusal('too_long'));
  // Characters are checked before the length, so the last text is refused for its spaces although
  // it is also too long. The line break in "INV1\n" counts as a wrong character.
  for (const number of ['', 'INV 1', 'INV.1', 'INV_1', 'बिल1', 'INV1\n', 'a number far too long']) {
    expect(() => Numbering.validate(number)).toThrow(refusal('invalid_chars'));
  }
  expect(refusal('too_long')).toMatchObject({
    name: 'NumberingException',
    code: 'too_long',
    message: 'NumberingException(too_long)',
  });
});

describe('number templates', () => {
  const from = (template: string, rest: Partial<NumberTemplate> = {}) => ({
    template,
    prefix: 'INV',
    fy: '24-25',
    ...rest,
  });

  // The width in "{n:4}" is a minimum, so 123456 is not cut. Without a device, "S/24-25/-3" would
  // be left, and the "/-" is reduced to "/".
  test.each([
    [from('{prefix}{n:4}'), 7, 'INV0007'],
    [from('{prefix}{n:4}'), 123456, 'INV123456'],
    [from('{prefix}{n:0}'), 7, 'INV7'],
    [from('{prefix}/{fy}/{device}-{n}', { prefix: 'S' }), 3, 'S/24-25/3'],
    [from('{prefix}/{fy}/{device}-{n}', { prefix: 'S', device: 'B' }), 3, 'S/24-25/B-3'],
  ])('%o with %i', (spec, counter, number) => {
    expect(Numbering.format(spec, counter)).toBe(number);
  });

  // The counter is checked before the template, as the first row shows. "{nx}" is not a
  // placeholder: alone it makes a bad template, but beside "{prefix}" it stays in the text, where
  // its braces are refused. The huge width is cut to 17, which is still too long for a number.
  test.each([
    [from('no token'), 0, 'invalid_counter'],
    [from('{prefix}{n}'), 2.5, 'invalid_counter'],
    [from('{prefix}'), 1, 'bad_template'],
    [from('{nx}'), 1, 'bad_template'],
    [from('{prefix}{nx}'), 1, 'invalid_chars'],
    // A placeholder that comes from a value, here from the prefix, is not replaced.
    [from('{prefix}{n}', { prefix: '{fy}' }), 1, 'invalid_chars'],
    [from('{prefix}{n:999999999999}'), 1, 'too_long'],
  ] as const)('%o with %d is refused: %s', (spec, counter, code) => {
    expect(() => Numbering.format(spec, counter)).toThrow(refusal(code));
  });
});

const series = (rest: Partial<SeriesRef> = {}): SeriesRef => ({
  firmId: 'F1',
  docType: 'sale',
  fy: '24-25',
  deviceId: '',
  nextNumber: 1,
  ...rest,
});

test('a device uses its own series before the shared one', () => {
  const shared = series();
  const own = series({ deviceId: 'D', nextNumber: 8 });
  const others = [series({ firmId: 'F2' }), series({ fy: '25-26' }), series({ deviceId: 'E' })];
  // The shared series comes first in the list, so the device's own series wins by its id and not
  // by its position. `toBe` checks that the very same object is returned.
  expect(Numbering.seriesFor([...others, shared, own], series({ deviceId: 'D' }))).toBe(own);
  expect(Numbering.seriesFor([...others, shared], series({ deviceId: 'D' }))).toBe(shared);
  expect(Numbering.seriesFor(others, series({ deviceId: 'D' }))).toBeNull();
});

test('only the last number of a series can be given out again, and not by another device', () => {
  const ofDevice = (nextNumber: number) => series({ deviceId: 'D', nextNumber });
  // The next number is 10, so 9 was the last one given out. With 11 as the next number, 10 has
  // been taken since, and going back would give it out twice.
  expect(Numbering.stepBack('INVB-9', ofDevice(10), 'D')).toBe(true);
  expect(Numbering.stepBack('INVB-9', ofDevice(11), 'D')).toBe(false);
  expect(Numbering.stepBack('INVB-9', ofDevice(10), 'E')).toBe(false);
  expect(Numbering.stepBack('INV12', series({ nextNumber: 13 }), 'E')).toBe(true);
  // The text has no digits at its end, so its counter is null. That must not pass for 0, the
  // number before 1.
  expect(Numbering.stepBack('INVB', series({ nextNumber: 1 }), 'D')).toBe(false);
});

test('a document that moves to another firm leaves no gap in the numbers', () => {
  const move = {
    linked: false,
    to: { template: '{prefix}{n}', prefix: 'B', fy: '24-25' },
    toNext: 4,
    movedNumber: 'INV12',
    from: series({ nextNumber: 13 }),
    deviceId: 'D',
  };
  // The document takes number 4 of the new series, which moves on to 5. It had the last number of
  // the old series, 12, so that counter goes back from 13 to 12.
  expect(Numbering.firmMove(move)).toEqual({ ok: true, number: 'B4', toNext: 5, fromNext: 12, stepBack: true });
  // With 20 as the next number, 12 is no longer the last one, and the old counter stays.
  expect(Numbering.firmMove({ ...move, from: series({ nextNumber: 20 }) })).toMatchObject({
    fromNext: 20,
    stepBack: false,
  });
  expect(Numbering.firmMove({ ...move, linked: true })).toEqual({ ok: false, reason: 'firm_mismatch' });
});
