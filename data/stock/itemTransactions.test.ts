import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { documentInput, line, openBooks } from '../testing/books';
import { addSetting, shop } from '../testing/company';
import { read } from '../testing/read';
import { ItemTransactions, type ItemTxnOptions } from './itemTransactions';
import { StockRepository } from './stockRepository';

const { orgId, companyId, soap } = shop;

async function openHistory() {
  const { db, finalizer } = await openBooks();
  const stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const open = (branchId: string, qty: string) =>
    stock.recordOpeningStock({
      orgId,
      companyId,
      branchId,
      itemId: soap,
      qty: toDecimal(qty),
      costPerUnit: toDecimal('60'),
      asOf: new Date('2024-04-01T00:00:00Z'),
    });
  const history = async (options: ItemTxnOptions = {}, limit = 50, offset = 0) => {
    const query = ItemTransactions.windowQuery(companyId, soap, limit, offset, { today: '2025-06-20', ...options });
    const rows = await read(db, query, ItemTransactions.mapRows);
    const count = ItemTransactions.countQuery(companyId, soap, options);
    if (limit === 50) expect(await read(db, count, ItemTransactions.mapCount)).toBe(rows.length);
    return rows;
  };
  /** Each row as text, e.g. "2025-06-15 Main sale 4 unpaid". */
  const shown = async (options?: ItemTxnOptions) =>
    (await history(options)).map((row) => {
      const place = row.branchName ?? `${row.fromGodown} to ${row.toGodown}`;
      return [row.date, place, row.docType || row.source, row.qty, row.status].join(' ').trim();
    });
  return { db, finalizer, stock, open, history, shown };
}

test('an item’s history lists documents, transfers, adjustments and opening stock, the latest first', async () => {
  const { db, finalizer, stock, open, history, shown } = await openHistory();
  await addSetting(db, 'godown.enabled', true);
  await open(shop.godownId, '10');
  await open(shop.otherGodownId, '7');
  const place = { orgId, companyId, branchId: shop.godownId, itemId: soap };
  await stock.adjustStock({
    ...place,
    delta: toDecimal('0.1'),
    costPerUnit: toDecimal('60'),
    at: new Date('2025-05-31T20:00:00Z'),
  });
  await finalizer.saveStockTransfer({
    orgId,
    companyId,
    date: '2025-06-10',
    fromGodownId: shop.otherGodownId,
    toGodownId: shop.godownId,
    lines: [{ itemId: soap, qty: toDecimal('2') }],
  });
  const sale = (overrides: Partial<Parameters<typeof documentInput>[1]>) =>
    finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '4'), line('oil', '1')], ...overrides }));
  await sale({ docTime: '10:05:30', dueDate: '2025-06-20', receivedRows: [{ mode: 'cash', amountMinor: 100n }] });
  await sale({ docTime: '10:00', dueDate: '2025-06-19', partyId: shop.trader });
  await sale({ docTime: '09:00', paymentMode: 'cash', branchId: shop.otherGodownId });
  const cancelled = await sale({ docTime: '08:00' });
  await finalizer.cancelInvoice(cancelled.invoiceId, 'Wrong');
  await finalizer.finalizeNew(documentInput('estimate', { lines: [line('soap', '9')], docTime: '07:00' }));

  const inStore = ['2025-06-15 Store sale 4 paid', '2025-06-10 Store to Main transfer 2', '2024-04-01 Store opening 7'];
  expect(await shown()).toEqual([
    '2025-06-15 Main sale 4 partial',
    '2025-06-15 Main sale 4 overdue',
    inStore[0],
    '2025-06-15 Main sale 4 cancelled',
    '2025-06-15 Main estimate 9',
    inStore[1],
    '2025-06-01 Main adjustment 0.1',
    inStore[2],
  ]);
  expect(await shown({ branchId: shop.otherGodownId })).toEqual(inStore);
  const [found, ...others] = await history({ search: ' ravi ' });
  expect([found, others]).toEqual([
    {
      key: expect.any(String),
      source: 'invoice',
      id: expect.any(String),
      docType: 'sale',
      number: expect.any(String),
      partyName: 'Ravi',
      date: '2025-06-15',
      time: '10:00',
      branchName: 'Main',
      fromGodown: null,
      toGodown: null,
      qty: toDecimal('4'),
      freeQty: toDecimal('0'),
      unitCode: '',
      unitPrice: toDecimal('99.99'),
      status: 'overdue',
      reason: '',
    },
    [],
  ]);
  expect((await history({ search: found?.number })).length).toBeGreaterThan(0);
  expect(await history({ search: "x' OR 1=1 --" })).toEqual([]);
  expect((await history({}, 2, 6)).map((row) => row.source)).toEqual(['adjustment', 'opening']);
});

test('a replaced opening stock is not listed', async () => {
  const { open, shown } = await openHistory();
  await open(shop.godownId, '0.3');
  await open(shop.godownId, '0.1');
  expect(await shown()).toEqual(['2024-04-01 Main opening 0.1']);
  await open(shop.godownId, '0');
  expect(await shown()).toEqual([]);
});
