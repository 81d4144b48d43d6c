import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { documentInput, finalizerOf, line, openBooks } from '../../testing/books';
import { addRow, addSetting, shop } from '../../testing/company';
import { withStatementSpy } from '../../testing/statements';
import { StockTransferException } from '../failures';
import type { StockTransferInput } from './transferInput';

const move = (qty: string, more: Partial<StockTransferInput> = {}): StockTransferInput => ({
  orgId: shop.orgId,
  companyId: shop.companyId,
  date: '2025-06-15',
  fromGodownId: shop.godownId,
  toGodownId: shop.otherGodownId,
  lines: [{ itemId: shop.soap, qty: toDecimal(qty) }],
  ...more,
});

async function openGodowns(settings: Record<string, unknown> = {}) {
  const books = await openBooks();
  for (const [key, value] of Object.entries({ 'godown.enabled': true, ...settings })) {
    await addSetting(books.db, key, value);
  }
  const stock = async () => {
    const rows = await books.db.getAll(
      'SELECT branch_id, SUM(CAST(qty_delta AS REAL)) AS qty FROM stock_movements GROUP BY branch_id ORDER BY branch_id',
    );
    return Object.fromEntries(rows.map((row) => [row.branch_id, row.qty]));
  };
  const trade = (docType: 'sale' | 'purchase', qty: string, more: object = {}) =>
    books.finalizer.finalizeNew(documentInput(docType, { lines: [line('soap', qty)], ...more }));
  return { ...books, stock, trade };
}

/** The refusal of a transfer, with its quantities as text. */
async function refusalOf(save: Promise<unknown>) {
  const error = await save.then(
    () => null,
    (reason: unknown) => reason,
  );
  if (!(error instanceof StockTransferException)) throw error;
  const short = error.short.map(({ available, qty, ...rest }) => ({
    ...rest,
    available: `${available}`,
    qty: `${qty}`,
  }));
  return { message: error.message, problems: error.problems, short };
}

test('goods move between godowns and back', async () => {
  const { db, finalizer, stock, trade } = await openGodowns();
  await trade('purchase', '10');
  await finalizer.saveStockTransfer(move('2.50', { note: ' for the fair ' }), { id: 'moved' });
  expect(await stock()).toEqual({ main: 7.5, store: 2.5 });
  expect(await db.getAll('SELECT line_no, item_id, qty FROM stock_transfer_lines')).toEqual([
    { line_no: 1, item_id: shop.soap, qty: '2.5' },
  ]);
  expect(await db.getAll(`SELECT moved_at, qty_delta FROM stock_movements WHERE source_type = 'transfer'`)).toEqual([
    { moved_at: '2025-06-15T00:00:00.000Z', qty_delta: '-2.5' },
    { moved_at: '2025-06-15T00:00:00.000Z', qty_delta: '2.5' },
  ]);
  await finalizer.deleteStockTransfer('moved');
  expect(await stock()).toEqual({ main: 10, store: 0 });
  await expect(finalizer.deleteStockTransfer('moved')).rejects.toThrow(/^stock transfer was deleted$/);
});

test('goods that a later sale needs can only be moved if the user confirms it', async () => {
  const { finalizer, trade } = await openGodowns();
  await trade('purchase', '10');
  await trade('sale', '8', { docDate: '2025-06-16' });
  const short = [{ line: 0, itemId: shop.soap, available: '2', qty: '5' }];
  expect(await refusalOf(finalizer.saveStockTransfer(move('5')))).toEqual({
    message: 'stock_short_confirm',
    problems: [],
    short,
  });
  await finalizer.saveStockTransfer(move('5'), { confirmShort: true });
});

test('if negative stock is blocked, a transfer cannot be deleted once its goods were sold', async () => {
  const { finalizer, trade } = await openGodowns({ 'godown.block_negative_transfer': true });
  await trade('purchase', '10');
  expect(await refusalOf(finalizer.saveStockTransfer(move('11'), { confirmShort: true }))).toMatchObject({
    message: 'stock_short',
  });
  await finalizer.saveStockTransfer(move('4'), { id: 'moved' });
  await trade('sale', '3', { branchId: shop.otherGodownId });
  expect(await refusalOf(finalizer.deleteStockTransfer('moved'))).toEqual({
    message: 'stock_short',
    problems: [],
    short: [{ line: 0, itemId: shop.soap, available: '1', qty: '4' }],
  });
});

test('an invalid transfer is refused', async () => {
  const off = await openBooks();
  await expect(off.finalizer.saveStockTransfer(move('1'))).rejects.toThrow(/^godown_off$/);
  const { finalizer } = await openGodowns({ 'tax.lock_before': '2025-04-01' });
  const refusals: [refusal: string, input: StockTransferInput][] = [
    ['transfer_date_invalid', move('1', { date: '2025-6-1' })],
    ['transfer_date_invalid', move('1', { date: '2026-13-45' })],
    ['period_locked: 2025-03-31 is before the lock date 2025-04-01', move('1', { date: '2025-03-31' })],
    ['godown_not_found', move('1', { toGodownId: 'gone' })],
    ['item_not_found', move('1', { lines: [{ itemId: 'gone', qty: toDecimal('1') }] })],
  ];
  for (const [refusal, input] of refusals) {
    await expect(finalizer.saveStockTransfer(input), refusal).rejects.toThrow(new RegExp(`^${refusal}$`));
  }
  const lines = [shop.soap, shop.soap, shop.repair].map((itemId) => ({ itemId, qty: toDecimal('1.255') }));
  expect(await refusalOf(finalizer.saveStockTransfer(move('1', { fromGodownId: '', lines })))).toMatchObject({
    message: 'stock_transfer_invalid',
    problems: [
      { code: 'from_required', line: null },
      { code: 'qty_decimals', line: 0 },
      { code: 'qty_decimals', line: 1 },
      { code: 'duplicate_item', line: 1 },
      { code: 'service_item', line: 2 },
      { code: 'qty_decimals', line: 2 },
    ],
  });
});

test.each([1, 200])('saving or deleting a transfer of %i lines reads the stock in one query', async (count) => {
  const { db } = await openGodowns({ 'godown.block_negative_transfer': true });
  const itemIds = Array.from({ length: count }, (_, n) => `item-${n}`);
  for (const [n, id] of itemIds.entries()) {
    await addRow(db, 'items', { id, name: id, kind: 'goods' });
    const opening = { branch_id: shop.godownId, qty_delta: n % 70 === 0 ? '1' : '2', moved_at: '2025-06-01T00:00:00Z' };
    await addRow(db, 'stock_movements', { id, item_id: id, source_type: 'opening', source_id: id, ...opening });
  }
  let queryCount = 0;
  const finalizer = finalizerOf(
    withStatementSpy(db, (sql) => (queryCount += Number(sql.includes('FROM stock_movements')))),
  );
  const transferOfEach = (qty: string) =>
    move(qty, { lines: itemIds.map((itemId) => ({ itemId, qty: toDecimal(qty) })) });

  const { short } = await refusalOf(finalizer.saveStockTransfer(transferOfEach('2')));
  expect(short).toEqual(
    [0, 70, 140].filter((n) => n < count).map((n) => ({ line: n, itemId: `item-${n}`, available: '1', qty: '2' })),
  );
  await finalizer.deleteStockTransfer(await finalizer.saveStockTransfer(transferOfEach('1')));
  expect(queryCount).toBe(3);
});
