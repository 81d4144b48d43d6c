/*
 * Reports how stock moved: per item, per day for one item, and per transfer between godowns.
 * `movesOf` feeds the first two with movements already summed by document, and everything before
 * the period is folded into moves with an empty date. Opening and closing stock are both added up
 * from these moves and go through `stockOn`, which needs the number of movements as well as the
 * quantity. `stockTransfers` reads the transfer tables instead.
 */
import { int, realDec, text } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { countedStock } from '@/domain/stock/countedStock';
import { StockTransferSource } from '@/domain/stock/stockTransferCheck';
import { storedDecimal } from '../books/bills';
import { chosenItem, isSalesSide, tradeTypes } from '../books/chosen';
import { eveOf } from '../books/days';
import { readItemLines } from '../books/itemLines';
import { ItemPast, wasEverStock } from '../books/itemPast';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byName, holdsAny, moneySum, qtySum, summedBy } from '../engine/sums';
import { readStockItems, type StockItem, stockItemCells } from './stockItems';

/**
 * A quantity and its count must be added up together, since `countedStock` takes both; `combined`
 * does that.
 */
interface Moved {
  readonly qty: Decimal;
  /** The number of stock movements that `qty` sums up. */
  readonly count: number;
}

/**
 * One document's net effect on one item on one day, or all earlier movements of that item in one.
 */
interface Move extends Moved {
  readonly itemId: string;
  /** Empty for all movements before the period. */
  readonly date: string;
  /** The type of the document, or the movement's `source_type` if it has no document. */
  readonly kind: string;
}

/** Reads the stock movements, summed up by document, so that an amended bill counts once. */
async function movesOf(asked: Asked): Promise<Move[]> {
  // Within the period the query groups by item, day and source. If a bill of 10 pieces was amended
  // to 12, the movements −10, +10 and −12 become a single −12, so 12 went out and not 22. Before
  // the period the source is NULL and the date empty, which leaves one row per item; its `kind` is
  // then just the largest of many and means nothing. The empty date sorts first, and `itemDetail`
  // relies on that order.
  const { companyId, params, from, to } = asked;
  // A bill's movements carry the time at which the bill was saved, so its date is read from the bill. All other
  // movements count on their day in India.
  const rows = await rowsOf(
    asked,
    sql`SELECT item_id, CASE WHEN day >= ${from} THEN day ELSE '' END AS date, MAX(kind) AS kind, SUM(qty) AS qty,
        COUNT(*) AS count
      FROM (SELECT m.item_id, m.source_id, COALESCE(i.doc_type, m.source_type) AS kind, CAST(m.qty_delta AS REAL) AS qty,
          COALESCE(i.doc_date, date(m.moved_at, '+330 minutes')) AS day
        FROM items item CROSS JOIN stock_movements m ON m.company_id = ${companyId} AND m.item_id = item.id
          LEFT JOIN invoices i ON i.id = m.source_id
        WHERE ${wasEverStock} AND ${chosenItem(asked, 'item.id')}
          AND ${params.branch_id ? sql`m.branch_id = ${params.branch_id}` : raw('1')})
      WHERE day <= ${to} GROUP BY item_id, date, CASE WHEN day >= ${from} THEN source_id END ORDER BY date`,
  );
  return rows.map((row) => ({
    itemId: text(row, 'item_id'),
    date: text(row, 'date'),
    kind: text(row, 'kind'),
    qty: realDec(row, 'qty', UnitConversion.basePlaces),
    count: int(row, 'count') ?? 0,
  }));
}

const qtyOf = (moves: readonly Move[], picked: (move: Move) => boolean = () => true) =>
  sum(moves.filter(picked).map(({ qty }) => qty));

/**
 * Accepts its own result again, so a running total can be carried on. An empty list gives zero
 * with a count of 0.
 */
const combined = (moves: readonly Moved[]): Moved => ({
  qty: sum(moves.map(({ qty }) => qty)),
  count: moves.reduce((total, { count }) => total + count, 0),
});

/** An item's stock at the end of a day, rounded as in the app's item list. */
const stockOn = ({ qty, count }: Moved, { row, past }: StockItem, day: string) =>
  past.isStock(day) ? countedStock(qty, count, realDec(row, 'pieces')) : zero;

/**
 * Splits by the sign of each document's net quantity. `qty_out` is returned as a positive number.
 */
const inAndOut = (moves: readonly Move[]) => ({
  qty_in: qtyOf(moves, ({ qty }) => qty.gt(0)),
  qty_out: qtyOf(moves, ({ qty }) => qty.lt(0)).abs(),
});

export const stockDetail: Report = async (asked) => {
  // The key is typed as `unknown` because it is looked up with the raw `id` of a database row.
  const moves = Map.groupBy(await movesOf(asked), ({ itemId }): unknown => itemId);
  // Each line fills just one of the two columns, with its net amount before tax.
  const amounts = (await readItemLines(asked, tradeTypes)).map(({ bill, line, cells }) => ({
    ...cells,
    [isSalesSide(bill.type) ? 'sale' : 'purchase']: line.net,
  }));
  const traded = Map.groupBy(amounts as Cells[], (row) => row.item_key);
  const items = (await readStockItems(asked)).filter(({ past }) => past.wasStock(asked.from, asked.to));
  const rows = items.map((item): Cells => {
    const { id } = item.row;
    const own = moves.get(id) ?? [];
    const within = own.filter(({ date }) => date !== '');
    // Transfers are kept out of `qty_in` and `qty_out`. Their column is signed: 5 pieces sent away
    // show as −5 in the sending godown, and over all godowns the two ends cancel out.
    return {
      ...stockItemCells(item.row),
      opening_qty: stockOn(combined(own.filter(({ date }) => date === '')), item, eveOf(asked.from)),
      ...inAndOut(within.filter(({ kind }) => kind !== StockTransferSource)),
      transfer_qty: qtyOf(within, ({ kind }) => kind === StockTransferSource),
      closing_qty: stockOn(combined(own), item, asked.to),
      purchase_amount: moneySum(traded.get(id) ?? [], 'purchase'),
      sale_amount: moneySum(traded.get(id) ?? [], 'sale'),
    };
  });
  // Items with nothing in any of these columns are dropped after the rows are built, so an idle
  // item without stock does not fill the report.
  const columns = ['opening_qty', 'qty_in', 'qty_out', 'transfer_qty', 'purchase_amount', 'sale_amount'];
  return {
    rows: byName(
      rows.filter((row) => holdsAny(row, columns)),
      'item_name',
    ),
    figures: (shown) => ({ items: shown.length }),
  };
};

/**
 * Stands in when the chosen item was not a stock item in the period. `itemDetail` recognizes it by
 * identity, skips the query and returns no days.
 */
const noItem: StockItem = { row: {}, past: new ItemPast({}) };

/**
 * Expects one chosen item: it takes the first item found, while `movesOf` returns the moves of all
 * chosen items.
 */
export const itemDetail: Report = async (asked) => {
  const [item = noItem] = (await readStockItems(asked)).filter(({ past }) => past.wasStock(asked.from, asked.to));
  const moves = item === noItem ? [] : await movesOf(asked);
  const byDay = Map.groupBy(moves, ({ date }): unknown => date);
  const opening = stockOn(combined(byDay.get('') ?? []), item, eveOf(asked.from));
  // The stock at the end of each day. It is computed from all movements, because `stockOn` needs their number to remove
  // rounding errors. The rows below would not do: they leave out some days, e.g. a day with only a cancelled bill.
  const closing = new Map<unknown, Decimal>();
  let held = combined([]);
  // `Map.groupBy` keeps the order of the rows, so the days come in date order and the stock from
  // before the period is added first.
  for (const [date, own] of byDay) {
    held = combined([held, ...own]);
    closing.set(date, stockOn(held, item, `${date}`));
  }
  const parts = moves
    .filter(({ date }) => date !== '')
    .map((move): Cells => {
      const { date, kind, qty } = move;
      const bought = DocTypeSets.bought.has(`${kind}`);
      // Goods leave stock with a minus sign, so the sales side is negated: a sale of 120 moves
      // −120 and shows 120, a return of 5 shows −5. Whatever is neither sold nor bought, such as
      // opening stock, counts as an adjustment.
      const column = isSalesSide(kind) ? 'sale_qty' : bought ? 'purchase_qty' : 'adjustment_qty';
      return { date, [column]: isSalesSide(kind) ? qty.negated() : qty, ...inAndOut([move]) };
    });
  // Several documents on the same day become one row.
  const days = summedBy(parts, 'date', { qty: ['sale_qty', 'purchase_qty', 'adjustment_qty', 'qty_in', 'qty_out'] });
  return {
    rows: days.map((row) => ({ ...row, closing_qty: closing.get(row.date) })),
    // Opening and closing come from the full history, not from the shown rows. The closing stock
    // is taken as of `asked.to`, when the item may no longer be tracked, and not as of its last
    // movement.
    figures: (shown) => ({
      opening_qty: opening,
      qty_in: qtySum(shown, 'qty_in'),
      qty_out: qtySum(shown, 'qty_out'),
      closing_qty: stockOn(held, item, asked.to),
    }),
    // Closing stocks of different days cannot be added up, so this column gets no total.
    totals: () => ({ closing_qty: null }),
  };
};

export const stockTransfers: Report = async (asked) => {
  const { companyId, params, from, to } = asked;
  // With a chosen godown, a transfer is listed if the godown is at either end. `unit_qty` is
  // preferred over `qty` where it is filled.
  const lines = await rowsOf(
    asked,
    sql`SELECT l.id, l.transfer_id, l.item_id, COALESCE(l.unit_qty, l.qty) AS qty, item.name, t.transfer_date, f.name AS from_godown, g.name AS to_godown
      FROM stock_transfers t JOIN stock_transfer_lines l ON l.transfer_id = t.id LEFT JOIN items item ON item.id = l.item_id
        LEFT JOIN branches f ON f.id = t.from_branch_id LEFT JOIN branches g ON g.id = t.to_branch_id
      WHERE t.company_id = ${companyId} AND t.transfer_date BETWEEN ${from} AND ${to} AND t.deleted_at IS NULL
        AND ${params.branch_id ? sql`${params.branch_id} IN (t.from_branch_id, t.to_branch_id)` : raw('1')}
      ORDER BY t.transfer_date, t.created_at, t.id, l.line_no`,
  );
  const transfers = Map.groupBy(lines, (line) => line.transfer_id);
  return {
    rows: Array.from(transfers, ([id, own]) => {
      const [{ transfer_date: date, from_godown, to_godown } = {}] = own;
      // Keyed by item id, so an item on two lines is named and counted once, while two items that
      // share a name both stay.
      const names = [...new Map(own.map((line) => [line.item_id, text(line, 'name')])).values()];
      return {
        ref: { kind: 'stock_transfer', id },
        date,
        from_godown,
        to_godown,
        items: names.join(', '),
        item_count: names.length,
        qty: sum(own.map((line) => storedDecimal(line, 'qty'))),
      };
    }),
  };
};
