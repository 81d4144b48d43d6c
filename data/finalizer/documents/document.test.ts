import { expect, test } from 'vitest';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal, zero } from '@/domain/money/decimal';
import { documentInput, inEffect, journalOf, line, openBooks } from '../../testing/books';
import { addRow, addSetting, shop } from '../../testing/company';
import type { SplitRow } from '../records';
import type { DocumentInput } from './documentInput';

const paid = (amountMinor: bigint, more: Partial<SplitRow> = {}) => [{ mode: 'cash', amountMinor, ...more }];
const tooLong = 'X'.repeat(41);

test('a document is refused for its first fault, and nothing is written', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
  await finalizer.finalizeNew(documentInput('sale', { firmId: shop.otherFirmId }), { id: 'south' });
  await addSetting(db, 'tax.lock_before', '2025-04-01');
  const returned = { refInvoiceId: 'bill' };
  const refusals: [DocumentInput['docType'], Partial<DocumentInput>, string][] = [
    ['sale', { lines: [], docDate: '2025-03-31' }, 'invoice has no lines'],
    ['sale', { source: { type: 'Service', id: '' }, docDate: '2025-03-31' }, 'source_type_invalid'],
    ['sale', { source: { type: 'service.job', id: '' } }, 'source_id_required'],
    ['sale', { firmId: 'nobody', issue: { kind: 'offline', prefix: 'FAR TOO LONG' } }, 'firm_not_found'],
    ['sale', { issue: { kind: 'offline', prefix: 'INVOICE24' } }, 'NumberingException(too_long)'],
    ['sale', { received: { amountMinor: -1n } }, 'received_negative'],
    ['sale', { paymentMode: 'cash', receivedRows: paid(1n) }, 'received_on_paid_sale'],
    ['estimate', { receivedRows: paid(1n) }, 'received_on_paid_sale'],
    ['purchase', { supplierBillNo: tooLong, partyId: null }, 'supplier_bill_no_too_long'],
    ['purchase', { partyId: null }, 'a purchase requires a supplier'],
    ['debit_note', { partyId: null }, 'a debit note requires a supplier'],
    ['purchase', { partyId: 'nobody' }, 'supplier not found'],
    ['credit_note', { refInvoiceNumber: tooLong }, 'ref_invoice_number_too_long'],
    ['credit_note', { refInvoiceDate: '1 June' }, 'ref_invoice_date_invalid'],
    ['debit_note', returned, 'ref_invoice_invalid'],
    ['credit_note', { ...returned, partyId: shop.otherCustomer }, 'ref_invoice_other_party'],
    ['credit_note', { refInvoiceId: 'south' }, 'ref_invoice_other_firm'],
    ['credit_note', { receivedRows: paid(1n, { mode: 'advance' }) }, 'advance_on_return'],
    ['sale', { reverseCharge: true }, 'reverse charge applies to purchases only'],
    ['expense', { expenseAccountCode: '' }, 'an expense requires an expense category'],
    ['expense', { expenseNumber: 'No. 7' }, 'NumberingException(invalid_chars)'],
    ['sale_order', { receivedRows: paid(1n, { mode: 'advance' }) }, 'advance_on_order'],
    ['sale', { receivedRows: paid(1n, { mode: 'barter' }) }, 'unknown received mode'],
    ['sale', { received: { mode: 'barter', amountMinor: 1n } }, 'unknown received mode'],
    ['sale', { receivedRows: [...paid(1n), ...paid(0n)] }, 'received_negative'],
    ['sale', { receivedRows: paid(1n, { reference: tooLong }) }, 'reference_too_long'],
    ['sale', { receivedRows: paid(1n, { chequeDate: 'soon' }) }, 'cheque_date_invalid'],
    ['sale', { lines: [line('soap', '-1')] }, 'line 1: negative qty/price/discount'],
    ['sale', { lines: [line('plain', '8901234567890')] }, 'amount_too_large'],
    ['sale', { lines: [line('soap', '1', { serialNos: ['1'] })] }, 'serial_not_tracked'],
    ['sale', { receivedRows: paid(11_801n) }, 'received_exceeds_total'],
    ['sale', { partyId: null }, 'credit documents require a party'],
    ['sale', { received: { mode: 'advance', amountMinor: 1n } }, 'advance_without_order'],
    ['sale', { paymentMode: 'bank' }, 'bank_account_required'],
  ];
  const documents = () => db.getAll('SELECT id FROM invoices ORDER BY id');
  const before = await documents();
  for (const [docType, fault, message] of refusals) {
    const refusal = await finalizer.finalizeNew(documentInput(docType, fault)).catch((error: Error) => error.message);
    expect([docType, fault, refusal]).toEqual([docType, fault, message]);
  }
  expect(await documents()).toEqual(before);
  expect(await finalizer.finalizeNew(documentInput('sale', { receivedRows: paid(11_800n) }))).toMatchObject({
    number: '2',
  });
});

test('orders, estimates and challans are not posted, except the advance of an order', async () => {
  const { db, finalizer } = await openBooks();
  for (const docType of ['estimate', 'challan', 'proforma', 'sale_order', 'purchase_order'] as const) {
    await finalizer.finalizeNew(documentInput(docType), { id: docType });
    expect(await db.getAll('SELECT id FROM journal_entries UNION SELECT id FROM stock_movements')).toEqual([]);
  }
  await finalizer.finalizeNew(documentInput('sale_order', { receivedRows: paid(5_000n) }), { id: 'advance' });
  expect(await journalOf(db, 'advance')).toEqual(['Dr CASH 5000', 'Cr ORDER_ADV_IN 5000']);
});

test('a purchase stores the supplier’s data, the supplier’s bill number and the tax that cannot be claimed', async () => {
  const { db, finalizer } = await openBooks();
  const purchase = documentInput('purchase', {
    supplierBillNo: ' M/77 ',
    supplierBillDate: '2025-06-01',
    lines: [line('plain', '10'), line('oil', '2', { itc: 'ineligible_17_5' })],
  });
  await finalizer.finalizeNew(purchase, { id: 'bought' });
  expect(await journalOf(db, 'bought')).toEqual([
    'Cr AP mills 174000',
    'Dr GST_IN_CGST 9000',
    'Dr GST_IN_SGST 9000',
    'Dr PURCHASES 156000',
  ]);
  expect(
    await db.get('SELECT supplier_bill_no, supplier_bill_date, supplier_gst_type, buyer_gst_type FROM invoices'),
  ).toEqual({
    supplier_bill_no: 'M/77',
    supplier_bill_date: '2025-06-01',
    supplier_gst_type: 'regular',
    buyer_gst_type: '',
  });
  expect(await db.getAll('SELECT line_no, itc FROM invoice_lines ORDER BY line_no')).toEqual([
    { line_no: 1, itc: 'input' },
    { line_no: 2, itc: 'ineligible_17_5' },
  ]);
});

test('an expense has the number that was typed, or none', async () => {
  const { db, finalizer } = await openBooks();
  const rent = documentInput('expense', { paymentMode: 'cash', partyId: null });
  expect(await finalizer.finalizeNew({ ...rent, expenseNumber: ' R/6 ' })).toMatchObject({ number: 'R/6' });
  expect(await finalizer.finalizeNew({ ...rent, expenseNumber: ' ' })).toMatchObject({ number: '' });
  expect(await db.getAll('SELECT number, series_id FROM invoices ORDER BY hlc')).toEqual([
    { number: 'R/6', series_id: null },
    { number: null, series_id: null },
  ]);
  expect(await db.getAll('SELECT narration FROM journal_entries ORDER BY hlc')).toEqual([
    { narration: 'Expense R/6' },
    { narration: 'Expense' },
  ]);
  expect(await db.getAll('SELECT id FROM number_series')).toEqual([]);
});

test('lines move stock in the base unit, including free quantities', async () => {
  const { db, finalizer } = await openBooks();
  const lines = [
    line('cup', '24', { unitFactor: toDecimal('12'), unitCode: 'PCS', freeQty: toDecimal('6') }),
    line('soap', '2', { unitFactor: zero }),
    line('soap', '1', { kind: 'charge' }),
  ];
  await finalizer.finalizeNew(documentInput('sale', { lines }), { id: 'bill' });
  expect(
    await db.getAll('SELECT qty, base_qty, base_free_qty, unit_factor FROM invoice_lines ORDER BY line_no'),
  ).toEqual([
    { qty: '24', base_qty: '2.0000', base_free_qty: '0.5000', unit_factor: '12' },
    { qty: '2', base_qty: '2.0000', base_free_qty: '0.0000', unit_factor: '1' },
    { qty: '1', base_qty: '1.0000', base_free_qty: '0.0000', unit_factor: '1' },
  ]);
  expect((await inEffect(db, 'bill')).filter((row) => row.book === 'stock')).toEqual([
    { book: 'stock', what: 'cup main ', net: -2.5 },
    { book: 'stock', what: 'soap main ', net: -2 },
  ]);
});

test('the tax summary groups lines by rate, which includes other taxes than GST', async () => {
  const { db, finalizer } = await openBooks();
  const rate = (text: string) => toDecimal(text);
  const components = [
    { kind: 'cgst', rate: rate('9') },
    { kind: 'sgst', rate: rate('9') },
    { kind: 'other', rate: rate('1') },
  ] as const;
  const lines = [line('plain', '1'), line('plain', '2'), line('plain', '1', { components })];
  await finalizer.finalizeNew(documentInput('sale', { lines }));
  expect(await db.getAll('SELECT gst_rate, taxable, cgst, other FROM invoice_taxes ORDER BY hlc')).toEqual([
    { gst_rate: '18', taxable: '300.0000', cgst: '27.0000', other: '0.0000' },
    { gst_rate: '19', taxable: '100.0000', cgst: '9.0000', other: '1.0000' },
  ]);
  expect(await db.get('SELECT tax_components FROM invoice_lines WHERE line_no = 3')).toEqual({
    tax_components: '[{"kind":"cgst","rate":"9"},{"kind":"sgst","rate":"9"},{"kind":"other","rate":"1"}]',
  });
});

test('totals are rounded by the company’s settings, unless the document has its own', async () => {
  const { db, finalizer } = await openBooks();
  const total = async (more: Partial<DocumentInput> = {}, docType: DocType = 'sale') => {
    const input = documentInput(docType, { lines: [line('soap', '1')], ...more });
    return (await finalizer.finalizeNew(input)).grandTotalMinor;
  };
  expect(await total()).toBe(11_800n);
  await addSetting(db, 'sale.round_off_to', '10');
  await addSetting(db, 'sale.round_off_mode', 'down');
  for (const docType of ['sale', 'purchase', 'expense'] as const) expect(await total({}, docType)).toBe(11_000n);
  // Two devices have stored the same setting in separate rows. The newer row counts.
  const later = { key: 'sale.round_off', updated_at: '2025-02-01T00:00:00.000Z' };
  await addRow(db, 'company_settings', { ...later, id: 'later', value: 'false' });
  await addSetting(db, 'sale.round_off', true);
  expect(await total()).toBe(11_799n);
  expect(await total({ roundOff: true })).toBe(11_000n);
});

test('a finalized draft keeps its id, creation time and the tax codes of its lines', async () => {
  const { db, finalizer } = await openBooks();
  const created_at = '2025-05-01T00:00:00.000Z';
  const head = { firm_id: shop.firmId, branch_id: shop.godownId, doc_type: 'sale', party_id: shop.customer };
  const draft = { ...head, id: 'draft', status: 'draft', doc_date: '2025-06-01', place_of_supply: '27', created_at };
  await addRow(db, 'invoices', draft);
  await addRow(db, 'invoices', { ...draft, id: 'thrown', deleted_at: created_at });
  const exempt = { invoice_id: 'draft', line_no: 1, item_id: shop.soap, qty: '2', unit_price: '50', gst_rate: '18' };
  await addRow(db, 'invoice_lines', { ...exempt, id: 'line', tax_code: 'exempt', tax_group_id: 'gst-18' });

  expect(await finalizer.finalizeInvoice('draft')).toEqual({
    invoiceId: 'draft',
    number: '1',
    grandTotalMinor: 10_000n,
    version: '1',
  });
  expect(await db.get(`SELECT status, created_at FROM invoices WHERE id = 'draft'`)).toEqual({
    status: 'finalized',
    created_at,
  });
  expect(await db.getAll('SELECT tax_code, tax_group_id FROM invoice_lines')).toEqual([
    { tax_code: 'exempt', tax_group_id: 'gst-18' },
  ]);
  await expect(finalizer.finalizeInvoice('draft')).rejects.toThrow('only drafts can be finalized');
  await expect(finalizer.finalizeInvoice('thrown')).rejects.toThrow('invoice was deleted');
  await expect(finalizer.finalizeInvoice('nothing')).rejects.toThrow('invoice not found');
});
