import type { Row } from '@/data/store/database';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type FormerValues, valuesOn } from '@/domain/shared/formerValues';
import { eveOf } from './days';

/** Condition for items whose stock is tracked, or may have been tracked before. The table must be named `item`. */
export const wasEverStock = sql`(item.kind = 'goods' AND item.track_stock = 1 OR item.past IS NOT NULL)`;

/** Whether an item was a service at the end of a day. Reads the columns `kind` and `past`. */
export const wasService = (item: Row, day: string): boolean =>
  (item.past ? valuesOn(pastOf(item), item, day) : item).kind === 'service';

/**
 * Tells whether an item's stock was tracked on a day, even if the item was changed or deleted later. Reads the columns
 * `kind`, `track_stock`, `past`, `created_at` and `deleted_at`.
 */
export class ItemPast {
  /**
   * The day on which the item was created in the app. Its bills may have earlier dates, since old bills can be entered
   * later.
   */
  readonly madeOn: string;
  private readonly now: Row;
  private readonly past: readonly FormerValues[];

  constructor(item: Row) {
    this.now = item;
    this.past = pastOf(item);
    this.madeOn = indiaTime(text(item, 'created_at')).date;
  }

  /**
   * Whether the item's stock was tracked at the end of a day. Once the item is deleted or its stock is no longer
   * tracked, the remaining quantity does not count as stock.
   */
  isStock(day: string): boolean {
    const item = valuesOn(this.past, this.now, day);
    if (item.kind !== 'goods' || item.track_stock !== 1) return false;
    const deletedAt = text(item, 'deleted_at');
    return !deletedAt || day < indiaTime(deletedAt).date;
  }

  /** Whether the item's stock was tracked when the period began, or at the end of any day in it. */
  wasStock(from: string, to: string): boolean {
    const changes = this.past.map(({ until }) => until).filter((day) => day >= from && day < to);
    return [...(from ? [eveOf(from)] : ['']), ...changes, to].some((day) => this.isStock(day));
  }
}
