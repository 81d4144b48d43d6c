/*
 * Pins down the rules that document lists share, as plain function calls without a database or a
 * rendered screen. Periods and amounts go through the comparison rules, a mapped database row
 * through the cells of the table, and column filters through the preset for the export. Messages
 * come from the English texts, so a changed wording fails here too.
 */
import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { mapInvoiceListRow } from '@/data/documents/invoiceList';
import type { ColumnFilters } from '@/data/store/columnFilter';
import { changeView, previousPeriod } from './comparison';
import { purchasesHubTabOf, salesHubTabOf } from './hubs';
import { salesFilterColumns, salesRowCells, salesTableColumns } from './salesColumns';
import { salesExportPreset } from './salesExportPreset';

const { t } = createFormatter('en', english);

// A custom range is compared with as many days directly before it: 10 to 19 March are ten days,
// and so are 28 February to 9 March. A range that ends before it starts, and a period without
// bounds, have nothing to be compared with and give null.
test.each([
  ['today', '2025-03-01', '2025-03-01', '2025-02-28 2025-02-28 vs yesterday'],
  ['week', '2025-03-03', '2025-03-09', '2025-02-24 2025-03-02 vs last week'],
  ['month', '2025-03-01', '2025-03-31', '2025-02-01 2025-02-28 vs last month'],
  ['last_month', '2025-03-01', '2025-03-31', '2025-02-01 2025-02-28 vs February'],
  ['quarter', '2025-04-01', '2025-06-30', '2025-01-01 2025-03-31 vs last quarter'],
  ['fy', '2023-03-01', '2024-02-29', '2022-03-01 2023-02-29 vs last year'],
  ['custom', '2025-03-10', '2025-03-19', '2025-02-28 2025-03-09 vs previous period'],
  ['custom', '2025-03-19', '2025-03-18', null],
  ['all', null, null, null],
] as const)('"%s" from %s to %s is compared with %s', (period, from, to, expected) => {
  const before = previousPeriod(period, { from, to });
  expect(before && `${before.from} ${before.to} ${t(before.label, before.values ?? {})}`).toBe(expected);
});

// The direction follows the rounded percentage: one unit less than 10,000,000 rounds to 0% and
// counts as flat. Nothing can be divided by an earlier 0, so a rise from there is given as 100%.
test.each([
  [150n, 100n, '50%', 'up', 'success'],
  [50n, 100n, '-50%', 'down', 'danger'],
  [0n, 0n, '0%', 'flat', 'neutral'],
  [5n, 0n, '100%', 'up', 'success'],
  [9_999_999n, 10_000_000n, '0%', 'flat', 'neutral'],
])('%s against %s is %s, %s', (now, before, text, direction, tone) => {
  expect(changeView(now, before)).toMatchObject({ text, direction, tone });
});

test('purchases have fewer columns than sales, and loyalty points have one only while they are switched on', () => {
  // Loyalty is passed as switched on here, yet a purchase still gets no such column.
  expect(salesTableColumns('purchase', true).join()).toBe('date,number,party,payment_type,amount,balance,due,status');
  expect([true, false].map((on) => salesTableColumns('sale', on).length)).toEqual([10, 9]);
  const { balance, payment_type, txn } = salesFilterColumns('purchase', t, [{ id: 'b', name: 'Current' }]);
  expect(balance.label).toBe('stb_colBalanceDue');
  expect(payment_type.options?.map(({ label }) => label)).toEqual(['Cash', 'Cheque', 'Current']);
  expect(txn.options?.map(({ id }) => id)).toEqual(['purchase', 'purchase_cancelled']);
});

test("a row's cells show how late a bill is, and no amounts of a cancelled one", () => {
  const bill = { doc_type: 'sale', doc_date: '2025-03-01', doc_time: '00:05', due_date: '2025-03-08', number: 'S1' };
  const cells = (today: string, status = 'finalized') =>
    salesRowCells(mapInvoiceListRow({ ...bill, status, grand_total_minor: 118_000, balance_minor: 118_000 }), today, t);
  // The bill was due on 8 March, so on 20 March it is 12 days late. Amounts are in minor units:
  // 118,000 become 1180.00.
  expect(cells('2025-03-20')).toMatchObject({
    date: '01/03/2025, 12:05 AM',
    balance: '1180.00',
    due: '08/03/2025',
    status: { text: 'Overdue 12 days', tone: 'warning' },
  });
  // On the due day itself a bill is not late yet.
  expect(cells('2025-03-08').status).toEqual({ text: 'Unpaid', tone: 'danger', icon: 'clock' });
  expect(cells('2025-03-20', 'cancelled')).toMatchObject({ amount: null, loyalty: null, balance: null, due: '' });
});

test("a list's filters become those of its report", () => {
  const preset = (columns: ColumnFilters) =>
    salesExportPreset({ docType: 'sale', from: null, to: null, branchId: null, firmId: 'f', columns }, '2025-03-20');
  const doc_type = { kind: 'list', values: ['sale'] } as const;
  const amount = { kind: 'number', op: 'gt', value: '5' } as const;
  const txn = { kind: 'list', values: ['sale_cancelled'] } as const;
  const paid = { kind: 'status', value: 'paid' } as const;
  // Open bounds become the earliest day and today. The loyalty filter is dropped because the
  // report has no such column, and the missing branch leaves no parameter.
  expect(preset({ amount, loyalty: amount, txn: doc_type })).toEqual({
    params: { firm_id: 'f' },
    from: '2000-01-01',
    to: '2025-03-20',
    filters: { doc_type, total: amount },
    lazy: true,
  });
  expect(preset({ txn }).filters.status).toEqual({ kind: 'status', value: 'cancelled' });
  // The status column's own filter is copied after the one derived from txn, and replaces it.
  expect(preset({ txn, status: paid }).filters.status).toBe(paid);
});

test('a path selects the tab that it lies under', () => {
  // The second path names no tab but a document, and so falls to the invoices.
  expect(['/sales/estimates/e', '/sales/s', '/sales/payments'].map(salesHubTabOf).join()).toBe(
    'estimates,invoices,payments',
  );
  expect(['/purchases/expenses/new', '/purchases/p'].map(purchasesHubTabOf).join()).toBe('expenses,bills');
});
