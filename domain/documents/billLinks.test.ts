import { expect, test } from 'vitest';
import { BillLinks } from './billLinks';

test('only what a party owes can be set off against what it is owed', () => {
  expect(BillLinks.canLink('sale', 'credit_note')).toBe(true);
  expect(BillLinks.canLink('purchase', 'debit_note')).toBe(true);
  expect(BillLinks.canLink('sale', 'debit_note')).toBe(false);
  expect(BillLinks.canLink('expense', 'credit_note')).toBe(false);
  expect(BillLinks.canLink('sale', 'estimate')).toBe(false);
  expect(BillLinks.canLink('estimate', 'challan')).toBe(false);
});

test('a set-off is suggested up to the smaller of both open amounts', () => {
  expect(BillLinks.fill(500n, 300n)).toBe(300n);
  expect(BillLinks.fill(200n, 300n)).toBe(200n);
  expect(BillLinks.fill(-5n, 300n)).toBe(0n);
});

test.each([
  [
    [
      ['X', 200n, 500n],
      ['Y', 0n, 150n],
    ],
    'row_not_positive',
  ],
  [
    [
      ['X', 900n, 500n],
      ['X', 100n, 500n],
    ],
    'duplicate_bill',
  ],
  [
    [
      ['X', 200n, 500n],
      ['Y', 200n, 150n],
    ],
    'over_available',
  ],
  [
    [
      ['X', 200n, 500n],
      ['Y', 150n, 150n],
    ],
    'over_linked',
  ],
  [
    [
      ['X', 150n, 500n],
      ['Y', 150n, 150n],
    ],
    null,
  ],
] as [[string, bigint, bigint][], string | null][])('with 700 of 1000 settled, linking %o: %s', (links, problem) => {
  const rows = links.map(([invoiceId, amountMinor, availableMinor]) => ({ invoiceId, amountMinor, availableMinor }));
  expect(BillLinks.check(1000n, 700n, rows)).toBe(problem);
});
