/*
 * Pins down the report model by fixed inputs and exact results: periods, request parameters,
 * links, cell texts, row targets, breakup columns, filters and workbook labels. The functions
 * under test get their date, translator and rows as arguments, so no clock or server is involved.
 * Report definitions come from the real catalogue through `def` and `column`, so a changed
 * definition can fail a test here as well as changed code. Expected texts are mostly the English
 * messages themselves, and some go through `t` instead.
 */
import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { messages } from '@/core/messages/messages';
import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import { breakupText, expandBreakupColumns } from './breakupColumns';
import { cellView } from './cellView';
import { exportValueLabels, workbookValueLabels } from './exportValueLabels';
import { reportDef } from './reportDefs';
import { reportFilterColumn } from './reportFilters';
import { reportLink, reportOpenFromSearch } from './reportLink';
import { buildReportParams } from './reportParams';
import { financialYears, monthEnd, reportPeriodBounds, shiftPeriod } from './reportPeriods';
import { rowCell } from './rowCell';
import { rowTarget } from './rowTarget';

const { t } = createFormatter('en', english);
/**
 * The cast hides the null of an unknown id, so a mistyped report shows up as a TypeError in the
 * test that uses it.
 */
const def = (id: string) => reportDef(id) as ReportDef;
const column = (report: string, id: string) => def(report).columns.find((each) => each.id === id) as ReportColumnDef;
/**
 * A range of exactly one calendar month, shared by the parameter and link tests.
 */
const may = { from: '2026-05-01', to: '2026-05-31' };

// The dates sit on boundaries. 10 May 2026 is a Sunday and still belongs to the week that began on
// Monday the 4th. A quarter is a calendar quarter even if the year starts in February. In the last
// row, twelve months before 29 February 2024 must be 28 February 2023: that is before March, so
// the year found starts in 2022. Spilling over into 1 March would give the year after it.
test.each([
  ['yesterday', '2026-03-01', 4, '2026-02-28', '2026-02-28'],
  ['week', '2026-05-10', 4, '2026-05-04', '2026-05-10'],
  ['last_month', '2026-01-15', 4, '2025-12-01', '2025-12-31'],
  ['quarter', '2026-02-10', 2, '2026-01-01', '2026-03-31'],
  ['fy', '2026-03-31', 4, '2025-04-01', '2026-03-31'],
  ['last_fy', '2027-06-01', 3, '2026-03-01', '2027-02-28'],
  ['last_fy', '2024-02-29', 3, '2022-03-01', '2023-02-28'],
])('%s on %s, with the year starting in month %i', (period, today, month, from, to) => {
  expect(reportPeriodBounds(period, today, month)).toEqual({ from, to });
});

test('years and months end where the calendar does', () => {
  // A count of 0 leaves just the current year. The label names two years even when the year starts
  // in January and ends in the same calendar year.
  expect(financialYears('2026-05-01', 1, 0)).toEqual([
    { start: 2026, label: '2026-2027', from: '2026-01-01', to: '2026-12-31' },
  ]);
  // 31 March is before the April start, so the newest year is 2025. The default count of 5 adds
  // five earlier ones, which makes six.
  expect(financialYears('2026-03-31', 4).map(({ start }) => start)).toEqual([2025, 2024, 2023, 2022, 2021, 2020]);
  // An empty month falls back to January 2000 instead of giving an invalid date.
  expect(['2024-02', '2026-12', ''].map(monthEnd)).toEqual(['2024-02-29', '2026-12-31', '2000-01-31']);
});

// The first and third ranges are whole months and move by 2 and 12 months, so their ends follow
// the month lengths. The second runs from the 31st to the 27th, which is 28 days, and moves by 28
// days. The last is a single day and moves by one.
test.each([
  ['2026-01-01', '2026-02-28', 1, '2026-03-01', '2026-04-30'],
  ['2026-01-31', '2026-02-27', 1, '2026-02-28', '2026-03-27'],
  ['2025-04-01', '2026-03-31', -1, '2024-04-01', '2025-03-31'],
  ['2026-03-01', '2026-03-01', -1, '2026-02-28', '2026-02-28'],
])('%s to %s steps by %i', (start, end, step, from, to) => {
  expect(shiftPeriod(start, end, step)).toEqual({ from, to });
});

test('parameters keep their order, and only those that the report has and that have a value', () => {
  // Compares the serialized text because `toEqual` ignores the order of keys, and the order is
  // part of the cache key.
  const json = (id: string, input: object) =>
    JSON.stringify(buildReportParams(def(id), { date: '2026-05-09', range: may, filters: {}, ...input }));
  // `state` is dropped because it is empty, and `status` because the report has no such parameter.
  // `order_type` was not chosen, so it takes the first option of a required enum.
  expect(json('order_list', { filters: { party_id: 'p1', status: 'paid', state: '' } })).toBe(
    '{"from":"2026-05-01","to":"2026-05-31","party_id":"p1","order_type":"sale_order"}',
  );
  expect(json('bank_statement', { firstBankId: 'b1', view: 'simple', filtersJson: '{}' })).toBe(
    '{"from":"2026-05-01","to":"2026-05-31","bank_account_id":"b1","view":"simple","filters":"{}"}',
  );
  // The day book has neither a range nor a bank parameter, so both inputs are ignored.
  expect(json('day_book', { firstBankId: 'b1' })).toBe('{"date":"2026-05-09"}');
});

test('a link reads back as it was written, and only with real days', () => {
  // The filter named `to` must not get into the link: it would occur twice there and be read back
  // as empty.
  const link = reportLink('sale', { period: 'month', ...may, filters: { party_id: 'a b&c', status: '', to: 'x' } });
  expect(link).toBe('/reports/sale?period=month&from=2026-05-01&to=2026-05-31&party_id=a%20b%26c');
  const query = Object.fromEntries(new URL(link, 'http://app').searchParams);
  expect(reportOpenFromSearch(query)).toEqual({ period: 'month', ...may, params: { party_id: 'a b&c' } });
  // An unknown period becomes `custom`, an impossible date is left out, `settings` is skipped, the
  // array counts as empty, and the number 7 turns into text.
  expect(
    reportOpenFromSearch({ ...may, period: 'all', date: '2026-02-30', settings: 'x', a: ['1', '2'], b: 7 }),
  ).toEqual({ period: 'custom', ...may, params: { b: '7' } });
  for (const from of ['2026-4-1', '2026-02-30', undefined]) expect(reportOpenFromSearch({ ...may, from })).toBeNull();
});

// The second value of a balance row is signed: a negative one reads Cr or "to pay" depending on
// the view, and zero has no suffix. An unknown type or code, or an amount that is no number, is
// shown as it came.
test.each([
  ['money', '-1234.5', null, { text: '-₹1,234.50', amount: '-1234.5', align: 'end' }],
  ['money', 'n/a', null, { text: 'n/a' }],
  ['balance', '-500', 'accounting', { text: '₹500.00 Cr' }],
  ['balance', '-500', 'simple', { text: '₹500.00 to pay', tone: 'payable' }],
  ['balance', '0.00', 'accounting', { text: '₹0.00' }],
  ['drcr', '12', null, { text: '₹12.00 Dr' }],
  ['qty', '1234567.500', null, { text: '12,34,567.5' }],
  ['qty', '-1000.0', null, { text: '-1,000' }],
  ['days', 1, null, { text: '1 day' }],
  ['count', 0, null, { text: '0' }],
  ['percent', 18, null, { text: '18 %' }],
  ['status', 'overdue', null, { text: 'Overdue', tone: 'danger' }],
  ['status', 'constructor', null, { text: 'constructor' }],
  ['payment_types', [{}, { mode: 'upi', bank: 'SBI', reference: '42' }], null, { text: 'Cash, SBI (42)' }],
  ['payment_types', [{}, { mode: 'discount', amount: '1085.00' }], null, { text: 'Cash, Discount ₹1,085.00' }],
  ['state', '27', null, { text: 'Maharashtra', align: 'start' }],
  ['hologram', 3, null, { text: '3' }],
])('the %s %j', (type, value, view, shown) => {
  // `toMatchObject` checks just the keys listed, so a row without `align` or `tone` says nothing
  // about them.
  expect(cellView(type, value, { t, view })).toMatchObject(shown);
});

// A cancelled document gets a dash only where the amount is missing. The `igst` row pins the order
// of the rules in `rowCell`: the column's own empty label wins over the dash. A missing
// description still yields the bracketed type, with the trailing space trimmed.
test.each([
  ['sale', 'total', { doc_type: 'sale_cancelled' }, '–'],
  ['sale', 'total', { doc_type: 'sale_cancelled', total: '5' }, '₹5.00'],
  ['sale', 'doc_type', { doc_type: 'sale_cancelled' }, 'Sale[Cancelled]'],
  ['sale', 'doc_type', { doc_type: 'bank_to_bank' }, 'Bank to Bank'],
  ['sale', 'party_name', { name_label: 'bank_to_bank', name_bank: 'SBI', name_to: 'Axis' }, 'SBI TO Axis'],
  ['gstr1', 'igst', { doc_type: 'sale_cancelled' }, t('gstr1_notApplicable')],
  ['bank_statement', 'description', {}, '[Document]'],
  ['bank_statement', 'description', { description: { kind: 'bank_to_bank', dir: 'to', bank: 'Axis' } }, 'To Axis'],
  ['trial_balance', 'account_type', { account_type: 'equity' }, 'Capital'],
])('in %s the cell %s of %j', (report, id, row, text) => {
  expect(rowCell(column(report, id), row, { t }).text).toBe(text);
});

test('the trial balance names its accounts in the language of the user', () => {
  const hindi = createFormatter('hi', messages.hi);
  const account = column('trial_balance', 'account_name');
  // "Sales" is a built-in account and gets translated, while "Rent" is not and keeps its name.
  const named = ['Sales', 'Rent'].map((account_name) => rowCell(account, { account_name }, hindi).text);
  expect(named).toEqual(['बिक्री', 'Rent']);
});

test('a batch date has its own form, and free goods stand behind the quantity', () => {
  // `date_format` and `free` hold names of row fields, not values: here `form` supplies the
  // format, and `free` and `none` the free quantities.
  const row = { exp: '2027-05-01', form: 'mm_yy', qty: '1000', free: '2.50', none: '0.00' };
  const text = (def: Omit<ReportColumnDef, 'label'>) => rowCell({ label: '', ...def }, row, { t }).text;
  expect(text({ id: 'exp', type: 'date', date_format: 'form' })).toBe('05/2027');
  expect(text({ id: 'qty', type: 'qty', free: 'free' })).toBe('1,000 + 2.5');
  expect(text({ id: 'qty', type: 'qty', free: 'none' })).toBe('1,000');
});

// The suffix has to go before the type is compared, or the cancelled rows would open the wrong
// page. A bank transfer has an id but no page.
test.each([
  ['document', 'purchase_cancelled', '/purchases/x'],
  ['document', 'expense_cancelled', '/purchases/expenses/x'],
  ['payment', 'payment_out_cancelled', '/purchases/payments/x'],
  ['payment', 'payment_in', '/sales/payments/x'],
  ['document', 'debit_note', '/purchases/x'],
  ['document', 'credit_note', '/sales/x'],
  ['document', 'purchase_order', '/purchases/orders/x'],
  ['transfer', 'bank_to_bank', null],
])('a %s row of a %s opens %s', (kind, doc_type, path) => {
  expect(rowTarget({ ref: { kind, id: 'x' }, doc_type })).toBe(path);
});

test('a breakup prints the modes first, then the banks as they occur', () => {
  const part = (key: string, mode: string, bank?: string) => ({ key, mode, bank, amount: '10' });
  // UPI occurs before cash, and SBI before Axis. The expected labels therefore show that modes
  // have a fixed order while banks keep the order of occurrence. `b2` occurs under two modes and
  // still makes one column.
  const rows = [
    { payment_breakup: [part('b2', 'upi', 'SBI'), part('upi', 'upi')] },
    { payment_breakup: [part('b1', 'bank', 'Axis'), part('cash', 'cash'), part('b2', 'card', 'SBI')] },
    { payment_breakup: [part('advance', 'advance')] },
  ];
  const columns = expandBreakupColumns([column('sale', 'payment_breakup')], rows, t);
  expect(columns.map(({ label }) => label)).toEqual(['Cash', 'UPI', 'Advance', 'SBI', 'Axis']);
  // The first row has only a UPI part and an SBI part, so its other three cells stay empty.
  expect(columns.map(({ breakup = '' }) => breakupText(rows[0] ?? {}, breakup, t))).toEqual([
    '',
    '₹10.00',
    '',
    '₹10.00',
    '',
  ]);
});

test('a list filter names its values as the cells do, and a statement has no filters', () => {
  const facets = { doc_type: ['sale', 'credit_note'], payment_types: ['cash', 'upi', 'b1'] };
  const filter = (report: string, id: string) =>
    reportFilterColumn(def(report), column(report, id), facets, t, [{ id: 'b1', name: 'SBI' }]);
  const labels = (id: string) => filter('sale', id)?.options?.map(({ label }) => label);
  expect(labels('doc_type')).toEqual([t('docType_sale'), t('docType_credit_note')]);
  // "Cheque" is offered although the facets lack it, and `b1` takes its name from the bank list.
  expect(labels('payment_types')).toEqual(['Cash', 'Cheque', 'SBI', 'UPI']);
  expect(labels('status')?.slice(-2)).toEqual(['Overdue 60+ days', 'Overdue 90+ days']);
  expect(filter('profit_loss', 'amount')).toBeNull();
});

test('a workbook is sent a word for every code', () => {
  const labels = workbookValueLabels(t);
  expect(labels).toMatchObject(exportValueLabels(t));
  expect(labels).toMatchObject({
    'mode.advance': 'Advance',
    'mode.discount': 'Discount',
    'gst_section.b2cs': t('gstr1_sec_B2cs'),
  });
  expect(labels).toMatchObject({ 'name.bank_to_bank': '{bank} TO {to}', 'empty.party_name': t('sales_cashSale') });
  // Text made of word characters with an underscore inside looks like a code or a message id that
  // was never translated.
  expect(Object.values(labels).filter((text) => /^\w+_\w+$/.test(text))).toEqual([]);
});
