import { beforeEach, describe, expect, test, vi } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import type { Finalizer } from '../finalizer/finalizer';
import { LedgerQueries } from '../ledger/ledgerQueries';
import { PartyRepository } from '../parties/partyRepository';
import { AppSchema } from '../schema/schema';
import { StockRepository } from '../stock/stockRepository';
import { Hlc } from '../store/clock';
import type { CompanyDatabase, Row, SqlValue } from '../store/database';
import { depositInput, documentInput, line, openBooks, paymentInput } from '../testing/books';
import { addRow, addSetting, shop } from '../testing/company';
import { ServerCopy } from '../testing/serverCopy';
import { keepRefused } from './kept';
import { recreateAsDraft } from './notices';
import { RejectionHandler } from './rejectionHandler';

let db: CompanyDatabase;
let finalizer: Finalizer;
let stock: StockRepository;
let handler: RejectionHandler;
const errors = vi.fn();

beforeEach(async () => {
  ({ db, finalizer } = await openBooks());
  await addSetting(db, 'godown.enabled', true);
  stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  errors.mockReset();
  handler = new RejectionHandler({ db, deviceId: shop.deviceId, onError: errors });
});

const { orgId, companyId, godownId: branchId } = shop;
const syncedTables = AppSchema.tables.filter((table) => !table.localOnly).map(({ name }) => name);
const notBooks = new Set(['number_series', 'sync_rejections']);
const BOOKS_SQL = syncedTables
  .filter((name) => !notBooks.has(name))
  .map((name) => `SELECT '${name}' AS name, id, data FROM ps_data__${name}`)
  .join(' UNION ALL ');
const books = () => db.getAll(`${BOOKS_SQL} ORDER BY name, id`);

/** Marks all rows as confirmed by the server. */
async function confirm() {
  for (const name of syncedTables) {
    await db.execute(
      `UPDATE ps_data__${name} SET data = json_set(data, '$.sync_status', 'synced') WHERE data ->> 'sync_status' = 'pending'`,
    );
  }
}

const rejection = (docType: string, documentId: string, payload: object = {}, more: Record<string, SqlValue> = {}) => ({
  id: `no-${documentId}`,
  company_id: companyId,
  device_id: shop.deviceId,
  document_id: documentId,
  doc_type: docType,
  reason: 'validation_failed',
  message: 'No',
  payload: JSON.stringify(payload),
  ...more,
});

const notices = async (): Promise<Row[]> =>
  (await db.getAll('SELECT * FROM rejected_documents ORDER BY rejected_at, id')).map(
    ({ id, doc_type, number, payload }) => ({ id, doc_type, number, ...JSON.parse(`${payload}`) }),
  );

const cash = depositInput(500n);
const put = { Op: 'PUT' };
const patch = { Op: 'PATCH' };
const opening = { orgId, companyId, branchId, itemId: shop.soap, costPerUnit: toDecimal('2') };
const day = (date: string) => new Date(`${date}T00:00:00.000Z`);

describe('a refused new record is removed completely, and its notice keeps its contents', () => {
  const threeLines = documentInput('sale', { lines: [line('soap', '1'), line('oil', '2'), line('cup', '3')] });
  const boxes = { orgId, companyId, fromGodownId: shop.godownId, toGodownId: shop.otherGodownId, date: '2025-06-15' };
  const payment = paymentInput(5000n, { links: [{ invoiceId: 'bill', amountMinor: 4000n }] });

  test.each([
    [
      'a sale of three lines',
      () => finalizer.finalizeNew(threeLines, { id: 'new' }),
      rejection('sale', 'new', { invoice: put }),
      { doc_type: 'sale', number: '2', invoice: { number: '2' }, lines: [1, 2, 3].map((line_no) => ({ line_no })) },
    ],
    [
      'a payment for a bill',
      () => finalizer.finalizePayment(payment, { id: 'new' }),
      rejection('payment_in', 'new', { payment: put }),
      { doc_type: 'payment_in', payment: { amount_minor: 5000 }, links: [{ invoice_id: 'bill' }] },
    ],
    [
      'cash taken to the bank',
      () => finalizer.saveTransfer(cash, { id: 'new' }),
      rejection('cash_transfer', 'new', { transfer: put }),
      { doc_type: 'cash_transfer', number: '', transfer: { amount_minor: 500 } },
    ],
    [
      'goods moved to another godown',
      () =>
        finalizer.saveStockTransfer(
          { ...boxes, lines: [{ itemId: shop.soap, qty: toDecimal('5') }] },
          { id: 'new', confirmShort: true },
        ),
      rejection('stock_transfer', 'new', { stock_transfer: put }),
      { doc_type: 'stock_transfer', number: '', stock_transfer: { id: 'new' }, lines: [{ qty: '5' }] },
    ],
  ])('%s', async (_, save, refused, notice) => {
    await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
    await confirm();
    const before = await books();
    await save();
    await handler.handle(refused);
    expect(await books()).toEqual(before);
    expect(await notices()).toMatchObject([{ id: 'new', ...notice }]);
  });
});

describe('a refused edit loses only its postings, since the sync client restores the record', () => {
  const parties = () => new PartyRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const owes = { side: 'receivable', amountMinor: 900n, asOf: '2025-04-01' } as const;
  const headers = new Set(['invoices', 'invoice_lines', 'invoice_taxes', 'payments', 'payment_allocations', 'items']);
  const posted = async () =>
    (await books()).filter(({ name }) => !headers.has(`${name}`) && name !== 'cash_transfers' && name !== 'parties');

  test.each([
    [
      'a bill',
      () => finalizer.amendInvoice('bill', documentInput('sale', { lines: [line('soap', '9')] })),
      rejection('sale', 'bill', { invoice: patch }),
      { doc_type: 'sale_edit', number: '1', edit: true, invoice_id: 'bill' },
    ],
    [
      'a payment, also when the server does not say what was refused',
      () => finalizer.amendPayment('paid', paymentInput(7000n)),
      { ...rejection('payment_in', 'paid'), payload: 'not JSON' },
      { doc_type: 'payment_in_edit', edit: true, payment_id: 'paid' },
    ],
    [
      'a transfer',
      () => finalizer.amendTransfer('moved', { ...cash, amountMinor: 900n }),
      rejection('cash_transfer', 'moved', { transfer: patch }),
      { doc_type: 'cash_transfer_edit', edit: true, transfer_id: 'moved' },
    ],
    [
      'the opening balance of a party',
      () => parties().save({ orgId, companyId, id: shop.customer, fields: {}, opening: owes }),
      rejection('party_opening', shop.customer),
      { doc_type: 'party_opening', number: 'Asha', party_id: shop.customer },
    ],
    [
      'a set-off of two bills',
      () => finalizer.setBillLinks('bill', [{ invoiceId: 'bought', amountMinor: 100n }]),
      rejection('bill_link', 'link'),
      { doc_type: 'bill_link_edit', number: '1', edit: true, bill_link_id: 'link' },
    ],
  ])('%s', async (_, edit, refused, notice) => {
    const party = { partyId: shop.trader };
    await finalizer.finalizeNew(documentInput('sale', party), { id: 'bill' });
    await finalizer.finalizeNew(documentInput('purchase', party), { id: 'bought' });
    await finalizer.finalizePayment(paymentInput(5000n), { id: 'paid' });
    await finalizer.saveTransfer(cash, { id: 'moved' });
    await confirm();
    const before = await posted();
    await edit();
    expect(await posted()).not.toEqual(before);
    await db.execute("UPDATE ps_data__bill_links SET id = 'link'");
    await handler.handle(refused);
    expect(await posted()).toEqual(before);
    expect(await notices()).toMatchObject([{ id: refused.id, ...notice }]);
  });
});

describe('refused changes of the stock', () => {
  const stated = async () => {
    const { opening_qty, opening_price, opening_as_of } = await db.get('SELECT * FROM items WHERE id = ?', [shop.soap]);
    return `${opening_qty} at ${opening_price} since ${opening_as_of}`;
  };

  test('a refused opening stock restores the one before it', async () => {
    await stock.recordOpeningStock({ ...opening, qty: toDecimal('10'), asOf: day('2025-04-10') });
    await stock.recordOpeningStock({ ...opening, qty: toDecimal('12'), asOf: day('2025-04-01') });
    await confirm();
    await stock.recordOpeningStock({ ...opening, qty: toDecimal('20'), asOf: day('2025-04-05') });
    const movement = { item_id: shop.soap, source_type: 'opening' };
    await handler.handle(rejection('stock_event', shop.soap, { stock: [{ Data: movement }] }));
    expect(await stated()).toBe('12 at 2 since 2025-04-01');
    expect(await notices()).toMatchObject([{ doc_type: 'stock_opening', number: 'Soap', stock: [movement] }]);
  });

  test('a refused first opening stock leaves no opening stock', async () => {
    await stock.recordOpeningStock({ ...opening, qty: toDecimal('20'), asOf: day('2025-04-05') });
    await handler.handle(rejection('stock_event', shop.soap));
    expect(await stated()).toBe('0 at 0 since ');
  });

  test('a refused adjustment is removed with its postings, and an unknown change gets no notice', async () => {
    const before = await books();
    await stock.adjustStock({ ...opening, delta: toDecimal('-3') });
    const { source_id } = await db.get('SELECT source_id FROM stock_movements');
    await handler.handle(rejection('stock_event', `${source_id}`));
    expect(await books()).toEqual(before);
    await handler.handle(rejection('stock_event', 'unknown'));
    expect(await notices()).toMatchObject([{ doc_type: 'stock_adjustment', number: 'Soap' }]);
  });
});

describe('a notice has the contents of a record that was removed before the reason arrived', () => {
  const party = { fields: { name: 'Ravi' }, opening: { side: 'receivable', amountMinor: 900n, asOf: '2025-04-01' } };
  const parties = () => new PartyRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const sourceOf = async (table: string) => `${(await db.get(`SELECT source_id FROM ${table}`)).source_id}`;

  /**
   * Refuses the last transaction, and removes its rows as the sync client would. Returns the id of one of its changes.
   */
  async function refuse(): Promise<string> {
    let last = await db.getNextCrudTransaction();
    for (let next = last; next; next = await db.getNextCrudTransaction()) {
      last = next;
      await next.complete();
    }
    if (!last) throw new Error('nothing waits');
    await keepRefused(db, last);
    await keepRefused(db, last);
    for (const { table, id } of last.crud) await db.execute(`DELETE FROM ps_data__${table} WHERE id = ?`, [id]);
    return `${last.transactionId}:${last.crud[0]?.clientId}`;
  }

  test.each([
    [
      'an adjustment of stock',
      () => stock.adjustStock({ ...opening, delta: toDecimal('-3') }),
      async () => rejection('stock_event', await sourceOf('stock_movements')),
      { doc_type: 'stock_adjustment', number: 'Soap', stock: [{ qty_delta: '-3' }] },
    ],
    [
      'a new party with an opening balance',
      () => parties().save({ orgId, companyId, ...party } as Parameters<PartyRepository['save']>[0]),
      async () => rejection('party_opening', await sourceOf('journal_entries')),
      { doc_type: 'party_opening', number: 'Ravi' },
    ],
    [
      'a set-off of two bills',
      () => finalizer.setBillLinks('bill', [{ invoiceId: 'bought', amountMinor: 100n }]),
      async () => rejection('bill_link', `${(await db.get('SELECT id FROM bill_links')).id}`),
      { doc_type: 'bill_link_edit', number: '1', edit: true },
    ],
  ])('%s', async (_, save, refused, notice) => {
    const traded = { partyId: shop.trader };
    if (notice.doc_type === 'bill_link_edit') {
      await finalizer.finalizeNew(documentInput('sale', traded), { id: 'bill' });
      await finalizer.finalizeNew(documentInput('purchase', traded), { id: 'bought' });
    }
    await save();
    const row = await refused();
    const op_id = await refuse();
    expect(await notices()).toMatchObject([{ number: notice.number }]);
    await handler.handle({ ...row, op_id });
    expect(await notices()).toMatchObject([{ id: row.id, ...notice }]);
  });

  test('a bill that was edited before its refusal arrived has one notice, with its latest lines', async () => {
    await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
    const firstSave = await db.getNextCrudTransaction();
    if (firstSave) await keepRefused(db, firstSave);
    await firstSave?.complete();
    await finalizer.amendInvoice('bill', documentInput('sale', { lines: [line('oil', '9')] }));
    await refuse();
    await handler.handle(rejection('sale', 'bill', { invoice: put }));
    await handler.handle({ ...rejection('sale', 'bill', { invoice: patch }), id: 'second' });
    expect(await notices()).toMatchObject([{ id: 'bill', lines: [{ qty: '9' }] }]);
  });
});

test('payments linked to a refused bill can be used again', async () => {
  const party = { partyId: shop.trader };
  await finalizer.finalizeNew(documentInput('purchase', party), { id: 'bought' });
  await finalizer.finalizePayment(paymentInput(3000n, party), { id: 'advance' });
  await finalizer.finalizeNew(documentInput('sale', { ...party, usesAdvance: true }), { id: 'refused' });
  const paid = paymentInput(5000n, { ...party, links: [{ invoiceId: 'refused', amountMinor: 5000n }] });
  await finalizer.finalizePayment(paid, { id: 'paid' });
  await finalizer.setBillLinks('refused', [{ invoiceId: 'bought', amountMinor: 100n }]);
  await handler.handle(rejection('sale', 'refused', { invoice: put }));

  // The server may have accepted these links, so their deletion must be uploaded.
  const copy = new ServerCopy();
  const deletedLinks = (await copy.receive(db)).filter(({ columns }) => columns.deleted_at);
  expect(deletedLinks.map(({ table }) => table)).toEqual(['payment_allocations', 'payment_allocations', 'bill_links']);
  await finalizer.finalizeNew(documentInput('sale', party), { id: 'again' });
  await finalizer.setPaymentLinks('advance', [{ invoiceId: 'again', amountMinor: 3000n }]);
  await finalizer.setPaymentLinks('paid', [{ invoiceId: 'again', amountMinor: 5000n }]);
  await finalizer.setBillLinks('again', [{ invoiceId: 'bought', amountMinor: 11_800n - 8000n }]);
});

test.each([
  ['duplicate_number', 42, 42],
  ['duplicate_number', 0, 0],
  ['duplicate_number', null, 7],
  ['period_locked', 42, 7],
])('after "%s" with next number %s, the series continues at %s', async (reason, next, expected) => {
  await addRow(db, 'number_series', { id: 'series', next_number: 7 });
  const before = await db.get("SELECT * FROM number_series WHERE id = 'series'");
  await handler.handle(rejection('', 'gone', {}, { reason, series_id: 'series', series_next_number: next }));
  expect(await db.get("SELECT * FROM number_series WHERE id = 'series'")).toEqual({ ...before, next_number: expected });
  expect(await notices()).toEqual([]);
});

describe('while the handler watches', () => {
  const addRejection = (row: Record<string, SqlValue>) => addRow(db, 'sync_rejections', row);
  const handled = async () => (await db.getAll('SELECT id FROM local_rejections_handled')).map(({ id }) => id);

  test('it handles existing and new refusals once each, and finishes them before it stops', async () => {
    const handle = vi.spyOn(handler, 'handle');
    for (const id of ['a', 'b', 'c']) await finalizer.finalizeNew(documentInput('sale'), { id });
    await addRejection(rejection('sale', 'a'));
    await addRejection(rejection('sale', 'c', {}, { device_id: 'another' }));
    handler.start();
    handler.start();
    await vi.waitFor(async () => expect(await handled()).toEqual(['no-a']));
    await addRejection(rejection('sale', 'b'));
    await db.execute("UPDATE sync_rejections SET message = 'seen'");
    await vi.waitFor(() => expect(handle).toHaveBeenCalledTimes(2));
    await handler.stop();
    expect(await handled()).toEqual(['no-a', 'no-b']);
    expect((await notices()).map(({ id }) => id)).toEqual(['a', 'b']);
    expect(errors).not.toHaveBeenCalled();
  });

  test('after a failure, which is reported once, the bill is kept, and the next change tries again', async () => {
    await finalizer.finalizeNew(documentInput('sale'), { id: 'a' });
    const before = await books();
    await db.execute(
      `CREATE TRIGGER ps_broken BEFORE DELETE ON ps_data__invoices BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
    );
    await addRejection(rejection('sale', 'a'));
    handler.start();
    await vi.waitFor(() => expect(errors).toHaveBeenCalled());
    expect(await books()).toEqual(before);
    expect([await notices(), await handled()]).toEqual([[], []]);
    await db.execute('DROP TRIGGER ps_broken');
    await addRejection(rejection('sale', 'b'));
    await vi.waitFor(async () => expect(await handled()).toEqual(['no-a', 'no-b']));
    await handler.stop();
    expect(errors).toHaveBeenCalledTimes(1);
  });
});

test('the notice of a removed record has the name that came with the refusal', async () => {
  const before = await books();
  await handler.handle(rejection('other', 'salt', { name: 'Salt' }));
  await handler.handle(rejection('stock_event', 'tea', { name: 'Tea', stock: [{ Data: { item_id: 'tea' } }] }));
  expect((await notices()).map(({ doc_type, number }) => [doc_type, number])).toEqual([
    ['other', 'Salt'],
    ['stock_adjustment', 'Tea'],
  ]);
  expect(await books()).toEqual(before);
});

test('a discarded notice is no longer open', async () => {
  await finalizer.finalizeNew(documentInput('sale'), { id: 'a' });
  await handler.handle(rejection('sale', 'a'));
  const { sql, params } = LedgerQueries.rejectedDocumentsQuery(companyId);
  expect(await db.getAll(sql, params)).toHaveLength(1);
  await handler.discard('a');
  expect(await db.getAll(sql, params)).toEqual([]);
});

describe('a refused draft that was made from a refused bill', () => {
  async function refusedTwice() {
    await finalizer.finalizeNew(documentInput('sale'), { id: 'bill' });
    await handler.handle(rejection('sale', 'bill', { invoice: { Op: 'PUT' } }));
    const { payload } = await db.get('SELECT payload FROM rejected_documents');
    const draftId = await recreateAsDraft(db, { id: 'bill', payload: `${payload}` }, device);
    return { draftId, refuseDraft: () => handler.handle(rejection('sale', draftId, { invoice: { Op: 'PUT' } })) };
  }
  const device = { hlc: new Hlc(shop.deviceId), deviceId: shop.deviceId };
  const list = () => db.getAll('SELECT id, resolution FROM rejected_documents');

  test('gets no second notice', async () => {
    const { draftId, refuseDraft } = await refusedTwice();
    const change = { clientId: 1, table: 'invoices', op: 'PUT', id: draftId } as const;
    await keepRefused(db, { transactionId: 7, crud: [change] });
    await refuseDraft();
    expect(await list()).toEqual([{ id: 'bill', resolution: null }]);
    expect(await db.getAll('SELECT id FROM invoices')).toEqual([]);
  });

  test.each([
    [null, null],
    ['recreated', 'recreated'],
  ])('loses the second notice of an older version, whose resolution was "%s"', async (resolution, kept) => {
    const { draftId, refuseDraft } = await refusedTwice();
    await refuseDraft();
    await db.execute('INSERT INTO rejected_documents (id, resolution, resolved_at) VALUES (?, ?, ?)', [
      draftId,
      resolution,
      resolution && '2026-01-01',
    ]);
    handler.start();
    await handler.stop();
    expect(await list()).toEqual([{ id: 'bill', resolution: kept }]);
  });
});
