import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { depositInput, line, paymentInput } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { openDocumentsShop } from '../../documents/testing';
import { useEndNotes } from './useEndNotes';

const docDate = '2025-06-15';
const inCash = (amountMinor: bigint) => [{ mode: 'cash', amountMinor }];

async function openShop(options?: Parameters<typeof openDocumentsShop>[0]) {
  const books = await openDocumentsShop(options);
  const book = (id: string, docType: Parameters<typeof books.book>[1], more: Parameters<typeof books.book>[2] = {}) =>
    books.book(id, docType, { docDate, ...more });
  async function notesOf(id: string): Promise<string[]> {
    const read = books.use(() => useEndNotes(id));
    await waitFor(() => expect(read.current.isLoading).toBe(false));
    return read.current.notes.map(({ text }) => text);
  }
  return { ...books, book, notesOf };
}

test('the question names where the money of a document, payment, transfer or bank account goes', async () => {
  const { book, notesOf, finalizer, repos, owner } = await openShop();
  const bothWays = [...inCash(3_000n), { mode: 'upi', amountMinor: 2_000n, bankAccountId: shop.bankId }];
  await book('sale', 'sale', { receivedRows: bothWays });
  await book('purchase', 'purchase', { receivedRows: inCash(3_000n) });
  await book('counter sale', 'sale', { partyId: null, paymentMode: 'cash' });
  await book('rent', 'expense', { partyId: null, paymentMode: 'cash' });
  await book('return', 'credit_note', { receivedRows: inCash(3_000n) });
  await book('unpaid', 'sale');
  await finalizer.finalizePayment(paymentInput(4_000n, { kind: 'out', discountMinor: 100n }), { id: 'payment' });
  await finalizer.saveTransfer(depositInput(2_000n), { id: 'transfer' });
  const adjustment = { ...depositInput(700n), kind: 'cash_adjust_add', toBankAccountId: null } as const;
  await finalizer.saveTransfer(adjustment, { id: 'adjustment' });
  const opening = { amountMinor: 50_000n, asOf: '2025-04-01' };
  const bank = await repos.banks.save({ ...owner, fields: { name: 'New' }, opening });

  const expected: [id: string, notes: string[]][] = [
    [
      'sale',
      [
        "The ₹50.00 received on 15/06/2025 will be taken out of Current account (₹20.00), Cash (₹30.00) and the party's account. If you keep this money, either enter it on a new bill or enter a new payment-in of the same day.",
      ],
    ],
    [
      'purchase',
      [
        "The ₹30.00 paid on 15/06/2025 will be put back into Cash and taken out of the party's account. If you paid this money and don't get it back, either enter it on a new bill or enter a new payment-out of the same day.",
      ],
    ],
    [
      'counter sale',
      [
        'The ₹118.00 received on 15/06/2025 will be taken out of Cash. If you keep this money, either enter it on a new bill or add it with “Adjust Cash” in Cash & Bank.',
      ],
    ],
    [
      'rent',
      [
        "The ₹118.00 paid on 15/06/2025 will be put back into Cash. If you paid this money and don't get it back, either enter it as a new expense or subtract it with “Adjust Cash” in Cash & Bank.",
      ],
    ],
    [
      'return',
      [
        expect.stringMatching(
          /^The ₹30.00 paid on 15\/06\/2025 will be put back into Cash and .* on a new return or enter a new payment-out/,
        ),
      ],
    ],
    ['unpaid', []],
    [
      'payment',
      [
        "The ₹40.00 paid on 15/06/2025 will be put back into Cash and taken out of the party's account.",
        'The discount of ₹1.00 on this payment will be removed, too.',
      ],
    ],
    ['transfer', ['The ₹20.00 transferred on 15/06/2025 will go back from Current account to Cash.']],
    ['adjustment', ['The ₹7.00 added on 15/06/2025 will be taken out of Cash.']],
    [bank, ['Its opening balance of ₹500.00 (01/04/2025) will be taken out of your books.']],
  ];
  for (const [id, notes] of expected) expect(await notesOf(id), id).toEqual(notes);
});

test.each([
  ['sale', 'in', 'purchase'],
  ['purchase', 'out', 'sale'],
] as const)(
  'the question before a %s ends names its payments, discounts and set-offs',
  async (docType, kind, other) => {
    const { book, notesOf, finalizer, db } = await openShop();
    const partyId = shop.trader;
    await book('other', other, { partyId, supplierBillNo: 'R-7' });
    await book('bill', docType, { partyId, billLinks: [{ invoiceId: 'other', amountMinor: 1_800n }] });
    const links = [{ invoiceId: 'bill', amountMinor: 10_000n }];
    await finalizer.finalizePayment(paymentInput(9_500n, { kind, partyId, discountMinor: 500n, links }), {
      id: 'paid',
    });
    const numberOf = async (table: string, id: string) =>
      (await db.get(`SELECT number FROM ${table} WHERE id = ?`, [id])).number;
    const payment = await numberOf('payments', 'paid');
    const set = other === 'purchase' ? 'Purchase bill R-7' : `Sale bill ${await numberOf('invoices', 'other')}`;
    expect(await notesOf('bill')).toEqual([
      `${kind === 'in' ? 'Payment-in' : 'Payment-out'} ${payment} (₹100.00, 15/06/2025) stays in the party's account.`,
      `Payment ${payment} includes a discount of ₹5.00, which nobody paid. To take the discount back, edit that payment.`,
      `₹18.00 of ${set} will become unpaid again.`,
    ]);
  },
);

test('the question before a payment ends names the first bills that become unpaid again', async () => {
  const { book, notesOf, finalizer, db } = await openShop();
  const bills = ['first', 'second', 'third', 'fourth', 'fifth'];
  for (const id of bills) await book(id, 'sale');
  const links = bills.map((invoiceId) => ({ invoiceId, amountMinor: 1_000n }));
  await finalizer.finalizePayment(paymentInput(5_000n, { links }), { id: 'paid' });
  await finalizer.cancelInvoice('first', 'Called off');
  const numbers = await db.getAll("SELECT number FROM invoices WHERE status = 'finalized' ORDER BY number");
  const [second, third, fourth] = numbers.map(({ number }) => `Sale bill ${number}`);
  expect(await notesOf('paid')).toEqual([
    expect.stringMatching(/^The ₹50.00 received on/),
    `₹40.00 of ${second}, ${third}, ${fourth} and 1 more will become unpaid again.`,
  ]);
});

test('the question names the closed challan of a bill, and the points that its party loses or gets back', async () => {
  const { book, notesOf, db } = await openShop({ settings: { 'loyalty.enabled': true } });
  await addRow(db, 'loyalty_ledger', {
    id: 'gift',
    party_id: shop.customer,
    kind: 'adjust',
    points_c: 300,
    entry_date: '2025-01-01',
  });
  await book('challan', 'challan');
  await book('bill', 'sale', { loyaltyPointsC: 300n, conversion: { sources: ['challan'], bulk: false } });
  const { number } = await db.get("SELECT number FROM invoices WHERE id = 'challan'");
  expect(await notesOf('bill')).toEqual([
    `Delivery challan ${number} stays closed. To bill it again, duplicate it first.`,
    'The party loses 1.15 loyalty points. The party gets back 3 loyalty points.',
  ]);

  const partyId = shop.otherCustomer;
  await book('earning', 'sale', { partyId });
  await book('spending', 'sale', { partyId, loyaltyPointsC: 100n, lines: [line('plain', '0.1')] });
  expect(await notesOf('earning')).toEqual([
    'The party loses 1.18 loyalty points. The party will then have -0.89 points.',
  ]);
});

test('the question does not advise to duplicate a challan if challans are switched off', async () => {
  const { book, notesOf } = await openShop({ settings: { 'txn.challan': false } });
  await book('challan', 'challan');
  await book('bill', 'sale', { conversion: { sources: ['challan'], bulk: false } });
  expect(await notesOf('bill')).toEqual([
    expect.stringMatching(/^Delivery challan .* stays closed. To bill these goods again, make a new bill.$/),
  ]);
});

test('without the right to see costs, the question before a purchase ends names no amount', async () => {
  const { book, notesOf } = await openShop({ without: [Perm.costView] });
  await book('purchase', 'purchase', { receivedRows: inCash(3_000n) });
  expect(await notesOf('purchase')).toEqual([expect.stringMatching(/^The ₹••• paid on 15\/06\/2025/)]);
});
