import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { AppSchema } from '../schema/schema';
import type { CompanyDatabase } from '../store/database';
import { documentInput, finalizerOf, inEffect, journalOf, line, now, openBooks } from '../testing/books';
import { addRow, addSetting, shop } from '../testing/company';
import { withStatementSpy } from '../testing/statements';
import type { DocumentInput } from './documents/documentInput';
import type { Finalizer } from './finalizer';

const untaxed = { itemId: null, kind: 'charge', taxCode: 'none' } as const;

/** 835.00 after a discount on the whole bill, with 200.00 in cash and a cheque of 300.00. */
const richBill = documentInput('sale', {
  docTime: '10:30',
  docDiscount: toDecimal('100'),
  lines: [
    line('soap', '3'),
    line('oil', '2', { discount: toDecimal('25') }),
    line('plain', '1', { itemId: null, kind: 'charge', unitPrice: '50' }),
    line('plain', '1', { ...untaxed, unitPrice: '-10', gstRate: toDecimal('0') }),
  ],
  receivedRows: [
    { id: 'cash', mode: 'cash', amountMinor: 20_000n },
    { id: 'cheque', mode: 'cheque', amountMinor: 30_000n, reference: '000123' },
  ],
});

test('a partly paid bill gets a number, is posted and reduces the stock', async () => {
  const { db, finalizer } = await openBooks();
  const saved = await finalizer.finalizeNew(richBill, { id: 'bill', now });
  expect(saved).toEqual({ invoiceId: 'bill', number: '1', grandTotalMinor: 83_500n, version: '1' });
  expect(await journalOf(db, 'bill')).toEqual([
    'Cr AR asha 50000',
    'Dr AR asha 83500',
    'Dr CASH 20000',
    'Cr CHARGES_SALE 4000',
    'Dr CHQ_UNDEPOSITED 30000',
    'Cr GST_OUT_CGST 6000',
    'Cr GST_OUT_SGST 6000',
    'Cr ROUND_OFF 3',
    'Cr SALES 67497',
  ]);
  expect(await db.getAll('SELECT item_id, branch_id, qty_delta FROM stock_movements ORDER BY hlc')).toEqual([
    { item_id: shop.soap, branch_id: shop.godownId, qty_delta: '-3' },
    { item_id: shop.oil, branch_id: shop.godownId, qty_delta: '-2' },
  ]);
  expect(await db.getAll('SELECT gst_rate, taxable, cgst FROM invoice_taxes ORDER BY hlc')).toEqual([
    { gst_rate: '18', taxable: '349.9700', cgst: '31.4973' },
    { gst_rate: '12', taxable: '475.0000', cgst: '28.5000' },
    { gst_rate: '0', taxable: '-10.0000', cgst: '0.0000' },
  ]);

  const deposit = await finalizer.saveTransfer({
    orgId: shop.orgId,
    companyId: shop.companyId,
    kind: 'cheque_deposit',
    amountMinor: 30_000n,
    date: '2025-06-20',
    toBankAccountId: shop.bankId,
    cheque: { sourceId: 'bill', rowId: 'cheque' },
  });
  const changedTime = finalizer.amendInvoice('bill', { ...richBill, docTime: '10:31' });
  await expect(changedTime).rejects.toThrow(/^cheque_closed$/);
  await expect(finalizer.cancelInvoice('bill', 'Returned')).rejects.toThrow(/^cheque_closed$/);
  await expect(finalizer.deleteInvoice('bill')).rejects.toThrow(/^cheque_closed$/);
  await finalizer.amendInvoice('bill', { ...richBill, notes: 'Thank you' });

  await finalizer.deleteTransfer(deposit);
  await finalizer.cancelInvoice('bill', ' Returned ', { now });
  expect(await inEffect(db, 'bill')).toEqual([]);
  expect(await db.get('SELECT status, cancel_reason, cancelled_at, revision FROM invoices')).toEqual({
    status: 'cancelled',
    cancel_reason: 'Returned',
    cancelled_at: now.toISOString(),
    revision: 2,
  });
  await expect(finalizer.deleteInvoice('bill')).rejects.toThrow(/^only finalized documents can change$/);
});

const CONTENTS_SQL = AppSchema.tables
  .filter((table) => !table.localOnly)
  .map(({ name }) => `SELECT '${name}' AS name, id, data FROM ps_data__${name}`)
  .concat("SELECT 'waits for upload', id, data FROM ps_crud")
  .join(' UNION ALL ');

/** All rows of all synced tables, and the upload queue. */
const contents = (db: CompanyDatabase) => db.getAll(CONTENTS_SQL);

test('a failure in the last step rolls back the number and every row', async () => {
  const { db, finalizer } = await openBooks();
  const before = await contents(db);
  const advance: DocumentInput = documentInput('sale', { receivedRows: [{ mode: 'advance', amountMinor: 5_000n }] });
  await expect(finalizer.finalizeNew(advance)).rejects.toThrow(/^advance_without_order$/);
  expect(await contents(db)).toEqual(before);
  expect(await finalizer.finalizeNew(documentInput('sale'))).toMatchObject({ number: '1' });
});

/** Simulates a power cut before the n-th statement. */
function failingAt(db: CompanyDatabase, n: number): CompanyDatabase {
  let statements = 0;
  return withStatementSpy(db, () => {
    statements += 1;
    if (statements === n) throw new Error('power cut');
  });
}

/** Returns true for the simulated power cut. Throws any other error again. */
function isPowerCut(error: Error): true {
  if (error.message !== 'power cut') throw error;
  return true;
}

test('a crash between any two statements leaves the database unchanged', async () => {
  const { db, finalizer } = await openBooks();
  await addSetting(db, 'loyalty.enabled', true);
  await finalizer.finalizeNew(documentInput('purchase', { partyId: shop.trader }), { id: 'bought' });
  const order = documentInput('sale_order', {
    partyId: shop.trader,
    lines: [line('phone', '1'), line('syrup', '5')],
    receivedRows: [{ mode: 'cash', amountMinor: 50_000n }],
  });
  await finalizer.finalizeNew(order, { id: 'order' });
  const bill: DocumentInput = {
    ...order,
    docType: 'sale',
    lines: [
      line('phone', '1', { serialNos: ['A-1'] }),
      line('syrup', '5', { batch: { batchNo: 'B7', expDate: '2026-01-31' } }),
    ],
    receivedRows: [
      { mode: 'advance', amountMinor: 50_000n },
      { mode: 'upi', amountMinor: 1_000n, bankAccountId: shop.bankId },
    ],
    billLinks: [{ invoiceId: 'bought', amountMinor: 5_000n }],
    conversion: { sources: ['order'], bulk: false },
  };
  const operations: ((finalizer: Finalizer) => Promise<unknown>)[] = [
    (finalizer) => finalizer.finalizeNew(bill, { id: 'bill' }),
    (finalizer) => finalizer.amendInvoice('bill', { ...bill, notes: 'Collected' }),
    (finalizer) => finalizer.cancelInvoice('bill', 'Returned'),
  ];
  for (const operation of operations) {
    const before = await contents(db);
    let crashes = 0;
    while (await operation(finalizerOf(failingAt(db, crashes + 1))).then(() => false, isPowerCut)) {
      crashes += 1;
      expect(await contents(db)).toEqual(before);
    }
    expect(crashes).toBeGreaterThan(20);
  }
  expect(await inEffect(db, 'bill')).toEqual([]);
});

test('the lock date applies to both the old and the new date of a bill', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale', { docDate: '2025-03-31' }), { id: 'march' });
  await addSetting(db, 'tax.lock_before', '2025-04-01');
  const locked = 'period_locked: 2025-03-31 is before the lock date 2025-04-01';
  const moved = finalizer.amendInvoice('march', documentInput('sale', { docDate: '2025-05-02' }));
  await expect(moved).rejects.toThrow(locked);
  await expect(finalizer.cancelInvoice('march', 'Wrong')).rejects.toThrow(locked);
  await expect(finalizer.finalizeNew(documentInput('sale', { docDate: '2025-03-31' }))).rejects.toThrow(locked);
  const onTheDay = documentInput('sale', { docDate: '2025-04-01' });
  expect(await finalizer.finalizeNew(onTheDay)).toMatchObject({ number: '1' });
});

test('a device with its own letter numbers bills with it, and the shared series is left to the service', async () => {
  const { db, finalizer } = await openBooks();
  await addRow(db, 'numbering_devices', { id: 'own', device_id: shop.deviceId, letter: 'B', letter_index: 1 });
  const prefix = { company_id: shop.companyId, firm_id: shop.firmId, doc_type: 'sale', prefix: 'INV', selected: 1 };
  await addRow(db, 'doc_prefixes', { id: 'prefix', ...prefix });
  expect(await finalizer.finalizeNew(documentInput('sale'))).toMatchObject({ number: 'INVB-1' });
  expect(await finalizer.finalizeNew(documentInput('sale'))).toMatchObject({ number: 'INVB-2' });
  expect(await finalizer.sharedCursors(shop.companyId)).toEqual([]);
});
