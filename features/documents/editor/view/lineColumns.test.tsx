import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import type { EditorTarget } from '../editorTarget';
import type { EditorLine } from '../state/editorLine';
import { type CounterOptions, openCounter } from '../testing';

const switches = ['sale.show_profit', 'sale.col_item_code', 'sale.col_category', 'sale.col_disc_on_mrp'];
const settings = Object.fromEntries([...switches, 'item_fields.mrp', 'sale.free_qty'].map((key) => [key, true]));

/**
 * Soap costs 60 and has an MRP of 118, which includes 18% tax. A box of 12 cups costs 60 and has an MRP of 120. Oil has
 * no purchase price. The repair is a service that costs nothing.
 */
async function openShelf(options: CounterOptions = {}) {
  const counter = await openCounter({ settings, ...options });
  await addRow(counter.db, 'categories', { id: 'wash', name: 'Washing' });
  await addRow(counter.db, 'item_categories', { id: 'link', item_id: shop.soap, category_id: 'wash' });
  await counter.db.execute("UPDATE items SET mrp = '118', category_id = 'wash' WHERE id = 'soap'");
  await counter.db.execute("UPDATE items SET purchase_price = '0' WHERE id IN ('oil', 'repair')");
  await counter.db.execute("UPDATE items SET purchase_price = '60', mrp = '120' WHERE id = 'cup'");

  /** Profit, difference to the MRP in percent, item code and category of the first line. */
  async function columns(
    target: Partial<EditorTarget> = {},
    item: string = shop.soap,
    patch: Partial<EditorLine> = {},
  ) {
    const editor = await counter.open(target);
    if (editor.now().lineViews.length === 0) await editor.add(item, patch);
    const [view] = editor.now().lineViews;
    return [view?.profit, view?.mrpDifferencePct, view?.itemCode, view?.category];
  }
  return { ...counter, columns };
}

test('a line shows its profit, and how far its price is below the MRP', async () => {
  const { columns } = await openShelf();
  const priced = async (patch: Partial<EditorLine>) => (await columns({}, shop.soap, patch)).slice(0, 2);
  expect(await priced({ qty: '2', unitPrice: '90' })).toEqual(['60.00', '-10']);
  expect(await priced({ unitPrice: '90', discountEntry: 'pct', discountPct: '50' })).toEqual(['-15.00', '-55']);
  expect(await priced({ unitPrice: '125' })).toEqual(['65.00', '25']);
  expect(await priced({ qty: '5', freeQty: '5', unitPrice: '100' })).toEqual(['-100.00', null]);
  expect(await priced({ unitPrice: '' })).toEqual([null, null]);
  const pieces = { unitCode: 'PCS', qty: '12', unitPrice: '8' };
  expect(await columns({}, shop.cup, pieces)).toEqual(['36.00', '-5.6', 'cup', null]);
  expect(await columns({}, shop.oil)).toEqual([null, null, 'oil', null]);
  expect(await columns({}, shop.repair, { unitPrice: '500' })).toEqual(['500.00', null, 'repair', null]);
});

test('only sales show a profit, new or stored, and only to users who may see costs', async () => {
  const { book, columns } = await openShelf();
  await book('bill', 'sale', { lines: [line('soap', '1', { unitPrice: '90' })] });
  const seller = await openShelf({ role: 'biller' });
  const off = await openShelf({ settings: {} });
  const own = ['soap', 'Washing'];
  expect({
    stored: await columns({ id: 'bill' }),
    order: await columns({ docType: 'sale_order' }),
    purchase: await columns({ docType: 'purchase' }),
    returned: await columns({ docType: 'credit_note', returnOf: 'bill' }),
    seller: await seller.columns(),
    off: await off.columns(),
  }).toEqual({
    stored: ['30.00', null, ...own],
    order: ['39.99', null, ...own],
    purchase: [null, '-40', ...own],
    returned: [null, null, ...own],
    seller: [null, null, ...own],
    off: [null, null, null, null],
  });
});
