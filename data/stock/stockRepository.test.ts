import { expect, test } from 'vitest';
import { Decimal } from '@/domain/money/decimal';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { documentInput, finalizerOf, inEffect, line } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { StockRepository } from './stockRepository';

const { companyId, orgId } = shop;
const decimal = (value: number | string) => new Decimal(value);

async function open() {
  const db = await openTestCompany();
  const stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  return { db, stock };
}

/** Stock by godown and batch, and account balances by day. Batches and accounts that add up to 0 are left out. */
async function books(db: CompanyDatabase) {
  const stock = await db.getAll(
    `SELECT branch_id || COALESCE(' ' || b.batch_no, '') || ' ' || SUM(CAST(qty_delta AS REAL)) AS held
      FROM stock_movements m LEFT JOIN item_batches b ON b.id = m.batch_id
      GROUP BY branch_id, m.batch_id HAVING SUM(CAST(qty_delta AS REAL)) <> 0 ORDER BY 1`,
  );
  const journal = await db.getAll(
    `SELECT e.entry_date || ' ' || account_code || ' ' || SUM(debit_minor - credit_minor) AS line
      FROM journal_lines l JOIN journal_entries e ON e.id = l.entry_id
      GROUP BY e.entry_date, account_code HAVING SUM(debit_minor - credit_minor) <> 0 ORDER BY 1`,
  );
  return { stock: stock.map((row) => row.held), journal: journal.map((row) => row.line) };
}

test('an opening stock replaces the earlier one, whose reversal has the date of that one', async () => {
  const { db, stock } = await open();
  const opening = { orgId, companyId, itemId: shop.soap, costPerUnit: decimal(5), asOf: new Date('2024-04-01') };
  await stock.recordOpeningStock({ ...opening, branchId: shop.otherGodownId, qty: decimal(4) });
  const asOf = new Date('2025-04-01');
  await stock.recordOpeningStock({ ...opening, branchId: shop.godownId, qty: decimal(10), asOf });
  await stock.recordOpeningStock({ ...opening, branchId: shop.godownId, qty: decimal(10), asOf });
  expect(await books(db)).toEqual({
    stock: ['main 10.0'],
    journal: ['2025-04-01 INVENTORY 5000', '2025-04-01 OPENING_EQ -5000'],
  });
  const undated = "SELECT COUNT(*) AS n FROM stock_movements WHERE moved_at NOT LIKE '____-04-01T00:00:00.000Z'";
  expect(await db.get(undated)).toEqual({ n: 0 });

  await stock.recordOpeningStock({ ...opening, branchId: shop.godownId, qty: decimal(0), asOf });
  expect(await books(db)).toEqual({ stock: [], journal: [] });
  expect(await db.get('SELECT opening_qty, opening_as_of FROM items WHERE id = ?', [shop.soap])).toEqual({
    opening_qty: '0',
    opening_as_of: '2025-04-01',
  });
});

test.each([
  ['soap', {}],
  ['syrup', { batches: [{ batch: { batchNo: 'B1', mrp: '90' }, qty: decimal(3) }] }],
  ['phone', { serialNos: ['S1', 'S2'] }],
] as const)('%s is deleted together with its opening stock, and both are restored', async (name, names) => {
  const { db, stock } = await open();
  const itemId = shop[name];
  const place = { orgId, companyId, branchId: shop.otherGodownId, itemId };
  const goods = { qty: decimal(5), costPerUnit: decimal('12.34'), asOf: new Date('2025-04-01') };
  await stock.restateOpeningStock(async () => ({ ...place, ...goods, ...names }));
  const fields = 'SELECT opening_qty, opening_price, opening_as_of, deleted_at FROM items WHERE id = ?';
  const state = async () => [await db.get(fields, [itemId]), await inEffect(db, itemId), await books(db)];
  const before = await state();

  const restore = await stock.deleteWithOpening(itemId, '');
  expect(await state()).toMatchObject([
    { opening_qty: '0', deleted_at: expect.any(String) },
    [],
    { stock: [], journal: [] },
  ]);
  await restore?.();
  expect(await state()).toEqual(before);
});

test('an item is not deleted with its opening stock if a bill has moved the stock, unless the bill is cancelled', async () => {
  const { db, stock } = await open();
  const finalizer = finalizerOf(db);
  const opening = { orgId, companyId, branchId: shop.godownId, itemId: shop.soap, costPerUnit: decimal(5) };
  expect(await stock.deleteWithOpening(shop.soap, '')).toBeNull();
  await stock.recordOpeningStock({ ...opening, qty: decimal(5), asOf: new Date('2025-04-01') });
  const { invoiceId } = await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '1')] }));
  expect(await stock.deleteWithOpening(shop.soap, '')).toBeNull();
  expect(await db.get('SELECT deleted_at FROM items WHERE id = ?', [shop.soap])).toEqual({ deleted_at: null });
  await finalizer.cancelInvoice(invoiceId, 'Typed twice');
  expect(await stock.deleteWithOpening(shop.soap, '')).not.toBeNull();
  expect(await books(db)).toMatchObject({ stock: [] });
});

test('a negative opening stock posts a negative value', async () => {
  const { db, stock } = await open();
  const opening = { orgId, companyId, branchId: shop.godownId, itemId: shop.soap, asOf: new Date('2025-04-01') };
  await stock.recordOpeningStock({ ...opening, qty: decimal(-2), costPerUnit: decimal(5) });
  expect(await books(db)).toEqual({
    stock: ['main -2.0'],
    journal: ['2025-04-01 INVENTORY -1000', '2025-04-01 OPENING_EQ 1000'],
  });
  expect(await db.get('SELECT MIN(debit_minor) AS d, MIN(credit_minor) AS c FROM journal_lines')).toEqual({
    d: 0,
    c: 0,
  });
});

test('adjustments are split into batches, move serial numbers and post their value', async () => {
  const { db, stock } = await open();
  // In India, this is already 1 April.
  const at = new Date('2025-03-31T20:00:00Z');
  const entry = { orgId, companyId, branchId: shop.godownId, at };
  const batches = [2, 3].map((qty) => ({ batch: { batchNo: `B${qty}` }, qty: decimal(qty) }));
  const syrup = { ...entry, itemId: shop.syrup, batches, costPerUnit: decimal('1.425') };
  await stock.adjustStock({ ...syrup, delta: decimal(-5), reason: 'Leaked' });
  await stock.adjustStock({ ...syrup, delta: decimal(0) });
  await expect(stock.adjustStock({ ...syrup, delta: decimal(6) })).rejects.toThrow('batch_total_mismatch');
  const phones = { ...entry, itemId: shop.phone, costPerUnit: decimal(0), delta: decimal(3) };
  await stock.adjustStock({ ...phones, serialNos: ['1', '2', '3'] });
  await expect(stock.adjustStock({ ...phones, serialNos: ['1', '2', '3', '4'] })).rejects.toThrow('serial_count');

  expect(await books(db)).toEqual({
    stock: ['main 3.0', 'main B2 -2.0', 'main B3 -3.0'],
    journal: ['2025-04-01 INVENTORY -713', '2025-04-01 STOCK_ADJ 713'],
  });
  expect(await db.getAll('SELECT narration FROM journal_entries')).toEqual([{ narration: 'Leaked' }]);
  const linkedSerials = `SELECT COUNT(*) AS n FROM serial_movements s JOIN stock_movements m ON m.id = s.source_line_id
    WHERE s.qty_delta = 1 AND s.source_id = m.source_id`;
  expect(await db.get(linkedSerials)).toEqual({ n: 3 });
});

test('an opening stock refuses a serial number that is already in stock, unless the former opening stock had it', async () => {
  const { db, stock } = await open();
  const phones = { orgId, companyId, branchId: shop.godownId, itemId: shop.phone, costPerUnit: decimal(5) };
  const openWith = (...serialNos: string[]) =>
    stock.recordOpeningStock({ ...phones, qty: decimal(serialNos.length), serialNos, asOf: new Date('2025-04-01') });
  await openWith('1');
  // Phones 1 and 2 were also bought, so phone 1 now counts as in stock twice.
  for (const serialNo of ['1', '2']) {
    const serial = { item_id: shop.phone, serial_id: BatchSerial.serialId(companyId, shop.phone, serialNo) };
    await addRow(db, 'serial_movements', { id: serialNo, ...serial, qty_delta: 1, source_id: 'bought' });
  }
  await openWith('1', '3');
  await expect(openWith('1', '2')).rejects.toThrow('serial_in_stock');
});

test('the batches and serial numbers of an opening stock must be tracked, and fit its quantity', async () => {
  const { stock } = await open();
  const place = { orgId, companyId, branchId: shop.godownId };
  const opening = { ...place, qty: decimal(1), costPerUnit: decimal(5), asOf: new Date('2025-04-01') };
  const [one, two] = [1, 2].map((qty) => ({ batches: [{ batch: { batchNo: 'B1' }, qty: decimal(qty) }] }));
  for (const [itemId, names, problem] of [
    [shop.soap, one, 'batch_not_tracked'],
    [shop.soap, { serialNos: ['1'] }, 'serial_not_tracked'],
    [shop.syrup, two, 'batch_total_mismatch'],
    [shop.phone, { serialNos: ['1', '2'] }, 'serial_count'],
  ] as const)
    await expect(stock.recordOpeningStock({ ...opening, itemId, ...names })).rejects.toThrow(problem);
});

test('the quantity that can leave a godown is its lowest stock from that day on', async () => {
  const { db } = await open();
  const place = { companyId, branchId: shop.godownId, itemId: shop.soap };
  const move = { branch_id: shop.godownId, item_id: shop.soap, source_type: 'invoice' };
  const docs: [id: string, date: string, qty: string][] = [
    ['bought', '2025-05-01', '10'],
    ['sold', '2025-05-03', '-8'],
    ['returned', '2025-05-04', '5'],
  ];
  for (const [id, doc_date, qty_delta] of docs) {
    await addRow(db, 'invoices', { id, doc_date });
    await addRow(db, 'stock_movements', {
      ...move,
      id,
      source_id: id,
      qty_delta,
      moved_at: '2025-06-01T00:00:00.000Z',
    });
  }
  const lowest = async (date: string, exceptSourceId?: string) => {
    const { sql, params } = StockRepository.godownMovesQuery({ ...place, exceptSourceId });
    return StockRepository.mapLowest(await db.getAll(sql, params), date).toNumber();
  };
  expect([await lowest('2025-05-02'), await lowest('2025-05-04'), await lowest('2025-04-30')]).toEqual([2, 7, 0]);
  expect(await lowest('2025-05-02', 'sold')).toBe(10);
  expect(StockRepository.mapLowest([], '2025-05-01').toNumber()).toBe(0);
});

test('open orders and challans reserve the quantity that is not billed yet', async () => {
  const { db } = await open();
  const document = { status: 'finalized', party_id: shop.customer, branch_id: shop.godownId };
  for (const [id, doc_type, doc_date] of [
    ['order', 'sale_order', '2025-05-01'],
    ['done', 'sale_order', '2025-05-02'],
    ['challan', 'challan', '2025-05-03'],
    ['estimate', 'estimate', '2025-05-04'],
    ['bill', 'sale', '2025-05-05'],
    ['cancelled', 'sale', '2025-05-06'],
  ] as const) {
    await addRow(db, 'invoices', {
      ...document,
      id,
      doc_type,
      doc_date,
      number: id,
      status: id === 'cancelled' ? id : 'finalized',
    });
    const billed = doc_type === 'sale';
    await addRow(db, 'invoice_lines', {
      id: `${id}-line`,
      invoice_id: id,
      item_id: shop.soap,
      base_qty: billed ? '4' : '10',
      source_line_id: billed ? 'order-line' : null,
    });
  }
  await addRow(db, 'document_links', { id: 'l1', source_id: 'order', bill_id: 'bill', closes: 0 });
  await addRow(db, 'document_links', { id: 'l2', source_id: 'done', bill_id: 'bill', closes: 1 });
  const { sql, params } = StockRepository.reservedQuery({ companyId, itemId: shop.soap });
  const { total, lines } = StockRepository.mapReserved(await db.getAll(sql, params));
  expect([total.toNumber(), ...lines.map((line) => [line.number, line.partyName, line.qty.toNumber()])]).toEqual([
    16,
    ['challan', 'Asha', 10],
    ['order', 'Asha', 6],
  ]);
});

test('a transfer is listed once in an item’s movements, and a deleted one is not', async () => {
  const { db, stock } = await open();
  const transfer = { from_branch_id: shop.godownId, to_branch_id: shop.otherGodownId };
  await addRow(db, 'stock_transfers', { ...transfer, id: 'live' });
  await addRow(db, 'stock_transfers', { ...transfer, id: 'deleted', deleted_at: '2025-05-01T00:00:00.000Z' });
  await addRow(db, 'invoices', { id: 'bill', doc_type: 'sale' });
  for (const [source_id, source_type, branch_id, qty_delta] of [
    ['live', 'transfer', shop.godownId, '-4'],
    ['live', 'transfer', shop.otherGodownId, '4'],
    ['deleted', 'transfer', shop.otherGodownId, '4'],
    ['bill', 'invoice', shop.godownId, '-1'],
  ] as const) {
    const moved_at = `2025-05-0${source_type === 'invoice' ? 2 : 1}T00:00:00.000Z`;
    const id = `${source_id}${qty_delta}`;
    await addRow(db, 'stock_movements', {
      id,
      item_id: shop.soap,
      source_id,
      source_type,
      branch_id,
      qty_delta,
      moved_at,
    });
  }
  const movements = await new Promise((resolve) => {
    const stop = stock.watchMovements({ companyId, itemId: shop.soap }, (list) => {
      stop();
      resolve(list.map((move) => [move.docType, move.fromGodown, move.toGodown, move.qtyDelta.toNumber()]));
    });
  });
  expect(movements).toEqual([
    ['sale', null, null, -1],
    [null, 'Main', 'Store', 4],
  ]);
});
