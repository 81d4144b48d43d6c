import { expect, test } from 'vitest';
import type { CompanyDatabase } from '../store/database';
import { documentInput, openBooks, paymentInput } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import type { PaymentListFilter } from './paymentList';
import { PaymentRepository } from './paymentRepository';

const { companyId, customer, firmId } = shop;

async function listed(db: CompanyDatabase, filter: Partial<PaymentListFilter> = {}) {
  const fullFilter = { companyId, ...filter };
  const { rows } = await read(db, PaymentRepository.paymentsQuery(fullFilter), PaymentRepository.mapWindow);
  expect(await read(db, PaymentRepository.paymentsCountQuery(fullFilter), PaymentRepository.mapCount)).toBe(
    rows.length,
  );
  return rows.map((row) => `${row.id} ${row.unusedMinor}`).join(', ');
}

const totalsOf = (db: CompanyDatabase) =>
  read(db, PaymentRepository.totalsQuery({ companyId }), PaymentRepository.mapTotals);

test('a payment shows its unused amount, and a bill shows its payments', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-06-01' }), { id: 'first' });
  await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-06-02' }), { id: 'second' });
  const links = [
    { invoiceId: 'second', amountMinor: 3_000n },
    { invoiceId: 'first', amountMinor: 11_800n },
  ];
  const paid = paymentInput(20_000n, { discountMinor: 500n, reference: 'UTR 9', links });
  const { number } = await finalizer.finalizePayment(paid, { id: 'paid' });
  await finalizer.finalizePayment(paymentInput(1_000n, { firmId: shop.otherFirmId, payDate: '2025-06-14' }), {
    id: 'south',
  });

  expect(await listed(db)).toBe('paid 5700, south 1000');
  expect(await totalsOf(db)).toEqual({ count: 2, receivedMinor: 21_000n, unusedMinor: 6_700n });
  const unused = (firm: string | null) =>
    read(db, PaymentRepository.unusedByPartyQuery(customer, 'in', firm), PaymentRepository.mapUnused);
  expect([await unused(firmId), await unused(null)]).toEqual([5_700n, 6_700n]);

  expect(await read(db, PaymentRepository.paymentQuery('paid'), PaymentRepository.mapPaymentOrNull)).toMatchObject({
    kind: 'in',
    mode: 'cash',
    amountMinor: 20_000n,
    discountMinor: 500n,
    reference: 'UTR 9',
    rows: [],
    revision: 1,
  });
  const bills = () => read(db, PaymentRepository.linksQuery('paid'), PaymentRepository.mapLinks);
  expect(await bills()).toMatchObject([
    { invoiceId: 'first', amountMinor: 11_800n, billState: 'finalized', balanceMinor: 0n },
    { invoiceId: 'second', amountMinor: 3_000n, billState: 'finalized', balanceMinor: 8_800n },
  ]);
  const receipts = () => read(db, PaymentRepository.billReceiptsQuery('first'), PaymentRepository.mapBillReceipts);
  const details = { mode: 'cash', reference: 'UTR 9', rows: [], paidMinor: 20_000n, discountMinor: 500n };
  const receipt = { paymentId: 'paid', number, payDate: '2025-06-15', ...details, amountMinor: 11_800n };
  expect(await receipts()).toEqual([receipt]);

  await finalizer.cancelPayment('paid', 'Bounced');
  expect(await listed(db)).toBe('paid 0, south 1000');
  expect(await totalsOf(db)).toEqual({ count: 1, receivedMinor: 1_000n, unusedMinor: 1_000n });
  expect([await receipts(), await bills()]).toEqual([[], []]);
  await finalizer.deletePayment('south');
  expect(await read(db, PaymentRepository.paymentQuery('south'), PaymentRepository.mapPaymentOrNull)).toBeNull();
});

test('a payment can be linked to open bills, and to those it is linked to already', async () => {
  const { db, finalizer } = await openBooks();
  const dated = (day: string, more = {}) => documentInput('sale', { docDate: `2025-06-0${day}`, ...more });
  await finalizer.finalizeNew(dated('3'), { id: 'settled here' });
  await finalizer.finalizeNew(dated('2', { receivedRows: [{ mode: 'cash', amountMinor: 800n }] }), { id: 'open' });
  await finalizer.finalizeNew(dated('1'), { id: 'settled elsewhere' });
  await finalizer.finalizeNew(dated('1', { paymentMode: 'cash' }), { id: 'cash' });
  await finalizer.finalizeNew(dated('1', { firmId: shop.otherFirmId }), { id: 'south' });
  await finalizer.finalizeNew(documentInput('debit_note', { partyId: customer }), { id: 'note' });
  // A bill without a payment mode counts as a bill on credit.
  await finalizer.finalizeNew(dated('1'), { id: 'no mode' });
  await db.execute("UPDATE invoices SET payment_mode = NULL WHERE id = 'no mode'");
  const settling = (invoiceId: string) => paymentInput(11_800n, { links: [{ invoiceId, amountMinor: 11_800n }] });
  await finalizer.finalizePayment(settling('settled here'), { id: 'paid' });
  await finalizer.finalizePayment(settling('settled elsewhere'));

  const open = (paymentId: string | null, kind: 'in' | 'out' = 'in', partyId: string = customer) =>
    read(db, PaymentRepository.openBillsQuery(companyId, partyId, paymentId, kind, firmId), (rows) =>
      PaymentRepository.mapOpenBills(rows).map((row) => [row.invoiceId, row.openMinor, row.linkedHereMinor]),
    );
  await finalizer.finalizePayment(settling('no mode'), { id: 'paid later' });
  expect(await open(null)).toEqual([['open', 11_000n, 0n]]);
  expect(await open('paid later')).toContainEqual(['no mode', 11_800n, 11_800n]);
  expect(await open('paid')).toEqual([
    ['open', 11_000n, 0n],
    ['settled here', 11_800n, 11_800n],
  ]);
  await finalizer.finalizeNew(documentInput('expense', { partyId: shop.supplier }), { id: 'rent' });
  await finalizer.finalizeNew(documentInput('expense', { partyId: shop.supplier }), { id: 'tea' });
  // Bills of one day are sorted by number, as text.
  await db.execute(
    "UPDATE invoices SET number = CASE id WHEN 'rent' THEN '9' ELSE '10' END WHERE doc_type = 'expense'",
  );
  expect(await open(null, 'out', shop.supplier)).toEqual([
    ['tea', 11_800n, 0n],
    ['rent', 11_800n, 0n],
  ]);
});

test('each filter finds the matching payments', async () => {
  const db = await openTestCompany();
  const usual = { kind: 'in', status: 'finalized', pay_date: '2025-06-15', amount_split: '', mode: 'cash' };
  const payments = {
    plain: { number: '5', party_id: customer, amount_minor: 150_000 },
    split: { number: '4', amount_split: '[{"id":"r","mode":"cash"},{"id":"s","mode":"upi"}]' },
    upi: { number: '3', mode: 'upi', reference: 'UTR 9', firm_id: 'f' },
    spoilt: { number: '2', amount_split: '[{' },
    old: { number: '1', pay_date: '2025-06-01' },
    cancelled: { number: '0', status: 'cancelled', amount_minor: 100 },
    out: { kind: 'out' },
    draft: { status: 'draft' },
    deleted: { deleted_at: '2025-06-15' },
  };
  for (const [id, columns] of Object.entries(payments)) await addRow(db, 'payments', { ...usual, id, ...columns });
  const facts: [Partial<PaymentListFilter>, string][] = [
    [{}, 'plain 150000, split 0, upi 0, spoilt 0, cancelled 0, old 0'],
    [{ kind: 'out' }, 'out 0'],
    [{ mode: 'upi' }, 'split 0, upi 0'],
    [{ partyId: customer, firmId: '' }, 'plain 150000'],
    [{ firmId: 'f' }, 'upi 0'],
    [{ from: '2025-06-01', to: '2025-06-14' }, 'old 0'],
    [{ search: '1,500' }, 'plain 150000'],
    [{ search: 'asha' }, 'plain 150000'],
    [{ search: 'utr' }, 'upi 0'],
    [{ search: "x' OR 1=1 --" }, ''],
  ];
  for (const [filter, ids] of facts) expect([filter, await listed(db, filter)]).toEqual([filter, ids]);
});
