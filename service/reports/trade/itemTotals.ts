import { isSalesSide, tradeTypes } from '../books/chosen';
import { type ItemLine, readItemLines } from '../books/itemLines';
import { categoriesOf, partyCells } from '../books/names';
import type { Cells, Report } from '../engine/report';
import { byName, summedBy } from '../engine/sums';

// Reports of the quantities and amounts sold and bought, less returns, by party, by item and by category.

const columns = {
  money: ['sale_amount', 'purchase_amount'],
  qty: ['sale_qty', 'sale_free', 'purchase_qty', 'purchase_free'],
};

function traded({ bill, line, cells }: ItemLine, qty = line.qty): Cells {
  return isSalesSide(bill.type)
    ? { ...cells, sale_qty: qty, sale_free: line.free, sale_amount: line.net }
    : { ...cells, purchase_qty: qty, purchase_free: line.free, purchase_amount: line.net };
}

export const partyItems: Report = async (asked) => {
  const parts = (await readItemLines(asked, tradeTypes)).map((each) => ({
    ...traded(each),
    ...partyCells(each.bill.row.party_id, each.bill.row.party_name),
  }));
  return { rows: byName(summedBy(parts, 'party_id', columns), 'party_name') };
};

export const itemByParty: Report = async (asked) => {
  const parts = (await readItemLines(asked, tradeTypes)).map((each) => traded(each));
  return { rows: byName(summedBy(parts, 'item_key', columns), 'item_name') };
};

export const categoryTotals: Report = async (asked) => {
  const categoryOf = await categoriesOf(asked);
  const parts = (await readItemLines(asked, tradeTypes)).map((each) => ({
    ...traded(each, each.line.qty.plus(each.line.free)),
    ...categoryOf(each.cells.item_key, each.cells.category_id),
  }));
  return { rows: byName(summedBy(parts, 'category_id', columns), 'category_name') };
};
