import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openCounter } from './testing';

test('125 grams are billed as 125 grams if the unit has three decimals', async () => {
  const counter = await openCounter();
  await counter.db.execute("UPDATE items SET unit_id = 'kgs', sale_price = '400', gst_rate = '0', tax_group_id = NULL");
  await counter.db.execute(`INSERT INTO units (id, company_id, code, name, decimals)
    VALUES ('kgs', '${shop.companyId}', 'KGS', 'Kilograms', 3)`);
  for (const docType of ['sale', 'purchase'] as const) {
    const editor = await counter.open({ docType });
    await editor.add(shop.soap);
    const weigh = (qty: string) =>
      editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[0]?.key}`, qty }));
    await editor.pickParty(docType === 'sale' ? shop.customer : shop.supplier);
    await weigh('0.1256');
    expect(await editor.save()).toMatchObject({ message: 'xferStock_err_decimals' });
    await weigh('0.125');
    if (docType === 'sale') expect(editor.now().summary?.grandTotal.value).toBe('50.00');
    expect(await editor.save()).toMatchObject({ ok: true });
  }
});

test.each([3, 6, 7, 12, 144])('the last of %i pieces of a box can be sold, and no more', async (factor) => {
  const counter = await openCounter({ settings: { 'sale.block_negative_stock': true, 'item.units': true } });
  const { db, book, item, stock } = counter;
  await db.execute('UPDATE items SET conversion_factor = ? WHERE id = ?', [`${factor}`, shop.cup]);
  await stock(shop.cup, '1');
  const piece = line('cup', '1', { unitCode: 'PCS', unitFactor: toDecimal(`${factor}`) });
  for (let sold = 1; sold < factor; sold += 1) await book(`${sold}`, 'sale', { lines: [piece] });
  const sell = async () => {
    const editor = await counter.open();
    await editor.pickParty(shop.customer);
    await editor.add(shop.cup, { unitCode: 'PCS' });
    return editor.save();
  };
  expect(await sell()).toMatchObject({ ok: true });
  expect((await item(shop.cup)).stock.toFixed()).toBe('0');
  expect(await sell()).toEqual({ ok: false, message: 'sales_err_negativeStock' });
});

test('the last piece can be sold, even if the others were stored with four decimals', async () => {
  const counter = await openCounter({ settings: { 'sale.block_negative_stock': true, 'item.units': true } });
  await counter.db.execute("UPDATE items SET conversion_factor = '6' WHERE id = ?", [shop.cup]);
  await counter.stock(shop.cup, '1');
  for (let sold = 1; sold < 6; sold += 1) {
    const move = { id: `old-${sold}`, item_id: shop.cup, branch_id: shop.godownId, qty_delta: '-0.1667' };
    await addRow(counter.db, 'stock_movements', move);
  }
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.cup, { unitCode: 'PCS' });
  expect(await editor.save()).toMatchObject({ ok: true });
  expect((await counter.item(shop.cup)).stock.toFixed()).toBe('0');
});

test.each([
  ['quintals of two bags', '2', 'QTL', '9.76', '0.24'],
  ['litres of three bottles', '3', 'LTR', '9.998', '0.002'],
])('the whole rest of %s can be sold', async (_, factor, code, sold, left) => {
  const counter = await openCounter({ settings: { 'sale.block_negative_stock': true, 'item.units': true } });
  const { db, book } = counter;
  await db.execute('UPDATE items SET conversion_factor = ? WHERE id = ?', [factor, shop.cup]);
  await db.execute("UPDATE units SET code = ?, decimals = 3 WHERE id = 'box'", [code]);
  await book('bought', 'purchase', { lines: [line('cup', '10')] });
  await book('sold', 'sale', { lines: [line('cup', sold)] });
  expect(await counter.stockOf(shop.cup)).toBe(left);
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.cup, { qty: left });
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.stockOf(shop.cup)).toBe('0');
});

test('goods in a second godown can be sold once godowns are switched off again', async () => {
  const counter = await openCounter({ settings: { 'sale.block_negative_stock': true } });
  const { db, book } = counter;
  await book('bought', 'purchase', { branchId: shop.otherGodownId, lines: [line('soap', '100')] });

  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  const { key } = editor.now().quick;
  await editor.work((e) => e.setItemSearch('soap'));
  await waitFor(() => expect(editor.now().itemRows.map(({ stock }) => stock.toFixed())).toEqual(['100']));
  await editor.work((e) => e.pickByCode(key, shop.soap));
  await editor.work((e) => e.dispatch({ type: 'setQty', key, qty: '100' }));
  expect(editor.now().state.quick.stockHint).toBe('100');
  const saved = await editor.save();
  expect(saved).toMatchObject({ ok: true });

  // The 100 pieces on the stored bill count as stock while that bill is edited.
  const again = await counter.open({ id: `${saved.ok && saved.id}` });
  expect(again.now().state.lines).toMatchObject([{ stockHint: '100' }]);
  await again.patch(0, { qty: '101' });
  expect(await again.save()).toEqual({ ok: false, message: 'sales_err_negativeStock' });

  await addSetting(db, 'godown.enabled', true);
  // A form that is opened immediately would still use the former settings.
  await waitFor(async () => {
    const byGodown = await counter.open();
    await byGodown.work((e) => e.pickByCode(byGodown.now().quick.key, shop.soap));
    expect(byGodown.now().state.quick.stockHint).toBe('-100');
  });
});

test('if two items have the scanned code, the user is asked which one is meant', async () => {
  const counter = await openCounter();
  await counter.db.execute("UPDATE items SET sku = 'ITM0001' WHERE id IN (?, ?)", [shop.soap, shop.cup]);
  const editor = await counter.open();
  const scanned = editor.now().scanBarcode('ITM0001');
  await waitFor(() => expect(editor.now().sameCode?.items).toHaveLength(2));
  await editor.work((e) => e.sameCode?.answer(e.sameCode.items.find(({ id }) => id === shop.cup) ?? null));
  expect(await scanned).toBe('added');
  expect(editor.now()).toMatchObject({ sameCode: null, state: { lines: [{ itemId: shop.cup }] } });
});
