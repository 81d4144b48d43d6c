/*
 * Checks the statement of one party, which lists invoices, payments and the opening balance
 * together. openStatement inserts rows directly into the tables and returns readers that run
 * windowQuery and, for a full list, countQuery with the same options. The tests then compare
 * columns, order, windows, filters and the hiding of cost amounts. "Today" is fixed at 2024-03-31,
 * so overdue days do not depend on the clock.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import type { SqlValue } from '../store/database';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { PartyRepository } from './partyRepository';
import { PartyTransactions, type PartyTxnOptions } from './partyTransactions';

const { orgId, companyId, trader } = shop;
const today = '2024-03-31';

async function openStatement(
  invoices: Record<string, Record<string, SqlValue>>,
  payments: Record<string, Record<string, SqlValue>> = {},
) {
  const db = await openTestCompany();
  const usual = { party_id: trader, status: 'finalized' };
  // Defaults for a credit sale of 100000 that a case overrides column by column. The key of a case
  // serves as both id and number, so sorting by number gives a predictable order.
  const bill = { doc_type: 'sale', doc_date: '2024-03-01', payment_mode: 'credit', grand_total_minor: 100_000 };
  for (const [id, columns] of Object.entries(invoices)) {
    await addRow(db, 'invoices', { ...usual, ...bill, id, number: id, ...columns });
  }
  for (const [id, columns] of Object.entries(payments)) {
    const payment = { kind: 'in', pay_date: '2024-03-02', amount_minor: 100_000 };
    await addRow(db, 'payments', { ...usual, ...payment, id, number: id, ...columns });
  }
  const rowsOf = async (options: PartyTxnOptions = {}, limit = 300, offset = 0) => {
    const allOptions = { today, ...options };
    const query = PartyTransactions.windowQuery(companyId, trader, limit, offset, allOptions);
    const rows = await read(db, query, PartyTransactions.mapRows);
    // 300 stands for the full list, which is when the number of rows must equal the count. Smaller
    // windows skip this check.
    if (limit === 300) {
      const count = PartyTransactions.countQuery(companyId, trader, allOptions);
      expect(await read(db, count, PartyTransactions.mapCount)).toBe(rows.length);
    }
    return rows;
  };
  const ids = async (...args: Parameters<typeof rowsOf>) => (await rowsOf(...args)).map((row) => row.id).join(' ');
  return { db, rowsOf, ids };
}

test('each row has its type, total, balance, due date and status', async () => {
  const { db, rowsOf } = await openStatement(
    {
      late: { due_date: '2024-03-01' },
      part: { received_minor: 400 },
      cash: { payment_mode: 'cash' },
      dead: { status: 'cancelled', due_date: '2024-03-01' },
      order: { doc_type: 'sale_order', received_minor: 400 },
      guess: { doc_type: 'estimate', due_date: '2024-03-01' },
      note: { doc_type: 'credit_note', due_date: '2024-03-01' },
      draft: { status: 'draft' },
      gone: { deleted_at: today },
      other: { party_id: shop.customer },
    },
    { paid: {}, spent: { kind: 'out' }, void: { status: 'cancelled' }, draft2: { status: 'draft' } },
  );
  // Leaves 100000 - 60000 = 40000 of 'paid' unused, while the second row uses up 'spent'
  // completely.
  const allocation = { payment_id: 'paid', invoice_id: 'elsewhere', amount_minor: 60_000 };
  await addRow(db, 'payment_allocations', { id: '1', ...allocation });
  await addRow(db, 'payment_allocations', { id: '2', ...allocation, payment_id: 'spent', amount_minor: 100_000 });
  const parties = new PartyRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const open = (amountMinor: number, asOf: string) =>
    parties.save({ orgId, companyId, id: trader, fields: {}, opening: { side: 'payable', amountMinor, asOf } });
  // The second opening reverses the first, so the statement shows one row with the net 2500 and
  // the date of the latest opening, not 9000 or two rows.
  await open(9_000, '2024-01-01');
  await open(2_500, '2024-02-01');

  const rows = await rowsOf({ sort: { column: 'number', dir: 'asc' } });
  // join turns null into an empty string, so a missing amount or date shows up below as extra
  // spaces.
  const shown = rows.map((row) =>
    [row.source, row.type, row.date, row.totalMinor, row.balanceMinor, row.dueDate, row.status, row.overdueDays].join(
      ' ',
    ),
  );
  // The opening has an empty number and sorts first; drafts, the deleted invoice and the other
  // customer's invoice are missing. From 2024-03-01 to 2024-03-31 are 30 overdue days. The order
  // has a balance, 100000 - 400 = 99600, but no status, and the estimate has neither. The credit
  // note shows no due date, so its days fall back to 0.
  expect(shown).toEqual([
    'opening opening_payable 2024-02-01 2500 2500   0',
    'invoice sale 2024-03-01 100000 0  paid 0',
    'invoice sale_cancelled 2024-03-01    cancelled 0',
    'invoice estimate 2024-03-01 100000    0',
    'invoice sale 2024-03-01 100000 100000 2024-03-01 overdue 30',
    'invoice credit_note 2024-03-01 100000 100000  overdue 0',
    'invoice sale_order 2024-03-01 100000 99600   0',
    'payment payment_in 2024-03-02 100000 40000  unused 0',
    'invoice sale 2024-03-01 100000 99600  partial 0',
    'payment payment_out 2024-03-02 100000 0  used 0',
    'payment payment_in_cancelled 2024-03-02    cancelled 0',
  ]);
  // With an opening of 0 the lines net to zero, and the row disappears instead of showing 0.
  await open(0, '2024-02-01');
  expect((await rowsOf()).some((row) => row.source === 'opening')).toBe(false);
});

test('the newest date comes first, and within a date the earliest time', async () => {
  const { ids } = await openStatement(
    {
      noon: { doc_time: '12:00', created_at: '1' },
      nine: { doc_time: '09:00', created_at: '2' },
      first: { created_at: '3', grand_total_minor: 500 },
      last: { doc_date: '2024-03-09' },
    },
    { paid: { pay_date: '2024-03-01', created_at: '4' } },
  );
  // Records without a time, such as payments, sort before 09:00 on their date, and created_at
  // decides between them: 3 before 4.
  expect(await ids()).toBe('last first paid nine noon');
  expect([await ids({}, 2), await ids({}, 2, 2), await ids({}, 2, 4)]).toEqual(['last first', 'paid nine', 'noon']);
  expect(await ids({ sort: { column: 'date', dir: 'asc' } })).toBe('first paid nine noon last');
  // Equal totals fall back to the default order, newest date first, even though the total is
  // ascending.
  expect(await ids({ sort: { column: 'total', dir: 'asc' } })).toBe('first last paid nine noon');
  // An unknown column is looked up, not put into the SQL, so the default order applies and the
  // direction has no effect.
  expect(await ids({ sort: { column: 'status; DROP', dir: 'asc' } })).toBe('last first paid nine noon');
});

test('each filter finds the matching rows', async () => {
  // On 2024-03-31, S-1 is overdue by 1 day and S-2 by 60. S-3 is paid in cash, and R-1 is unused.
  const { ids } = await openStatement(
    {
      'S-1': { due_date: '2024-03-30' },
      'S-2': { due_date: '2024-01-31', grand_total_minor: 125_050 },
      'S-3': { payment_mode: 'cash' },
    },
    { 'R-1': { amount_minor: 500 } },
  );
  // Typed amounts are in major units: '1,250.50' finds 125050, and a balance below '6' means below
  // 600, so 500 and 0 match. overdue_60 needs at least 60 days, which S-2 just reaches. Rows
  // without a due date fail the date filter. In the last case the filter on total has the wrong
  // kind and is ignored.
  const facts: [PartyTxnOptions, string][] = [
    [{ search: ' r- ' }, 'R-1'],
    [{ search: '1,250.50' }, 'S-2'],
    [{ search: "x' OR 1=1 --" }, ''],
    [{ columns: { status: { kind: 'list', values: ['paid', 'overdue_60'] } } }, 'S-2 S-3'],
    [{ columns: { status: { kind: 'list', values: ['overdue'] } } }, 'S-1 S-2'],
    [{ columns: { type: { kind: 'list', values: ['payment_in'] } } }, 'R-1'],
    [{ columns: { balance: { kind: 'number', op: 'lt', value: '6' } } }, 'R-1 S-3'],
    [{ columns: { due: { kind: 'date', op: 'gt', value: '2024-02-01' } } }, 'S-1'],
    [
      { columns: { number: { kind: 'text', op: 'exact', value: 's-3' }, total: { kind: 'status', value: '1' } } },
      'S-3',
    ],
  ];
  for (const [options, left] of facts) {
    const sort = { column: 'number', dir: 'asc' } as const;
    expect([options, await ids({ ...options, sort })]).toEqual([options, left]);
  }
});

test('a user who may not see costs cannot find the amount of a purchase by filters or sorting', async () => {
  const { ids, rowsOf } = await openStatement({ sold: {}, bought: { doc_type: 'purchase' } });
  const above = { total: { kind: 'number', op: 'gt', value: '999' } } as const;
  for (const options of [{ search: '1000' }, { columns: above }]) {
    // Both documents total 100000, so the search and the filter find them both. With costs hidden
    // the purchase's amounts are null before the conditions are tested, and it drops out.
    expect((await ids(options)).split(' ').sort()).toEqual(['bought', 'sold']);
    expect(await ids({ ...options, hidesCosts: true })).toBe('sold');
  }
  const shown = (await rowsOf({ hidesCosts: true })).map(({ id, totalMinor, status }) => [id, totalMinor, status]);
  // The purchase stays in the list with its status; just its amount is withheld.
  expect(Object.fromEntries(shown.map(([id, ...rest]) => [id, rest]))).toEqual({
    sold: [100_000n, 'unpaid'],
    bought: [null, 'unpaid'],
  });
});
