import { expect, test } from 'vitest';
import { mostMinor } from '@/domain/money/mostMinor';
import { mapPartyAccount, partyAccountQuery } from '../../payments/partyAccount';
import type { CompanyDatabase } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { documentInput, inEffect, journalOf, line, now, openBooks, paymentInput } from '../../testing/books';
import { addRow, shop } from '../../testing/company';
import type { SplitRow } from '../records';
import type { PaymentInput } from './paymentInput';

const cheque: SplitRow = {
  id: 'chq',
  mode: 'cheque',
  amountMinor: 20_000n,
  reference: '000123',
  chequeDate: '2025-06-14',
};
const cash: SplitRow = { id: 'cash', mode: 'cash', amountMinor: 10_000n };

function allocations(db: CompanyDatabase) {
  return db.getAll(
    `SELECT payment_id || ' ' || invoice_id AS link, amount_minor, amount_fx FROM payment_allocations
     WHERE deleted_at IS NULL ORDER BY payment_id, invoice_id`,
  );
}

test('a receipt in several modes settles bills up to its amount and discount', async () => {
  const { db, finalizer } = await openBooks();
  for (const id of ['one', 'two', 'three']) await finalizer.finalizeNew(documentInput('sale'), { id });
  const upi: SplitRow = { mode: 'upi', amountMinor: 5_000n, bankAccountId: shop.bankId };
  const input = paymentInput(35_000n, {
    rows: [cheque, cash, upi],
    discountMinor: 400n,
    links: ['one', 'two', 'three'].map((invoiceId) => ({ invoiceId, amountMinor: 11_800n })),
  });
  expect(await finalizer.finalizePayment(input, { id: 'pay', now })).toEqual({
    paymentId: 'pay',
    number: '1',
    amountMinor: 35_000n,
    version: '1',
  });
  expect(await journalOf(db, 'pay', 'payment')).toEqual([
    'Cr AR asha 35400',
    'Dr BANK bank 5000',
    'Dr CASH 10000',
    'Dr CHQ_UNDEPOSITED 20000',
    'Dr DISC_ALLOWED 400',
  ]);
  expect(await db.get('SELECT kind, status, fy, mode, bank_account_id, amount_fx, revision FROM payments')).toEqual({
    kind: 'in',
    status: 'finalized',
    fy: '25-26',
    mode: 'cheque',
    bank_account_id: null,
    amount_fx: '350.00',
    revision: 1,
  });
  expect(await db.getAll('SELECT narration FROM journal_entries WHERE source_id = ?', ['pay'])).toEqual([
    { narration: 'Receipt 1' },
  ]);
  expect(await allocations(db)).toEqual(
    ['pay one', 'pay three', 'pay two'].map((link) => ({ link, amount_minor: 11_800, amount_fx: '118.00' })),
  );
});

test.each<[refusal: string, input: Partial<PaymentInput>]>([
  ['a receipt needs a party', { partyId: '', mode: 'shells' }],
  ['unknown payment mode advance', { mode: 'advance' }],
  ['received_negative', { rows: [cash, { ...cheque, amountMinor: 0n, reference: 'x'.repeat(41) }] }],
  ['reference_too_long', { rows: [{ ...cheque, reference: 'x'.repeat(41), chequeDate: '14/06/25' }] }],
  ['cheque_date_invalid', { rows: [{ ...cheque, chequeDate: '14/06/25' }] }],
  ['received_split_mismatch', { rows: [cash, cheque], discountMinor: -1n }],
  ['discount_negative', { discountMinor: -1n }],
  ['amount_not_positive', { amountMinor: 0n }],
  ['amount_too_large', { amountMinor: BigInt(mostMinor) + 1n }],
  ['over_allocated', { links: [{ invoiceId: 'bill', amountMinor: 50_001n }] }],
  ['firm_not_found', { firmId: 'gone', links: [{ invoiceId: 'gone', amountMinor: 1n }] }],
  ['link_bill_not_open', { links: [{ invoiceId: 'gone', amountMinor: 1n }] }],
  ['link_other_party', { partyId: shop.trader, links: [{ invoiceId: 'bill', amountMinor: 1n }] }],
  ['link_other_firm', { firmId: shop.otherFirmId, links: [{ invoiceId: 'bill', amountMinor: 1n }] }],
  ['link_bill_not_credit_sale', { links: [{ invoiceId: 'paid', amountMinor: 1n }] }],
  ['link_bill_not_credit_purchase', { kind: 'out', links: [{ invoiceId: 'bill', amountMinor: 1n }] }],
  ['link_exceeds_balance', { links: [{ invoiceId: 'bill', amountMinor: 11_801n }] }],
  ['bank_account_required', { mode: 'upi' }],
  ['payment_in requires a party', { partyId: null }],
])('refused: %s', async (refusal, input) => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizeNew(documentInput('sale', { paymentMode: 'cash' }), { id: 'paid' });
  await expect(finalizer.finalizePayment(paymentInput(50_000n, input))).rejects.toThrow(new RegExp(`^${refusal}$`));
  expect(await db.getAll('SELECT 1 FROM payments')).toEqual([]);
});

test('the journal of the old fiscal year adds up to zero after a receipt was moved to the next one', async () => {
  const { db, finalizer } = await openBooks();
  const march = paymentInput(10_000n, { payDate: '2025-03-31' });
  await finalizer.finalizePayment(march, { id: 'pay' });
  const moved = await finalizer.amendPayment('pay', { ...march, payDate: '2025-04-01', mode: 'cheque' });
  expect(moved.number).toBe('1');
  expect(
    await db.getAll(
      `SELECT e.entry_date, e.narration, l.account_code, l.debit_minor - l.credit_minor AS net
       FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id AND l.party_id IS NULL ORDER BY e.hlc`,
    ),
  ).toEqual([
    { entry_date: '2025-03-31', narration: 'Receipt 1', account_code: 'CASH', net: 10_000 },
    { entry_date: '2025-03-31', narration: 'Edit receipt 1', account_code: 'CASH', net: -10_000 },
    { entry_date: '2025-04-01', narration: 'Receipt 1', account_code: 'CHQ_UNDEPOSITED', net: 10_000 },
  ]);
  await expect(finalizer.amendPayment('pay', { ...march, firmId: shop.otherFirmId })).rejects.toThrow(
    /^payment_firm_locked$/,
  );
  await expect(finalizer.cancelPayment('pay', '  ')).rejects.toThrow(/^cancel_reason is required$/);
  await finalizer.cancelPayment('pay', 'Bounced');
  expect(await inEffect(db, 'pay')).toEqual([]);
  await expect(finalizer.deletePayment('pay')).rejects.toThrow(/^only saved receipts can change$/);
});

test('a receipt cannot change its cheque while that is deposited', async () => {
  const { db, finalizer } = await openBooks();
  const input = paymentInput(30_000n, { rows: [cheque, cash] });
  await finalizer.finalizePayment(input, { id: 'pay' });
  const deposit = await finalizer.saveTransfer({
    orgId: shop.orgId,
    companyId: shop.companyId,
    kind: 'cheque_deposit',
    amountMinor: 20_000n,
    date: '2025-06-20',
    cheque: { sourceId: 'pay', rowId: 'chq' },
  });
  const withCheque = (change: Partial<SplitRow>) => ({ ...input, rows: [{ ...cheque, ...change }, cash] });
  const refused: PaymentInput[] = [
    { ...input, payDate: '2025-06-16' },
    { ...input, amountMinor: 10_000n, rows: [cash] },
    withCheque({ id: 'other' }),
    withCheque({ mode: 'cash' }),
    withCheque({ reference: '000124' }),
    withCheque({ chequeDate: '2025-06-15' }),
    { ...withCheque({ amountMinor: 20_001n }), amountMinor: 30_001n },
  ];
  for (const change of refused) await expect(finalizer.amendPayment('pay', change)).rejects.toThrow(/^cheque_closed$/);
  await expect(finalizer.deletePayment('pay')).rejects.toThrow(/^cheque_closed$/);

  const moreCash = { ...input, amountMinor: 25_000n, rows: [cheque, { ...cash, amountMinor: 5_000n }] };
  await finalizer.amendPayment('pay', moreCash);
  await finalizer.deleteTransfer(deposit);
  await finalizer.deletePayment('pay');
  expect(await inEffect(db, 'pay')).toEqual([]);
});

test('the link to a bill can be kept or lowered even if the bill is closed, and raised only within its balance', async () => {
  const { db, finalizer } = await openBooks();
  const bill = documentInput('sale', { receivedRows: [{ mode: 'cash', amountMinor: 1_800n }] });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await finalizer.finalizePayment(paymentInput(10_000n, { links: [{ invoiceId: 'bill', amountMinor: 3_000n }] }), {
    id: 'first',
  });
  await finalizer.finalizePayment(paymentInput(10_000n), { id: 'second' });
  const link = (id: string, amountMinor: bigint) => finalizer.setPaymentLinks(id, [{ invoiceId: 'bill', amountMinor }]);
  await expect(link('second', 7_001n)).rejects.toThrow(/^link_exceeds_balance$/);
  await link('second', 7_000n);
  await expect(link('first', 3_001n)).rejects.toThrow(/^link_exceeds_balance$/);

  // In older versions, a bill that was switched to cash stayed linked to its payments.
  await db.execute("UPDATE invoices SET payment_mode = 'cash', received_minor = 0 WHERE id = 'bill'");
  await link('first', 3_000n);
  await link('first', 2_000n);
  await expect(link('first', 2_001n)).rejects.toThrow(/^link_bill_not_credit_sale$/);
  expect(await allocations(db)).toEqual([
    { link: 'first bill', amount_minor: 2_000, amount_fx: '20.00' },
    { link: 'second bill', amount_minor: 7_000, amount_fx: '70.00' },
  ]);
});

test('a bill that is switched to cash is unlinked from its payments and set-offs', async () => {
  const { db, finalizer } = await openBooks();
  const party = { partyId: shop.trader };
  await finalizer.finalizeNew(documentInput('purchase', party), { id: 'bought' });
  const bill = documentInput('sale', { ...party, billLinks: [{ invoiceId: 'bought', amountMinor: 2_000n }] });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await finalizer.finalizePayment(
    paymentInput(4_000n, { ...party, links: [{ invoiceId: 'bill', amountMinor: 4_000n }] }),
  );
  // This input comes from a form that was opened before the set-off was made.
  await finalizer.amendInvoice('bill', { ...bill, paymentMode: 'cash', billLinks: null });
  expect(await inEffect(db, 'bill')).toContainEqual({ book: 'journal', what: 'CASH ', net: 11_800 });
  const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
  expect(account).toMatchObject({
    balanceMinor: -15_800n,
    firms: [{ in: { billsMinor: 0n, moneyMinor: 4_000n }, out: { billsMinor: 11_800n } }],
  });
});

test('unused payments to the same firm settle a bill, the oldest first', async () => {
  const { db, finalizer } = await openBooks();
  const save = (id: string, amount: bigint, more: Partial<PaymentInput>) =>
    finalizer.finalizePayment(paymentInput(amount, more), { id });
  await save('c-newer', 9_000n, { payDate: '2025-05-02' });
  await save('b-same-day', 2_000n, { payDate: '2025-05-01' });
  await save('a-same-day', 3_000n, { payDate: '2025-05-01' });
  await save('other-firm', 9_000n, { payDate: '2025-04-01', firmId: shop.otherFirmId });
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('plain', '0.5')] }), { id: 'small' });
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizeNew(documentInput('sale', { paymentMode: 'cash' }), { id: 'cash' });
  await db.execute(`UPDATE invoices SET payment_mode = NULL WHERE id = 'small'`);
  // Two offline phones have each linked the same payment to one bill.
  for (const id of ['one', 'two']) {
    await addRow(db, 'payment_allocations', { id, payment_id: 'c-newer', invoice_id: 'twice', amount_minor: 500 });
  }
  expect(await finalizer.applyAdvance('cash')).toBe(0n);
  expect(await finalizer.applyAdvance('small')).toBe(5_900n);
  expect(await finalizer.applyAdvance('bill')).toBe(7_100n);
  expect((await allocations(db)).map((row) => `${row.link} ${row.amount_minor}`)).toEqual([
    'a-same-day small 3000',
    'b-same-day small 2000',
    'c-newer bill 7100',
    'c-newer small 900',
    'c-newer twice 1000',
  ]);
});

test('if two devices paid more than the total of a bill, the excess is unlinked, the latest payment first', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('purchase', { partyId: shop.trader }), { id: 'bought' });
  const bill = documentInput('sale', {
    partyId: shop.trader,
    billLinks: [{ invoiceId: 'bought', amountMinor: 1_800n }],
    receivedRows: [{ mode: 'cash', amountMinor: 2_000n }],
  });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await expect(finalizer.moveExtraToAdvance('bill')).rejects.toThrow(/^nothing_to_move$/);
  for (const [id, payDate] of Object.entries({ early: '2025-05-01', late: '2025-05-03', latest: '2025-05-04' })) {
    await finalizer.finalizePayment(paymentInput(5_000n, { partyId: shop.trader, payDate }), { id });
    await addRow(db, 'payment_allocations', { id, payment_id: id, invoice_id: 'bill', amount_minor: 5_000 });
  }
  await finalizer.moveExtraToAdvance('bill');
  expect(await allocations(db)).toEqual([
    { link: 'early bill', amount_minor: 5_000, amount_fx: null },
    { link: 'late bill', amount_minor: 3_000, amount_fx: '30.00' },
  ]);
});

test.each([
  ['sale', 'in'],
  ['purchase', 'out'],
] as const)('the discount of a payment for a %s never becomes an advance', async (docType, kind) => {
  const { db, finalizer } = await openBooks();
  const bill = documentInput(docType);
  await finalizer.finalizeNew(bill, { id: 'bill' });
  const settling = paymentInput(10_000n, {
    kind,
    partyId: bill.partyId,
    discountMinor: 1_800n,
    links: [{ invoiceId: 'bill', amountMinor: 11_800n }],
  });
  const { paymentId } = await finalizer.finalizePayment(settling);
  const cheaper = { ...bill, lines: [line('plain', '0.9')], paidUpToMinor: 10_620n };
  const inCash = { ...bill, paymentMode: 'cash' } as const;
  for (const change of [cheaper, inCash]) {
    await expect(finalizer.amendInvoice('bill', change)).rejects.toThrow(/^payment_discounted$/);
  }
  // Another device has linked a second, older payment, so that the bill is paid twice.
  const earlier = await finalizer.finalizePayment(
    paymentInput(500n, { kind, partyId: bill.partyId, payDate: '2025-05-01' }),
  );
  const twice = { id: 'twice', payment_id: earlier.paymentId, invoice_id: 'bill', amount_minor: 500 };
  await addRow(db, 'payment_allocations', twice);
  await expect(finalizer.moveExtraToAdvance('bill')).rejects.toThrow(/^payment_discounted$/);

  const links = [{ invoiceId: 'bill', amountMinor: 10_000n }];
  await finalizer.amendPayment(paymentId, { ...settling, discountMinor: 0n, links });
  await finalizer.amendInvoice('bill', inCash);
  expect(await allocations(db)).toEqual([]);
});
