/*
 * Checks how opening balances of accounts and parties are posted, read back and reversed. A change
 * is made by appending: the old lines stay, their reversal follows, and then the new posting.
 * `current` and `reversal` therefore have to work on the net of all lines, not on the latest ones.
 */
import { expect, test } from 'vitest';
import type { JournalLine } from './journalLine';
import { AccountOpening, PartyOpening } from './openingBalance';

const asText = (lines: readonly JournalLine[]) =>
  lines.map(
    ({ accountCode, partyId, debitMinor, creditMinor }) =>
      `${debitMinor ? 'Dr' : 'Cr'} ${accountCode}${partyId && ` ${partyId}`} ${debitMinor || creditMinor}`,
  );

test('an opening balance is posted against opening equity', () => {
  expect(asText(AccountOpening.posting('CASH', 'dr', 500000n))).toEqual(['Dr CASH 500000', 'Cr OPENING_EQ 500000']);
  // The amount may be a plain number as well as a bigint.
  expect(asText(AccountOpening.posting('CASH', 'cr', 5))).toEqual(['Dr OPENING_EQ 5', 'Cr CASH 5']);
  expect(asText(PartyOpening.posting('P', 'receivable', 5n))).toEqual(['Dr AR P 5', 'Cr OPENING_EQ 5']);
  expect(asText(PartyOpening.posting('P', 'payable', 5n))).toEqual(['Dr OPENING_EQ 5', 'Cr AP P 5']);
  expect(AccountOpening.posting('CASH', 'dr', 0n)).toEqual([]);
});

// The first two rows have a bad amount and a bad side, and the amount is reported, so it is
// checked first. The last row shows that an invalid side is refused even for 0, which would
// otherwise post nothing.
test.each([
  [-1n, 'neither', 'opening_negative'],
  [0.5, 'neither', 'opening_negative'],
  [0n, 'neither', 'opening_side_invalid'],
])('an opening of %s on the side "%s" is refused: %s', (amount, side, code) => {
  expect(() => AccountOpening.posting('CASH', side as 'dr', amount)).toThrow(
    expect.objectContaining({ name: 'AccountOpeningError', code }),
  );
  expect(() => PartyOpening.posting('P', side as 'payable', amount)).toThrow(
    expect.objectContaining({ name: 'PartyOpeningError', code }),
  );
});

test('after several changes of an opening balance, the last one counts, and one reversal clears it', () => {
  const first = AccountOpening.posting('CASH', 'dr', 500000n);
  const lines = [...first, ...AccountOpening.reversal(first), ...AccountOpening.posting('CASH', 'cr', 200000n)];
  // CASH nets to 500000 - 500000 - 200000 = -200000, which is a credit of 200000.
  expect(AccountOpening.current(lines, 'CASH')).toEqual({ side: 'cr', amountMinor: 200000n });
  const reversal = AccountOpening.reversal(lines);
  expect(asText(reversal)).toEqual(['Dr CASH 200000', 'Cr OPENING_EQ 200000']);
  expect(AccountOpening.current([...lines, ...reversal], 'CASH')).toBeNull();
});

test("a party's opening balance changes from receivable to payable", () => {
  const owes = PartyOpening.posting('P', 'receivable', 1000n);
  expect(PartyOpening.current(owes)).toEqual({ side: 'receivable', amountMinor: 1000n });
  // The receivable nets to 0 on AR, so only the 300 on AP is left to report and to reverse.
  const lines = [...owes, ...PartyOpening.reversal(owes), ...PartyOpening.posting('P', 'payable', 300n)];
  expect(PartyOpening.current(lines)).toEqual({ side: 'payable', amountMinor: 300n });
  expect(asText(PartyOpening.reversal(lines))).toEqual(['Dr AP P 300', 'Cr OPENING_EQ 300']);
});
