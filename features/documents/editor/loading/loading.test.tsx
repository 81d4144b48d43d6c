import { waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { PaymentRepository } from '@/data/payments/paymentRepository';
import { readQuery } from '@/data/store/readQuery';
import { documentInput, finalizerOf, line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { withStatementSpy } from '@/data/testing/statements';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorTarget } from '../editorTarget';
import { snapshotEditor } from '../state/editorState';
import { openCounter, recreate } from '../testing';

const tenUntaxed = { lines: [line('plain', '10', { taxCode: 'none' })] };

test('an order that is billed in part may stay open for the rest', async () => {
  const counter = await openCounter();
  await counter.book('order', 'sale_order', tenUntaxed);
  const editor = await counter.open({ from: { sources: ['order'] } });
  expect(editor.now()).toMatchObject({ isDirty: false, partyLockReason: 'src_err_sourceParty' });
  await editor.patch(0, { qty: '6' });
  expect(await editor.save()).toMatchObject({ ok: false, message: 'src_partialTitle' });
  expect(editor.now().partialPrompt).toBe(true);
  const saved = await editor.work((e) => e.answerPartial(true));

  const rest = await counter.open({ from: { sources: ['order'] } });
  expect(rest.now().state.lines.map(({ qty }) => qty)).toEqual(['4']);

  const bill = await counter.open({ id: saved.ok ? saved.id : null });
  await bill.pickParty(shop.otherCustomer);
  expect(bill.now()).toMatchObject({ partyLocked: true, isDirty: false, state: { partyId: shop.customer } });
});

test.each([
  ['a sale order with an advance', 'sale_order', 'sale', 'sale_order'],
  ['an order to a supplier', 'purchase_order', 'purchase', 'purchase_order'],
  ['a challan', 'challan', 'sale', 'challan'],
  ['a sale order that may stay open', 'sale_order', 'sale', null],
  ['an estimate', 'estimate', 'sale', null],
] as const)('whether a bill for a part of it completes %s', async (name, source, docType, completed) => {
  const counter = await openCounter();
  const receivedRows = name.endsWith('advance') ? [{ mode: 'cash', amountMinor: 10_000n }] : [];
  await counter.book('source', source, { ...tenUntaxed, receivedRows });
  const editor = await counter.open({ docType, from: { sources: ['source'] } });
  expect(editor.now().completedInPart).toBeNull();
  await editor.patch(0, { qty: '6' });
  expect(editor.now().completedInPart).toBe(completed);
});

test('goods that were returned from a challan are not billed, and do not count as missing', async () => {
  const counter = await openCounter();
  await counter.book('challan', 'challan', tenUntaxed);
  const [{ id } = {}] = await counter.db.getAll('SELECT id FROM invoice_lines');
  const editor = await counter.open({ from: { sources: ['challan'], returned: { [`${id}`]: '4' } } });
  expect(editor.now()).toMatchObject({ completedInPart: null, state: { lines: [{ qty: '6' }] } });
});

test('each serial number of an order is billed once', async () => {
  const counter = await openCounter();
  const phones = [line('phone', '3', { freeQty: toDecimal('1'), serialNos: ['A', 'B', 'C', 'D'] })];
  await counter.book('order', 'sale_order', { lines: phones });
  const editor = await counter.open({ from: { sources: ['order'] } });
  await editor.patch(0, { qty: '1', freeQty: '', serialNos: ['a'] });
  await editor.save();
  await editor.work((e) => e.answerPartial(true));
  const rest = await counter.open({ from: { sources: ['order'] } });
  expect(rest.now().state.lines).toMatchObject([{ qty: '2', freeQty: '1', serialNos: ['B', 'C', 'D'] }]);
});

test('a serial number is returned once, in whatever case it was typed', async () => {
  const counter = await openCounter();
  await counter.book('sale', 'sale', { lines: [line('phone', '2', { serialNos: ['A', 'B'] })] });
  const returnOfSale = { refInvoiceId: 'sale', lines: [line('phone', '1', { serialNos: ['a'] })] };
  await counter.book('note', 'credit_note', returnOfSale);
  const rest = await counter.open({ docType: 'credit_note', returnOf: 'sale' });
  expect(rest.now().state.lines).toMatchObject([{ qty: '1', serialNos: ['B'] }]);
});

test('the advance of an order stays on its bill, and is not remembered as payment mode', async () => {
  const counter = await openCounter({ settings: { 'sale.cash_by_default': true } });
  await counter.book('order', 'sale_order', { ...tenUntaxed, receivedRows: [{ mode: 'cash', amountMinor: 50_000n }] });
  const editor = await counter.open({ from: { sources: ['order'] } });
  await editor.patch(0, { qty: '8' });
  await editor.work((e) => {
    e.dispatch({ type: 'setMode', mode: 'cash' });
    e.received.receiveAll();
  });
  expect(editor.now().modeLockReason).toBe('sales_modeAdvance');
  expect(editor.now().received.rows).toMatchObject([
    { mode: 'advance', amount: '500.00' },
    { mode: 'cash', amount: '300.00' },
  ]);
  expect(await editor.save()).toMatchObject({ ok: true });

  expect((await counter.open()).now().state.receivedRows).toMatchObject([{ mode: 'cash', amount: '' }]);
});

test.each([
  [['with', 'without'], '118.00'],
  [['without', 'with'], '100.00'],
])('orders with and without tax in their prices are billed together: %j', async (sources, price) => {
  const counter = await openCounter();
  await counter.book('with', 'sale_order', { lines: [line('plain', '1', { unitPrice: '118', inclusive: true })] });
  await counter.book('without', 'sale_order');
  const editor = await counter.open({ from: { sources, bulk: true } });
  expect(editor.now().state.lines.map(({ unitPrice }) => unitPrice)).toEqual([price, price]);
  await editor.save();
  expect(await counter.bills('grand_total_minor')).toEqual([{ grand_total_minor: 23_600 }]);
});

test('a levy without GST is added to either kind of price, and only once', async () => {
  const counter = await openCounter();
  const components = [{ kind: 'other', rate: toDecimal('2') }] as const;
  const levied = { unitPrice: '100', gstRate: toDecimal('0'), taxCode: 'none', components } as const;
  await counter.book('with', 'sale_order', { lines: [line('plain', '1', { ...levied, inclusive: true })] });
  await counter.book('without', 'sale_order', { lines: [line('plain', '1', levied)] });
  const editor = await counter.open({ from: { sources: ['with', 'without'], bulk: true } });
  await editor.save();
  expect(await counter.bills('grand_total_minor')).toEqual([{ grand_total_minor: 20_400 }]);
});

test('a month of challans is billed with a handful of queries', async () => {
  const counter = await openCounter();
  const sources = Array.from({ length: 50 }, (_, n) => `challan-${n}`);
  for (const id of sources) await counter.book(id, 'challan');
  const queries = vi.spyOn(counter.db, 'getAll');
  const editor = await counter.open({ from: { sources: [...sources, 'deleted'], bulk: true } });
  expect(editor.now().state.lines.map(({ sourceNo }) => sourceNo)).toEqual(sources.map((_, n) => `${n + 1}`));
  const ofSources = queries.mock.calls.filter(([sql]) => /(invoice|document_links).* IN \(\?, \?/s.test(sql));
  expect(ofSources).toHaveLength(3);

  const statements: string[] = [];
  const lines = editor.now().state.lines.map(({ sourceLineId }) => line('plain', '1', { sourceLineId }));
  const input = documentInput('sale', { lines, conversion: { sources, bulk: true } });
  await finalizerOf(withStatementSpy(counter.db, (sql) => statements.push(sql))).finalizeNew(input);
  expect(statements.filter((sql) => sql.startsWith('SELECT')).length).toBeLessThan(25);
}, 20_000);

test('a return is set off against its bill up to its own total, until the user sets the links', async () => {
  const counter = await openCounter();
  await counter.book('sale', 'sale', tenUntaxed);
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'sale' });
  const linked = () => editor.now().received.linked?.value;
  for (const [qty, link] of [
    ['', undefined],
    ['12', '1000.00'],
    ['3', '300.00'],
  ]) {
    await editor.patch(0, { qty });
    expect(linked()).toBe(link);
  }
  const saved = await editor.save();
  const owed = () => readQuery(counter.db, InvoiceRepository.settlementQuery('sale'), InvoiceRepository.mapSettlement);
  expect((await owed()).balanceMinor).toBe(70_000n);

  const note = await counter.open({ id: saved.ok ? saved.id : null });
  await note.work((e) => e.dispatch({ type: 'setBillLinks', links: [{ invoiceId: 'sale', amountMinor: '10000' }] }));
  expect(await note.save()).toMatchObject({ ok: true });
  expect((await owed()).balanceMinor).toBe(90_000n);
  expect(await counter.bills('revision', 'credit_note')).toEqual([{ revision: 1 }]);
});

test('a cash sale without a customer is returned in cash', async () => {
  const counter = await openCounter();
  await counter.book('sale', 'sale', { partyId: null, paymentMode: 'cash' });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'sale' });
  expect(editor.now().show.partyRequired).toBe(false);
  expect(await editor.save()).toMatchObject({ ok: true });
  const cash =
    "SELECT SUM(debit_minor) AS taken, SUM(credit_minor) AS given FROM journal_lines WHERE account_code = 'CASH'";
  expect(await counter.db.get(cash)).toEqual({ taken: 11_800, given: 11_800 });
  expect(await counter.stockOf(shop.soap)).toBe('0');
});

test('the return of a whole bill has its typed round-off, and that of a part is rounded by the rule', async () => {
  const counter = await openCounter();
  const lines = [line('plain', '2', { unitPrice: '100.20', taxCode: 'none' })];
  await counter.book('sale', 'sale', { lines, roundOff: true, roundOffAmount: toDecimal('-5.40') });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'sale' });
  expect(editor.now()).toMatchObject({ summary: { grandTotal: { value: '195.00' } }, isDirty: false });
  await editor.patch(0, { qty: '1' });
  expect(editor.now().summary?.grandTotal.value).toBe('100.00');
});

test('editing the notes of a bill changes neither its total nor its fractions of a paisa', async () => {
  const counter = await openCounter();
  const lines = [line('plain', '12', { unitPrice: '1234.567', inclusive: true, discount: toDecimal('0.0625') })];
  await counter.book('sale', 'sale', { lines, roundOff: false });
  const editor = await counter.open({ id: 'sale' });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid by his son' }));
  const amounts = () => counter.bills('grand_total_minor, taxable_total');
  const before = await amounts();
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await amounts()).toEqual(before);
});

test('the copy of an estimate is an estimate, even from the form for a new sale', async () => {
  const counter = await openCounter({ settings: { 'txn.estimate': true } });
  await addRow(counter.db, 'doc_prefixes', {
    id: 'p',
    firm_id: shop.firmId,
    doc_type: 'estimate',
    prefix: 'EST-',
    selected: 1,
  });
  await counter.book('first', 'estimate', { docDate: '2020-01-01' });
  const editor = await counter.open({ docType: 'sale', copyOf: 'first' });
  expect(editor.now()).toMatchObject({ isCopy: true, spec: { docType: 'estimate' }, show: { cashToggle: false } });
  expect(await editor.save()).toMatchObject({ ok: true, number: 'EST-1' });
  expect([(await counter.bills('id', 'estimate')).length, await counter.bills('id')]).toEqual([2, []]);
});

test('a refused bill is opened as it was typed, and its notice closes when it is saved', async () => {
  const counter = await openCounter();
  const { db } = counter;
  await counter.book('refused', 'sale', {
    docDate: '2025-06-12',
    poNumber: 'PO-7',
    ewayBillNo: '1234',
    lines: [line('phone', '1', { serialNos: ['A-1'] })],
    receivedRows: [{ mode: 'upi', amountMinor: 5_000n, bankAccountId: shop.bankId }],
  });
  const editor = await counter.open(await recreate(counter, 'refused'));
  expect(editor.now().state).toMatchObject({
    invoiceId: null,
    number: null,
    docDate: '2025-06-12',
    poNumber: 'PO-7',
    ewayBillNo: '1234',
    lines: [{ serialNos: ['A-1'] }],
    receivedRows: [{ mode: 'upi', amount: '50.00' }],
  });
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await db.get('SELECT resolution FROM rejected_documents')).toEqual({ resolution: 'recreated' });
});

test('a refused purchase is saved at the total shown, even if its supplier has joined the composition scheme', async () => {
  const counter = await openCounter();
  await counter.book('refused', 'purchase');
  await counter.db.execute("UPDATE parties SET gst_type = 'composition'");
  const editor = await counter.open({ docType: 'purchase', ...(await recreate(counter, 'refused')) });
  expect(editor.now().summary?.grandTotal.value).toBe('100.00');
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.bills('grand_total_minor', 'purchase')).toEqual([{ grand_total_minor: 10_000 }]);
});

test('a refused bill of an order is billed again from that order, with the advance', async () => {
  const counter = await openCounter({ settings: { 'txn.orders': true } });
  await counter.book('order', 'sale_order', { ...tenUntaxed, receivedRows: [{ mode: 'cash', amountMinor: 50_000n }] });
  const first = await (await counter.open({ from: { sources: ['order'] } })).save();
  const editor = await counter.open(await recreate(counter, first.ok ? first.id : ''));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.bills('received_minor')).toEqual([{ received_minor: 50_000 }]);
  expect(await counter.db.getAll('SELECT source_id, closes FROM document_links')).toEqual([
    { source_id: 'order', closes: 1 },
  ]);
});

test.each(['FROM invoice_lines WHERE', 'FROM bill_links', 'FROM parties WHERE id', 'FROM tax_groups'])(
  'a bill is not opened while a part of it cannot be read: %s',
  async (broken) => {
    const counter = await openCounter();
    await counter.book('bill', 'sale');
    const getAll = counter.db.getAll.bind(counter.db);
    const failing = vi
      .spyOn(counter.db, 'getAll')
      .mockImplementation((sql, params) =>
        sql.includes(broken) ? Promise.reject(new Error('disk')) : getAll(sql, params),
      );
    const editor = await counter.open({ id: 'bill' }, { ready: false });
    await waitFor(() => expect(editor.now().loadError).toEqual(new Error('disk')));
    expect(editor.now()).toMatchObject({ ready: false, notFound: false, canSave: false });
    expect(await editor.save()).toMatchObject({ ok: false });

    failing.mockRestore();
    await editor.work((e) => e.retry());
    await waitFor(() => expect(editor.now()).toMatchObject({ ready: true, state: { lines: [{ qty: '1' }] } }));
  },
);

test.each(["exchange_rate = '83'", "locked_reason = 'irn'"])(
  'a bill that is locked, or in a foreign currency, is not editable: %s',
  async (odd) => {
    const counter = await openCounter();
    await counter.book('bill', 'sale');
    await counter.db.execute(`UPDATE invoices SET ${odd}`);
    const editor = await counter.open({ id: 'bill' });
    expect(editor.now().notEditable).toBe(true);
    expect(await editor.save()).toEqual({ ok: false, message: 'sales_err_notEditable' });
  },
);

test.each<[string, DocType, Partial<EditorTarget>]>([
  ['copy', 'sale', { copyOf: 'abroad' }],
  ['return', 'sale', { docType: 'credit_note', returnOf: 'abroad' }],
  ['bill', 'sale_order', { from: { sources: ['abroad'] } }],
])('the %s of a document in dollars is converted to rupees', async (_, docType, target) => {
  const counter = await openCounter();
  await counter.book('abroad', docType, {
    currency: 'USD',
    exchangeRate: toDecimal('83'),
    docDiscount: toDecimal('1'),
    lines: [line('plain', '2', { taxCode: 'none', discount: toDecimal('9') })],
  });
  expect(await counter.bills('grand_total_minor', docType)).toEqual([{ grand_total_minor: 1_577_000 }]);
  const editor = await counter.open(target);
  expect(editor.now().summary?.grandTotal.value).toBe('15770.00');
});

test('a bill with a discount of a third opens with the total that it was saved with', async () => {
  const counter = await openCounter();
  const third = line('plain', '300', { taxCode: 'none', discountPct: toDecimal('33.3333') });
  await counter.book('bill', 'sale', { lines: [third] });
  expect(await counter.bills('grand_total_minor')).toEqual([{ grand_total_minor: 2_000_000 }]);
  expect((await counter.open({ id: 'bill' })).now().summary?.grandTotal.value).toBe('20000.00');
});

test('a bill is not opened while its payments cannot be read', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale');
  const { sql: receipts } = PaymentRepository.billReceiptsQuery('bill');
  const getAll = counter.db.getAll.bind(counter.db);
  const failing = vi
    .spyOn(counter.db, 'getAll')
    .mockImplementation((sql, params) => (sql === receipts ? Promise.reject(new Error('disk')) : getAll(sql, params)));
  const editor = await counter.open({ id: 'bill' }, { ready: false });
  await waitFor(() => expect(editor.now()).toMatchObject({ ready: false, loadError: new Error('disk') }));

  failing.mockRestore();
  await editor.work((e) => e.retry());
  await waitFor(() => expect(editor.now().ready).toBe(true));
});

test('a prefill skips a missing item, a draft is restored, and a missing bill is not found', async () => {
  const counter = await openCounter();
  const lines = [
    { itemId: 'gone', qty: '1' },
    { itemId: shop.repair, qty: '2', rate: '450' },
  ];
  const source = { type: 'service.job', id: 'job' };
  const prefilled = await counter.open({ prefill: { partyId: shop.farCustomer, lines, source } });
  expect(prefilled.now()).toMatchObject({ isDirty: false, summary: { items: 1, igst: { value: '162.00' } } });

  const drafted = await counter.open({ draft: snapshotEditor(prefilled.now().state) });
  await drafted.save();
  expect(await counter.bills('source_id, grand_total_minor')).toEqual([
    { source_id: 'job', grand_total_minor: 106_200 },
  ]);

  const missing = await counter.open({ id: 'gone' }, { ready: false });
  expect(missing.now().notFound).toBe(false);
  await waitFor(() => expect(missing.now()).toMatchObject({ notFound: true, ready: false }));
});
