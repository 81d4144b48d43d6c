import { ItemCost, type ItemCostData } from '@/data/stock/itemCost';
import { wholePiecesSql } from '@/data/stock/onHand';
import type { DbReader, Row } from '@/data/store/database';
import { realDec, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type Decimal, sum, zero } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { countedStock } from '@/domain/stock/countedStock';
import { Fifo } from '@/domain/stock/fifo';
import type { StockValue } from '@/domain/stock/fifoPool';
import { rowsOf } from '../engine/report';
import { ItemPast, wasEverStock } from './itemPast';

const itemsAtOnce = 1000;
/** For how many dates the stock values of an item are cached. One report needs up to two dates. */
const keptDays = 8;

const paise = (amount: Decimal) => (amount.isZero() ? 0n : rupeesToPaise(amount));

/** Quantity, value and cost of one item's stock on any day. */
export class ItemStock {
  private readonly id: string;
  private readonly past: ItemPast;
  private readonly data: ItemCostData;
  private readonly pieces: Decimal | null;
  private readonly values = new Map<string, StockValue | null>();
  private costs: ReadonlyMap<string, Decimal> | null = null;

  /** `item` is a row with `id`, `pieces` and the columns that `ItemPast` reads. */
  constructor(item: Row, data: ItemCostData) {
    this.id = text(item, 'id');
    this.past = new ItemPast(item);
    this.data = data;
    this.pieces = realDec(item, 'pieces');
  }

  /**
   * Whether reports of the stock on `day` list the item. They do if its stock was tracked on that day, and the item had
   * been created or had a stock movement by then.
   */
  isListed(day: string): boolean {
    return this.past.isStock(day) && (this.past.madeOn <= day || this.data.moves.some(({ date }) => date <= day));
  }

  /** The quantity at the end of a day, in one godown or in all. */
  qty(day: string, godownId?: string): Decimal {
    if (!this.past.isStock(day)) return zero;
    const moves = this.data.moves.filter(({ date, branchId }) => date <= day && (!godownId || branchId === godownId));
    return countedStock(sum(moves.map(({ qty }) => qty)), moves.length, this.pieces);
  }

  /** The value in paise at the end of a day, in one godown or in all. */
  value(day: string, godownId?: string): bigint {
    if (!this.past.isStock(day)) return 0n;
    this.valueOn([day]);
    const whole = this.values.get(day) ?? null;
    return paise(godownId ? Fifo.godownValue(whole, this.qty(day, godownId)) : (whole?.value ?? zero));
  }

  /**
   * The cost of the goods on a bill line, in paise. 0 if the item's stock was tracked neither at the start nor at the
   * end of the bill's day.
   */
  cost(lineId: string, day: string): bigint {
    if (!this.past.wasStock(day, day)) return 0n;
    this.costs ??= this.replay([]).cost;
    return paise(this.costs.get(lineId) ?? zero);
  }

  /** Computes the values of several days in one replay of the item's history, and caches them. */
  valueOn(days: readonly string[]): void {
    if (days.every((day) => this.values.has(day))) return;
    if (this.values.size >= keptDays) this.values.clear();
    const { at } = this.replay(days);
    for (const day of days) this.values.set(day, at.get(day)?.get(this.id) ?? null);
  }

  private replay(days: readonly string[]) {
    return Fifo.run(this.data.events, new Map([[this.id, this.data.fallback]]), days);
  }
}

/** Caches each item's stock history between reports: after a new bill, only the items on it are read again. */
export class StockBook {
  private readonly db: DbReader;
  private readonly companyId: string;
  private readonly kept = new Map<string, ItemStock>();

  constructor(db: DbReader, companyId: string) {
    this.db = db;
    this.companyId = companyId;
  }

  forget(itemIds: readonly string[] | 'all'): void {
    if (itemIds === 'all') this.kept.clear();
    else for (const id of itemIds) this.kept.delete(id);
  }

  /**
   * All items whose stock is tracked, or may have been tracked before, by id. Also computes their values on the given
   * days.
   */
  async items(...days: readonly string[]): Promise<ReadonlyMap<string, ItemStock>> {
    const source = { db: this.db };
    const rows = await rowsOf(
      source,
      sql`SELECT i.id, i.kind, i.track_stock, i.past, i.created_at, i.deleted_at, ${wholePiecesSql} AS pieces FROM items i
        WHERE i.id IN (SELECT item.id FROM items item WHERE ${wasEverStock})`,
    );
    const byId = new Map(rows.map((row) => [text(row, 'id'), row]));
    const missing = rows.map((row) => text(row, 'id')).filter((id) => !this.kept.has(id));
    for (let start = 0; start < missing.length; start += itemsAtOnce) {
      const found = await rowsOf(source, ItemCost.manyQuery(this.companyId, missing.slice(start, start + itemsAtOnce)));
      for (const [id, own] of Map.groupBy(found, (row) => text(row, 'item_id'))) {
        this.kept.set(id, new ItemStock(byId.get(id) ?? {}, ItemCost.map(own)));
      }
    }
    for (const item of this.kept.values()) item.valueOn(days);
    return this.kept;
  }
}
