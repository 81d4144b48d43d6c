/*
 * Lists the stock held on a day, by item or by category, and the items that are running low.
 * `onHand` builds the rows for all three reports. They differ in the day they ask for and in how
 * they filter or group the rows. Quantities are decimals and values are `bigint` paise, which is
 * why they are summed by different helpers.
 */
import type { Row } from '@/data/store/database';
import { dec, num, text } from '@/data/store/rowReaders';
import type { Decimal } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { heldOn } from '../books/heldOn';
import { categoriesOf } from '../books/names';
import type { Asked, Cells, Report } from '../engine/report';
import { byName, moneySum, qtySum } from '../engine/sums';
import { readStockItems, stockItemCells } from './stockItems';

/**
 * Narrows the two cells that the reports compare and subtract as decimals.
 */
interface OnHand extends Cells {
  readonly stock_qty: Decimal;
  readonly min_stock: Decimal;
}

/**
 * An item without a price gives null, while a price of zero gives `0n`, because a decimal object
 * is truthy even at zero.
 */
function price(item: Row, column: string): bigint | null {
  const amount = dec(item, column);
  return amount && rupeesToPaise(amount);
}

/**
 * Returns the chosen items that existed on `day` and whose stock was tracked then (see `isListed`), each with its
 * quantity and value. Items that were out of stock are included.
 */
async function onHand(asked: Asked, day: string): Promise<OnHand[]> {
  // Without a chosen godown this is undefined, and quantity and value are asked for without one.
  const godownId = asked.params.branch_id;
  const [categoryOf, stock] = [await categoriesOf(asked), await asked.stock.items(day)];
  return (await readStockItems(asked)).flatMap(({ row: item }) => {
    const own = stock.get(text(item, 'id'));
    // Also drops items for which no stock record was found at all.
    if (!own?.isListed(day)) return [];
    return {
      ...categoryOf(item.id, heldOn(item, 'category_id', day)),
      ...stockItemCells(item),
      sale_price: price(item, 'sale_price'),
      purchase_price: price(item, 'purchase_price'),
      min_stock: num(item, 'min_stock'),
      stock_qty: own.qty(day, godownId),
      stock_value: own.value(day, godownId),
    };
  });
}

const stockFigures = (rows: readonly Cells[]) => ({
  qty: qtySum(rows, 'stock_qty'),
  value: moneySum(rows, 'stock_value'),
});

export const stockSummary: Report = async (asked) => {
  const items = await onHand(asked, asked.to);
  return {
    rows: byName(asked.params.in_stock ? items.filter((row) => row.stock_qty.gt(0)) : items, 'item_name'),
    // `out_of_stock` includes negative stock. With `in_stock` set it is 0, since those rows were
    // filtered out before.
    figures: (rows) => ({
      ...stockFigures(rows),
      items: rows.length,
      out_of_stock: (rows as OnHand[]).filter((row) => row.stock_qty.lte(0)).length,
    }),
  };
};

export const stockByCategory: Report = async (asked) => {
  const byCategory = Map.groupBy(await onHand(asked, asked.to), (row) => row.category_id);
  // A group holds at least one item, so the name can be taken from the first.
  const categories = Array.from(byCategory, ([id, items]) => {
    const { qty, value } = stockFigures(items);
    return { id, category_name: items[0]?.category_name, items: items.length, stock_qty: qty, stock_value: value };
  });
  return {
    rows: byName(categories, 'category_name'),
    // Adds up the items in the shown categories; `rows.length` would count the categories.
    figures: (rows) => ({ ...stockFigures(rows), items: rows.reduce((sum, row) => sum + Number(row.items), 0) }),
  };
};

/** Low stock counts all movements, even those of bills with a future date, as the app's item list does. */
const lastDay = '9999-12-31';

export const lowStock: Report = async (asked) => {
  // A minimum of 0 means that none is set. Stock equal to the minimum is already low, with
  // `short_by` 0; 25 in stock with a minimum of 50 is short by 25.
  const low = (await onHand(asked, lastDay)).filter((row) => row.min_stock.gt(0) && row.stock_qty.lte(row.min_stock));
  return {
    rows: byName(low, 'item_name').map((row) => ({ ...row, short_by: row.min_stock.minus(row.stock_qty) })),
    figures: (rows) => ({ items: rows.length }),
  };
};
