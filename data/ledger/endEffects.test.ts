/*
 * Compares the money that `endEffectsQuery` announces with what really moves in the journal when a
 * record is cancelled or deleted. Each kind of record is booked first, then ended in turn, with
 * the account balances taken before and after. The effects must be read before the record ends,
 * because its journal lines cancel out afterwards.
 */
import { expect, test } from 'vitest';
import { BankRepository } from '../cashbank/bankRepository';
import type { DocumentInput } from '../finalizer/documents/documentInput';
import { Hlc } from '../store/clock';
import { readQuery } from '../store/readQuery';
import { depositInput, documentInput, openBooks, paymentInput } from '../testing/books';
import { shop } from '../testing/company';
import { endEffectsQuery, mapEndEffects } from './endEffects';

const money = [
  { mode: 'cash', amountMinor: 3_000n },
  { mode: 'upi', amountMinor: 4_000n, bankAccountId: shop.bankId },
  { id: 'cheque', mode: 'cheque', amountMinor: 1_000n },
];

test('the money that the question names is the money that moves when the record ends', async () => {
  const { db, finalizer } = await openBooks();
  // The net balance per money account, with each bank account kept apart.
  const accounts = async () => {
    const rows = await db.getAll(
      `SELECT account_code || ' ' || COALESCE(bank_account_id, '') AS account, SUM(debit_minor - credit_minor) AS net
       FROM journal_lines WHERE account_code IN ('CASH', 'BANK', 'CHQ_UNDEPOSITED', 'CHQ_UNWITHDRAWN') GROUP BY 1`,
    );
    return new Map(rows.map(({ account, net }) => [`${account}`, BigInt(Number(net))]));
  };
  const book = async (docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
    (await finalizer.finalizeNew(documentInput(docType, { receivedRows: money, ...more }))).invoiceId;
  const remove = (id: string) => finalizer.deleteInvoice(id);
  const cancel = (id: string) => finalizer.cancelInvoice(id, 'Called off');
  // This sale is corrected before it ends: the cash is dropped and the date changes. Its effects
  // must follow from the sum of its postings, not from the first one.
  const corrected = await book('sale');
  await finalizer.amendInvoice(
    corrected,
    documentInput('sale', { receivedRows: money.slice(1), docDate: '2025-06-10' }),
  );
  const banks = new BankRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const opening = { amountMinor: 50_000n, asOf: '2025-04-01' };
  const bankId = await banks.save({ orgId: shop.orgId, companyId: shop.companyId, fields: { name: 'New' }, opening });

  const endings: [name: string, id: string, end: (id: string) => Promise<void>][] = [
    ['sale', await book('sale'), cancel],
    ['corrected sale', corrected, remove],
    ['sale in cash', await book('sale', { paymentMode: 'cash', receivedRows: [] }), cancel],
    ['purchase', await book('purchase'), cancel],
    ['expense', await book('expense'), remove],
    ['sale return', await book('credit_note'), remove],
    ['purchase return', await book('debit_note'), remove],
    [
      'payment-in',
      (await finalizer.finalizePayment(paymentInput(8_000n, { rows: money }))).paymentId,
      finalizer.deletePayment,
    ],
    [
      'payment-out',
      (await finalizer.finalizePayment(paymentInput(8_000n, { rows: money, kind: 'out' }))).paymentId,
      (id) => finalizer.cancelPayment(id, 'Twice'),
    ],
    ['transfer', await finalizer.saveTransfer(depositInput(2_000n)), finalizer.deleteTransfer],
    ['bank account', bankId, (id) => banks.delete(id)],
  ];
  for (const [name, id, end] of endings) {
    const effects = await readQuery(db, endEffectsQuery(id), mapEndEffects);
    const before = await accounts();
    // Some endings are bare methods of the finalizer, so `this` has to be supplied. The arrow
    // functions ignore it.
    await end.call(finalizer, id);
    const moved = [...(await accounts())].flatMap(([account, net]) => {
      // Below 0 if money left the account: 5,000 before and 2,000 after gives -3,000. The effects
      // use the same sign.
      const amountMinor = net - (before.get(account) ?? 0n);
      return amountMinor === 0n ? [] : [amountMinor];
    });
    // Without this check, a record that moves nothing would pass with two empty lists.
    expect(moved, name).not.toEqual([]);
    // Both lists are sorted the same way, so the order of the accounts does not matter.
    expect(effects?.money.map(({ amountMinor }) => amountMinor).sort(), name).toEqual(moved.sort());
    // The record must still be found after it has ended, since a null result would not equal an
    // empty list.
    expect((await readQuery(db, endEffectsQuery(id), mapEndEffects))?.money, name).toEqual([]);
  }
});
