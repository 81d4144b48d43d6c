/*
 * Checks the queries for the document list, its count and totals, and the settlement of one
 * document, each together with the mapper for its rows. Documents reach the test database in two
 * ways: the first test posts them through the finalizer, while later tests write table rows
 * directly with openSales to control single columns. Filter checks go through listed, which also
 * holds the count query to the same result. Amounts are in minor units, so 100_000 stands for
 * 1000.00.
 */
import { expect, test, vi } from 'vitest';
import type { CompanyDatabase, SqlValue } from '../store/database';
import { watchQuery } from '../store/watchQuery';
import { documentInput, line, openBooks, paymentInput } from '../testing/books';
import { addRow, addSetting, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import type { InvoiceListFilter } from './invoiceFilter';
import { InvoiceRepository } from './invoiceRepository';

const { companyId, customer, trader } = shop;
/**
 * Fixed, because the filter carries this day and overdue is decided against it. With the real
 * date, the expected results would change over time.
 */
const today = '2024-03-31';
const sales = { companyId, docType: 'sale', today } as const;

const totalsOf = (db: CompanyDatabase, filter: Partial<InvoiceListFilter> = {}) =>
  read(db, InvoiceRepository.totalsQuery({ ...sales, ...filter }), InvoiceRepository.mapTotals);

/** Ids of the listed documents, in order. Also checks that the count query agrees. */
async function listed(db: CompanyDatabase, filter: Partial<InvoiceListFilter> = {}) {
  const fullFilter = { ...sales, ...filter };
  const { rows } = await read(db, InvoiceRepository.invoicesQuery(fullFilter), InvoiceRepository.mapWindow);
  // The count query has no LIMIT, so both agree only while the filter sets no limit or offset and
  // the matches fit into one window. It also selects from invoices alone, so a condition that used
  // the joined party would fail here.
  expect(await read(db, InvoiceRepository.invoicesCountQuery(fullFilter), InvoiceRepository.mapCount)).toBe(
    rows.length,
  );
  return rows.map((row) => row.id).join(' ');
}

test('the document list shows paid, set-off and open amounts, and updates on every change', async () => {
  const { db, finalizer } = await openBooks();
  await addSetting(db, 'loyalty.enabled', true);
  await addRow(db, 'loyalty_ledger', {
    id: 'gift',
    party_id: trader,
    kind: 'adjust',
    points_c: 5_000,
    entry_date: '2024-01-01',
  });
  const sale = (amount: string, more: Parameters<typeof documentInput>[1] = {}) => {
    const lines = [line('plain', '1', { unitPrice: amount, taxCode: 'exempt' })];
    return documentInput('sale', { partyId: trader, docDate: '2024-03-01', lines, ...more });
  };
  await finalizer.finalizeNew(sale('100', { docType: 'purchase' }), { id: 'bought' });
  const onCredit = sale('1000', { dueDate: '2024-03-01', receivedRows: [{ mode: 'cash', amountMinor: 40_000n }] });
  await finalizer.finalizeNew(onCredit, { id: 'A' });
  const links = [{ invoiceId: 'A', amountMinor: 30_000n }];
  const receipt = paymentInput(30_000n, { partyId: trader, payDate: '2024-03-02', links });
  await finalizer.finalizePayment(receipt, { id: 'receipt' });
  // A has now received 40_000 in cash on the bill, 30_000 by the receipt and 10_000 by this
  // set-off. That makes the 80_000 received and 20_000 open in the list below.
  await finalizer.setBillLinks('A', [{ invoiceId: 'bought', amountMinor: 10_000n }]);
  await finalizer.finalizeNew(sale('500', { paymentMode: 'cash' }), { id: 'B' });
  await finalizer.finalizeNew(sale('700'), { id: 'C' });
  await finalizer.cancelInvoice('C', 'Returned');
  await finalizer.finalizeNew(sale('250', { loyaltyPointsC: 5_000n }), { id: 'D' });

  const onChange = vi.fn();
  const query = InvoiceRepository.invoicesQuery({ ...sales, sort: 'number' });
  const stop = watchQuery(
    db,
    query,
    (rows) =>
      InvoiceRepository.mapRows(rows).map((row) => `${row.id} ${row.status} ${row.receivedMinor} ${row.balanceMinor}`),
    onChange,
  );
  // B is a cash sale and counts as fully received. D costs 25_000, of which points cover 5_000:
  // they lower the balance to 20_000 but do not show up as money received.
  const list = ['A finalized 80000 20000', 'B finalized 50000 0', 'C cancelled 0 0', 'D finalized 0 20000'];
  await vi.waitFor(() => expect(onChange).toHaveBeenLastCalledWith(list));
  // As column values, overdue and unpaid exclude each other: A is open too, but is found as
  // overdue and not as unpaid. The separate status filter differs, as its unpaid includes overdue
  // documents.
  expect(await listed(db, { columns: { status: { kind: 'status', value: 'overdue' } } })).toBe('A');
  expect(await listed(db, { columns: { status: { kind: 'status', value: 'paid' } } })).toBe('B');
  expect(await listed(db, { columns: { status: { kind: 'status', value: 'unpaid' } } })).toBe('D');
  // Both filters given here must be ignored, as totals leave out cancelled documents and nothing
  // would remain. The total is 100_000 + 50_000 + 25_000 for A, B and D. Received is total minus
  // unpaid, 175_000 - 40_000, so it includes the 5_000 that D paid with points.
  expect(await totalsOf(db, { status: 'cancelled', columns: { number: { kind: 'status', value: 'x' } } })).toEqual({
    count: 3,
    totalMinor: 175_000n,
    unpaidMinor: 40_000n,
    receivedMinor: 135_000n,
    overdueMinor: 20_000n,
    loyaltyEarnedC: 1_700n,
    loyaltyValueMinor: 5_000n,
    convertedMinor: 0n,
  });

  await finalizer.cancelPayment('receipt', 'Bounced');
  await vi.waitFor(() => expect(onChange).toHaveBeenLastCalledWith(['A finalized 50000 50000', ...list.slice(1)]));
  stop();
});

/** Adds sales of 1000.00 on credit. The given columns replace these defaults. */
async function openSales(documents: Record<string, Record<string, SqlValue>>) {
  const db = await openTestCompany();
  const defaults = {
    doc_type: 'sale',
    status: 'finalized',
    doc_date: '2024-03-01',
    payment_mode: 'credit',
    grand_total_minor: 100_000,
    received_split: '',
  };
  for (const [id, columns] of Object.entries(documents)) await addRow(db, 'invoices', { ...defaults, id, ...columns });
  return db;
}

// Besides the columns given, every case has a payment of 30_000 and a set-off of 10_000 on a total
// of 100_000. With 80_000 on the bill, 120_000 has come in: received stops at 100_000 and 20_000
// is over. If points cover 5_000, just 95_000 is due in money, so 25_000 is over. A cash document
// has nothing over despite the 40_000 linked to it. On a cancelled one, the payment is over, but
// not the set-off or the money on the bill.
test.each<[string, Record<string, SqlValue>, expected: [received: bigint, balance: bigint, over: bigint]]>([
  ['paid on the bill, by payment and by set-off', { received_minor: 40_000 }, [80_000n, 20_000n, 0n]],
  ['no payment mode stands for credit', { payment_mode: null }, [40_000n, 60_000n, 0n]],
  ['paid too much', { received_minor: 80_000 }, [100_000n, 0n, 20_000n]],
  ['points are not received in money', { received_minor: 80_000, loyalty_value_minor: 5_000 }, [95_000n, 0n, 25_000n]],
  ['cash is all there', { payment_mode: 'cash', loyalty_value_minor: 5_000 }, [95_000n, 0n, 0n]],
  ['cancelled, with money still on it', { status: 'cancelled', received_minor: 5_000 }, [0n, 0n, 30_000n]],
])('settlement: %s', async (_, columns, [receivedMinor, balanceMinor, overMinor]) => {
  const db = await openSales({ bill: columns });
  const allocation = { invoice_id: 'bill', payment_id: 'paid', amount_minor: 30_000 };
  await addRow(db, 'payment_allocations', { id: 'a', ...allocation });
  // Deleted rows stay in the table with deleted_at set. If this one counted, the first case would
  // come to 110_000 and be overpaid instead of open.
  await addRow(db, 'payment_allocations', { id: 'gone', ...allocation, deleted_at: today });
  const link = { receivable_invoice_id: 'bill', payable_invoice_id: 'bought', amount_minor: 10_000 };
  await addRow(db, 'bill_links', { id: 'l', ...link });
  await addRow(db, 'bill_links', { id: 'gone', ...link, deleted_at: today });
  const settlement = await read(db, InvoiceRepository.settlementQuery('bill'), InvoiceRepository.mapSettlement);
  expect(settlement).toEqual({ receivedMinor, balanceMinor, overMinor });
});

test('each list filter finds the right documents', async () => {
  const split = (...rows: object[]) => ({ received_split: JSON.stringify(rows), received_minor: 100 });
  // The last four documents differ in one point each (draft, deleted, document type, company) and
  // must turn up in no result. Three of the others share a date, so created_at decides their
  // order. The due dates of cash and dead are long past, but one is paid and the other cancelled,
  // so neither is overdue.
  const db = await openSales({
    plain: { number: 'S-1', party_id: customer, due_date: '2024-03-31', created_at: '1' },
    late: {
      number: 'S-2',
      billing_name: 'Walk-in',
      due_date: '2024-03-01',
      firm_id: 'f',
      created_at: '2',
      grand_total_minor: 99_999,
    },
    later: { number: 'S-3', due_date: '2024-03-02', branch_id: 'b', grand_total_minor: 125_050, created_at: '3' },
    cash: { number: 's-4', payment_mode: 'cash', doc_date: '2024-03-05', due_date: '2024-01-01' },
    dead: { number: 'S-5', status: 'cancelled', doc_date: '2024-03-06', due_date: '2024-01-01' },
    upi: {
      number: 'S-6',
      doc_date: '2024-03-07',
      ...split({ mode: 'upi', bank_account_id: 'bank' }, { mode: 'cash' }),
    },
    spoilt: { number: 'S-7', doc_date: '2024-03-08', received_split: '[{"mode":', received_minor: 100 },
    card: { number: 'S-8', doc_date: '2024-03-09', received_mode: 'card', received_minor: 100_000 },
    draft: { status: 'draft' },
    deleted: { deleted_at: today },
    bought: { doc_type: 'purchase' },
    elsewhere: { company_id: 'other' },
  });
  // The ids are expected in list order, newest first by default. Sorting by number ignores case,
  // which puts s-4 between S-3 and S-5, and an unknown sort falls back to the date. For
  // overdue_30, late is exactly 30 days past due on 2024-03-31, while later has 29. The payment
  // type cash also finds upi, because the second row of its split is cash. A status list of two
  // values narrows nothing.
  const facts: [Partial<InvoiceListFilter>, string][] = [
    [{}, 'card spoilt upi dead cash later late plain'],
    [{ sort: 'number' }, 'plain late later cash dead upi spoilt card'],
    [{ sort: 'amount' }, 'later card spoilt upi dead cash plain late'],
    [{ sort: 'number; DROP' as 'number' }, 'card spoilt upi dead cash later late plain'],
    [{ id: 'late' }, 'late'],
    [{ partyId: customer }, 'plain'],
    [{ firmId: 'f', branchId: '' }, 'late'],
    [{ branchId: 'b' }, 'later'],
    [{ from: '2024-03-05', to: '2024-03-06' }, 'dead cash'],
    [{ search: ' asha ' }, 'plain'],
    [{ search: 'walk' }, 'late'],
    [{ search: '1,250.5' }, 'later'],
    [{ search: '1,250.5', hidesCosts: true }, ''],
    [{ search: '"upi"' }, 'upi'],
    [{ search: '"upi"', hidesCosts: true }, ''],
    [{ search: "x' OR 1=1 --" }, ''],
    [{ status: 'unpaid' }, 'spoilt upi later late plain'],
    [{ status: 'paid' }, 'card cash'],
    // A document that is due today is not overdue yet.
    [{ status: 'overdue' }, 'later late'],
    [{ status: 'cancelled' }, 'dead'],
    [{ columns: { status: { kind: 'status', value: 'overdue_30' } } }, 'late'],
    [{ columns: { status: { kind: 'list', values: ['partial'] } } }, 'spoilt upi'],
    [
      { columns: { status: { kind: 'list', values: ['partial', 'paid'] } } },
      'card spoilt upi dead cash later late plain',
    ],
    [{ columns: { txn: { kind: 'list', values: ['sale_cancelled'] } } }, 'dead'],
    [{ columns: { payment_type: { kind: 'list', values: ['cash'] } } }, 'upi cash'],
    [{ columns: { payment_type: { kind: 'list', values: ['bank', 'card'] } } }, 'card upi'],
    [{ columns: { party: { kind: 'text', op: 'contains', value: 'a' } } }, 'late plain'],
    [{ columns: { amount: { kind: 'number', op: 'eq', value: '1000' } } }, 'card spoilt upi cash plain'],
    [{ columns: { balance: { kind: 'number', op: 'lt', value: '1000' } } }, 'card spoilt upi cash late'],
    [{ columns: { due: { kind: 'date', op: 'lt', value: '2024-03-02' } } }, 'late'],
    [
      { columns: { number: { kind: 'text', op: 'exact', value: 'S-4' }, date: { kind: 'list', values: ['x'] } } },
      'cash',
    ],
  ];
  // The filter stands on both sides, so that a failure shows which one it belongs to.
  for (const [filter, ids] of facts) expect([filter, await listed(db, filter)]).toEqual([filter, ids]);
});

test('a window of the list has its offset, which is 0 if the window is empty', async () => {
  const db = await openSales({ a: { number: '1' }, b: { number: '2' }, c: { number: '3' } });
  // The offset is read from a column of the rows, so a window without rows has none to report.
  // With three documents, offset 2 still finds c, but offset 4 finds nothing.
  const windowAt = (offset: number) => {
    const query = InvoiceRepository.invoicesQuery({ ...sales, sort: 'number', limit: 2, offset });
    return read(db, query, (rows) => {
      const part = InvoiceRepository.mapWindow(rows);
      return [part.offset, ...part.rows.map((row) => row.id)];
    });
  };
  expect([await windowAt(0), await windowAt(2), await windowAt(4)]).toEqual([[0, 'a', 'b'], [2, 'c'], [0]]);
  expect(InvoiceRepository.mapTotals([])).toMatchObject({ count: 0, totalMinor: 0n, receivedMinor: 0n });
});

test('the list shows how far orders were billed, and the open balance of a party counts one document type', async () => {
  const db = await openSales({
    order: { doc_type: 'sale_order', number: '1' },
    part: { doc_type: 'sale_order', number: '2' },
    bill: { party_id: customer, received_minor: 40_000 },
    paid: { party_id: customer, payment_mode: 'cash' },
  });
  // The highest value of closes decides, so one closing link is enough to close order, whatever
  // its other links say. part has no such link, so its 100_000 is missing from convertedMinor.
  await addRow(db, 'document_links', { id: '1', source_id: 'order', bill_id: 'bill', closes: 0 });
  await addRow(db, 'document_links', { id: '2', source_id: 'order', bill_id: 'paid', closes: 1 });
  await addRow(db, 'document_links', { id: '3', source_id: 'part', bill_id: 'bill', closes: 0 });
  const orders = { ...sales, docType: 'sale_order', sort: 'number' } as const;
  const { rows } = await read(db, InvoiceRepository.invoicesQuery(orders), InvoiceRepository.mapWindow);
  expect(rows.map((row) => [row.linkCount, row.linkClosed])).toEqual([
    [2, true],
    [1, false],
  ]);
  expect((await totalsOf(db, orders)).convertedMinor).toBe(100_000n);
  const { sql, params } = InvoiceRepository.partyOpenQuery(companyId, customer, 'sale');
  // bill leaves 100_000 - 40_000 open. paid is a cash sale with balance 0, which keeps it out of
  // the count as well as the sum.
  expect(await db.get(sql, params)).toEqual({ n: 1, unpaid_minor: 60_000 });
});

test('counting a list reads only indexes, not the documents', async () => {
  const db = await openTestCompany();
  const filters: Partial<InvoiceListFilter>[] = [
    { firmId: 'f', from: today, to: today },
    { branchId: 'b', expenseAccountCode: 'RENT' },
    { partyId: customer },
    { search: '1,250' },
    {
      columns: {
        number: { kind: 'text', op: 'contains', value: '7' },
        amount: { kind: 'number', op: 'gt', value: '7' },
      },
    },
  ];
  for (const filter of filters) {
    const { sql, params } = InvoiceRepository.invoicesCountQuery({ ...sales, ...filter });
    const plan = await db.getAll(`EXPLAIN QUERY PLAN ${sql}`, params);
    const [step] = plan.filter((row) => String(row.detail).includes('ps_data__invoices'));
    // COVERING INDEX means that SQLite takes every column it needs from the index and does not
    // open the table row. A filter on a column outside the index would end that. If no step
    // matched, detail would be undefined and the test would fail too.
    expect([filter, step?.detail]).toEqual([filter, expect.stringContaining('COVERING INDEX')]);
  }
});
