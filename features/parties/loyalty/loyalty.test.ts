/*
 * Checks the pure half of the loyalty feature: the setup form's parsing and examples, then the
 * grouping of ledger entries into a party's history. The setup cases send typed text through
 * `checkLoyaltyWizard` and look at the errors, rules or settings that come out. The points cases
 * build entries by hand, in ledger order, because both the expiry calculation and the row order
 * depend on it. Points are in hundredths, so 1000n is 10 points.
 */
import { describe, expect, test } from 'vitest';
import type { LoyaltyTxn } from '@/data/parties/loyaltyQueries';
import { availableByParty, matchesLoyaltyTxn, partyLoyaltyTxns } from './loyaltyTxns';
import {
  checkLoyaltyWizard,
  earnExample,
  type LoyaltyWizardValues,
  redeemExample,
  wizardFromSettings,
} from './loyaltyWizard';

describe('the setup', () => {
  // Fills all other fields from the default settings, which are valid, so an error can only come
  // from the fields a case changes.
  const check = (typed: Partial<LoyaltyWizardValues>) => checkLoyaltyWizard({ ...wizardFromSettings({}), ...typed });

  // 90071992547409.92 rupees are 2^53 paise, one more than the largest integer that a number holds
  // exactly. '123456' has six digits, so it fails as a number before its range is checked.
  test.each<[Partial<LoyaltyWizardValues>, string | undefined]>([
    [{ earnAmount: '' }, 'loyalty_amountRequired'],
    [{ redeemValue: '0' }, 'loyalty_amountRequired'],
    [{ earnAmount: '-1' }, 'err_numberNegative'],
    [{ minEarn: '-5' }, 'err_numberNegative'],
    [{ minRedeem: '1.005' }, 'err_numberInvalid'],
    [{ earnAmount: '90071992547409.92' }, 'err_numberInvalid'],
    [{ expiryOn: true }, 'err_fieldRequired'],
    [{ expiryOn: true, expiryDays: '0' }, 'loyalty_daysRange'],
    [{ expiryOn: true, expiryDays: '3651' }, 'loyalty_daysRange'],
    [{ expiryOn: true, expiryDays: '123456' }, 'err_numberInvalid'],
    [{ expiryOn: false, expiryDays: 'x' }, undefined],
    [{ maxPct: '101' }, 'loyalty_pctRange'],
    [{ maxPct: ' ' }, undefined],
  ])('finds in %j: %s', (typed, error) => {
    expect(Object.values(check(typed).errors)).toEqual(error ? [error] : []);
  });

  test('reads back what it stores', () => {
    const typed = { earnAmount: '30', minEarn: '1.5', expiryOn: true, expiryDays: '60', maxPct: '', minRedeem: '200' };
    // `redeemValue` was not typed, so its '1' is the default. The empty `maxPct` is stored as 0
    // and must come back empty.
    expect(wizardFromSettings(check(typed).settings)).toEqual({ ...typed, redeemValue: '1' });
  });

  test('uses a bill of ₹1,000 for its examples, or the smallest bill that earns points', () => {
    // The minimum of ₹2,500 is above ₹1,000, so it becomes the example bill. 25% of it is ₹625,
    // which is 1250 points at ₹0.50 each. Earning still uses ₹1,000: 1000 / 30 = 33.33.
    const { rules } = check({ earnAmount: '30', minRedeem: '2,500', redeemValue: '0.50', maxPct: '25' });
    expect(earnExample(rules)).toEqual({ bill: '₹1,000.00', points: '33.33' });
    expect(redeemExample(rules)).toEqual({ bill: '₹2,500.00', points: '1250', discount: '₹625.00' });
    expect(earnExample(check({ earnAmount: '' }).rules)).toBeNull();
  });
});

describe("a party's points", () => {
  const none = {
    note: '',
    expiresOn: null,
    invoiceId: null,
    docType: null,
    number: null,
    docDate: null,
    totalMinor: 0n,
  };
  const entry = (
    id: string,
    kind: string,
    pointsC: bigint,
    date: string,
    more: Partial<LoyaltyTxn> = {},
  ): LoyaltyTxn => ({
    ...none,
    id,
    kind,
    pointsC,
    date,
    ...more,
  });

  test('are used in the order of their expiry, and cannot be used on the expiry date itself', () => {
    // The 5 points removed come out of 'first', which expires earliest. On 11 March its other 5
    // expire and the 10 of 'second' remain. Taking them from 'second' would leave only 5.
    const entries = [
      entry('first', 'adjust', 1000n, '2025-01-10', { expiresOn: '2025-03-11' }),
      entry('second', 'adjust', 1000n, '2025-01-20'),
      entry('third', 'adjust', -500n, '2025-02-15'),
    ];
    const parties = new Map([
      ['asha', entries],
      ['bina', entries.slice(2)],
    ]);
    // Lists Asha's points, Bina's points, the number of active parties and the expired rows. Bina
    // has only the reduction, so she is below zero and not active.
    const on = (day: string) => {
      const { byParty, activeParties } = availableByParty(parties, day);
      const expired = partyLoyaltyTxns(entries, day).filter((row) => row.expired);
      return [...byParty.values(), activeParties, expired.map(({ key }) => key)];
    };
    expect(on('2025-03-10')).toEqual([1500n, -500n, 1, []]);
    expect(on('2025-03-11')).toEqual([1000n, -500n, 1, ['first']]);
  });

  const onBill = (invoiceId: string, docType: string) => ({ invoiceId, docType, number: `S-${invoiceId}` });
  const rows = partyLoyaltyTxns(
    [
      entry('a', 'earn', 1000n, '2025-01-10', onBill('1', 'sale')),
      entry('b', 'redeem', -500n, '2025-01-10', onBill('1', 'sale')),
      entry('c', 'earn', 300n, '2025-01-11', onBill('2', 'sale')),
      entry('d', 'revert', -200n, '2025-01-12', onBill('3', 'credit_note')),
      entry('e', 'return', 100n, '2025-01-12', onBill('3', 'credit_note')),
      entry('f', 'earn', 234n, '2025-01-13', onBill('1', 'sale')),
      entry('g', 'earn', -300n, '2025-01-13', onBill('2', 'sale')),
    ],
    '2025-02-01',
  );

  test('have one row for each bill, except bills that lost all points when they were edited', () => {
    // Bill 1 earned 1000n + 234n. It comes last although it was edited on the 13th, because its
    // first entry is the oldest. Bill 2 nets 300n - 300n = 0n and is dropped.
    expect(rows.map(({ typeLabel, earnedC, redeemedC }) => [typeLabel, earnedC, redeemedC])).toEqual([
      ['docType_credit_note', 200n, 100n],
      ['docType_sale', 1234n, 500n],
    ]);
  });

  test.each([' s-1 ', '10/01/2025', '2025-01-10', 'बिक्री'])('are found by "%s"', (search) => {
    const found = rows.filter((row) => matchesLoyaltyTxn(row, row.docType === 'sale' ? 'बिक्री' : 'वापसी', search));
    expect(found.map(({ key }) => key)).toEqual(['1']);
  });
});
