/*
 * Reads the items that the stock reports are about and gives them their common cells. Each row
 * comes with an `ItemPast`, because an item may have been tracked on one day and not on another.
 * Callers must therefore still check the day or period they report on.
 */
import { wholePiecesSql } from '@/data/stock/onHand';
import type { Row } from '@/data/store/database';
import { sql } from '@/data/store/sql';
import { chosenItem } from '../books/chosen';
import { ItemPast, wasEverStock } from '../books/itemPast';
import { type Asked, type Cells, rowsOf } from '../engine/report';

/**
 * `past` is built from the same `row`, so both describe the same state of the item.
 */
export interface StockItem {
  readonly row: Row;
  readonly past: ItemPast;
}

/** The chosen items whose stock is tracked, or may have been tracked before. Deleted items are included. */
export async function readStockItems(asked: Asked): Promise<StockItem[]> {
  const rows = await rowsOf(
    asked,
    sql`SELECT item.id, item.name, item.category_id, item.sale_price, item.purchase_price, item.min_stock, unit.code AS unit,
        item.kind, item.track_stock, item.past, item.created_at, item.deleted_at,
        (SELECT ${wholePiecesSql} FROM items i WHERE i.id = item.id) AS pieces
      FROM items item LEFT JOIN units unit ON unit.id = item.unit_id WHERE ${wasEverStock} AND ${chosenItem(asked, 'item.id')}`,
  );
  return rows.map((row) => ({ row, past: new ItemPast(row) }));
}

/**
 * `id` is also the key under which movements and amounts are matched to the item.
 */
export const stockItemCells = ({ id, name, unit }: Row): Cells => ({
  id,
  ref: { kind: 'item', id },
  item_name: name,
  unit,
});
