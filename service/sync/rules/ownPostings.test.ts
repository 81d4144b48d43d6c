/*
 * Has test devices write real transactions, falsifies the queued rows and checks that the server
 * refuses them. Apart from one test, which enlarges stored amounts instead, each takes the ops
 * from the device's queue, alters a deep copy and sends the copy first. The untouched ops follow
 * and must be accepted, which shows that only the altered rows caused the refusal. The small
 * helpers edit an array of ops in place, so they must be given the copy. Every test starts with a
 * new shop, so fixed ids such as `bill` can be used again.
 */
import { beforeEach, expect, test } from 'vitest';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestDevice, type TestDevice } from '../../testing/testDevice';
import { openTestShop, type TestShop } from '../../testing/testShop';

type Row = Record<string, unknown>;
/**
 * The fields are readonly, but the contents of `data` are not: `change` overwrites columns in it.
 */
interface Op {
  readonly op: string;
  readonly table: string;
  readonly row_id: string;
  readonly data: Row;
}

let company: TestShop;
let biller: TestDevice;

beforeEach(async () => {
  company = await openTestShop();
  // Set before the pull below, so that the device has the setting when it writes its bills.
  company.set('loyalty.enabled', true);
  biller = await openTestDevice(company, 'biller01', company.join('biller'));
  await biller.pull();
});

/**
 * Must be another party than `shop.customer`, to whom some cases post a foreign debt.
 */
const partyId = shop.trader;
/**
 * One piece at 1 without tax makes a bill of 1.00, i.e. 100 minor units, the same amount as the
 * receipt below.
 */
const lines = [line('oil', '1', { unitPrice: '1', gstRate: toDecimal('0') })];
const sell = () => biller.finalizer.finalizeNew(documentInput('sale', { partyId, lines }), { id: 'bill' });
const receive = () => biller.finalizer.finalizePayment(paymentInput(100n, { partyId }), { id: 'bill' });

/**
 * Never reset, so added rows do not share ids. The first call gives the op id `x:0` but the row id
 * `row 1`, since the counter rises between the two.
 */
let added = 0;
/** Adds a row to an upload. */
const addRow = (ops: Op[], table: string, data: Row) =>
  ops.push({ ...ops[0], op_id: `x:${added++}`, op: 'PUT', table, row_id: `row ${added}`, data } as Op);
/**
 * Changes only the first row of the table. Without such a row nothing is altered, and the case
 * fails because the upload is accepted.
 */
const change = (ops: readonly Op[], table: string, changes: Row) => {
  const row = ops.find((op) => op.table === table);
  if (row) Object.assign(row.data, changes);
};
/**
 * Adds a debit and a credit of the same amount to the upload's first journal entry. The entry
 * stays balanced, so a check that debits equal credits does not notice the forgery.
 */
const post = (ops: Op[], debit: Row, credit: Row, amount = 5_000_000) => {
  const entry_id = ops.find((op) => op.table === 'journal_entries')?.row_id;
  addRow(ops, 'journal_lines', { entry_id, debit_minor: amount, credit_minor: 0, ...debit });
  addRow(ops, 'journal_lines', { entry_id, debit_minor: 0, credit_minor: amount, ...credit });
};
/**
 * Adds lines that cancel each other out. The balance stays the same, but the totals of debits and credits become too
 * large.
 */
const addHugeLines = (ops: Op[], line: Row) => {
  // Each amount is still an exact JavaScript number, but 1030 times 2^53 - 1 is about 9.28e18,
  // more than a signed 64-bit integer holds (about 9.22e18). 1024 pairs would just fit.
  for (let pair = 0; pair < 1030; pair += 1) post(ops, line, line, Number.MAX_SAFE_INTEGER);
};
/**
 * Replaces the contents of the same array, because the caller goes on to send that array. The
 * filter has finished before `splice` empties it.
 */
const removeTables = (ops: Op[], ...tables: string[]) =>
  ops.splice(0, ops.length, ...ops.filter((op) => !tables.includes(op.table)));

// Each case has a name, the transaction to write and the forgery. Some forgeries leave all
// balances as they were, e.g. a debt debited and credited alike, so comparing net amounts would
// not reveal them.
test.each<[string, () => Promise<unknown>, (ops: Op[]) => unknown]>([
  [
    'the money of the bank',
    sell,
    (ops) => post(ops, { account_code: 'CASH' }, { account_code: 'BANK', bank_account_id: shop.bankId }),
  ],
  [
    "another customer's debt",
    sell,
    (ops) => post(ops, { account_code: 'SALES' }, { account_code: 'AR', party_id: shop.customer }),
  ],
  [
    'a hundred pieces',
    sell,
    (ops) =>
      addRow(ops, 'stock_movements', {
        ...ops.find((op) => op.table === 'stock_movements')?.data,
        item_id: shop.soap,
        qty_delta: '-100',
      }),
  ],
  ['more pieces than it says', sell, (ops) => change(ops, 'stock_movements', { qty_delta: '-100' })],
  [
    'a base quantity that does not match the billed one',
    sell,
    (ops) => change(ops, 'invoice_lines', { base_qty: '100' }),
  ],
  [
    'a serial number',
    sell,
    (ops) =>
      addRow(ops, 'serial_movements', { source_type: 'invoice', source_id: 'bill', serial_id: 'phone', qty_delta: -1 }),
  ],
  [
    'a million points',
    sell,
    (ops) =>
      addRow(ops, 'loyalty_ledger', { kind: 'earn', invoice_id: 'bill', party_id: partyId, points_c: 100_000_000 }),
  ],
  [
    'points that it does not name',
    sell,
    (ops) => addRow(ops, 'loyalty_ledger', { kind: 'adjust', invoice_id: 'bill', party_id: partyId, points_c: 5 }),
  ],
  ['an unknown payment mode', sell, (ops) => change(ops, 'invoices', { payment_mode: 'later' })],
  [
    'money that nobody paid',
    sell,
    (ops) =>
      change(ops, 'invoices', { received_minor: 100, received_split: '[{"id":"1","mode":"cash","amount_minor":0}]' }),
  ],
  [
    'its own debt, debited and credited',
    sell,
    (ops) => post(ops, { account_code: 'AR', party_id: partyId }, { account_code: 'AR', party_id: partyId }),
  ],
  ['totals that are too large to compute', sell, (ops) => addHugeLines(ops, { account_code: 'CASH' })],
  ['totals that are too large to compute, on a receipt', receive, (ops) => addHugeLines(ops, { account_code: 'CASH' })],
  [
    'an amount of 0 for another customer',
    sell,
    (ops) => post(ops, { account_code: 'AR', party_id: shop.customer }, { account_code: 'SALES' }, 0),
  ],
  ['no journal entry', sell, (ops) => removeTables(ops, 'journal_lines', 'journal_entries')],
  ['no stock movement', sell, (ops) => removeTables(ops, 'stock_movements')],
  ['a total that does not match its lines', sell, (ops) => change(ops, 'invoices', { taxable_total: '50000' })],
  ['a tax summary that does not match its lines', sell, (ops) => change(ops, 'invoice_taxes', { taxable: '50000' })],
  [
    'more than was received',
    receive,
    (ops) => post(ops, { account_code: 'CASH' }, { account_code: 'AR', party_id: partyId }),
  ],
  [
    'a payment mode that does not match the postings',
    receive,
    (ops) => change(ops, 'payments', { mode: 'upi', bank_account_id: shop.bankId }),
  ],
])('a bill or receipt of 1.00 with wrong rows is refused: %s', async (_, write, forge) => {
  await write();
  const [ops = []] = (await biller.queued()) as Op[][];
  // Leaves out `sync_rejections`, which the refusal itself fills.
  const books = () =>
    (['journal_lines', 'stock_movements', 'loyalty_ledger', 'invoices', 'payments'] as const).map(company.rows);
  const before = books();
  const forged = structuredClone(ops);
  forge(forged);
  await biller.send(forged);
  // Compares the whole list: the upload must give exactly one rejection, and a refusal for another
  // reason fails the test.
  expect(company.rows('sync_rejections').map(({ data }) => data.reason)).toEqual(['posting_mismatch']);
  expect(books()).toEqual(before);
  // The unchanged transaction of the app is accepted.
  expect((await biller.send(ops)).body.rejected).toBe(0);
});

test('an opening balance or a reversal posts only once to each account, and reverses only what was posted', async () => {
  const boss = await openTestDevice(company, 'boss0001');
  await boss.pull();
  const opening = { side: 'receivable', amountMinor: 500n, asOf: '2025-04-01' } as const;
  const owner = { orgId: shop.orgId, companyId: shop.companyId };
  await boss.parties.save({ ...owner, id: partyId, fields: {}, opening });
  await boss.finalizer.finalizeNew(documentInput('sale', { partyId, lines }), { id: 'bill' });
  await boss.finalizer.cancelInvoice('bill', 'a mistake');
  const uploads = (await boss.queued()) as Op[][];
  // The order matters: the cancellation reverses the bill's postings, so the genuine bill must be
  // accepted before its turn comes.
  for (const ops of uploads) {
    const forged = structuredClone(ops);
    // Uses the account and party of a genuine line, so that the huge lines fall on an account to
    // which the upload posts anyway.
    const { data } = forged.find(({ table }) => table === 'journal_lines') ?? {};
    addHugeLines(forged, { account_code: data?.account_code, party_id: data?.party_id });
    expect((await boss.send(forged)).body.applied).toBe(0);
    await boss.pull();
    // These ops bear the same ids as those just refused, so a refusal must not use up the ids.
    expect((await boss.send(ops)).body.rejected).toBe(0);
  }
  // Opening balance, bill and cancellation make one upload each. With an empty queue, the loop
  // would have checked nothing.
  expect(uploads).toHaveLength(3);
});

test('a bill above the limit that an earlier version accepted can still be cancelled', async () => {
  const boss = await openTestDevice(company, 'boss0001');
  await boss.pull();
  const bill = documentInput('sale', {
    partyId,
    lines: [line('oil', '1', { unitPrice: '1', gstRate: toDecimal('0') })],
  });
  await boss.finalizer.finalizeNew(bill, { id: 'bill' });
  await boss.push();
  // As if somebody had scanned a barcode into the price.
  const grown = (data: object) => JSON.parse(JSON.stringify(data).replaceAll(':100,', ':890123456789000,'));
  // Writes straight to the shop's rows instead of sending an upload. Both tables change alike, so
  // that the bill still agrees with its postings.
  for (const table of ['invoices', 'journal_lines'] as const)
    for (const { id, data } of company.rows(table)) company.write(table, id, grown(data));
  // Brings the enlarged amounts to the device. Otherwise its cancellation would reverse 1.00
  // instead of what is now stored.
  await boss.pull();
  await boss.finalizer.cancelInvoice('bill', 'a slip');
  expect((await boss.push()).map(({ rejected }) => rejected)).toEqual([0]);
});

test('goods that were moved to another godown are moved back only with their transfer', async () => {
  company.set('godown.enabled', true);
  const boss = await openTestDevice(company, 'boss0001');
  await boss.pull();
  const { orgId, companyId, godownId: fromGodownId, otherGodownId: toGodownId } = shop;
  const goods = [{ itemId: shop.soap, qty: toDecimal('2') }];
  const input = { orgId, companyId, date: '2025-06-15', fromGodownId, toGodownId, lines: goods };
  const id = await boss.finalizer.saveStockTransfer(input, { confirmShort: true });
  // Empties the queue of the transfer itself, so that the first upload read below is the deletion.
  await boss.push();
  await boss.finalizer.deleteStockTransfer(id);
  const [ops = []] = (await boss.queued()) as Op[][];
  const forged = structuredClone(ops);
  // Alters the transfer's own row alone. The movements that bring the 2 pieces back remain in the
  // upload and must be refused with it.
  change(forged, 'stock_transfers', { deleted_at: '' });
  expect((await boss.send(forged)).body.applied).toBe(0);
  await boss.pull();
  expect((await boss.send(ops)).body.rejected).toBe(0);
});
