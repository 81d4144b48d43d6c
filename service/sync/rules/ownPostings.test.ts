import { beforeEach, expect, test } from 'vitest';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestDevice, type TestDevice } from '../../testing/testDevice';
import { openTestShop, type TestShop } from '../../testing/testShop';

type Row = Record<string, unknown>;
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
  company.set('loyalty.enabled', true);
  biller = await openTestDevice(company, 'biller01', company.join('biller'));
  await biller.pull();
});

const partyId = shop.trader;
const lines = [line('oil', '1', { unitPrice: '1', gstRate: toDecimal('0') })];
const sell = () => biller.finalizer.finalizeNew(documentInput('sale', { partyId, lines }), { id: 'bill' });
const receive = () => biller.finalizer.finalizePayment(paymentInput(100n, { partyId }), { id: 'bill' });

let added = 0;
/** The app's own transaction with a further row in it. */
const plus = (ops: Op[], table: string, data: Row) =>
  ops.push({ ...ops[0], op_id: `x:${added++}`, op: 'PUT', table, row_id: `row ${added}`, data } as Op);
const change = (ops: readonly Op[], table: string, changes: Row) => {
  const row = ops.find((op) => op.table === table);
  if (row) Object.assign(row.data, changes);
};
const post = (ops: Op[], debit: Row, credit: Row, amount = 5_000_000) => {
  const entry_id = ops.find((op) => op.table === 'journal_entries')?.row_id;
  plus(ops, 'journal_lines', { entry_id, debit_minor: amount, credit_minor: 0, ...debit });
  plus(ops, 'journal_lines', { entry_id, debit_minor: 0, credit_minor: amount, ...credit });
};
const without = (ops: Op[], ...tables: string[]) =>
  ops.splice(0, ops.length, ...ops.filter((op) => !tables.includes(op.table)));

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
      plus(ops, 'stock_movements', {
        ...ops.find((op) => op.table === 'stock_movements')?.data,
        item_id: shop.soap,
        qty_delta: '-100',
      }),
  ],
  ['more pieces than it says', sell, (ops) => change(ops, 'stock_movements', { qty_delta: '-100' })],
  ['pieces that only their cost would count', sell, (ops) => change(ops, 'invoice_lines', { base_qty: '100' })],
  [
    'a serial number',
    sell,
    (ops) =>
      plus(ops, 'serial_movements', { source_type: 'invoice', source_id: 'bill', serial_id: 'phone', qty_delta: -1 }),
  ],
  [
    'a million points',
    sell,
    (ops) =>
      plus(ops, 'loyalty_ledger', { kind: 'earn', invoice_id: 'bill', party_id: partyId, points_c: 100_000_000 }),
  ],
  [
    'points that it does not name',
    sell,
    (ops) => plus(ops, 'loyalty_ledger', { kind: 'adjust', invoice_id: 'bill', party_id: partyId, points_c: 5 }),
  ],
  ['that it is owed', sell, (ops) => change(ops, 'invoices', { payment_mode: 'later' })],
  [
    'money that nobody paid',
    sell,
    (ops) =>
      change(ops, 'invoices', { received_minor: 100, received_split: '[{"id":"1","mode":"cash","amount_minor":0}]' }),
  ],
  ['its own debt', sell, (ops) => without(ops, 'journal_lines', 'journal_entries')],
  ['the goods that it took', sell, (ops) => without(ops, 'stock_movements')],
  ['a total that its lines do not have', sell, (ops) => change(ops, 'invoices', { taxable_total: '50000' })],
  ['a tax summary of its own', sell, (ops) => change(ops, 'invoice_taxes', { taxable: '50000' })],
  [
    'more than was received',
    receive,
    (ops) => post(ops, { account_code: 'CASH' }, { account_code: 'AR', party_id: partyId }),
  ],
  [
    'money that went elsewhere',
    receive,
    (ops) => change(ops, 'payments', { mode: 'upi', bank_account_id: shop.bankId }),
  ],
])('no biller hides behind a bill or receipt of 1.00: %s', async (_, write, forge) => {
  await write();
  const [ops = []] = (await biller.queued()) as Op[][];
  const books = () =>
    (['journal_lines', 'stock_movements', 'loyalty_ledger', 'invoices', 'payments'] as const).map(company.rows);
  const before = books();
  const forged = structuredClone(ops);
  forge(forged);
  await biller.send(forged);
  expect(company.rows('sync_rejections').map(({ data }) => data.reason)).toEqual(['posting_mismatch']);
  expect(books()).toEqual(before);
  // As the app made it, it is taken.
  expect((await biller.send(ops)).body.rejected).toBe(0);
});
