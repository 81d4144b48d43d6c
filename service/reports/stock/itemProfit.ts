/*
 * Works out the profit of each item or category over a period. The profit is the change in stock
 * value plus what the bills brought in or cost, so an unsold purchase cancels out against the
 * closing stock. `profitByItem` makes one row per stock item and one per bill line, and `summedBy`
 * merges them by `item_key`. Both exported reports build on it, and amounts are `bigint` paise
 * throughout.
 */
import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { gstOf } from '@/domain/reports/paiseLines';
import { isSalesSide, tradeTypes, weightOf } from '../books/chosen';
import { eveOf } from '../books/days';
import { heldOn } from '../books/heldOn';
import { type ItemLine, readItemLines } from '../books/itemLines';
import { categoriesOf } from '../books/names';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byName, moneySum, summedBy } from '../engine/sums';
import { readStockItems, stockItemCells } from './stockItems';

const columnOfType: Readonly<Record<string, string>> = {
  sale: 'sale',
  credit_note: 'sale_return',
  purchase: 'purchase',
  debit_note: 'purchase_return',
};

const money = [
  ...Object.values(columnOfType),
  'opening_value',
  'closing_value',
  'tax_receivable',
  'tax_payable',
  'net_profit',
];

/**
 * Turns a bill line into cells to be summed. Returns go unsigned into their own column, while tax
 * and profit carry the sign of the bill type. A purchase costs its net amount plus the tax that
 * cannot be claimed: net 600 with 108 tax gives −600 if all 108 are claimable, and −708 if none
 * are.
 */
function tradeCells({ bill, line, cells }: ItemLine): Cells {
  const sign = BigInt(weightOf(bill.type));
  const tax = gstOf(line) + line.other;
  const claimed = gstOf(line.credit) + line.other;
  return {
    ...cells,
    weight: 1,
    sold: bill.type === 'sale',
    [columnOfType[bill.type] ?? '']: line.net + tax,
    ...(isSalesSide(bill.type)
      ? { tax_payable: sign * tax, net_profit: sign * line.net }
      : { tax_receivable: sign * claimed, net_profit: sign * (claimed - tax - line.net) }),
  };
}

/**
 * The value of opening stock that was entered within the period, by item id. It is added to the opening value, since it
 * is no profit.
 */
async function stockBroughtIn(asked: Asked): Promise<Map<unknown, bigint>> {
  // An entry that moves value between these two accounts adds up to zero here, so only value that
  // came from elsewhere remains. Entries whose `source_id` is not an item's id do no harm, because
  // the map is read by item id.
  const rows = await rowsOf(
    asked,
    sql`SELECT e.source_id, SUM(l.debit_minor - l.credit_minor) AS value
      FROM journal_lines l CROSS JOIN journal_entries e ON e.id = l.entry_id
      WHERE l.company_id = ${asked.companyId} AND l.account_code IN ('INVENTORY', 'STOCK_ADJ')
        AND e.entry_date BETWEEN ${asked.from} AND ${asked.to} GROUP BY e.source_id`,
  );
  return new Map(rows.map((row) => [row.source_id, minor(row, 'value')]));
}

async function profitByItem(asked: Asked): Promise<Cells[]> {
  // The opening value is the stock at the end of the day before the period.
  const eve = eveOf(asked.from);
  const [stock, broughtIn] = [await asked.stock.items(eve, asked.to), await stockBroughtIn(asked)];
  const held = (await readStockItems(asked)).map(({ row: item }): Cells => {
    const own = stock.get(text(item, 'id'));
    const opening = (own?.value(eve) ?? 0n) + (broughtIn.get(item.id) ?? 0n);
    const closing = own?.value(asked.to) ?? 0n;
    // Closing minus opening value is the stock's share of the profit. With 1000 opening and 300
    // closing it is −700; sales of 2500 and a purchase of 600 bring it to 1200.
    return {
      ...stockItemCells(item),
      item_key: item.id,
      category_id: heldOn(item, 'category_id', asked.to),
      opening_value: opening,
      closing_value: closing,
      net_profit: closing - opening,
    };
  });
  const traded = (await readItemLines(asked, tradeTypes)).map(tradeCells);
  const items = summedBy([...held, ...traded], 'item_key', { money });
  if (!asked.params.with_sales) return items;
  // An item counts as sold only if it is on a sale; a credit note alone does not keep it in the
  // list.
  const sold = new Set(traded.flatMap((row) => (row.sold ? [row.item_key] : [])));
  return items.filter((row) => sold.has(row.item_key));
}

const figures = (rows: readonly Cells[]) => ({
  sale: moneySum(rows, 'sale') - moneySum(rows, 'sale_return'),
  purchase: moneySum(rows, 'purchase') - moneySum(rows, 'purchase_return'),
});

export const itemProfit: Report = async (asked) => ({ rows: byName(await profitByItem(asked), 'item_name'), figures });

export const categoryProfit: Report = async (asked) => {
  const categoryOf = await categoriesOf(asked);
  // The category comes from `categoryOf`, whose cells are spread last and so replace those of the
  // row.
  const items = (await profitByItem(asked)).map((row) => ({ ...row, ...categoryOf(row.item_key, row.category_id) }));
  return { rows: byName(summedBy(items, 'category_id', { money }), 'category_name'), figures };
};
