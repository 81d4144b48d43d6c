/*
 * Checks the reports of one small shop against amounts that can be worked out again on paper.
 * `penShop` freezes the date and enters an opening stock, a purchase, two sales, a payment and a
 * return, and each test then runs reports on those books. The same few amounts turn up in several
 * reports, so a change to one bill in `penShop` moves expectations in all three tests.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { StockRepository } from '@/data/stock/stockRepository';
import { Hlc } from '@/data/store/clock';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { cellsIn, openShopOnFile, type Page } from './testing/reportShop';

// `penShop` replaces the clock and does not put it back, so without this the frozen date would
// carry over into the next test.
afterEach(() => vi.useRealTimers());

const may = { from: '2026-05-01', to: '2026-05-31' };
/**
 * Must agree with the frozen clock in `penShop`: 19:00 UTC on 19 May plus 5:30 hours is 00:30 on
 * 20 May.
 */
const today = { date: '2026-05-20' };
const pen = shop.soap;

/** A shop so small that its expected figures were calculated by hand. */
async function penShop() {
  // In India it is already 20 May.
  vi.useFakeTimers({ now: new Date('2026-05-19T19:00:00Z'), toFake: ['Date'] });
  const books = await openShopOnFile();
  const { db, finalizer, write } = books;
  write('items', pen, { name: 'Pen', min_stock: '50', hsn_sac: '9608' });
  write('parties', shop.customer, { name: 'Asha Stores' });
  write('parties', shop.supplier, { name: 'Vikas Agencies' });
  const { orgId, companyId, godownId: branchId, deviceId } = shop;
  const opening = { qty: toDecimal('100'), costPerUnit: toDecimal('10'), asOf: new Date('2026-04-01') };
  await new StockRepository(db, new Hlc(deviceId), { deviceId }).recordOpeningStock({
    orgId,
    companyId,
    branchId,
    itemId: pen,
    ...opening,
  });
  // Saves a bill with a single line. `more` is spread last, so it can override the defaults of
  // `documentInput`, such as the party.
  const bill = (
    type: DocumentInput['docType'],
    docDate: string,
    qty: string,
    unitPrice: string,
    more: Partial<DocumentInput> = {},
  ) => finalizer.finalizeNew(documentInput(type, { docDate, lines: [line('plain', qty, { unitPrice })], ...more }));
  // 50 × 12 = 600, plus 18% tax of 108, gives 708. It is dated in April so that reports for May
  // see these pens only as opening stock.
  await bill('purchase', '2026-04-10', '50', '12');
  const received = { mode: 'cash', amountMinor: 832_00n };
  // 120 × 20 = 2400, plus 432 tax, is 2832, and the 832 paid at once leave 2000 open. The sale
  // uses up the 100 opening pens at 10 and 20 of the bought pens at 12, a cost of 1240.
  const { invoiceId } = await bill('sale', '2026-05-05', '120', '20', { dueDate: '2026-05-15', received });
  // 600 settle part of the bill, which leaves 1400 open. The other 400 stay unlinked.
  await finalizer.finalizePayment(
    paymentInput(1000_00n, { payDate: '2026-05-12', links: [{ invoiceId, amountMinor: 600_00n }] }),
  );
  await bill('sale', '2026-05-18', '10', '20', { partyId: null, paymentMode: 'cash', billingName: 'A visitor' });
  // 5 × 20 plus 18 tax is 118. The return names the bill, yet the bill's open amount stays at 1400
  // and the 118 count as a separate credit.
  await bill('credit_note', '2026-05-19', '5', '20', { refInvoiceId: invoiceId });
  return books;
}

test('sales, open amounts and cash', async () => {
  const { run } = await penShop();
  const sale = await run('sale', may);
  // Total: 2832 + 236 − 118. Received: 832 + 600 + 236, without the 400 that are not linked to a
  // bill. Balance: 1400 − 118. The return is in `count` but not in `bills`.
  expect(sale.figures).toEqual({ total: '2950.00', received: '1668.00', balance: '1282.00', count: 3, bills: 2 });
  expect(cellsIn(sale.rows, 'party_name', 'total', 'status', 'overdue_days')).toEqual([
    ['Asha Stores', '2832.00', 'overdue', 5],
    ['A visitor', '236.00', 'paid', null],
    ['Asha Stores', '-118.00', 'unpaid', null],
  ]);
  const aged = async (date: string) =>
    cellsIn((await run('sale_aging', { date })).rows, 'current', 'd1_30', 'd31_60', 'unadjusted', 'net');
  // The bill was due on 15 May, so 1400 are 5 days late. Unadjusted are the 400 left of the
  // payment and the return of 118.
  expect(await aged(today.date)).toEqual([['0.00', '1400.00', '0.00', '518.00', '882.00']]);
  // On 11 May neither the payment nor the return had happened and the bill was not yet due, so all
  // 2000 are current.
  expect(await aged('2026-05-11')).toEqual([['2000.00', '0.00', '0.00', '0.00', '2000.00']]);
  // 15 June is 31 days after the due date, the first day of the next column.
  expect(await aged('2026-06-15')).toEqual([['0.00', '0.00', '1400.00', '518.00', '882.00']]);

  const statement = await run('party_statement', { ...may, party_id: shop.customer, view: 'accounting' });
  expect(cellsIn(statement.rows, 'debit', 'credit', 'running_balance')).toEqual([
    ['2832.00', '832.00', '2000.00'],
    [null, '1000.00', '1000.00'],
    [null, '118.00', '882.00'],
  ]);
  // `money_in` counts the whole payment, linked or not: 832 + 1000. `total_sale` is net of the
  // return: 2832 − 118.
  expect(statement.figures).toMatchObject({ total_sale: '2714.00', money_in: '1832.00', closing_balance: '882.00' });
  // 832 + 1000 + 236. The purchase was not paid, so no cash has gone out.
  expect((await run('cash_flow', may)).figures).toEqual({
    opening: '0.00',
    cash_in: '2068.00',
    cash_out: '0.00',
    closing: '2068.00',
  });
  expect(cellsIn((await run('payments', may)).rows, 'linked', 'unused', 'status')).toEqual([
    ['600.00', '400.00', 'partial'],
  ]);
  // The two are the sale to Asha Stores and the payment, each settled or used in part.
  expect((await run('all_transactions', { ...may, pay_status: 'partial' })).total_rows).toBe(2);
  // The filter "unpaid" matches every record with an open amount: the overdue bill, the return and the partly used
  // payment.
  const open = await run('all_transactions', { ...may, pay_status: 'unpaid' });
  expect(cellsIn(open.rows, 'doc_type', 'balance')).toEqual([
    ['sale', '1400.00'],
    ['payment_in', '400.00'],
    ['credit_note', '-118.00'],
  ]);
  expect((await run('payments', { ...may, status: 'unused' })).figures).toMatchObject({ unused: '400.00', count: 1 });
});

test('profit and stock', async () => {
  const { run } = await penShop();
  // Oldest pens are used first: 2400 − 1240, then 200 − 10 × 12. The return takes back 100 of
  // sales and 5 × 12 of cost.
  expect(cellsIn((await run('bill_profit', may)).rows, 'profit').flat()).toEqual(['1160.00', '80.00', '-40.00']);
  const profit = await run('profit_loss', may);
  expect(profit.figures).toEqual({ sales: '2500.00', gross_profit: '1200.00', net_profit: '1200.00' });
  // Drops lines with a zero amount, so the expectation below lists just the lines that carry a
  // figure.
  const amounts = (page: Page) =>
    Object.fromEntries(page.rows.flatMap((row: Page) => (Number(row.amount) ? [[row.line.id, row.amount]] : [])));
  expect(amounts(profit)).toEqual({
    pl_sale: '3068.00',
    pl_saleReturn: '-118.00',
    pl_taxPayable: '-450.00',
    pl_openingStock: '-1600.00',
    pl_closingStock: '300.00',
    pl_grossProfit: '1200.00',
    pl_netProfit: '1200.00',
  });
  // This period contains the opening stock entry itself, which must appear as `opening_value` and
  // not as profit.
  const sinceApril = { ...may, from: '2026-04-01' };
  expect((await run('item_profit', sinceApril)).rows).toMatchObject([
    {
      opening_value: '1000.00',
      purchase: '708.00',
      tax_receivable: '108.00',
      tax_payable: '450.00',
      net_profit: '1200.00',
    },
  ]);
  expect(cellsIn((await run('low_stock', {})).rows, 'item_name', 'stock_qty', 'short_by')).toEqual([
    ['Pen', '25', '25'],
  ]);
  expect(
    cellsIn((await run('stock_detail', may)).rows, 'opening_qty', 'qty_in', 'qty_out', 'sale_amount', 'closing_qty'),
  ).toEqual([['150', '5', '130', '2500.00', '25']]);
  // One row per day with movements. The return on the last day shows as a negative sale, not as a
  // purchase or an adjustment.
  expect(
    cellsIn(
      (await run('item_detail', { ...sinceApril, item_id: pen })).rows,
      'sale_qty',
      'purchase_qty',
      'adjustment_qty',
      'closing_qty',
    ),
  ).toEqual([
    ['0', '0', '100', '100'],
    ['0', '50', '0', '150'],
    ['120', '0', '0', '30'],
    ['10', '0', '0', '20'],
    ['-5', '0', '0', '25'],
  ]);
});

test('the accounts and the tax', async () => {
  const { run, write } = await penShop();
  // Another device has created an account with the same code.
  write('accounts', 'second-sales', { code: 'SALES', name: 'Sales again', type: 'income', kind: 'ledger' });
  // The second account shares the code SALES. Joining accounts by code alone would count the sales
  // of 2500 twice and upset both sides.
  expect((await run('trial_balance', may)).figures).toEqual({ debit: '4658.00', credit: '4658.00' });
  const sheet = await run('balance_sheet', today);
  expect(sheet.figures).toEqual({ assets: '3358.00', liabilities: '1158.00', net_profit: '1200.00' });
  expect(sheet.rows.find((row: Page) => row.line.id === 'OPENING_EQ').amount).toBe('1000.00');
  // The first day of the next financial year: the profit of 1200 no longer belongs to the current
  // year, which starts at 0.
  const nextYear = await run('balance_sheet', { date: '2027-04-01' });
  expect(cellsIn(nextYear.rows.slice(-4), 'amount').flat()).toEqual(['1200.00', '0.00', '2200.00', '3358.00']);
  // The only purchase is from April, so May has no purchase tax to set off.
  expect((await run('gst_report', may)).figures).toEqual({ tax_in: '450.00', tax_out: '0.00' });
  expect(
    cellsIn((await run('hsn_summary', { ...may, view: 'items', hsn: '9608' })).rows, 'item_name', 'qty', 'value'),
  ).toEqual([['Pen', '130 PCS', '3068.00']]);
});
