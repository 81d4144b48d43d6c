import { expect, test } from 'vitest';
import { invoicesQuery } from '@/data/documents/invoiceList';
import type { ColumnFilter } from '@/data/store/columnFilter';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { userOf } from '../auth/sessions';
import { cellsIn, openShopOnFile, type Page, sheetsOf } from './testing/reportShop';
import { paramsFor } from './testing/ties';

const june = { from: '2025-06-01', to: '2025-06-30' };
const params = { ...june, date: june.to, firm_id: shop.firmId };
const cash = (amountMinor: bigint) => ({ mode: 'cash', amountMinor });
const upi = (amountMinor: bigint) => ({ mode: 'upi', amountMinor, bankAccountId: shop.bankId, reference: 'U1' });

/**
 * A shop with goods that cost 61.37, two sales, and members in different roles. `madeBy` turns one of the sales into a
 * member's own.
 */
async function shopWithTeam() {
  const books = await openShopOnFile();
  const { finalizer, write, store } = books;
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('plain', '4', { unitPrice: '61.37' })] }));
  await finalizer.finalizeNew(documentInput('sale', { partyId: shop.otherCustomer, receivedRows: [upi(500n)] }));
  const own = await finalizer.finalizeNew(documentInput('sale', { lines: [line('plain', '2')] }));
  await books.send();
  function custom(name: string, ...permissions: string[]) {
    const token = books.join(name, 'custom');
    write('roles', name, { name, permissions: JSON.stringify(permissions) });
    write('company_members', name, { custom_role_id: name });
    return token;
  }
  const tokens = {
    owner: books.token,
    accountant: books.join('accountant'),
    biller: books.join('biller'),
    stock_keeper: books.join('stock_keeper'),
    no_costs: custom('no_costs', 'reports.view', 'reports.stock', 'reports.export'),
    own_files: custom('own_files', 'reports.own_sales', 'reports.export'),
    stranger: books.service.signUp('stranger@example.in'),
    nobody: 'no token',
  };
  const madeBy = (token: string) => write('invoices', own.invoiceId, { created_by: userOf(store, token)?.id ?? '' });
  return { ...books, tokens, madeBy };
}

test('each role gets only what its permissions allow, on every route', async () => {
  const { ask, service, tokens } = await shopWithTeam();
  const body = { params, title: 'T', format: 'gst-json' };
  const paths = [
    'sale',
    'stock_summary',
    'profit_loss',
    'sale/export',
    'stock_summary/export',
    'gstr1/gst-export',
    'gstr1/gst-errors',
  ];
  const accessByRole: Record<string, string> = {};
  for (const [role, token] of Object.entries(tokens)) {
    const list = await service.call('GET', `/companies/${shop.companyId}/reports`, { token });
    const statuses = await Promise.all(paths.map(async (path) => (await ask(path, body, token)).status));
    accessByRole[role] = `${list.body.reports?.length ?? list.status}: ${statuses.join(' ')}`;
    if (role === 'biller') expect(list.body.reports).toEqual([{ id: 'sale', own_only: true }]);
  }
  const listed = (which: (def: ReportDef) => boolean) => reportCatalogue.reports.filter(which).length;
  const all = listed(() => true);
  expect(accessByRole).toEqual({
    owner: `${all}: 200 200 200 200 200 200 200`,
    accountant: `${all}: 200 200 200 200 200 200 200`,
    biller: '1: 200 403 403 403 403 403 403',
    stock_keeper: `${listed(({ perm, cost }) => perm === 'reports.stock' && !cost)}: 403 200 403 403 403 403 403`,
    no_costs: `${listed(({ cost }) => !cost)}: 200 200 403 200 200 200 200`,
    own_files: '1: 200 403 403 200 403 403 403',
    stranger: '403: 403 403 403 403 403 403 403',
    nobody: '401: 401 401 401 401 401 401 401',
  });
  const log = await service.call('GET', `/companies/${shop.companyId}/activity`, { token: tokens.owner });
  const entries = log.body.items.map(({ action, after }: Page) => `${action} ${after.label}`);
  expect(entries.sort()).toEqual([...Array(3).fill('report.export GSTR-1'), ...Array(7).fill('report.export T')]);
});

test('a member who may see only their own sales gets no others, even right after the owner ran the same report', async () => {
  const { run, ask, tokens, madeBy } = await shopWithTeam();
  madeBy(tokens.own_files);
  const others = { ...june, user_id: shop.userId };
  for (const asked of [june, others]) {
    expect((await run('sale', asked)).rows[0].party_name).toBe('Bina');
    const own = await run('sale', asked, { details: true }, tokens.own_files);
    expect([own.meta.own_only, own.figures.total, own.facets.payment_types, own.details.length]).toEqual([
      true,
      '236.00',
      [],
      1,
    ]);
    const file = await ask(
      'sale/export',
      { params: asked, title: 'Sales', options: ['item_details'] },
      tokens.own_files,
    );
    const cells = (await sheetsOf(file)).Sales?.flat();
    expect([cells?.includes('Asha'), cells?.includes('Bina')]).toEqual([true, false]);
  }
});

test('costs are in no reply or file for a member who may not see them, and cannot be found by trying filters', async () => {
  const { run, ask, tokens } = await shopWithTeam();
  const columns = ['item_name', 'purchase_price', 'stock_value'].map((id) => ({ id, label: id }));
  const stock = { date: june.to, in_stock: '1' };
  const file = async (token: string) =>
    (await sheetsOf(await ask('stock_summary/export', { params: stock, title: 'S', columns }, token))).S?.slice(7);
  expect(await file(tokens.owner)).toEqual([
    ['value', 61.37],
    [],
    columns.map(({ id }) => id),
    ['Soap', 60, 61.37],
    ['Total', null, 61.37],
  ]);
  expect(await file(tokens.no_costs)).toEqual([[], ['item_name'], ['Soap']]);
  for (const id of ['stock_summary', 'stock_by_category']) {
    expect(JSON.stringify(await run(id, stock))).toContain('61.37');
    expect(JSON.stringify(await run(id, stock, {}, tokens.no_costs))).not.toMatch(
      /61\.37|60\.00|stock_value|purchase_price/,
    );
  }
  // A member who may not see costs can still open reports that list both sales and purchases. They leave out the
  // amounts and items of purchases.
  const bought = { ...params, party_id: shop.supplier, doc_type: 'purchase' };
  async function purchaseIn(id: string, token: string) {
    const { rows, details, totals } = await run(id, bought, { details: true }, token);
    const file = await ask(`${id}/export`, { params: bought, title: 'S', options: ['item_details'] }, token);
    const { total } = rows.find(({ doc_type: type }: Page) => type === 'purchase');
    const priced = (await sheetsOf(file)).S?.flat().includes(61.37);
    return [total, totals?.total, details.some((one: Page) => one.doc_type === 'purchase'), priced];
  }
  for (const [id, whole] of Object.entries({
    all_transactions: ['290.00', '290.00', true, false],
    party_statement: ['290.00', undefined, true, true],
  })) {
    expect(await purchaseIn(id, tokens.owner), id).toEqual(whole);
    expect(await purchaseIn(id, tokens.no_costs), id).toEqual([null, undefined, false, false]);
  }
  const filters = JSON.stringify({ stock_value: { kind: 'number', op: 'gt', value: '61' } });
  const tried = (token: string) => ask('stock_summary', { params: { ...stock, filters } }, token);
  expect([(await tried(tokens.owner)).status, (await tried(tokens.no_costs)).status]).toEqual([200, 422]);
});

test('without the permission to see costs, no report shows the value of a purchase before tax', async () => {
  const { run, tokens } = await shopWithTeam();
  const required = { party_id: shop.supplier, item_id: shop.soap, bank_account_id: shop.bankId, firm_id: shop.firmId };
  const reportsWithCost = async (token: string, defs: readonly ReportDef[]) => {
    const found = new Set<string>();
    for (const def of defs) {
      for (const view of def.views ?? ['']) {
        const asked = paramsFor(def, june, { ...required, order_type: 'purchase_order' }, view);
        if (/245\.48|61\.37/.test(JSON.stringify(await run(def.id, asked, { details: true }, token))))
          found.add(def.id);
      }
    }
    return [...found];
  };
  const { reports } = reportCatalogue;
  expect(
    await reportsWithCost(
      tokens.no_costs,
      reports.filter(({ cost }) => !cost),
    ),
  ).toEqual([]);
  expect(
    await reportsWithCost(
      tokens.owner,
      reports.filter(({ cost }) => cost),
    ),
  ).toContain('gstr9');
});

test('wrong requests are refused, and text from a request never becomes part of the SQL', async () => {
  const { ask, run } = await shopWithTeam();
  const filtered = (filters: unknown) => ({ params: { ...june, filters: JSON.stringify(filters) } });
  const refused: readonly (readonly [number, string, object])[] = [
    [404, 'constructor', { params }],
    [404, 'gstr2/gst-errors', { params }],
    [404, 'sale/gst-export', { params, format: 'xlsx' }],
    [422, 'gstr1/gst-export', { params, format: 'pdf' }],
    [422, 'party_statement', { params }],
    [422, 'sale', { params: { ...june, to: '2025-06-31' } }],
    [422, 'sale', { params: { ...june, from: '2025-07-01' } }],
    [422, 'sale', { params: { ...june, status: 'toString' } }],
    [422, 'sale', { params: { ...june, party_id: 7 } }],
    [422, 'gstr1', { params: { ...june, view: 'items' } }],
    ...[{ limit: 0 }, { limit: 1001 }, { limit: 1.5 }, { offset: -1 }].map(
      (page) => [422, 'sale', { params, ...page }] as const,
    ),
    [422, 'sale', { params: { ...june, filters: '{' } }],
    [422, 'sale', filtered([])],
    [422, 'sale', filtered({ constructor: { kind: 'text', op: 'exact', value: '' } })],
    [422, 'sale', filtered({ total: { kind: 'text', op: 'exact', value: '1' } })],
    [422, 'sale', filtered({ total: { kind: 'number', op: 'eq', value: '1e3' } })],
    [422, 'sale', filtered({ date: { kind: 'date', op: 'range', value: june.from, to: 'soon' } })],
    [422, 'profit_loss', filtered({ amount: { kind: 'number', op: 'eq', value: '1' } })],
  ];
  for (const [status, path, body] of refused)
    expect((await ask(path, body)).status, `${path} ${JSON.stringify(body)}`).toBe(status);
  expect((await run('sale', { ...june, party_id: "' OR 1 --", unknown: '1' })).total_rows).toBe(0);
  expect(
    (await run('sale', filtered({ party_name: { kind: 'text', op: 'contains', value: '.*' } }).params)).total_rows,
  ).toBe(0);
  for (const date of ['0000-01-01', '9999-12-31'])
    expect((await ask('balance_sheet', { params: { date } })).status).toBe(200);
});

test('the sale list on the device and its export hold the same bills under every filter', async () => {
  const { finalizer, db, run } = await openShopOnFile();
  const today = new Date(Date.now() + 330 * 60_000).toISOString().slice(0, 10);
  const daysAgo = (days: number) => new Date(Date.parse(today) - days * 86_400_000).toISOString().slice(0, 10);
  for (const more of [
    { dueDate: daysAgo(30), receivedRows: [cash(100n), upi(200n)] },
    { dueDate: daysAgo(29), received: upi(300n), billingName: 'For Meena' },
    { dueDate: daysAgo(40), received: cash(11_800n) },
    { dueDate: today, partyId: shop.otherCustomer, lines: [line('plain', '3')] },
    { partyId: null, paymentMode: 'cash', billingName: 'Meena' },
    { partyId: null, paymentMode: 'bank', received: upi(0n) },
  ]) {
    await finalizer.finalizeNew(documentInput('sale', more));
  }
  await finalizer.cancelInvoice(
    (await finalizer.finalizeNew(documentInput('sale', { received: cash(1n) }))).invoiceId,
    'x',
  );
  await finalizer.finalizeNew(documentInput('credit_note'));
  const filters: readonly (readonly [list: string, report: string, ColumnFilter])[] = [
    ['party', 'party_name', { kind: 'text', op: 'contains', value: ' meena' }],
    ['party', 'party_name', { kind: 'text', op: 'exact', value: 'MEENA' }],
    ['payment_type', 'payment_types', { kind: 'list', values: ['cash'] }],
    ['payment_type', 'payment_types', { kind: 'list', values: [shop.bankId, 'cheque'] }],
    ['amount', 'total', { kind: 'number', op: 'lt', value: '118.01' }],
    ['balance', 'balance', { kind: 'number', op: 'range', value: '0', to: '115' }],
    ['due', 'due_date', { kind: 'date', op: 'lt', value: today }],
    ...['overdue', 'overdue_30', 'unpaid', 'paid', 'cancelled'].map(
      (value) => ['status', 'status', { kind: 'status', value }] as const,
    ),
  ];
  for (const [listColumn, column, filter] of filters) {
    const { sql, params } = invoicesQuery({
      companyId: shop.companyId,
      docType: 'sale',
      today,
      columns: { [listColumn]: filter },
      sort: 'number',
    });
    const listed = (await db.getAll(sql, params)).map((row) => row.number);
    const sent = JSON.stringify({ doc_type: { kind: 'list', values: ['sale'] }, [column]: filter });
    const page = await run('sale', { ...june, filters: sent });
    expect(listed.length).toBeGreaterThan(0);
    expect(cellsIn(page.rows, 'number').flat(), sent).toEqual(listed);
    expect(page.facets.doc_type).toEqual(['credit_note', 'sale', 'sale_cancelled']);
  }
});

test("an Excel file has its head, the user's words, numbers as numbers, totals, footer and details", async () => {
  const { finalizer, ask, write } = await openShopOnFile();
  write('parties', shop.customer, { name: '=Asha' });
  await finalizer.finalizeNew(documentInput('sale', { receivedRows: [upi(200n), cash(100n), upi(50n)] }));
  await finalizer.finalizeNew(documentInput('credit_note', { lines: [line('plain', '0.5')], received: cash(25n) }));
  await finalizer.cancelInvoice((await finalizer.finalizeNew(documentInput('sale'))).invoiceId, 'x');
  await finalizer.finalizePayment(paymentInput(1000n));
  const sheet = async (id: string, columns: string[], more: object = {}) => {
    const value_labels = {
      'doc_type.sale': 'बिक्री',
      'account.CASH': 'कैश',
      'mode.cash': 'नकद',
      'word.total': 'कुल',
      'section.itc': 'ITC',
      'gst_section.b2b': 'To businesses',
      'col.itc.line': 'What',
    };
    const body = {
      params: { ...june, party_id: shop.customer },
      title: 'T',
      value_labels,
      columns: columns.map((id) => ({ id, label: id.toUpperCase() })),
    };
    return (await sheetsOf(await ask(`${id}/export`, { ...body, ...more }))).T ?? [];
  };
  const head = {
    subtitle: 'June',
    generated_label: 'Made',
    head: [{ label: 'Party', value: 'A' }],
    summary_labels: { total: 'Sum' },
  };
  expect(
    await sheet('sale', ['date', 'party_name', 'doc_type', 'payment_types', 'total', 'payment_breakup'], head),
  ).toEqual([
    ['Test shop'],
    ['T'],
    ['June'],
    ['Party', 'A'],
    [expect.stringMatching(/^Made \d\d\/\d\d\/\d{4} \d\d:\d\d$/)],
    [],
    ['Sum', 59],
    ['received', 3.25],
    ['balance', 55.75],
    ['count', 2],
    [],
    ['DATE', 'PARTY_NAME', 'DOC_TYPE', 'PAYMENT_TYPES', 'TOTAL', 'नकद', 'Current account'],
    ['15/06/2025', '=Asha', 'बिक्री', 'Current account (U1), नकद, Current account (U1)', 118, 1, 2.5],
    ['15/06/2025', '=Asha', 'credit_note', 'नकद', -59, -0.25],
    ['15/06/2025', '=Asha', 'sale_cancelled'],
    ['कुल', null, null, null, 59, 0.75, 2.5],
  ]);
  const statement = await sheet('party_statement', ['doc_type', 'receivable_balance'], {
    options: ['exclude_cancelled', 'item_details'],
  });
  expect(statement.slice(13, 19)).toEqual([
    ['बिक्री', 114.5],
    ['credit_note', 55.75],
    ['payment_in', 45.75],
    ['closing_balance', 45.75],
    [],
    ['Item Details'],
  ]);
  expect(statement.slice(20).map((row) => row.slice(-2))).toEqual([
    [18, 118],
    [9, 59],
  ]);
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('oil', '10', { freeQty: toDecimal('1') })] }));
  expect((await sheet('item_by_party', ['item_name', 'sale_qty', 'purchase_qty'])).slice(-4)).toEqual([
    ['ITEM_NAME', 'SALE_QTY', 'SALE_QTY (Free)', 'PURCHASE_QTY'],
    ['Oil', 10, 1, 0],
    ['Soap', 0.5, 0, 0],
    ['कुल', 10.5, 1, 0],
  ]);
  expect(await sheet('gstr1', ['gst_section'])).toContainEqual(['To businesses']);
  expect(await sheet('trial_balance', ['account_name'])).toContainEqual(['कैश']);
  expect((await sheet('gstr3b', ['igst'])).slice(15, 18)).toEqual([
    ['ITC'],
    ['What', 'IGST', 'cgst', 'sgst', 'cess'],
    ['itc_available'],
  ]);
});
