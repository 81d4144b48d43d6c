/*
 * Checks what InvoiceRepository reads and writes. Documents are posted, amended, cancelled and
 * deleted through the finalizer, then read back with the static queries and their mappers.
 * Prefixes, terms and custom values are instead written by methods of a repository instance.
 * openDocuments puts finalizer and repository on one database, so the queries see what either has
 * written. Where a test needs a state such as broken JSON or a draft, it writes the row directly
 * or hands a bare row to the mapper.
 */
import { expect, test, vi } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { documentInput, finalizerOf, line } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { InvoiceRepository } from './invoiceRepository';

const { orgId, companyId, firmId, supplier, trader } = shop;

async function openDocuments() {
  const db = await openTestCompany();
  return { db, finalizer: finalizerOf(db), documents: new InvoiceRepository(db, new Hlc(shop.deviceId)) };
}

const invoiceOf = (db: CompanyDatabase, id: string) =>
  read(db, InvoiceRepository.invoiceQuery(id), InvoiceRepository.mapInvoiceOrNull);

test('a document reads back as it was saved, with its lines, taxes and earlier revisions', async () => {
  const { db, finalizer } = await openDocuments();
  const order = documentInput('sale_order', { lines: [line('oil', '3')] });
  const { number: orderNo } = await finalizer.finalizeNew(order, { id: 'order' });
  // The line gets its id when the order is finalized, so the id must be read back before the sale
  // can name the line it comes from.
  const [ordered] = await read(db, InvoiceRepository.linesQuery('order'), InvoiceRepository.mapLines);
  const sale = documentInput('sale', {
    notes: 'Thank you',
    receivedRows: [{ mode: 'upi', amountMinor: 5_000n, bankAccountId: shop.bankId }],
    conversion: { sources: ['order'], bulk: false },
    lines: [
      line('oil', '3', { sourceLineId: ordered?.id }),
      line('syrup', '2', { batch: { batchNo: 'B7' }, freeQty: toDecimal('1'), discountPct: toDecimal('10') }),
      line('phone', '1', { serialNos: ['A-1'], components: [{ kind: 'cgst', rate: toDecimal('2.5') }] }),
    ],
  });
  await finalizer.finalizeNew(sale, { id: 'bill' });
  // Amending keeps the former state as revision 1 and raises the document to revision 2. That is
  // why the document has the new notes below, while the snapshot has 'Thank you'.
  await finalizer.amendInvoice('bill', { ...sale, notes: 'Come again' });

  expect(await invoiceOf(db, 'bill')).toMatchObject({
    id: 'bill',
    companyId,
    docType: 'sale',
    partyId: shop.customer,
    notes: 'Come again',
    exchangeRate: toDecimal('1'),
    docDiscount: toDecimal('0'),
    roundOffEnabled: true,
    reverseCharge: false,
    revision: 2,
    receivedOnBillMinor: 5_000n,
    receivedRows: [{ mode: 'upi', amountMinor: 5_000n, bankAccountId: shop.bankId }],
    source: null,
  });
  const lines = await read(db, InvoiceRepository.linesQuery('bill'), InvoiceRepository.mapLines);
  expect(lines).toMatchObject([
    { lineNo: 1, itemId: shop.oil, kind: 'item', qty: toDecimal('3'), components: null, batch: null, serialNos: [] },
    { lineNo: 2, batch: { batchNo: 'B7' }, freeQty: toDecimal('1'), discountPct: toDecimal('10') },
    { lineNo: 3, serialNos: ['A-1'], components: [{ kind: 'cgst', rate: toDecimal('2.5') }] },
  ]);
  const sources = await read(db, InvoiceRepository.lineSourcesQuery('bill'), InvoiceRepository.mapLineSources);
  // The other two lines were saved without a sourceLineId, so the map has a single entry, from the
  // line's id to the number of the order.
  expect(sources).toEqual(new Map([[lines[0]?.id, orderNo]]));
  const returnInput = { refInvoiceId: 'bill', lines: [line('oil', '1', { sourceLineId: lines[0]?.id })] };
  await finalizer.finalizeNew(documentInput('credit_note', returnInput), { id: 'return' });
  // The returned line does have a source, the line of the sale, but the query reports none for it.
  expect(await read(db, InvoiceRepository.lineSourcesQuery('return'), InvoiceRepository.mapLineSources)).toEqual(
    new Map(),
  );
  const taxes = await read(db, InvoiceRepository.taxesQuery('bill'), InvoiceRepository.mapTaxes);
  // Three lines give two rows, because taxes are summed up by rate and not kept by line.
  expect(taxes.map((tax) => `${tax.gstRate}% of ${tax.taxable}`)).toEqual(['12% of 894', '18% of 9000']);
  const revisions = await read(db, InvoiceRepository.revisionsQuery('bill'), InvoiceRepository.mapRevisions);
  expect(revisions).toMatchObject([
    { revision: 1, changedBy: shop.userId, snapshot: { invoice: { notes: 'Thank you' }, lines: [{}, {}, {}] } },
  ]);
  const links = await read(db, InvoiceRepository.sourceLinksQuery(['order', 'x']), InvoiceRepository.mapSourceLinks);
  expect(links).toMatchObject([{ sourceId: 'order', billId: 'bill', cancelled: false, deleted: false }]);
  // An empty list of ids must still give SQL that runs, and finds nothing.
  expect(await read(db, InvoiceRepository.sourceLinksQuery([]), InvoiceRepository.mapSourceLinks)).toEqual([]);
  for (const id of ['return', 'bill']) await finalizer.deleteInvoice(id);
  expect(await invoiceOf(db, 'bill')).toBeNull();
});

test('unreadable JSON from another version of the app leaves the rest of a record readable', () => {
  // The components are valid JSON, but contain a kind that is not accepted, so the whole list
  // becomes null. An unreadable unit factor falls back to 1, whereas an unreadable quantity
  // throws, so that no made-up quantity is shown.
  const line = { id: 'l', qty: '2', tax_components: '[{"kind":"vat","rate":"5"}]', unit_factor: 'x' };
  expect(InvoiceRepository.mapLine(line)).toMatchObject({
    qty: toDecimal('2'),
    components: null,
    unitFactor: toDecimal('1'),
  });
  expect(() => InvoiceRepository.mapLine({ id: 'l', qty: 'two' })).toThrow('Invalid argument');
  const snapshots = ['{"invoice":{"id":"i"}}', '{"lines":[]}', '{', null];
  // A revision stays in the result even if its snapshot cannot be read. Missing lines become an
  // empty list, but without an invoice the whole snapshot is null.
  const revisions = InvoiceRepository.mapRevisions(snapshots.map((snapshot) => ({ id: 'r', snapshot })));
  expect(revisions.map((revision) => revision.snapshot)).toEqual([
    { invoice: { id: 'i' }, lines: [] },
    null,
    null,
    null,
  ]);
});

test('a sale can be set off against open purchases, and against those it is already set off against', async () => {
  const { db, finalizer } = await openDocuments();
  const bill = (docType: 'sale' | 'purchase', docDate: string) => documentInput(docType, { partyId: trader, docDate });
  await finalizer.finalizeNew(bill('purchase', '2025-06-01'), { id: 'open' });
  await finalizer.finalizeNew(bill('purchase', '2025-06-01'), { id: 'settled' });
  await finalizer.finalizeNew({ ...bill('purchase', '2025-06-01'), paymentMode: 'cash' }, { id: 'cash' });
  await finalizer.finalizeNew(bill('sale', '2025-06-03'), { id: 'bill' });
  await finalizer.setBillLinks('bill', [{ invoiceId: 'settled', amountMinor: 11_800n }]);
  // Documents of one day are sorted by number, as text.
  await db.execute(
    "UPDATE invoices SET number = CASE id WHEN 'open' THEN '9' ELSE '10' END WHERE doc_type = 'purchase'",
  );

  const candidates = (billId: string, docTypes = ['purchase', 'expense']) => {
    const query = InvoiceRepository.linkCandidatesQuery({ companyId, partyId: trader, firmId, docTypes, billId });
    return read(db, query, (rows) =>
      InvoiceRepository.mapLinkCandidates(rows).map((row) => [row.invoiceId, row.availableMinor, row.linkedMinor]),
    );
  };
  // The set-off used up all of 'settled', yet for this bill its own link is added back: 0 open
  // plus 11_800 linked gives 11_800 available. 'cash' has neither a balance nor a link and is
  // missing. 'settled' comes first because '10' sorts before '9' as text.
  expect(await candidates('bill')).toEqual([
    ['settled', 11_800n, 11_800n],
    ['open', 11_800n, 0n],
  ]);
  // Without a bill there is no link to add back, so 'settled' has nothing available and drops out.
  expect(await candidates('')).toEqual([['open', 11_800n, 0n]]);
  expect(await candidates('bill', [])).toEqual([]);

  const linked = (id: string) => read(db, InvoiceRepository.billLinksQuery(id), InvoiceRepository.mapBillLinks);
  // The link was set on the sale but can be read from both sides, and each side gets the other
  // document.
  expect(await linked('bill')).toMatchObject([{ invoiceId: 'settled', docType: 'purchase', amountMinor: 11_800n }]);
  expect(await linked('settled')).toMatchObject([{ invoiceId: 'bill', docType: 'sale', amountMinor: 11_800n }]);
});

test('a supplier bill that was entered before is found, even if its number is written differently', async () => {
  const { db, finalizer } = await openDocuments();
  const purchase = documentInput('purchase', { supplierBillNo: 'INV-7' });
  await finalizer.finalizeNew(purchase, { id: 'first' });
  await finalizer.finalizeNew({ ...purchase, supplierBillNo: '' }, { id: 'unnamed' });
  const duplicatesOf = (supplierBillNo: string, more = {}) => {
    const input = { companyId, partyId: supplier, fy: '25-26', supplierBillNo, ...more };
    const query = InvoiceRepository.duplicateSupplierBillQuery(input);
    return read(db, query, (rows) => InvoiceRepository.mapDuplicateBills(rows).map((row) => row.id));
  };
  // Case and surrounding spaces do not count when numbers are compared.
  expect(await duplicatesOf(' inv-7 ')).toEqual(['first']);
  // excludeId keeps a saved bill from being reported as a duplicate of itself.
  expect(await duplicatesOf('INV-7', { excludeId: 'first' })).toEqual([]);
  expect(await duplicatesOf('INV-7', { fy: '24-25' })).toEqual([]);
  // 'unnamed' has an empty number too, but two missing numbers are not a match.
  expect(await duplicatesOf('')).toEqual([]);
  await finalizer.cancelInvoice('first', 'Entered twice');
  expect(await duplicatesOf('INV-7')).toEqual([]);
  // Drafts do not count, e.g. the copy of a refused purchase that is being entered again.
  await db.execute("UPDATE invoices SET status = 'draft', number = NULL WHERE id = 'first'");
  expect(await duplicatesOf('INV-7')).toEqual([]);
});

test('a firm has at most one selected prefix for a document type', async () => {
  const { db, documents } = await openDocuments();
  const owner = { companyId, firmId, docType: 'sale' };
  const prefixes = () =>
    read(db, InvoiceRepository.docPrefixesQuery(companyId), (rows) =>
      InvoiceRepository.mapDocPrefixes(rows).map((row) => `${row.docType} ${row.prefix}${row.selected ? ' *' : ''}`),
    );
  const first = await documents.addDocPrefix({ orgId, ...owner, prefix: 'A/', select: true });
  // Prefixes that differ in case are separate. Adding this one unselected leaves the selection on
  // 'A/'.
  const second = await documents.addDocPrefix({ orgId, ...owner, prefix: 'a/', select: false });
  await documents.addDocPrefix({ orgId, ...owner, docType: 'estimate', prefix: 'A/', select: true });
  expect(await prefixes()).toEqual(['estimate A/ *', 'sale A/ *', 'sale a/']);
  // The prefix exists already, so its id comes back and no second row is added. Selecting it takes
  // the selection away from 'A/', but not from the estimate prefix, as each document type has its
  // own.
  expect(await documents.addDocPrefix({ orgId, ...owner, prefix: 'a/', select: true })).toBe(second);
  expect(await prefixes()).toEqual(['estimate A/ *', 'sale A/', 'sale a/ *']);
  // Selecting the prefix that is already selected must write nothing. Whole rows are compared, so
  // a change in any column would show.
  const before = await db.getAll('SELECT * FROM doc_prefixes ORDER BY id');
  await documents.selectDocPrefix({ ...owner, id: second });
  expect(await db.getAll('SELECT * FROM doc_prefixes ORDER BY id')).toEqual(before);
  await documents.selectDocPrefix({ ...owner, id: null });
  expect(await prefixes()).toEqual(['estimate A/ *', 'sale A/', 'sale a/']);
  // The prefix is selected just before it is deleted, to show that deleting also clears the
  // selection. The row itself remains in the table as pending, although the list no longer has it.
  await documents.selectDocPrefix({ ...owner, id: first });
  await documents.deleteDocPrefix(first);
  expect(await prefixes()).toEqual(['estimate A/ *', 'sale a/']);
  expect(await db.get('SELECT selected, sync_status FROM doc_prefixes WHERE id = ?', [first])).toEqual({
    selected: 0,
    sync_status: 'pending',
  });
});

test('saved terms keep their position in the list unless it is changed', async () => {
  const { db, documents } = await openDocuments();
  const term = { orgId, companyId, title: 'No returns', body: 'None', appliesTo: ['sale'] };
  const id = await documents.saveDocTerm({ ...term, sortOrder: 2 });
  await documents.saveDocTerm({ ...term, title: 'Warranty', appliesTo: [] });
  // Saving with an id changes that term. As no sortOrder is given, its 2 stays, whereas the new
  // term above starts at 0 without one. The quote in the body must be stored as text and not end
  // up as part of the SQL.
  await documents.saveDocTerm({ ...term, id, body: "x' OR 1=1 --" });
  // Broken JSON in applies_to must not hide the term: it is listed with an empty appliesTo.
  await addRow(db, 'doc_terms', { id: 'spoilt', title: 'old', applies_to: '{', sort_order: 2 });
  const terms = () => read(db, InvoiceRepository.docTermsQuery(companyId), InvoiceRepository.mapDocTerms);
  expect(await terms()).toMatchObject([
    { title: 'Warranty', appliesTo: [], sortOrder: 0 },
    { title: 'No returns', body: "x' OR 1=1 --", appliesTo: ['sale'], sortOrder: 2, syncStatus: 'pending' },
    { title: 'old', appliesTo: [] },
  ]);
  await documents.deleteDocTerm(id);
  expect((await terms()).map((each) => each.title)).toEqual(['Warranty', 'old']);
});

test('the custom fields of a document are saved in one transaction, and none is started without values', async () => {
  const { db, documents } = await openDocuments();
  await addRow(db, 'custom_field_defs', { id: 'colour', entity: 'invoice', type: 'text' });
  // The spy still calls the real method, so the second save below does reach the table.
  const openTransaction = vi.spyOn(db, 'writeTransaction');
  await documents.writeCustomValues({ orgId, companyId, invoiceId: 'bill', values: {} });
  expect(openTransaction).not.toHaveBeenCalled();
  // 'unknown' has no row in custom_field_defs, so it is dropped without an error. 'colour' is
  // defined as text, so its value goes into text_value.
  await documents.writeCustomValues({ orgId, companyId, invoiceId: 'bill', values: { colour: 'red', unknown: 1 } });
  const stored = await db.getAll('SELECT entity, entity_id, field_id, text_value FROM custom_field_values');
  expect(stored).toEqual([{ entity: 'invoice', entity_id: 'bill', field_id: 'colour', text_value: 'red' }]);
});

test('number series and numbering devices of a company are listed', async () => {
  const { db, finalizer } = await openDocuments();
  // Finalizing the first sale sets up the series and uses number 1, so the next number is 2.
  await finalizer.finalizeNew(documentInput('sale'));
  await addRow(db, 'numbering_devices', { id: 'd', device_id: 'till', letter: 'B', letter_index: 1, sole: 1 });
  const series = await read(db, InvoiceRepository.seriesQuery(companyId, '25-26'), InvoiceRepository.mapSeries);
  expect(series).toMatchObject([{ firmId, docType: 'sale', fy: '25-26', nextNumber: 2, syncStatus: 'pending' }]);
  const devices = InvoiceRepository.numberingDevicesQuery(companyId);
  expect(await read(db, devices, InvoiceRepository.mapNumberingDevices)).toMatchObject([
    { deviceId: 'till', sole: true },
  ]);
});
