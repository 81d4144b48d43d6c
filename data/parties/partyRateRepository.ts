import type { Decimal } from '@/domain/money/decimal';
import type { Row } from '../store/database';
import { Repository } from '../store/repository';
import { bool, dec, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

export type RateSide = 'sale' | 'purchase';

/** A party's own price for an item, remembered from a bill. */
export interface PartyRate {
  readonly itemId: string;
  readonly price: Decimal;
  /** Whether the price includes tax. */
  readonly inclusive: boolean;
}

export interface PartyRateOwner {
  readonly orgId: string;
  readonly companyId: string;
  readonly partyId: string;
  readonly side: RateSide;
}

export class PartyRateRepository extends Repository {
  /**
   * Sorted by time, so that the latest row wins when the rows are read into a map. Two offline devices may each have
   * added a row for the same item.
   */
  static ratesQuery(companyId: string, partyId: string | null, side: RateSide): SqlQuery {
    return sql`SELECT id, item_id, unit_price, price_inclusive FROM party_item_rates
      WHERE company_id = ${companyId} AND party_id = ${partyId ?? 'none'} AND side = ${side} AND deleted_at IS NULL
      ORDER BY hlc, updated_at`;
  }

  static mapRates(rows: readonly Row[]): Map<string, PartyRate> {
    return new Map(
      rows.flatMap((row) => {
        const itemId = text(row, 'item_id');
        const price = dec(row, 'unit_price');
        return price ? [[itemId, { itemId, price, inclusive: bool(row, 'price_inclusive') }]] : [];
      }),
    );
  }

  /** The party's rates, by item id. */
  async ratesOf(companyId: string, partyId: string, side: RateSide): Promise<Map<string, PartyRate>> {
    const { sql, params } = PartyRateRepository.ratesQuery(companyId, partyId, side);
    return PartyRateRepository.mapRates(await this.db.getAll(sql, params));
  }

  async rateOf(companyId: string, partyId: string, itemId: string, side: RateSide): Promise<PartyRate | null> {
    return (await this.ratesOf(companyId, partyId, side)).get(itemId) ?? null;
  }

  /**
   * Saves the latest rate of each item. With `onlyExisting`, items without a rate get none. Returns how many rates were
   * new or changed.
   */
  async remember(
    { side, partyId, ...owner }: PartyRateOwner,
    rates: readonly PartyRate[],
    { onlyExisting = false } = {},
  ): Promise<number> {
    const byItem = new Map(rates.map((rate) => [rate.itemId, rate]));
    if (byItem.size === 0) return 0;
    const stamps = this.stamps();
    const query = PartyRateRepository.ratesQuery(owner.companyId, partyId, side);
    return this.db.writeTransaction(async (tx) => {
      const rows = await tx.getAll(query.sql, query.params);
      const stored = new Map(rows.map((row) => [text(row, 'item_id'), row]));
      const added = [];
      let changed = 0;
      for (const { itemId, price, inclusive } of byItem.values()) {
        const row = stored.get(itemId);
        const values = { unit_price: price.toFixed(), price_inclusive: inclusive ? 1 : 0 };
        if (!row) {
          if (onlyExisting) continue;
          const key = { id: this.uuid(), party_id: partyId, item_id: itemId, side };
          added.push({ ...key, ...values, ...insertStamp(owner, stamps) });
        } else if (!dec(row, 'unit_price')?.eq(price) || bool(row, 'price_inclusive') !== inclusive) {
          await updateRow(tx, 'party_item_rates', text(row, 'id'), values, stamps);
          changed += 1;
        }
      }
      await insertRows(tx, 'party_item_rates', added);
      return added.length + changed;
    });
  }
}
