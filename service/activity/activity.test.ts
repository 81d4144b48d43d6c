/*
 * Checks the activity log from outside: a test uploads rows as a device would, then reads the log
 * back over HTTP and compares whole entries, newest first. Two helpers carry most of this, one
 * that sends changes as a single transaction and one that cuts entries down to what the tests
 * compare. The company is opened afresh before each test, so a list that reaches back to the start
 * ends with its creation. The order of uploads within a test matters, because it fixes the order
 * of the expected entries.
 */
import { beforeEach, expect, test } from 'vitest';
import type { SqlValue } from '@/data/store/database';
import { toDecimal } from '@/domain/money/decimal';
import { openTestCompany } from '../testing/testCompany';
import { openTestDevice } from '../testing/testDevice';

const one = toDecimal('1');

let shop: Awaited<ReturnType<typeof openTestCompany>>;
/**
 * Is not reset between tests, so a transaction's id is not used twice in this file.
 */
let ops = 0;
beforeEach(async () => {
  shop = await openTestCompany();
});

/**
 * The order of the parts matches how the tests read: what is done, to which table, to which row,
 * with which values. A PATCH carries just the changed columns.
 */
type Change = readonly [op: 'PUT' | 'PATCH', table: string, id: string, data: Record<string, SqlValue>];

/** Sends one transaction of a device. */
async function upload(changes: readonly Change[], token = shop.token) {
  // The changes of one call share this id, which marks them as one transaction, and it also serves
  // as their clock value. Tests rely on the grouping: two stock movements sent together become one
  // log entry, while two calls give separate ones.
  const opId = `${ops++}:1`;
  const body = {
    device_id: 'counter',
    ops: changes.map(([op, table, id, data]) => ({ op_id: opId, table, op, row_id: id, hlc: opId, data })),
  };
  const headers = { 'X-Company-Id': shop.companyId };
  return shop.service.call('POST', '/sync/upload', { token, headers, body });
}

/**
 * The details of an entry come either as changes, with old and new values, or as facts, such as a
 * quantity.
 */
interface LogEntry {
  readonly action: string;
  readonly row_id: string;
  readonly after: { label?: string; changes?: object; facts?: object } | null;
}
/**
 * Reduces an entry to action, row id and label, and adds a fourth element if there are changes or
 * facts. An entry without details therefore has three elements, and a detail that appears
 * unexpectedly makes the comparison fail. The filter is a raw query string, e.g. "kind=stock".
 */
async function readLog(filter = '', token = shop.token) {
  const { items } = (await shop.get(`activity?${filter}`, token)).body;
  return items.map(({ action, row_id, after }: LogEntry) => {
    const { label, changes, facts } = after ?? {};
    return [action, row_id, label, ...(changes || facts ? [changes ?? facts] : [])];
  });
}

test('the log tells what was done to a record, not how it was stored', async () => {
  const soap = { company_id: shop.companyId, name: 'Soap', sale_price: '20', is_active: 1, updated_at: 'then' };
  await upload([['PUT', 'items', 'soap', soap]]);
  // The clock value and the update time change here too, but the expected entry names just the
  // price and the active flag. The flag is stored as 1 and 0, and is logged as true and false.
  await upload([['PATCH', 'items', 'soap', { sale_price: '22', is_active: 0, hlc: '2', updated_at: 'later' }]]);
  // Leaves no entry: nothing but the thumbnail and the update time changes, so the expected list
  // has a single item.update.
  await upload([['PATCH', 'items', 'soap', { image_thumb: 'x', updated_at: 'later' }]]);
  // Both movements have the same item and source, so they count as one adjustment: -2 and -0.5 are
  // logged as -2.5.
  await upload([
    ['PUT', 'stock_movements', 'm1', { item_id: 'soap', source_type: 'adjustment', source_id: 's', qty_delta: '-2' }],
    ['PUT', 'stock_movements', 'm2', { item_id: 'soap', source_type: 'adjustment', source_id: 's', qty_delta: '-0.5' }],
  ]);
  // No earlier value was uploaded, yet the entry is expected to say that the setting was true
  // before. The stored text "false" must appear as a boolean.
  await upload([['PUT', 'company_settings', 's1', { key: 'item.low_stock_dialog', value: 'false' }]]);
  // A new party and its opening balance arrive in one transaction but give two entries, the party
  // first. The side follows from the party's own line: a debit of 50000 on AR is a receivable, and
  // the balancing line on OPENING_EQ is not logged.
  await upload([
    ['PUT', 'parties', 'ravi', { name: 'Ravi', kind: 'customer' }],
    ['PUT', 'journal_entries', 'e1', { source_type: 'party_opening', source_id: 'ravi' }],
    ['PUT', 'journal_lines', 'l1', { entry_id: 'e1', account_code: 'AR', party_id: 'ravi', debit_minor: 50000 }],
    ['PUT', 'journal_lines', 'l2', { entry_id: 'e1', account_code: 'OPENING_EQ', credit_minor: 50000 }],
  ]);
  // Changing an opening balance means reversing the old journal entry and writing a new one. The
  // log must show this as one event: the new credit of 700 on AP is payable, and the reversed
  // 50000 becomes the earlier value under "was".
  await upload([
    ['PUT', 'journal_entries', 'e2', { source_type: 'party_opening_reversal', source_id: 'ravi' }],
    ['PUT', 'journal_lines', 'l3', { entry_id: 'e2', account_code: 'AR', party_id: 'ravi', credit_minor: 50000 }],
    ['PUT', 'journal_lines', 'l4', { entry_id: 'e2', account_code: 'OPENING_EQ', debit_minor: 50000 }],
    ['PUT', 'journal_entries', 'e3', { source_type: 'party_opening', source_id: 'ravi' }],
    ['PUT', 'journal_lines', 'l5', { entry_id: 'e3', account_code: 'OPENING_EQ', debit_minor: 700 }],
    ['PUT', 'journal_lines', 'l6', { entry_id: 'e3', account_code: 'AP', party_id: 'ravi', credit_minor: 700 }],
  ]);
  await upload([['PATCH', 'items', 'soap', { deleted_at: 'now' }]]);
  const restated = {
    amount_minor: 700,
    side: 'payable',
    was: { amount_minor: 50000, side: 'receivable' },
  };
  // Nine entries for eight uploads and the company's creation: the thumbnail adds none, and the
  // party's upload adds two. The deleted item keeps its label, although the deleting change
  // carries no name.
  expect(await readLog()).toEqual([
    ['item.delete', 'soap', 'Soap'],
    ['party.opening', 'ravi', 'Ravi', restated],
    ['party.opening', 'ravi', 'Ravi', { amount_minor: 50000, side: 'receivable' }],
    ['party.create', 'ravi', 'Ravi'],
    ['setting.update', 's1', 'item.low_stock_dialog', { value: { from: true, to: false } }],
    ['stock.adjustment', 'soap', 'Soap', { qty: '-2.5' }],
    ['item.update', 'soap', 'Soap', { sale_price: { from: '20', to: '22' }, is_active: { from: true, to: false } }],
    ['item.create', 'soap', 'Soap'],
    ['company.create', shop.companyId, 'Asha Stores'],
  ]);
  // The filters must narrow the same list. Ravi has three entries, so a limit of 1 also shows that
  // the newest comes first.
  expect(await readLog('kind=stock')).toEqual([['stock.adjustment', 'soap', 'Soap', { qty: '-2.5' }]]);
  expect(await readLog('row_id=ravi&limit=1')).toEqual([['party.opening', 'ravi', 'Ravi', restated]]);
});

test('deleted transfers of money and goods are logged with their details', async () => {
  const device = await openTestDevice(shop, 'counter');
  // The device needs the company's rows locally before the next lines can query them.
  await device.pull();
  const { db, finalizer, banks, accounts, items, settings, push } = device;
  const company = await db.get('SELECT id, org_id FROM companies');
  const owner = { orgId: `${company.org_id}`, companyId: shop.companyId };
  const opening = { amountMinor: 700n, asOf: '2026-01-01' };
  // No side is given for the bank's opening balance, and the log is expected to show it as "dr".
  // The ledger below names "cr" itself.
  await banks.save({ ...owner, fields: { name: 'HDFC' }, opening });
  await accounts.save({ ...owner, fields: { name: 'Loan', type: 'liability' }, opening: { ...opening, side: 'cr' } });
  const added = { ...owner, kind: 'cash_adjust_add', amountMinor: 10_000_000n, date: '2026-01-01' } as const;
  // The transfer is saved and deleted before anything is pushed, and the log must still hold both
  // its creation and its deletion.
  await finalizer.deleteTransfer(await finalizer.saveTransfer(added));
  const itemId = await items.save({ ...owner, fields: { kind: 'goods', name: 'Pen', track_stock: 1 } });
  // Must run before the second branch arrives, as the query takes whichever branch it finds first.
  const main = `${(await db.get('SELECT id FROM branches')).id}`;
  await settings.setMany({ ...owner, values: { 'godown.enabled': true } });
  // Sends the device's work so far before the branch is uploaded separately, which keeps the log
  // in the expected order. The pull that follows brings the new branch to the device, where the
  // stock transfer refers to it.
  await push();
  await upload([['PUT', 'branches', 'yard', { name: 'Yard', company_id: shop.companyId }]]);
  await device.pull();
  const moved = { ...owner, fromGodownId: main, toGodownId: 'yard', date: '2026-01-01', lines: [{ itemId, qty: one }] };
  await finalizer.deleteStockTransfer(await finalizer.saveStockTransfer(moved, { confirmShort: true }));
  await push();
  await shop.post(`numbering/devices/${device.deviceId}/remove`, { made_bills: false });

  // Leaves out the row ids, because the device generates most of them. The slice below drops the
  // oldest entry, the creation of the company.
  const entries = (await readLog()).map(([action, , label, facts]: unknown[]) => [action, label, facts]);
  expect(entries.slice(0, -1)).toEqual([
    ['device.remove', 'A', undefined],
    ['stock_transfer.delete', 'Main Godown → Yard', undefined],
    ['stock.transfer', 'Pen', { qty: '1' }],
    ['branch.create', 'Yard', undefined],
    ['setting.update', 'godown.enabled', { value: { from: false, to: true } }],
    ['item.create', 'Pen', undefined],
    ['transfer.delete', '', undefined],
    ['transfer.create', '', undefined],
    ['ledger.opening', 'Loan', { amount_minor: 700, side: 'cr' }],
    ['ledger.create', 'Loan', undefined],
    ['bank.opening', 'HDFC', { amount_minor: 700, side: 'dr' }],
    ['bank.create', 'HDFC', undefined],
  ]);
  // Stock transfers belong to the kind "stock", so the newest entry here is the deletion of the
  // cash transfer. It must still tell the kind and the amount, now as a plain number instead of a
  // bigint.
  const { items: transfers } = (await shop.get('activity?kind=documents')).body;
  expect(transfers[0].after.transfer).toEqual({ kind: 'cash_adjust_add', amount_minor: 10_000_000 });
});

test('a row that the log cannot read is accepted all the same, since it would otherwise block all later uploads', async () => {
  // One value cannot be parsed as JSON and one quantity is null. Both rows must count as applied.
  const odd = await upload([
    ['PUT', 'company_settings', 's1', { key: 'print.theme', value: 'no JSON' }],
    ['PUT', 'stock_movements', 'm1', { item_id: 'soap', source_type: 'opening', source_id: 'soap', qty_delta: null }],
  ]);
  expect(odd.body).toEqual({ applied: 2, rejected: 0 });
});

test('a refused document is logged with the reason', async () => {
  // Both invoices share firm, year, series and number, so the second upload collides with the
  // first.
  const bill = { doc_type: 'sale', status: 'finalized', number: 'INV1', firm_id: 'f', fy: '25-26', series_id: 's' };
  await upload([['PUT', 'invoices', 'first', bill]]);
  await upload([['PUT', 'invoices', 'second', bill]]);
  const { items } = (await shop.get('activity?kind=documents')).body;
  // The array must match in length too, so the refused invoice may not also appear as applied.
  expect(items).toMatchObject([
    { action: 'sync.document_rejected', row_id: 'second', after: { message: 'INV1 is used already.' } },
    { action: 'sync.document_applied', row_id: 'first', after: { label: 'INV1', device_id: 'counter' } },
  ]);
});

test('the log comes in pages, and a member without the right sees only what they did', async () => {
  await shop.post('members', { email: 'bina@example.in', name: 'B', password: '0123456789', role: 'salesman' });
  const bina = shop.service.signIn('bina@example.in');
  await upload([['PUT', 'parties', 'ravi', { name: 'Ravi' }]], bina);
  // The log holds three entries, so a limit of 2 leaves one for the second page. That page ends
  // the log and therefore has no cursor.
  const page = (await shop.get('activity?limit=2')).body;
  expect(page.items.map(({ action }: LogEntry) => action)).toEqual(['party.create', 'member.invite']);
  const rest = (await shop.get(`activity?limit=2&before=${page.next_before}`)).body;
  expect(rest).toMatchObject({ items: [{ action: 'company.create' }], next_before: null });
  expect(await readLog('', bina)).toEqual([['party.create', 'ravi', 'Ravi']]);
  // The second entry of the page is the invitation, so this asks for the owner's entries. Without
  // the right to view the whole log, the filter is ignored and Bina gets her own.
  expect(await readLog(`user_id=${page.items[1].user_id}`, bina)).toEqual([['party.create', 'ravi', 'Ravi']]);
});

test('the log distinguishes new, cancelled and deleted documents, and shows amounts of purchases only to members who may see costs', async () => {
  // This role grants sight of the whole log but not of costs, which separates the two rights.
  const role = (await shop.post('roles', { name: 'Watch', permissions: ['activity.view_all'] })).body.id;
  const member = { email: 'bina@example.in', name: 'Bina', password: '0123456789' };
  const { user_id: id } = (await shop.post('members', { ...member, role: 'biller' })).body.member;
  // Changing the role after the invitation also creates the role change that the end of this test
  // looks for.
  await shop.patch(`members/${id}`, { role: 'custom', custom_role_id: role });
  const bina = shop.service.signIn('bina@example.in');
  const bill = { status: 'finalized', firm_id: 'f', fy: '25-26', series_id: 's', grand_total_minor: 118_000 };
  await upload([['PUT', 'invoices', 's', { ...bill, doc_type: 'estimate', number: 'EST-7' }]]);
  await upload([['PATCH', 'invoices', 's', { deleted_at: 'now' }]]);
  await upload([['PUT', 'invoices', 'p', { ...bill, doc_type: 'purchase_order', number: '4' }]]);
  await upload([['PATCH', 'invoices', 'p', { status: 'cancelled' }]]);
  const documents = async (token?: string) =>
    (await shop.get('activity?kind=documents', token)).body.items.map(
      ({ after }: { after: { document: object } }) => after.document,
    );
  const estimate = { type: 'estimate', number: 'EST-7', amount_minor: 118_000 };
  const order = { type: 'purchase_order', number: '4' };
  const costs = { amount_minor: 118_000 };
  // Cancelling and deleting add entries of their own with "ended" set, while the entries of the
  // new documents stay as they were.
  expect(await documents()).toEqual([
    { ...order, ...costs, ended: 'cancelled' },
    { ...order, ...costs },
    { ...estimate, ended: 'deleted' },
    estimate,
  ]);
  // The estimate keeps its amount, since it is a selling price. Just the purchase order loses it.
  expect(await documents(bina)).toEqual([
    { ...order, ended: 'cancelled' },
    order,
    { ...estimate, ended: 'deleted' },
    estimate,
  ]);
  const [changed] = (await shop.get('activity?kind=team&limit=1')).body.items;
  expect([changed.action, changed.after.member]).toEqual(['member.role_change', 'Bina']);
});

test('the log shows purchase prices only to members who may see costs', async () => {
  const role = (await shop.post('roles', { name: 'Watch', permissions: ['activity.view_all'] })).body.id;
  const member = { email: 'bina@example.in', name: 'B', password: '0123456789' };
  await shop.post('members', { ...member, role: 'custom', custom_role_id: role });
  const bina = shop.service.signIn('bina@example.in');
  await upload([['PUT', 'items', 'pen', { name: 'Pen', mrp: '1', purchase_price: '80', opening_price: '70' }]]);
  await upload([['PATCH', 'items', 'pen', { mrp: '2', purchase_price: '90', opening_price: '75' }]]);
  const mrp = { from: '1', to: '2' };
  const costs = { purchase_price: { from: '80', to: '90' }, opening_price: { from: '70', to: '75' } };
  expect(await readLog('limit=1')).toEqual([['item.update', 'pen', 'Pen', { mrp, ...costs }]]);
  // Asks once with and once without a record, since the query uses a different index for each. The
  // whole of before and after is compared, so a cost price left anywhere in them fails the test.
  for (const filter of ['limit=1', 'row_id=pen&limit=1']) {
    const [{ before, after }] = (await shop.get(`activity?${filter}`, bina)).body.items;
    expect([before, after]).toEqual([{ name: 'Pen' }, { label: 'Pen', changes: { mrp }, device_id: 'counter' }]);
  }
});
