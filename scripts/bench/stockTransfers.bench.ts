import { StockTransferRepository } from '@/data/stock/stockTransferRepository';
import { text } from '@/data/store/rowReaders';
import { sql, sqlList } from '@/data/store/sql';
import { finalizerOf } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { read } from '@/data/testing/read';
import { toDecimal } from '@/domain/money/decimal';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const { orgId, companyId, godownId, otherGodownId } = shop;
const db = await openLargeCompany();
await addSetting(db, 'godown.enabled', true);
const finalizer = finalizerOf(db);
const items = await db.getAll("SELECT id FROM items WHERE sku LIKE 'ITM%' ORDER BY sku DESC LIMIT 200");

for (const count of [1, 200]) {
  const itemIds = items.slice(0, count).map((row) => text(row, 'id'));
  const lines = itemIds.map((itemId) => ({ itemId, qty: toDecimal('1') }));
  const input = { orgId, companyId, date: busy.today, fromGodownId: godownId, toGodownId: otherGodownId, lines };
  const moves = sql`SELECT moved_at, qty_delta FROM stock_movements
    WHERE company_id = ${companyId} AND branch_id = ${godownId} AND item_id IN (${sqlList(itemIds)})`;
  await measure(
    `the stock test of a transfer (lines: ${count}), beside reading the movements`,
    // The stock of all items is too low, so the save ends with a question to the user and writes nothing.
    () => finalizer.saveStockTransfer(input).catch(() => {}),
    () => db.getAll(moves.sql, moves.params),
  );
}

await measure(
  "the items on offer with a godown's stock, beside their bare names",
  () => read(db, StockTransferRepository.itemOptionsQuery(companyId, godownId), StockTransferRepository.mapItemOptions),
  () => db.getAll('SELECT id, name, sku FROM items WHERE company_id = ?', [companyId]),
);
await db.close();
