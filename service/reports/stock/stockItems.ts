import { wholePiecesSql } from '@/data/stock/onHand';
import type { Row } from '@/data/store/database';
import { sql } from '@/data/store/sql';
import { chosenItem } from '../books/chosen';
import { isStockItem } from '../books/stockBook';
import { type Asked, type Cells, rowsOf } from '../engine/report';

/** The stock items that the chosen item and category leave, each with the `pieces` in one of its units. */
export const readStockItems = (asked: Asked): Promise<Row[]> =>
  rowsOf(
    asked,
    sql`SELECT item.id, item.name, item.category_id, item.sale_price, item.purchase_price, item.min_stock, unit.code AS unit,
        (SELECT ${wholePiecesSql} FROM items i WHERE i.id = item.id) AS pieces
      FROM items item LEFT JOIN units unit ON unit.id = item.unit_id WHERE ${isStockItem} AND ${chosenItem(asked, 'item.id')}`,
  );

export const stockItemCells = ({ id, name, unit }: Row): Cells => ({
  id,
  ref: { kind: 'item', id },
  item_name: name,
  unit,
});
