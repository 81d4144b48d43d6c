/*
 * Tests bank accounts, their print settings and the transaction lists of bank accounts and cash
 * against a test company's database. Each test opens its own books through `openBanks`, whose
 * helpers save accounts and read them back through the repository's queries and mappers. Payments,
 * sales, expenses and transfers are posted with a finalizer on the same database, so the lists and
 * balances come from entries made the usual way. Within a test the steps build on each other, so
 * their order matters.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { documentInput, finalizerOf, journalOf, paymentInput } from '../testing/books';
import { openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { BankRepository, type BankSaveInput } from './bankRepository';
import type { BankTxnFilter } from './bankTransactions';

const { orgId, companyId, bankId, otherBankId, firmId, otherFirmId } = shop;

/**
 * The spaces around the name and the lower-case `ifsc` must be normalised on saving. The first
 * test expects `Savings` and `HDFC0001234` back.
 */
const fields = {
  name: ' Savings ',
  bankName: '',
  accountNo: '',
  ifsc: ' hdfc0001234 ',
  upiId: '',
  holderName: '',
  printUpiQr: true,
  printDetails: true,
};

async function openBanks() {
  const db = await openTestCompany();
  const banks = new BankRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  // `more` is spread last, so it can replace the default `fields` or `opening`. With the defaults,
  // a save also states an opening balance of 0.
  const save = (id: string | null, amountMinor = 0, more: Partial<BankSaveInput> = {}, asOf = '2025-04-01') =>
    banks.save({ orgId, companyId, id, fields, opening: { amountMinor, asOf }, ...more });
  const openingOf = (id: string) => read(db, BankRepository.openingQuery(id), BankRepository.mapOpening);
  const accounts = () => read(db, BankRepository.banksQuery(companyId), BankRepository.mapBanks);
  return { db, banks, save, openingOf, accounts };
}

test('a bank account can have a positive or negative opening balance, and be deleted if nothing else was posted', async () => {
  const { db, banks, save, openingOf, accounts } = await openBanks();
  const id = await save(null, -5000);
  expect(await openingOf(id)).toEqual({ amountMinor: -5000n, asOf: '2025-04-01' });
  // The first of these saves replaces -5000 by 10000. The second repeats the same opening and must
  // post nothing, which the journal below confirms by a single debit of 10000.
  await save(id, 10000);
  await save(id, 10000);
  expect((await accounts())[1]).toMatchObject({ id, name: 'Savings', ifsc: 'HDFC0001234', balanceMinor: 10000n });
  await banks.delete(id);
  await banks.delete('nothing');
  expect(await openingOf(id)).toEqual({ amountMinor: 0n, asOf: null });
  expect(await journalOf(db, id, 'bank_opening')).toEqual([
    'Dr OPENING_EQ 5000',
    `Cr BANK ${id} 5000`,
    `Dr BANK ${id} 10000`,
    'Cr OPENING_EQ 10000',
  ]);
  // The change to 10000 reversed the first opening, and the deletion reversed the second. The
  // original entries stay in the journal.
  expect(await journalOf(db, id, 'bank_opening_reversal')).toEqual([
    `Dr BANK ${id} 5000`,
    'Cr OPENING_EQ 5000',
    `Cr BANK ${id} 10000`,
    'Dr OPENING_EQ 10000',
  ]);
  expect((await accounts()).map((bank) => bank.id)).toEqual([bankId, otherBankId]);

  // Cancelling the payment doesn't free the account. Its journal lines remain, so the account
  // still counts as used.
  const receipt = await finalizerOf(db).finalizePayment(paymentInput(100n, { mode: 'upi', bankAccountId: bankId }));
  await finalizerOf(db).cancelPayment(receipt.paymentId, 'Bounced');
  await expect(banks.delete(bankId)).rejects.toThrow('bank_in_use');
  // Half a minor unit is refused when the opening is restated, after the row was updated in the
  // same transaction. The unchanged name shows that the update was rolled back.
  await expect(save(bankId, 0.5, { fields: { ...fields, name: 'New' } })).rejects.toThrow('opening_negative');
  expect((await accounts())[0]?.name).toBe('Current account');
});

test('a firm prints the UPI QR code, and the bank details, of one account only', async () => {
  const { db, save, accounts } = await openBanks();
  const printed = async () => {
    const rows = await read(db, BankRepository.printFirmsQuery(companyId), BankRepository.mapPrintFirms);
    const switches = (await accounts()).map((bank) => [bank.id, bank.printUpiQr, bank.printDetails]);
    return { rows: rows.map((row) => `${row.bankId} ${row.kind} ${row.firmId}`).sort(), switches };
  };
  await save(bankId, 0, { printFirms: { upi_qr: [firmId], details: [firmId, otherFirmId] } });
  // The second account takes over the firm's UPI QR code. The first has no firm left for it, so
  // its switch goes off, while its details still print for both firms.
  await save(otherBankId, 0, { printFirms: { upi_qr: [firmId], details: [] } });
  expect(await printed()).toEqual({
    rows: ['bank details firm', 'bank details firm-south', 'bank-2 upi_qr firm'],
    switches: [
      [bankId, false, true],
      [otherBankId, true, true],
    ],
  });
  // With the details switched off, the firm chosen for them is ignored and the stored rows for
  // details are removed.
  await save(bankId, 0, { fields: { ...fields, printDetails: false }, printFirms: { upi_qr: [], details: [firmId] } });
  expect((await printed()).rows).toEqual(['bank-2 upi_qr firm']);
});

test('bank accounts and cash list all their transactions', async () => {
  const { db, save } = await openBanks();
  const finalizer = finalizerOf(db);
  await save(bankId, 10000, { fields: { ...fields, name: 'Current' } }, '2025-06-30');
  const bank = { mode: 'upi', bankAccountId: bankId } as const;
  const receipt = await finalizer.finalizePayment(paymentInput(3000n, { ...bank, payDate: '2025-06-03' }));
  const cancelled = await finalizer.finalizePayment(paymentInput(700n, bank));
  await finalizer.cancelPayment(cancelled.paymentId, 'Bounced');
  const received = { receivedRows: [{ ...bank, amountMinor: 1800n }] };
  const early = await finalizer.finalizeNew(documentInput('sale', { ...received, docTime: '09:15' }));
  const late = await finalizer.finalizeNew(documentInput('sale', { ...received, docTime: '18:40' }));
  const rent = documentInput('expense', { paymentMode: 'cash', partyId: null, docDate: '2025-06-05' });
  const expense = await finalizer.finalizeNew(rent);
  const owner = { orgId, companyId, date: '2025-06-04', description: 'Shift' };
  const sides = { fromBankAccountId: bankId, toBankAccountId: otherBankId };
  const transferId = await finalizer.saveTransfer({ ...owner, ...sides, kind: 'bank_to_bank', amountMinor: 500n });

  const list = async (filter?: BankTxnFilter, limit = 10, offset = 0) => {
    const query = BankRepository.transactionsQuery(bankId, limit, offset, filter);
    const rows = await read(db, query, BankRepository.mapTransactions);
    const count = await read(db, BankRepository.transactionsCountQuery(bankId, filter), BankRepository.mapCount);
    // The count ignores paging, so it is compared with the rows only when the page is large enough
    // to hold them all.
    if (limit === 10) expect(count).toBe(rows.length);
    return rows;
  };
  const ids = async (filter?: BankTxnFilter, limit?: number, offset?: number) =>
    (await list(filter, limit, offset)).map((row) => row.sourceId);
  // The cancelled payment is missing. The opening balance comes last in spite of its date of 30
  // June, even after the payment of 3 June.
  const newestFirst = [late.invoiceId, early.invoiceId, transferId, receipt.paymentId, bankId];
  expect(await ids()).toEqual(newestFirst);
  expect(await ids({}, 2, 1)).toEqual(newestFirst.slice(1, 3));
  expect(await ids({ oldestFirst: true })).toEqual(newestFirst.toReversed());
  const nothing = { partyName: '', category: '', number: '', time: '', description: '', fromBank: '', toBank: '' };
  // Amounts are signed from the view of this account, so the transfer of 500 out of it appears as
  // -500.
  expect(await list()).toMatchObject([
    { ...nothing, kind: 'sale', partyName: 'Asha', number: late.number, time: '18:40', amountMinor: 1800n },
    { time: '09:15' },
    {
      ...nothing,
      kind: 'bank_to_bank',
      description: 'Shift',
      fromBank: 'Current',
      toBank: 'Savings account',
      amountMinor: -500n,
    },
    { ...nothing, kind: 'payment_in', partyName: 'Asha', number: receipt.number, date: '2025-06-03' },
    { ...nothing, kind: 'opening', date: '2025-06-30', amountMinor: 10000n },
  ]);

  // Each filter with the ids it must find. Searches ignore case and outer spaces. An amount is
  // given in major units and compared without its sign, so `5` finds the transfer of -500 minor
  // units. A text filter on the amount column has no effect, so the last row returns the whole
  // list.
  const table: [BankTxnFilter, string[]][] = [
    [{ search: ' asha% ' }, [late.invoiceId, early.invoiceId, receipt.paymentId]],
    [{ search: early.number }, [early.invoiceId, receipt.paymentId]],
    [{ search: "x' OR 1=1 --" }, []],
    [{ columns: { type: { kind: 'list', values: ['opening', 'payment_in'] } } }, [receipt.paymentId, bankId]],
    [{ columns: { name: { kind: 'text', op: 'exact', value: 'savings account' } } }, [transferId]],
    [{ columns: { name: { kind: 'text', op: 'contains', value: early.number } } }, []],
    [{ columns: { date: { kind: 'date', op: 'lt', value: '2025-06-05' } } }, [transferId, receipt.paymentId]],
    [{ columns: { amount: { kind: 'number', op: 'eq', value: '5' } } }, [transferId]],
    [{ columns: { amount: { kind: 'text', op: 'exact', value: '5' } } }, newestFirst],
  ];
  for (const [filter, found] of table) expect([filter, await ids(filter)]).toEqual([filter, found]);
  const kinds = await read(db, BankRepository.transactionKindsQuery(bankId), BankRepository.mapKinds);
  expect(kinds).toEqual(['bank_to_bank', 'opening', 'payment_in', 'sale']);

  // Only the rent was paid in cash, so it is the whole list and its 11800 is the whole balance,
  // negative because money went out.
  const cash = BankRepository.cashTransactionsQuery(companyId, 10, 0);
  expect(await read(db, cash, BankRepository.mapTransactions)).toMatchObject([
    { sourceId: expense.invoiceId, kind: 'expense', category: 'Rent', amountMinor: -11800n },
  ]);
  expect(await read(db, BankRepository.cashCountQuery(companyId), BankRepository.mapCount)).toBe(1);
  expect(await read(db, BankRepository.cashKindsQuery(companyId), BankRepository.mapKinds)).toEqual(['expense']);
  expect(await read(db, BankRepository.cashBalanceQuery(companyId), BankRepository.mapBalance)).toBe(-11800n);
  expect(await read(db, BankRepository.transferQuery(transferId), BankRepository.mapTransfer)).toEqual({
    ...sides,
    id: transferId,
    kind: 'bank_to_bank',
    amountMinor: 500n,
    date: '2025-06-04',
    description: 'Shift',
    revision: 1,
    amendedAt: null,
  });
});
