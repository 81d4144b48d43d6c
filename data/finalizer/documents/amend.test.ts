import { expect, test } from 'vitest';
import { documentInput, inEffect, line, openBooks, paymentInput } from '../../testing/books';
import { shop } from '../../testing/company';

const advance = (amountMinor: bigint) => [{ mode: 'advance', amountMinor }];

test('an amendment stores the old state as a revision, reverses it on the old date and posts on the new one', async () => {
  const { db, finalizer } = await openBooks();
  const march = documentInput('sale', { docDate: '2025-03-31', lines: [line('soap', '3')] });
  await finalizer.finalizeNew(march, { id: 'bill' });
  const april = documentInput('sale', { docDate: '2025-04-01', branchId: shop.otherGodownId });
  expect(await finalizer.amendInvoice('bill', april)).toEqual({
    invoiceId: 'bill',
    number: '1',
    grandTotalMinor: 11_800n,
    version: expect.stringMatching(/^2 /),
  });
  expect(await db.getAll('SELECT source_type, entry_date, narration FROM journal_entries ORDER BY hlc')).toEqual([
    { source_type: 'invoice', entry_date: '2025-03-31', narration: 'Sale 1' },
    { source_type: 'reversal', entry_date: '2025-03-31', narration: 'Edit Sale 1' },
    { source_type: 'invoice', entry_date: '2025-04-01', narration: 'Sale 1' },
  ]);
  expect(await inEffect(db, 'bill')).toEqual([
    { book: 'journal', what: 'AR asha', net: 11_800 },
    { book: 'journal', what: 'GST_OUT_CGST ', net: -900 },
    { book: 'journal', what: 'GST_OUT_SGST ', net: -900 },
    { book: 'journal', what: 'SALES ', net: -10_000 },
    { book: 'stock', what: 'soap store ', net: -1 },
  ]);
  expect(await db.get('SELECT fy, doc_date, branch_id, revision FROM invoices')).toEqual({
    fy: '25-26',
    doc_date: '2025-04-01',
    branch_id: shop.otherGodownId,
    revision: 2,
  });
  const kept = await db.get('SELECT revision, snapshot, changed_by FROM invoice_revisions');
  expect(kept).toMatchObject({ revision: 1, changed_by: shop.userId });
  expect(JSON.parse(`${kept.snapshot}`)).toMatchObject({
    invoice: { id: 'bill', doc_date: '2025-03-31', revision: 1 },
    lines: [{ line_no: 1, qty: '3' }],
  });
});

test('a document with links to others cannot change its party or firm, or have too low a total', async () => {
  const { db, finalizer } = await openBooks();
  const bill = documentInput('sale');
  const toOtherFirm = { ...bill, firmId: shop.otherFirmId };
  const toOtherParty = { ...bill, partyId: shop.otherCustomer };
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await finalizer.amendInvoice('bill', toOtherParty);
  await finalizer.amendInvoice('bill', bill);
  const refused = async (input: typeof bill, message: string, id = 'bill') =>
    expect(await finalizer.amendInvoice(id, input).catch((error: Error) => error.message)).toBe(message);

  await finalizer.finalizeNew(documentInput('credit_note', { refInvoiceId: 'bill' }), { id: 'note' });
  await refused(toOtherFirm, 'firm_linked');
  await refused({ ...toOtherFirm, docType: 'credit_note', refInvoiceId: 'bill' }, 'firm_linked', 'note');
  await finalizer.deleteInvoice('note');

  await refused({ ...bill, receivedRows: advance(100n) }, 'advance_mismatch');
  const links = [{ invoiceId: 'bill', amountMinor: 11_800n }];
  await finalizer.finalizePayment(paymentInput(20_000n, { links }), { id: 'receipt' });
  await refused({ ...bill, docType: 'purchase' }, 'document type cannot change');
  await refused(toOtherParty, 'party_locked_by_links');
  await refused(toOtherFirm, 'firm_linked');
  await refused({ ...bill, firmId: 'nobody' }, 'firm_not_found');
  await refused({ ...bill, lines: [line('plain', '1', { unitPrice: '99' })] }, 'links_exceed_total');
  await refused({ ...bill, receivedRows: [{ mode: 'cash', amountMinor: 1n }] }, 'received_exceeds_total');
  expect(await db.getAll(`SELECT id FROM journal_entries WHERE source_id = 'bill'`)).toHaveLength(5);

  await finalizer.cancelInvoice('bill', 'Wrong');
  expect(await db.getAll('SELECT id FROM payment_allocations WHERE deleted_at IS NULL')).toEqual([]);
  await refused(bill, 'only finalized documents can change');
  await refused(bill, 'invoice not found', 'nothing');
  await refused({ ...bill, docType: 'credit_note' }, 'invoice was deleted', 'note');
});

test('a converted document cannot be changed, and its advance is reversed with its bill', async () => {
  const { db, finalizer } = await openBooks();
  const estimate = documentInput('estimate');
  await finalizer.finalizeNew(estimate, { id: 'estimate' });
  await finalizer.amendInvoice('estimate', { ...estimate, notes: 'Valid for a week' });
  const fromEstimate = documentInput('sale', { conversion: { sources: ['estimate'], bulk: false } });
  await finalizer.finalizeNew(fromEstimate, { id: 'sale' });
  await finalizer.cancelInvoice('sale', 'Wrong');
  await expect(finalizer.amendInvoice('estimate', estimate)).rejects.toThrow(/^doc_converted$/);

  const order = documentInput('sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 5_000n }] });
  await finalizer.finalizeNew(order, { id: 'order' });
  const conversion = { sources: ['order'], bulk: false };
  const bill = documentInput('sale', { conversion, receivedRows: advance(5_000n) });
  await finalizer.finalizeNew(bill, { id: 'bill' });
  await expect(finalizer.amendInvoice('bill', documentInput('sale'))).rejects.toThrow(/^advance_mismatch$/);
  await finalizer.amendInvoice('bill', { ...bill, notes: 'Collected' });
  await expect(finalizer.cancelInvoice('order', 'Wrong')).rejects.toThrow(/^order_advance_billed$/);
  await finalizer.cancelInvoice('bill', 'Wrong');
  await finalizer.cancelInvoice('order', 'Wrong');
  expect([await inEffect(db, 'bill'), await inEffect(db, 'order')]).toEqual([[], []]);
});

test('a return can be deleted but not cancelled, and can be changed even if an older version deleted its bill', async () => {
  const { db, finalizer } = await openBooks();
  const note = documentInput('credit_note', { refInvoiceId: 'bill' });
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizeNew(note, { id: 'note' });
  await expect(finalizer.deleteInvoice('bill')).rejects.toThrow(/^bill_returned$/);
  // Earlier versions of the app allowed a bill with returns to be deleted.
  await db.execute("UPDATE invoices SET deleted_at = '2025-06-16' WHERE id = 'bill'");
  await finalizer.amendInvoice('note', { ...note, notes: 'Damaged' });
  await expect(finalizer.cancelInvoice('note', 'Wrong')).rejects.toThrow(/^return_no_cancel$/);
  await expect(finalizer.cancelInvoice('note', ' ')).rejects.toThrow(/^cancel_reason is required$/);
  await finalizer.deleteInvoice('note');
  expect(await inEffect(db, 'note')).toEqual([]);
});

test('a return has the firm’s current GSTIN, or that of its bill if the firm has none or moved to another state', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '3')] }), { id: 'bill' });
  const gstinNow = async (gstin: string) => {
    await db.execute('UPDATE firms SET gstin = ?, state_code = ?', [gstin, gstin.slice(0, 2) || '27']);
    const note = documentInput('credit_note', { refInvoiceId: 'bill', lines: [line('soap', '1')] });
    const { invoiceId } = await finalizer.finalizeNew(note);
    return (await db.get('SELECT seller_gstin FROM invoices WHERE id = ?', [invoiceId])).seller_gstin;
  };
  expect([await gstinNow('27ABCDE9999F1Z0'), await gstinNow('29ABCDE1234F1ZW'), await gstinNow('')]).toEqual([
    '27ABCDE9999F1Z0',
    '27ABCDE1234F1Z0',
    '27ABCDE1234F1Z0',
  ]);
});

test('a bill cannot be reduced below the quantity that was returned', async () => {
  const { finalizer } = await openBooks();
  const billed = (qty: string) => documentInput('sale', { lines: [line('soap', qty)] });
  await finalizer.finalizeNew(billed('5'), { id: 'bill' });
  const note = documentInput('credit_note', { refInvoiceId: 'bill', lines: [line('soap', '3')] });
  await finalizer.finalizeNew(note);
  await expect(finalizer.amendInvoice('bill', billed('2'))).rejects.toThrow(/^billed_below_returned$/);
  await finalizer.amendInvoice('bill', billed('3'));
});
