import { expect, test } from 'vitest';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import type { Store } from '../store/store';
import { leastMs } from '../testing/growth';
import { openTestDevice, type TestDevice } from '../testing/testDevice';
import { openTestShop } from '../testing/testShop';

interface Op {
  readonly op_id: string;
  readonly table: string;
  readonly op: string;
  readonly row_id: string;
}

async function openDevice() {
  const company = await openTestShop();
  for (const key of ['godown.enabled', 'godown.block_negative_transfer']) company.set(key, true);
  const device = await openTestDevice(company, 'counter1');
  await device.pull();
  return { company, device };
}

/** Adds the movements of years of trade directly to the database. */
function fill(store: Store, table: 'stock_movements' | 'serial_movements', rows: number): void {
  const sql = `WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ?)
    INSERT INTO company_rows (company_id, urgent, name, row_id, data, checksum)
    SELECT ?, 0, ?, 'old ' || n, json_object('item_id', 'phone', 'serial_id', 'old ' || n, 'branch_id', 'main',
      'qty_delta', 1, 'source_type', 'invoice', 'source_id', 'bill ' || n, 'moved_at', '2025-01-01'), 0 FROM numbers`;
  store.run(sql, rows, shop.companyId, table);
}

test('a bill and its edit are accepted as fast after 50,000 earlier stock movements', async () => {
  const { company, device } = await openDevice();
  const sendOnes = (when: string) =>
    leastMs(async (run) => {
      const id = `${when} ${run}`;
      const input = documentInput('sale', { lines: [line('phone', '1', { serialNos: [id] })] });
      await device.finalizer.finalizeNew(input, { id });
      await device.finalizer.amendInvoice(id, input);
      const waiting = await device.queued();
      return async () => {
        for (const ops of waiting) expect((await device.send(ops)).body.rejected).toBe(0);
      };
    });
  const newMs = await sendOnes('new');
  for (const table of ['stock_movements', 'serial_movements'] as const) fill(company.store, table, 50_000);
  expect((await sendOnes('old')) / newMs).toBeLessThan(4);
});

/** Repeats the rows of one transaction, each time with new ids and a new bill number. */
function copies(ops: readonly Op[], count: number): Op[] {
  const own = ops.filter(({ table }) => table !== 'number_series');
  return Array.from({ length: count }, (_, at) => {
    const added = own.filter(({ op }) => op === 'PUT');
    const text = added.reduce(
      (all, { row_id }) => all.replaceAll(`"${row_id}"`, `"${row_id} ${at}"`),
      JSON.stringify(own),
    );
    return JSON.parse(
      text.replaceAll('"number":"1"', `"number":"${at + 1}"`).replaceAll('"No 0"', `"No ${at}"`),
    ) as Op[];
  }).flat();
}

type Work = (device: TestDevice) => Promise<unknown>;
const owner = { orgId: shop.orgId, companyId: shop.companyId };
const place = { ...owner, branchId: shop.godownId, itemId: shop.soap, costPerUnit: toDecimal('2') };
const many = toDecimal('9999');
const goods = [line('plain', '9999')];
const trader = { partyId: shop.trader };
const parts = 16;

test.each<[what: string, before: Work, work: Work]>([
  [
    'returns of one sale',
    ({ finalizer }) => finalizer.finalizeNew(documentInput('sale', { ...trader, lines: goods }), { id: 'sold' }),
    ({ finalizer }) => finalizer.finalizeNew(documentInput('credit_note', { ...trader, refInvoiceId: 'sold' })),
  ],
  ['counts of one item', async () => undefined, ({ stock }) => stock.adjustStock({ ...place, delta: toDecimal('1') })],
  [
    'transfers from one godown',
    ({ stock }) => stock.adjustStock({ ...place, delta: many, at: new Date('2025-01-01') }),
    ({ finalizer }) => {
      const { godownId: fromGodownId, otherGodownId: toGodownId } = shop;
      const lines = [{ itemId: shop.soap, qty: toDecimal('1') }];
      return finalizer.saveStockTransfer({ ...owner, date: '2025-06-15', fromGodownId, toGodownId, lines });
    },
  ],
  [
    'edits of one list',
    async () => undefined,
    ({ parties }) => parties.save({ ...owner, id: shop.trader, fields: { shipping_addresses: '[{"line1":"No 0"}]' } }),
  ],
])(
  '%s: one large upload takes no longer than sixteen small ones',
  async (_, before, work) => {
    const { device: maker } = await openDevice();
    await before(maker);
    const earlier = await maker.queued();
    await work(maker);
    const ops = (await maker.queued()).flat() as Op[];
    const sendMs = (count: number) =>
      leastMs(async () => {
        const { device } = await openDevice();
        for (const each of earlier) await device.send(each);
        await device.pull();
        const all = copies(ops, count);
        return async () => expect((await device.send(all)).body).toEqual({ applied: all.length, rejected: 0 });
      });
    const partMs = await sendMs(30);
    expect((await sendMs(30 * parts)) / (partMs * parts)).toBeLessThan(4);
  },
  120_000,
);

test('the time for thousands of bills with the same number grows only with their count', async () => {
  const sendMs = (count: number) =>
    leastMs(async () => {
      const { device } = await openDevice();
      const common = { doc_type: 'sale', status: 'finalized', number: '1', fy: '25-26', doc_date: '2025-06-15' };
      const ops = Array.from({ length: count }, (_, at) => {
        const data = { ...common, firm_id: `firm ${at}` };
        return { op_id: '1:1', table: 'invoices', op: 'PUT', row_id: `bill ${at}`, hlc: '1', data };
      });
      return async () => expect((await device.send(ops)).body).toEqual({ applied: count, rejected: 0 });
    });
  const partMs = await sendMs(250);
  expect((await sendMs(250 * parts)) / (partMs * parts)).toBeLessThan(4);
}, 120_000);
