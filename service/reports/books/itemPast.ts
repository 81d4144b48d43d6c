import type { Row } from '@/data/store/database';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { type FormerValues, valuesOn } from '@/domain/shared/formerValues';
import { eveOf } from './days';

/** The items that are stock or ever were: services and uncounted goods have movements too. Reads the item as `item`. */
export const wasEverStock = sql`(item.kind = 'goods' AND item.track_stock = 1 OR item.past IS NOT NULL)`;

/** Whether it was a service at the end of a day, and not goods. Reads `kind` and `past`. */
export const wasService = (item: Row, day: string): boolean =>
  (item.past ? valuesOn(pastOf(item), item, day) : item).kind === 'service';

/**
 * What an item was on a day. Reports of a closed year must not follow what the shop tidies up later. Reads `kind`,
 * `track_stock`, `past`, `created_at` and `deleted_at`.
 */
export class ItemPast {
  /** The day on which its row was made, though it may have been traded before: old bills are entered later. */
  readonly madeOn: string;
  private readonly now: Row;
  private readonly past: readonly FormerValues[];

  constructor(item: Row) {
    this.now = item;
    this.past = pastOf(item);
    this.madeOn = indiaTime(text(item, 'created_at')).date;
  }

  /** At the end of the day. What is left of an item that was deleted or is no longer counted is no stock from that day on. */
  isStock(day: string): boolean {
    const item = valuesOn(this.past, this.now, day);
    if (item.kind !== 'goods' || item.track_stock !== 1) return false;
    const deletedAt = text(item, 'deleted_at');
    return !deletedAt || day < indiaTime(deletedAt).date;
  }

  /** At the end of any day of a period, or as it began. */
  wasStock(from: string, to: string): boolean {
    const changes = this.past.map(({ until }) => until).filter((day) => day > from && day < to);
    return [...(from ? [eveOf(from)] : ['']), ...changes, to].some((day) => this.isStock(day));
  }
}
