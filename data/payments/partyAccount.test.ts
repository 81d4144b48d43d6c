/*
 * Checks what a party owes and has in credit after mixes of bills, payments, returns and opening
 * balances, against the real query and mapper. Each test opens books, lets a trading helper record
 * events in order, then reads the account again and hands it to the domain functions. Most tests
 * run for both directions with the same figures, so receiving and paying must mirror each other.
 * The last test covers the account as it looks while one of its payments is being edited.
 */
import { describe, expect, test } from 'vitest';
import { owesOldBalance, refundedMinor, standingOf } from '@/domain/payments/partyAccount';
import { openBooks, paymentInput } from '../testing/books';
import { shop } from '../testing/company';
import { tradeWith } from '../testing/oneParty';
import { read } from '../testing/read';
import { mapPartyAccount, partyAccountQuery } from './partyAccount';

const { trader: partyId, otherFirmId } = shop;

/**
 * `before` prepares the party, which then gets a new bill of `bill` rupees. `settled` is the part of this bill that the
 * party's advances and returns settle.
 */
type Case = readonly [
  name: string,
  before: (party: ReturnType<typeof tradeWith>) => Promise<unknown>,
  bill: number,
  /** Expected after the new bill, in rupees. `older` is debt that is on no bill. */
  standing: readonly [owed: number, older: number, credit: number],
  settled: number,
];
/**
 * In each case owed = bill + older - credit, such as 2124 + 0 - 2000 = 124 for the plain advance.
 * `settled` can be lower than the credit, because credit from an opening balance, from a bill in
 * the other direction or from another firm counts in the total but is not linked to the new bill.
 */
const cases: readonly Case[] = [
  ['an advance', (p) => p.pays(2000), 2124, [124, 0, 2000], 2000],
  ['an advance, repaid in part', (p) => p.pays(2000).then(() => p.refund(1500)), 2124, [1624, 0, 500], 500],
  ['an advance, repaid in full', (p) => p.pays(2000).then(() => p.refund(2000)), 500, [500, 0, 0], 0],
  [
    'a bounced cheque that had settled a bill',
    async (p) => {
      // The bill stays settled by its payment, so the 1000 that went back is owed on no bill. It
      // shows up as older debt, and 500 + 1000 = 1500 is owed.
      await p.bill('paid', 1000);
      await p.pays(1000, { billId: 'paid' });
      await p.refund(1000);
    },
    500,
    [1500, 1000, 0],
    0,
  ],
  [
    'a bounced cheque, replaced by another payment',
    async (p) => {
      // The second payment first covers the 1000 that went back. Only the other 200 are credit for
      // the new bill, which leaves 500 - 200 = 300 owed.
      await p.bill('paid', 1000);
      await p.pays(1000, { billId: 'paid' });
      await p.refund(1000);
      await p.pays(1200);
    },
    500,
    [300, 0, 200],
    200,
  ],
  [
    'half of a paid bill was returned',
    async (p) => {
      // The returned 590 had already been paid for, so they become credit and settle part of the
      // new bill: 1000 - 590 = 410.
      await p.bill('paid', 1180);
      await p.pays(1180, { billId: 'paid' });
      await p.returnGoods('paid', 590);
    },
    1000,
    [410, 0, 590],
    590,
  ],
  [
    'half of a paid bill was returned and refunded',
    async (p) => {
      // The refund uses up the credit of the return, so nothing is left to settle the new bill.
      await p.bill('paid', 1180);
      await p.pays(1180, { billId: 'paid' });
      await p.returnGoods('paid', 590);
      await p.refund(590);
    },
    1000,
    [1000, 0, 0],
    0,
  ],
  ['an opening balance, paid in part', (p) => p.opensWith(25000).then(() => p.pays(16468)), 100, [8632, 8532, 0], 0],
  ['an opening balance, overpaid', (p) => p.opensWith(2000).then(() => p.pays(2500)), 3000, [2500, 0, 500], 500],
  // The credit of an opening balance is on no payment or return, so it cannot be linked to a bill. It only lowers the
  // total owed.
  ["an opening balance in the party's favour", (p) => p.opensWith(-300), 1000, [700, 0, 300], 0],
  [
    "an opening balance in the party's favour, paid since",
    (p) =>
      p
        .opensWith(-300)
        .then(() => p.refund(300))
        .then(() => p.pays(500)),
    1000,
    [500, 0, 500],
    500,
  ],
  ['a bill in the other direction', (p) => p.oppositeBill(400), 1000, [600, 0, 400], 0],
  [
    'a bill in the other direction, paid since',
    (p) =>
      p
        .oppositeBill(400)
        .then(() => p.refund(400))
        .then(() => p.pays(50)),
    1000,
    [950, 0, 50],
    50,
  ],
  ['an advance with another firm', (p) => p.pays(300, { firmId: otherFirmId }), 1000, [700, 0, 300], 0],
  [
    'an advance repaid by one firm, and an advance with another',
    (p) =>
      p
        .pays(2000)
        .then(() => p.refund(1500))
        .then(() => p.pays(1500, { firmId: otherFirmId })),
    3000,
    [1000, 0, 2000],
    500,
  ],
];

describe.each(['in', 'out'] as const)('money from a customer (in) or to a supplier (out): %s', (way) => {
  test.each(cases)('%s', async (_, before, rupees, [owed, older, credit], settled) => {
    const books = await openBooks();
    const party = tradeWith(books, way);
    // The history must be complete before the new bill is added, since the case describes credit
    // that exists when the bill arrives.
    await before(party);
    await party.bill('new', rupees);
    // A function and not a value, because the account must be read again after the advance is
    // applied.
    const standing = async () => standingOf(await read(books.db, partyAccountQuery(partyId), mapPartyAccount), way);
    const minor = (amount: number) => BigInt(amount) * 100n;
    const first = await standing();
    // `billsMinor` is not in the table of cases, so it is not checked here. It is kept in `first`
    // for the comparison below.
    expect(first).toMatchObject({ owedMinor: minor(owed), olderMinor: minor(older), creditMinor: minor(credit) });
    expect(await books.finalizer.applyAdvance('new')).toBe(minor(settled));
    // Linking credit to a bill moves money but changes no debt: the total owed stays the same,
    // while the open bills fall by exactly the settled amount.
    expect(await standing()).toMatchObject({ owedMinor: minor(owed), billsMinor: first.billsMinor - minor(settled) });
    // A second run must find nothing more to link, even where credit remains, as with an advance
    // at another firm.
    expect(await books.finalizer.applyAdvance('new')).toBe(0n);
  });
});

// Each case leaves the party owing money on no bill: 300, 200, 300 and 300 rupees. Only the first
// two stem from an opening balance. In the others a payment explains the debt, so the result must
// be false.
test.each<[string, (party: ReturnType<typeof tradeWith>) => Promise<unknown>, boolean]>([
  ['an opening balance', (p) => p.opensWith(300), true],
  ['an opening balance, paid in part', (p) => p.opensWith(300).then(() => p.pays(100)), true],
  ['an advance in the other direction', (p) => p.refund(300), false],
  ['an overpaid bill in the other direction', (p) => p.oppositeBill(500).then(() => p.refund(800)), false],
])('an opening balance is distinguished from other debts without a bill: %s', async (_, done, isOld) => {
  for (const way of ['in', 'out'] as const) {
    const books = await openBooks();
    await done(tradeWith(books, way));
    expect(owesOldBalance(await read(books.db, partyAccountQuery(partyId), mapPartyAccount), way)).toBe(isOld);
  }
});

type Trade = ReturnType<typeof tradeWith>;
/**
 * Leaves a paid bill of 1180 with a return of 590, so 590 can still be refunded when the steps of
 * a case begin.
 */
const billAndReturnHalf = async (party: Trade) => {
  await party.bill('paid', 1180);
  await party.pays(1180, { billId: 'paid' });
  await party.returnGoods('paid', 590);
};

// The number is the part of the 590 that counts as refunded. Money paid out counts only if nothing
// else explains it: 500 for a bill in the other direction, or 300 for an advance, give 0.
test.each<[string, (party: Trade) => Promise<unknown>, number]>([
  ['not refunded', async () => null, 0],
  ['not refunded, with an opening balance', (p) => p.opensWith(1000), 0],
  ['refunded in part', (p) => p.refund(400), 400],
  ['refunded, with an opening balance', (p) => p.opensWith(1000).then(() => p.refund(590)), 590],
  ['not refunded: the money paid another bill', (p) => p.oppositeBill(500).then(() => p.refund(500)), 0],
  ['not refunded: the money repaid an advance', (p) => p.pays(300).then(() => p.refund(300)), 0],
])('returned goods are %s', async (_, since, refunded) => {
  for (const way of ['in', 'out'] as const) {
    const books = await openBooks();
    const party = tradeWith(books, way);
    await billAndReturnHalf(party);
    await since(party);
    const account = await read(books.db, partyAccountQuery(partyId), mapPartyAccount);
    expect(refundedMinor(account, way, shop.firmId)).toBe(BigInt(refunded) * 100n);
  }
});

test("a payment that is being edited is left out of its party's balance, and changes no other party's", async () => {
  const books = await openBooks();
  const party = tradeWith(books, 'in');
  await party.bill('bill', 1000);
  await party.opensWith(200);
  // The payment settles 90,000 + 1,000 discount = 91,000. Of this, 70,000 go to the bill, 20,000
  // cover the opening balance, and 1,000 remain as credit.
  const links = [{ invoiceId: 'bill', amountMinor: 70_000n }];
  const { paymentId } = await books.finalizer.finalizePayment(
    paymentInput(90_000n, { partyId, links, discountMinor: 1_000n }),
  );
  const standing = async (id: string | null, of: string = partyId) =>
    standingOf(await read(books.db, partyAccountQuery(of, id), mapPartyAccount), 'in');
  // Without the payment, the whole bill of 100,000 and the opening balance of 20,000 are open
  // again.
  expect(await standing(paymentId)).toEqual({
    owedMinor: 120_000n,
    billsMinor: 100_000n,
    olderMinor: 20_000n,
    creditMinor: 0n,
  });
  expect(await standing(null)).toEqual({
    owedMinor: 29_000n,
    billsMinor: 30_000n,
    olderMinor: 0n,
    creditMinor: 1_000n,
  });
  // The payment belongs to another party. If its 91,000 were added back here too, this customer
  // would seem to owe them.
  expect(await standing(paymentId, shop.customer)).toMatchObject({ owedMinor: 0n, olderMinor: 0n, creditMinor: 0n });
});
