/*
 * Checks that the reports of a shop agree with each other, with the GSTR-1 files and with the
 * figures of a device, and that their pages match the report catalogue. `expectTies` takes a day,
 * finds its month and financial year, and runs the checks of accounts, returns and balances for
 * both periods. Amounts are turned into whole paise as bigint before they are added, so the
 * comparisons are exact and allow no rounding difference. The catalogue checks run each view of
 * each report with parameters from `paramsFor`.
 */
import { expect } from 'vitest';
import { gstHeads } from '@/domain/reports/paiseLines';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import { eveOf, yearStartOf } from '../books/days';
import { StockBook } from '../books/stockBook';
import { CompanyCopy } from '../copy/companyCopy';
import type { Cells } from '../engine/report';
import { reportOf } from '../reports';
import type { DeviceFacts } from './deviceFacts';
import type { Page, ReportShop } from './reportShop';

type Params = Readonly<Record<string, string>>;
/**
 * Both days belong to the period. They are compared as text, so they must be written as year,
 * month, day.
 */
type Period = { readonly from: string; readonly to: string };

/** Functions that run the reports of a shop. `run` gives a page with its `figures`. */
export interface Reports {
  run(id: string, params: Params, page?: { offset?: number; limit?: number; details?: boolean }): Promise<Page>;
  gstr1Json(params: Params): Promise<Page>;
}

/**
 * Writes the amount with two decimals and removes the point: 12.5 becomes "12.50" and then 1250n,
 * and -0.5 becomes "-0.50" and then -50n. Null and undefined count as 0.
 */
export const paiseOf = (rupees: unknown): bigint =>
  BigInt(
    Number(rupees ?? 0)
      .toFixed(2)
      .replace('.', ''),
  );
const added = (values: readonly unknown[]) => values.reduce<bigint>((sum, value) => sum + paiseOf(value), 0n);
const sumOf = (rows: readonly Page[], column: string) => added(rows.map((row) => row[column]));
const taxesOf = (rows: readonly Page[]) => gstHeads.map((head) => sumOf(rows, head));
/**
 * Gives the amount before tax, then the taxes in the order of `gstHeads`. These lists are compared
 * with those of `inFile`, so that order must be the one used there: iamt, camt, samt, csamt.
 */
const withTaxable = (rows: readonly Page[]) => [sumOf(rows, 'taxable'), ...taxesOf(rows)];
/**
 * Rows are found by the id of the record they refer to. If two rows share an id, the later one
 * wins.
 */
const byRecord = (page: Page) => new Map<string, Page>(page.rows.map((row: Page) => [row.ref?.id, row]));
const sectionOf = (page: Page, id: string): Page[] => page.sections.find((each: Page) => each.id === id).rows;
const linesOf = (rows: readonly Page[], pattern: RegExp) => rows.filter((row) => pattern.test(row.line));

function monthsOf(yearStart: string): Period[] {
  // Works in UTC, as `toISOString` does, so the time zone cannot shift the day. Months past
  // December roll into the next year: from 2024-04-01, `first(10)` is 2025-02-01.
  const first = (n: number) => {
    const day = new Date(yearStart);
    day.setUTCMonth(day.getUTCMonth() + n);
    return day.toISOString().slice(0, 10);
  };
  // Each month ends on the eve of the next one, so no table of month lengths is needed.
  return Array.from({ length: 12 }, (_, n) => ({ from: first(n), to: eveOf(first(n + 1)) }));
}

/**
 * The sum is debit less credit, so an account that is mostly credited gives a negative amount.
 */
const posted = ({ journal }: DeviceFacts, { from, to }: Period, account: string) =>
  journal.reduce(
    (sum, line) => (line.account === account && line.date >= from && line.date <= to ? sum + line.net : sum),
    0n,
  );

/** The sum of the lines between two lines of a statement. */
function between(page: Page, first: string, last: string): bigint {
  // Both lines must be on the page, and neither is added: with the first at 2 and the last at 6,
  // rows 3, 4 and 5 are summed.
  const at = (id: string) => page.rows.findIndex((row: Page) => row.line.id === id);
  return sumOf(page.rows.slice(at(first) + 1, at(last)), 'amount');
}

async function accountsTie({ run }: Reports, period: Period) {
  const trial = await run('trial_balance', period);
  expect([trial.figures.debit, trial.totals.debit]).toEqual([trial.figures.credit, trial.totals.credit]);
  const sheet = await run('balance_sheet', { date: period.to });
  // The assets must add up to the amount in the last row of the sheet.
  expect(between(sheet, 'bs_assets', 'bs_totalAssets')).toBe(paiseOf(sheet.rows.at(-1).amount));
  // The profit in the balance sheet runs from the start of the financial year, even when the
  // period is a single month.
  const sinceYearBegan = await run('profit_loss', { from: yearStartOf(period.to, 4), to: period.to });
  expect(sheet.figures.net_profit).toBe(sinceYearBegan.figures.net_profit);

  const [simple, accounting] = [
    await run('profit_loss', period),
    await run('profit_loss', { ...period, view: 'accounting' }),
  ];
  expect(simple.figures).toEqual(accounting.figures);
  const gross = paiseOf(simple.figures.gross_profit);
  expect(between(simple, 'pl_trading', 'pl_grossProfit')).toBe(gross);
  // The accounting view has no trading part, so gross profit is its income lines less its lines
  // for the cost of goods.
  expect(between(accounting, 'pl_income', 'pl_cogs') - between(accounting, 'pl_cogs', 'pl_cogsTotal')).toBe(gross);
  // Other income less expenses leads from gross to net profit.
  const beyond =
    between(simple, 'pl_otherIncome', 'pl_otherIncomeTotal') - between(simple, 'pl_expenses', 'pl_expensesTotal');
  expect(gross + beyond).toBe(paiseOf(simple.figures.net_profit));

  // Takes just these two figures, because they are what the profit by party must equal.
  const { total, profit } = (await run('bill_profit', period)).figures;
  expect((await run('party_profit', period)).figures).toEqual({ total, profit });
  expect((await run('item_profit', period)).figures).toEqual((await run('category_profit', period)).figures);
}

/** Sums the amount before tax and each tax over all records in a part of a GSTR-1 file. */
function inFile(part: Page, sign = 1n): bigint[] {
  // Walks through nested lists and objects down to the first object that has an amount, and does
  // not look inside it. Texts, numbers and a part that is absent give no records, so such a part
  // sums to zeros.
  const records = (value: Page): Page[] =>
    typeof value !== 'object'
      ? []
      : 'txval' in value || 'nil_amt' in value
        ? [value]
        : Object.values(value).flatMap(records);
  const of = (...fields: string[]) =>
    sign * added(records(part).flatMap((record) => fields.map((field) => record[field])));
  // Nil-rated, exempt and non-GST amounts have fields of their own, and are added to the taxable
  // amount. A field that a record lacks counts as 0.
  return [of('txval', 'nil_amt', 'expt_amt', 'ngsup_amt'), of('iamt'), of('camt'), of('samt'), of('csamt')];
}

/**
 * Adds the lists place by place: the amount before tax, then four taxes. No lists at all give five
 * zeros.
 */
const sumByTax = (parts: readonly bigint[][]) =>
  [0, 1, 2, 3, 4].map((at) => parts.reduce((sum, part) => sum + (part[at] ?? 0n), 0n));

async function returnsTie({ run, gstr1Json }: Reports, device: DeviceFacts, period: Period, months: readonly Period[]) {
  const summary = await run('gstr1', period);
  // The first nine rows and the rows after them split the same amounts in two ways. `sections` is
  // what the files, the other return and the ledger are compared with below.
  const sections = withTaxable(summary.rows.slice(0, 9));
  expect(withTaxable([summary.figures])).toEqual(sections);
  expect(withTaxable(summary.rows.slice(9))).toEqual(sections);
  const [sales, notes] = [
    await run('gstr1', { ...period, view: 'sale' }),
    await run('gstr1', { ...period, view: 'sale_return' }),
  ];
  // The view of returns shows positive amounts, so they are subtracted: sales of 1000.00 and
  // returns of 200.00 give 80000n.
  expect(sumByTax([withTaxable(sales.rows), withTaxable(notes.rows).map((amount) => -amount)])).toEqual(sections);
  expect(summary.figures.value).toBe((await run('sale', period)).figures.total);
  // A file covers one firm and one month, so the files of all firms and months are added to match
  // the period.
  const files = await Promise.all(
    device.firms.flatMap((firm_id) => months.map((month) => gstr1Json({ ...month, firm_id }))),
  );
  // The HSN part sums up the same sales as the other parts. It is checked alone, since adding it
  // to them would count everything twice.
  expect(sumByTax(files.map(({ hsn }) => inFile(hsn)))).toEqual(sections);
  expect(
    sumByTax(files.flatMap(({ hsn, cdnr, cdnur, ...rest }) => [inFile(rest), inFile([cdnr, cdnur], -1n)])),
  ).toEqual(sections);

  const threeB = await run('gstr3b', period);
  // `sign` makes the ledger comparable with the returns. Output CGST of 90.00 is a credit, so it
  // is posted as -9000n, and -1n turns it into 9000n.
  const books = (prefix: string, sign: bigint) =>
    gstHeads.map((head) => sign * posted(device, period, prefix + head.toUpperCase()));
  expect(withTaxable(linesOf(sectionOf(threeB, 'outward'), /^outward/))).toEqual(sections);
  expect(sections.slice(1)).toEqual(books('GST_OUT_', -1n));
  expect(taxesOf(linesOf(sectionOf(threeB, 'outward'), /rcm/))).toEqual(books('GST_RCM_', -1n));
  // The input tax accounts match the rows at 1 to 5 of the section. The whole section, with the
  // row at 0, matches the purchase return below.
  expect(taxesOf(sectionOf(threeB, 'itc').slice(1, 6))).toEqual(books('GST_IN_', 1n));
  expect(taxesOf(sectionOf(threeB, 'itc'))).toEqual(taxesOf([(await run('gstr2', period)).figures]));
  expect((await run('gst_report', period)).figures).toEqual((await run('gst_rate_report', period)).figures);
}

async function annualReturnTies({ run }: Reports, firm_id: string, year: Period, months: readonly Period[]) {
  // The rows of all sections are put in one list, because the patterns below find lines by name
  // wherever they stand.
  const annual = (await run('gstr9', { ...year, firm_id })).sections.flatMap((section: Page) => section.rows);
  const monthly = await Promise.all(months.map((month) => run('gstr3b', { ...month, firm_id })));
  const outward = monthly.flatMap((page) => sectionOf(page, 'outward'));
  const credit = taxesOf(monthly.flatMap((page) => sectionOf(page, 'itc').slice(1, 6)));
  expect(withTaxable(linesOf(annual, /_5N/))).toEqual(withTaxable(linesOf(outward, /^outward/)));
  expect(taxesOf(linesOf(annual, /_4N/))).toEqual(taxesOf(outward));
  expect([taxesOf(linesOf(annual, /_6[B-H]/)), taxesOf(linesOf(annual, /_7J/))]).toEqual([credit, credit]);
}

async function balancesTie({ run }: Reports, device: DeviceFacts, period: Period) {
  // The device's balances include all its records, so they can be compared only with a period that
  // reaches `device.day`.
  const [date, isLast] = [period.to, period.to >= device.day];
  const parties = byRecord(await run('all_parties', { date }));
  const [owed, owing] = [byRecord(await run('sale_aging', { date })), byRecord(await run('purchase_aging', { date }))];
  for (const [id, onDevice] of device.parties) {
    const statement = await run('party_statement', { ...period, party_id: id, view: 'accounting' });
    const balance = paiseOf(parties.get(id).balance);
    // A party that buys and sells can be in both aging reports, with the same balance but opposite signs.
    const nets = [
      ...(owed.has(id) ? [paiseOf(owed.get(id).net)] : []),
      ...(owing.has(id) ? [-paiseOf(owing.get(id).net)] : []),
    ];
    // Picks a net that differs from the balance, if there is one, so an error in either aging
    // report fails the check. With a balance of 5000n and nets of 5000n and 4000n, it takes 4000n.
    // A party in neither report must have a balance of zero.
    const aged = nets.find((net) => net !== balance) ?? nets[0] ?? 0n;
    // Comparing one object shows all figures of the party when a check fails. `rows` recomputes
    // the closing balance: an opening of 100.00, debits of 50.00 and credits of 30.00 give 120.00.
    // Before the last period, `device` repeats the balance and so checks nothing.
    expect({
      id,
      closing: paiseOf(statement.figures.closing_balance),
      rows:
        paiseOf(statement.figures.opening_balance) + paiseOf(statement.totals.debit) - paiseOf(statement.totals.credit),
      aged,
      device: isLast ? onDevice : balance,
    }).toEqual({ id, closing: balance, rows: balance, aged: balance, device: balance });
  }
  // Leaves out items with no quantity, so it does not matter if just one of the reports lists
  // them. The other rows must come in the same order in both.
  const quantities = (page: Page, column: string) =>
    page.rows.flatMap((row: Page) => (row[column] === '0' ? [] : [[row.ref.id, row[column]]]));
  const stock = await run('stock_summary', { date });
  expect(quantities(await run('stock_detail', period), 'closing_qty')).toEqual(quantities(stock, 'stock_qty'));
  if (!isLast) return;

  expect(paiseOf((await run('cash_flow', period)).figures.closing)).toBe(
    posted(device, { from: '', to: date }, 'CASH'),
  );
  for (const [id, balance] of device.banks) {
    expect(paiseOf((await run('bank_statement', { ...period, bank_account_id: id })).figures.balance)).toBe(balance);
  }
  // The device counts points as of `device.day`, so this report ends on that day and not at the
  // end of the period.
  const points = byRecord(await run('loyalty', { from: period.from, to: device.day }));
  // A party that the report leaves out must have no points.
  for (const [id, available] of device.points) expect(points.get(id)?.closing ?? '0').toBe(available);
  const held = [...byRecord(stock)].map(([id, row]) => [id, { qty: row.stock_qty, value: row.stock_value }] as const);
  // Compares whole maps, so an item that is on one side only also fails.
  expect(new Map(held)).toEqual(device.stock);
}

/** Money in less money out is the day's change of all money, of the cash in hand, and of each bank account. */
async function dayBooksTie({ run }: Reports, { journal, banks }: DeviceFacts, { from, to }: Period) {
  // Days without journal lines are not checked.
  for (const date of new Set(journal.map((line) => line.date))) {
    if (date < from || date > to) continue;
    const money = journal.filter((line) => line.date === date && ['CASH', 'BANK'].includes(line.account));
    // Null stands for no filter, which covers all money. With 500.00 into cash and 200.00 out of a
    // bank on one day, the changes are 30000n for null, 50000n for cash and -20000n for that bank.
    for (const key of [null, 'cash', ...banks.keys()]) {
      const filters = key && { filters: JSON.stringify({ payment_types: { kind: 'list', values: [key] } }) };
      const { figures } = await run('day_book', { date, ...filters });
      // A money line without a bank account belongs to the cash in hand.
      const change = money
        .filter((line) => key === null || key === (line.bankId || 'cash'))
        .reduce((sum, { net }) => sum + net, 0n);
      expect([paiseOf(figures.net), paiseOf(figures.money_in) - paiseOf(figures.money_out)], `${date} ${key}`).toEqual([
        change,
        change,
      ]);
    }
  }
}

/**
 * Checks that the reports agree with each other and with the device to the paisa, for a month and for its financial
 * year.
 */
export async function expectTies(reports: Reports, device: DeviceFacts, dayOfMonth: string): Promise<void> {
  const months = monthsOf(yearStartOf(dayOfMonth, 4));
  const year = { from: months[0]?.from ?? '', to: months[11]?.to ?? '' };
  // The months are in order, so the first that ends on or after the day contains it. For
  // 2024-06-15, April and May end too early and June is taken.
  const month = months.find(({ to }) => to >= dayOfMonth) ?? year;
  for (const period of [month, year]) {
    await accountsTie(reports, period);
    // The GSTR-1 files are made month by month, so the year needs all twelve while a month needs
    // just itself.
    await returnsTie(reports, device, period, period === year ? months : [month]);
    await balancesTie(reports, device, period);
  }
  await dayBooksTie(reports, device, month);
  for (const firmId of device.firms) await annualReturnTies(reports, firmId, year, months);
  const monthly = await Promise.all(months.map(async (each) => (await reports.run('profit_loss', each)).figures));
  const whole = (await reports.run('profit_loss', year)).figures;
  // Each figure of the year's profit and loss must be the sum of the twelve monthly ones.
  for (const figure of Object.keys(whole)) expect(sumOf(monthly, figure), figure).toBe(paiseOf(whole[figure]));
}

/**
 * The patterns are tested on the JSON of a cell, so quotes in a pattern require a string and their
 * absence a number. For money, "1250.00" passes, while the number 1250 and the string "1250.5"
 * fail.
 */
const cellShapes: Readonly<Record<string, RegExp>> = {
  money: /^"-?\d+\.\d\d"$/,
  balance: /^"-?\d+\.\d\d"$/,
  drcr: /^"-?\d+\.\d\d"$/,
  qty: /^"-?\d+(\.\d+)?"$/,
  count: /^\d+$/,
  days: /^\d+$/,
  percent: /^-?[\d.]+$/,
  date: /^"\d{4}-\d\d-\d\d"$/,
  text: /^".+"$/,
};

/**
 * Returns the column of each wrong cell. Null is allowed, but a key that is absent is not: it is
 * tested as empty text, which no pattern accepts. A type without a pattern accepts any other
 * value.
 */
const misshapen = (columns: readonly Page[], rows: readonly Page[]) =>
  rows.flatMap((row) =>
    columns.filter(
      ({ id, type }) => row[id] !== null && !(cellShapes[type] ?? /./).test(JSON.stringify(row[id]) ?? ''),
    ),
  );

/** The parameters with which a report can be run: period, view, and those that it requires. */
export const paramsFor = (def: ReportDef, period: Period, required: Params, view = ''): Params => ({
  ...period,
  date: period.to,
  ...Object.fromEntries(
    def.params.flatMap(({ id, required: asked }) => (asked && required[id] ? [[id, required[id]]] : [])),
  ),
  view,
});

/** Finds the columns that the catalogue names but no function fills, not even with null. */
export async function columnsWithoutFigures(
  { store, companyId, run }: ReportShop,
  period: Period,
  required: Params,
): Promise<string[]> {
  // Runs a report, so that the copy is updated from the store.
  await run('stock_summary', { date: period.to });
  const db = new CompanyCopy(store.file, companyId);
  const asked = { db, companyId, ...period, today: period.to, stock: new StockBook(db, companyId) };
  const missing = new Set<string>();
  for (const def of reportCatalogue.reports) {
    const note = (table: string, columns: readonly ReportColumnDef[], rows: readonly Cells[] = []) => {
      // A column counts as filled if at least one row has its key, whatever the value. A table
      // without rows has all its columns reported, so the shop's records must give each table a
      // row.
      const empty = columns.filter(({ id }) => !rows.some((row) => id in row)).map(({ id }) => id);
      if (empty.length > 0) missing.add(`${table}: ${empty.join(' ')}`);
    };
    for (const view of def.views ?? ['']) {
      const params = paramsFor(def, period, required, view);
      const { rows, sections = {} } = await reportOf(def.id).compute({ ...asked, params });
      // A column that names no views belongs to all of them.
      const shown = def.columns.filter(({ views }) => views?.includes(view) ?? true);
      note(`${def.id} ${view}`.trim(), shown, rows);
      for (const { id, columns } of def.sections ?? []) note(`${def.id} ${id}`, columns, sections[id]);
    }
  }
  db.close();
  return [...missing];
}

/**
 * Checks each view of each report: its ids and value types match the catalogue, and its pages together are the whole
 * report.
 */
export async function expectWholeCatalogue({ run }: Reports, period: Period, required: Params): Promise<void> {
  const ids = (list: readonly Page[] = []) => list.map(({ id }) => id);
  for (const def of reportCatalogue.reports) {
    for (const view of def.views ?? ['']) {
      const params = paramsFor(def, period, required, view);
      // This page must hold all rows for the comparison with the three smaller pages. The `run` of
      // a report shop asks for 1000 rows unless told otherwise.
      const whole = await run(def.id, params, { details: true });
      const columns = def.columns.filter((column) => !column.param && (column.views?.includes(view) ?? true));
      const name = `${def.id} ${view}`;
      expect([ids(whole.summary), ids(whole.columns), ids(whole.sections)], name).toEqual(
        [def.summary, columns, def.sections].map(ids),
      );
      // `misshapen` lets null pass, so figures that are null need this check of their own.
      expect(Object.values(whole.figures), name).not.toContain(null);
      // The main rows, the rows of each section and the details are all checked against their own
      // columns.
      const tables = [whole, ...whole.sections, { columns: whole.detail_columns, rows: whole.details }];
      expect(
        tables.flatMap((table) => misshapen(table.columns, table.rows)),
        name,
      ).toEqual([]);
      // Treats the summary as a table with one row, whose columns are the definitions of the
      // figures.
      expect(misshapen(whole.summary, [whole.figures]), name).toEqual([]);

      // A third, rounded up, lets three pages cover the report: 10 rows give a limit of 4 and
      // pages of 4, 4 and 2 rows. An empty report gets a limit of 1 instead of 0.
      const limit = Math.ceil(whole.total_rows / 3) || 1;
      const pages = await Promise.all([0, 1, 2].map((n) => run(def.id, params, { offset: n * limit, limit })));
      expect(
        pages.flatMap((page) => page.rows),
        name,
      ).toEqual(whole.rows);
      // The summary and totals describe the whole report, so the last page must show the same
      // ones.
      expect([pages[2].summary, pages[2].totals], name).toEqual([whole.summary, whole.totals]);
    }
  }
}
