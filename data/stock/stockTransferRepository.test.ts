/*
 * Runs the stock transfer queries on a freshly opened test database and checks the rows that come
 * out of their mappers. Transfers are written through `finalizer`, other rows directly, and `read`
 * then takes a query together with the mapper that fits its columns. The first test changes the
 * same data step by step, so its later expectations depend on the earlier updates. The second adds
 * up stock movements for one godown.
 */
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { openBooks } from '../testing/books';
import { addRow, addSetting, shop } from '../testing/company';
import { read } from '../testing/read';
import { type StockTransferFilter, StockTransferRepository } from './stockTransferRepository';

const { orgId, companyId, godownId, otherGodownId } = shop;

test('transfers are listed with their goods and godowns', async () => {
  const { db, finalizer } = await openBooks();
  await addSetting(db, 'godown.enabled', true);
  await addRow(db, 'branches', { id: 'yard', name: 'Yard' });
  const transferOf = (date: string, from: string, to: string, ...lines: [itemId: string, qty: string][]) => ({
    orgId,
    companyId,
    date,
    fromGodownId: from,
    toGodownId: to,
    lines: lines.map(([itemId, qty]) => ({ itemId, qty: toDecimal(qty) })),
  });
  const out = transferOf('2025-06-01', godownId, otherGodownId, [shop.soap, '5'], [shop.oil, '2.5']);
  const id = await finalizer.saveStockTransfer(out, { confirmShort: true });
  await finalizer.saveStockTransfer(transferOf('2025-06-02', 'yard', godownId, [shop.cup, '0.1']), {
    confirmShort: true,
  });
  const deletedId = await finalizer.saveStockTransfer(
    transferOf('2025-06-03', otherGodownId, godownId, [shop.soap, '1']),
    {
      confirmShort: true,
    },
  );
  await finalizer.deleteStockTransfer(deletedId);
  // The joins in `listQuery` skip deleted branches but are left joins, so the transfer from the
  // yard stays in the list with an empty godown name, as in ' > Main'.
  await db.execute("UPDATE branches SET deleted_at = '2025-06-04' WHERE id = 'yard'");

  const listed = async (filter: StockTransferFilter = {}) => {
    const rows = await read(
      db,
      StockTransferRepository.listQuery(companyId, 300, 0, filter),
      StockTransferRepository.mapList,
    );
    const count = await read(
      db,
      StockTransferRepository.countQuery(companyId, filter),
      StockTransferRepository.mapCount,
    );
    // `listQuery` and `countQuery` share `where`, so both must see the same transfers. The check
    // holds only while fewer rows match than the limit of 300.
    expect(count).toBe(rows.length);
    return rows.map((row) => `${row.fromGodown} > ${row.toGodown}: ${row.items} = ${row.totalQty} in ${row.itemCount}`);
  };
  // The newest date comes first, so `inward` of 2 June precedes `outward` of 1 June. Goods keep
  // their line order, not the order of their names, and 5 + 2.5 gives the single total 7.5.
  const [inward, outward] = [' > Main: Cup(0.1) = 0.1 in 1', 'Main > Store: Soap(5), Oil(2.5) = 7.5 in 2'];
  expect(await listed()).toEqual([inward, outward]);
  expect(await listed({ godownId })).toEqual([inward, outward]);
  // A godown matches at either end. The transfer of 3 June also left this godown, but it is
  // deleted and so stays out.
  expect(await listed({ godownId: otherGodownId })).toEqual([outward]);
  expect(await listed({ from: '2025-06-02', to: '2025-06-02' })).toEqual([inward]);
  // A name with brackets, a space and digits must not disturb the total, which `totalOf` reads
  // from the separate `qtys` column and not from the `items` text.
  await db.execute("UPDATE items SET name = 'Cable (USB 2.0)' WHERE id = ?", [shop.soap]);
  expect(await listed({ godownId: otherGodownId })).toEqual(['Main > Store: Cable (USB 2.0)(5), Oil(2.5) = 7.5 in 2']);
  // The view takes item names from `items` too, and expects 'Soap' below.
  await db.execute("UPDATE items SET name = 'Soap' WHERE id = ?", [shop.soap]);

  const view = (transferId: string) =>
    read(db, StockTransferRepository.viewQuery(transferId), StockTransferRepository.mapView);
  expect(await view(id)).toMatchObject({
    date: '2025-06-01',
    fromGodown: 'Main',
    toGodownId: otherGodownId,
    deleted: false,
    lines: [{ lineNo: 1, itemName: 'Soap', unit: 'PCS', qty: toDecimal('5') }, { itemName: 'Oil' }],
    totalQty: '7.5',
  });
  // `viewQuery` has no condition on `deleted_at`, unlike the list.
  expect(await view(deletedId)).toMatchObject({ deleted: true });
  expect(await view('unknown')).toBeNull();
});

test('active goods can be moved, and are listed with their exact stock in the godown', async () => {
  const { db } = await openBooks();
  const move = { company_id: companyId, item_id: shop.soap, branch_id: godownId };
  // The three movements add up to -0.7, which shows that stock below zero is reported as it is.
  for (const [id, qty_delta] of ['0.1', '0.2', '-1'].entries()) {
    await addRow(db, 'stock_movements', { id: `m${id}`, ...move, qty_delta });
  }
  // Would raise the stock to 8.3 if movements of other godowns were counted.
  await addRow(db, 'stock_movements', { id: 'elsewhere', ...move, branch_id: otherGodownId, qty_delta: '9' });
  await addRow(db, 'items', { id: 'off', name: 'Off', kind: 'goods', is_active: 0 });
  // Sorts before 'Cup' only because the query ignores case. In a case-sensitive order it would
  // come last.
  await addRow(db, 'items', { id: 'new', name: 'apron', kind: 'goods' });
  const options = await read(
    db,
    StockTransferRepository.itemOptionsQuery(companyId, godownId),
    StockTransferRepository.mapItemOptions,
  );
  const named = options.map((option) => `${option.name} ${option.stock}`);
  expect(named).toEqual(['apron 0', 'Cup 0', 'Oil 0', 'Phone 0', 'Soap -0.7', 'Syrup 0']);
});
