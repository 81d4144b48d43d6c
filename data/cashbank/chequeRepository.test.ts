import { expect, test } from 'vitest';
import type { CompanyDatabase } from '../store/database';
import { documentInput, now, openBooks, paymentInput } from '../testing/books';
import { addRow, shop } from '../testing/company';
import { type Cheque, ChequeRepository } from './chequeRepository';

async function cheques(db: CompanyDatabase): Promise<Cheque[]> {
  const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
  return ChequeRepository.mapCheques(await db.getAll(sql, params));
}

test('every cheque received or given is listed with its state', async () => {
  const { db, finalizer } = await openBooks();
  const rows = [
    { id: 'cash', mode: 'cash', amountMinor: 100n },
    { id: 'one', mode: 'cheque', amountMinor: 200n, reference: '000123', chequeDate: '2025-06-10' },
    { id: 'two', mode: 'cheque', amountMinor: 300n },
  ];
  await finalizer.finalizePayment(paymentInput(600n, { rows, payDate: '2025-06-16' }), { id: 'receipt' });
  const paid = paymentInput(400n, { kind: 'out', partyId: shop.supplier, mode: 'cheque', reference: '77' });
  await finalizer.finalizePayment(paid, { id: 'given' });
  await finalizer.finalizePayment(paymentInput(0n, { mode: 'cheque', discountMinor: 100n }));
  await finalizer.finalizePayment(paymentInput(500n, { mode: 'cheque' }), { id: 'ended' });
  await finalizer.deletePayment('ended');
  await finalizer.finalizeNew(documentInput('credit_note', { received: { mode: 'cheque', amountMinor: 600n } }), {
    id: 'returned',
  });
  await finalizer.finalizeNew(documentInput('sale', { received: { mode: 'cheque', amountMinor: 0n } }));
  await finalizer.finalizeNew(documentInput('sale', { receivedRows: rows.slice(2) }), { id: 'sold' });
  await finalizer.cancelInvoice('sold', 'Returned');
  // Malformed data, e.g. from another version of the app, must not break the whole list.
  const stored = { company_id: shop.companyId, status: 'finalized', kind: 'in', mode: 'cheque', amount_minor: 1 };
  for (const [id, split] of Object.entries({
    torn: '[{"mode":"che',
    record: '{"mode":"cheque"}',
    texts: '["cheque"]',
  })) {
    await addRow(db, 'payments', { ...stored, id, amount_split: split });
  }

  const inHand = {
    partyName: 'Asha',
    number: '1',
    reference: '',
    chequeDate: '',
    transferId: null,
    transferDate: null,
    bankName: '',
    bankAccountId: null,
    lastTransferId: null,
  };
  const receipt = {
    ...inHand,
    sourceId: 'receipt',
    kind: 'payment_in',
    direction: 'in',
    date: '2025-06-16',
    paidMinor: 600n,
  };
  const one = { ...receipt, rowId: 'one', amountMinor: 200n, reference: '000123', chequeDate: '2025-06-10' };
  const others = [
    { ...receipt, rowId: 'two', amountMinor: 300n },
    {
      ...inHand,
      sourceId: 'returned',
      rowId: '',
      kind: 'credit_note',
      direction: 'out',
      amountMinor: 600n,
      paidMinor: 600n,
      date: '2025-06-15',
    },
    {
      ...inHand,
      sourceId: 'given',
      rowId: '',
      kind: 'payment_out',
      direction: 'out',
      partyName: 'Mills',
      reference: '77',
      amountMinor: 400n,
      paidMinor: 400n,
      date: '2025-06-15',
    },
  ];
  expect(await cheques(db)).toEqual([one, ...others]);

  const deposit = {
    orgId: shop.orgId,
    companyId: shop.companyId,
    kind: 'cheque_deposit',
    amountMinor: 200n,
    date: '2025-06-20',
    toBankAccountId: shop.bankId,
    cheque: { sourceId: 'receipt', rowId: 'one' },
  } as const;
  await finalizer.saveTransfer(deposit, { id: 'first', now });
  await finalizer.deleteTransfer('first');
  expect((await cheques(db))[0]).toEqual({ ...one, lastTransferId: 'first' });
  await finalizer.saveTransfer(deposit, { id: 'second', now: new Date(now.getTime() + 1) });
  expect((await cheques(db))[0]).toEqual({
    ...one,
    transferId: 'second',
    transferDate: '2025-06-20',
    bankName: 'Current account',
    bankAccountId: shop.bankId,
    lastTransferId: 'second',
  });
  const { sql, params } = ChequeRepository.closedQuery('receipt');
  expect(ChequeRepository.mapClosed(await db.getAll(sql, params))).toEqual(new Map([['one', 'second']]));
});

test('payments and bills without a cheque are only read from the indexes', async () => {
  const { db } = await openBooks();
  const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
  const plan = (await db.getAll(`EXPLAIN QUERY PLAN ${sql}`, params)).map(({ detail }) => String(detail));
  for (const table of ['payments', 'invoices']) {
    const steps = plan.filter((step) => step.startsWith(`SEARCH ps_data__${table} `) && !step.includes('(id=?)'));
    expect(steps).toHaveLength(2);
    for (const step of steps) expect(step).toContain(`INDEX ps_data__${table}__list`);
  }
});
