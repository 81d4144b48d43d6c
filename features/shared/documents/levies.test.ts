import { expect, test } from 'vitest';
import { toDecimal, zero } from '@/domain/money/decimal';
import { leviesOf, levyText } from './levies';

const other = (name: string | undefined, rate: string) => ({ kind: 'other', name, rate: toDecimal(rate) }) as const;
const line = (taxable: string, charged: string, ...components: ReturnType<typeof other>[]) => ({
  components,
  taxable: toDecimal(taxable),
  other: toDecimal(charged),
});
const shownLevies = (lines: Parameters<typeof leviesOf>[0]) =>
  leviesOf(lines).map((levy) => `${levyText(levy, 'Other Tax')}: ${levy.amount.toFixed(2)}`);

test('the totals of all levies add up to what the bill charged', () => {
  const [mandi, fee] = [other('Mandi tax', '1'), other('Fee', '1')];
  // Each levy is 0.505, and the bill charged 1.01. Rounded separately, they would add up to 1.02.
  expect(shownLevies([line('50.5', '1.01', mandi, fee)])).toEqual(['Mandi tax 1%: 0.51', 'Fee 1%: 0.50']);
  expect(
    shownLevies([line('100', '1', mandi), line('50', '0.5', mandi), line('100', '2', other('Mandi tax', '2'))]),
  ).toEqual(['Mandi tax 1%: 1.50', 'Mandi tax 2%: 2.00']);
  expect(shownLevies([line('100', '0', mandi)]), 'a bill that bears no tax').toEqual([]);
  expect(shownLevies([{ components: null, taxable: toDecimal('100'), other: toDecimal('3') }])).toEqual([
    'Other Tax: 3.00',
  ]);
});

test.each([
  ['Mandi tax', '2', 'Mandi tax 2%'],
  ['Mandi tax 2%', '2', 'Mandi tax 2%'],
  ['Fee@0.5%', '0.50', 'Fee@0.5%'],
  ['Fee 12%', '2', 'Fee 12% 2%'],
  [undefined, '2', 'Other Tax 2%'],
])('the levy %s at %s% is shown as %s', (name, rate, text) => {
  expect(levyText({ name, rate: toDecimal(rate) }, 'Other Tax')).toBe(text);
  expect(leviesOf([{ components: [other(name, rate)], taxable: zero, other: zero }])).toEqual([]);
});
