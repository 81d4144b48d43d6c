import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Asked, type Cells, rowsOf } from '../engine/report';
import { type Bill, type BillLine, readBills } from './bills';
import { chosenItem, liveDocuments, weightOf } from './chosen';
import { heldOn } from './heldOn';

export interface ItemLine {
  readonly bill: Bill;
  readonly line: BillLine;
  /** The item's cells, e.g. its name and unit. Report rows begin with them. */
  readonly cells: Cells;
}

function itemCells(bill: Bill, { row }: BillLine): Cells {
  return {
    // Lines without an item are grouped by their typed name.
    item_key: row.expense_item_id || row.item_id || `typed ${text(row, 'item_name').trim().toLowerCase()}`,
    item_name: row.item_name,
    unit: row.unit,
    category_id: heldOn(row, 'category_id', text(bill.row, 'doc_date')),
    ref: row.item_id ? { kind: 'item', id: row.item_id } : null,
    weight: weightOf(bill.type),
  };
}

/** The item lines of some bills, without charges. */
export const itemLinesOf = (bills: readonly Bill[]): ItemLine[] =>
  bills.flatMap((bill) =>
    bill.lines.filter((line) => !line.isCharge).map((line) => ({ bill, line, cells: itemCells(bill, line) })),
  );

/**
 * The item lines of the period's documents that match the chosen item and category. Cancelled documents are left out.
 */
export async function readItemLines(asked: Asked, docTypes: readonly string[]): Promise<ItemLine[]> {
  const lines = itemLinesOf(await readBills(asked, liveDocuments(asked, docTypes)));
  if (!asked.params.item_id && !asked.params.category_id) return lines;
  const chosen = await rowsOf(asked, sql`SELECT item.id FROM items item WHERE ${chosenItem(asked, 'item.id')}`);
  const ids = new Set(chosen.map(({ id }) => id));
  return lines.filter(({ line }) => ids.has(line.row.item_id));
}
