/*
 * Gathers the reading and writing of items in one class. The static members pair SQL queries with
 * the functions that map their rows, so a caller can run or watch a query without an instance. The
 * instance methods use the repository's database: watches combine such a pair, and writes pass
 * along the result of `stamps()`. Larger operations are delegated to functions of their own, while
 * edits of single fields go through the private `update`.
 */
import type { Row } from '../store/database';
import { Repository } from '../store/repository';
import { bool, int, text } from '../store/rowReaders';
import { deleteRow, updateRow } from '../store/rowStamp';
import { type ColumnRecord, type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapRowCount, mapRowWindow, type RowWindow } from '../store/window';
import { type Item, type ItemListRow, mapItem, mapItemListRow } from './item';
import { assignNextCode } from './itemCodes';
import { type ItemFilter, itemsCountQuery, itemsQuery } from './itemList';
import { itemDisplayFieldsQuery, mapItemDisplayFields, mapUnitChoices, unitChoicesQuery } from './itemLookups';
import { type ItemSaveInput, saveItem } from './itemSave';
import { type SalePriceUpdate, setSalePrices } from './salePrices';

/** An HSN/SAC code, and how many items have it. */
export interface HsnUse {
  readonly code: string;
  /** The name of one of these items. */
  readonly description: string;
  readonly uses: number;
}

export interface ItemGstFields {
  /**
   * If absent, the stored code stays; an empty text overwrites it.
   */
  readonly hsnSac?: string;
  /**
   * The three values are replaced together, and a null in one of them is stored as null.
   */
  readonly tax?: {
    readonly groupId: string | null;
    readonly gstRate: string | null;
    readonly cessRate: string | null;
  };
}

/** Whether the shop usually enters its prices with tax included. */
export interface PricesWithTax {
  readonly sold: boolean;
  readonly bought: boolean;
}

/** Number of items that `pricesWithTaxQuery` reads. A shop may have thousands. */
const PRICING_SAMPLE = 200;

type OnError = (error: unknown) => void;

export class ItemRepository extends Repository {
  static itemsQuery = itemsQuery;
  static itemsCountQuery = itemsCountQuery;
  static unitChoicesQuery = unitChoicesQuery;
  static displayFieldsQuery = itemDisplayFieldsQuery;
  static mapItem = mapItem;
  static mapCount = mapRowCount;
  static mapUnitChoices = mapUnitChoices;
  static mapDisplayFields = mapItemDisplayFields;

  static mapItems(rows: readonly Row[]): ItemListRow[] {
    return rows.map(mapItemListRow);
  }

  /**
   * For rows of `itemsQuery`, each of which carries the offset of its window.
   */
  static mapWindow(rows: readonly Row[]): RowWindow<ItemListRow> {
    return mapRowWindow(rows, mapItemListRow);
  }

  /**
   * Uses the list's own filter, so the number agrees with the low stock list: active items with
   * tracked stock and a minimum above 0, counted over all godowns.
   */
  static lowStockCountQuery(companyId: string): SqlQuery {
    return itemsCountQuery({ companyId, stockFilter: 'lowStock' });
  }

  /** Includes a deleted item, since old bills still show it. */
  static itemQuery(id: string): SqlQuery {
    return { sql: 'SELECT * FROM items WHERE id = ?', params: [id] };
  }

  static mapItemOrNull(rows: readonly Row[]): Item | null {
    return rows[0] ? mapItem(rows[0]) : null;
  }

  static namesQuery(companyId: string): SqlQuery {
    return {
      sql: 'SELECT id, name FROM items WHERE company_id = ? AND deleted_at IS NULL AND is_active = 1 ORDER BY name',
      params: [companyId],
    };
  }

  /**
   * Whether most taxed items of a sample include the tax in their sale price, and whether most include it in their
   * purchase price.
   */
  static pricesWithTaxQuery(companyId: string): SqlQuery {
    // A CASE without ELSE gives NULL for items without a price, and AVG skips those. `IS 1` turns
    // a missing flag into 0 rather than NULL, so it counts as "without tax". With 3 of 4 priced
    // items inclusive, 0.75 > 0.5 gives 1; with 2 of 4, exactly half, it gives 0. The tax rate is
    // checked outside the inner query, so at most `PRICING_SAMPLE` items are read even if few are
    // taxed.
    return sql`SELECT AVG(CASE WHEN CAST(sale_price AS REAL) > 0 THEN price_inclusive IS 1 END) > 0.5 AS sold,
        AVG(CASE WHEN CAST(purchase_price AS REAL) > 0 THEN purchase_price_inclusive IS 1 END) > 0.5 AS bought
      FROM (SELECT gst_rate, sale_price, price_inclusive, purchase_price, purchase_price_inclusive FROM items
        WHERE company_id = ${companyId} AND deleted_at IS NULL AND is_active = 1 LIMIT ${PRICING_SAMPLE})
      WHERE CAST(gst_rate AS REAL) > 0`;
  }

  /**
   * The default row covers an empty result.
   */
  static mapPricesWithTax([row = {}]: readonly Row[]): PricesWithTax {
    return { sold: bool(row, 'sold'), bought: bool(row, 'bought') };
  }

  watchItems(filter: ItemFilter, onData: (items: ItemListRow[]) => void, onError?: OnError) {
    return watchQuery(this.db, itemsQuery(filter), ItemRepository.mapItems, onData, onError);
  }

  watchItem(id: string, onData: (item: Item | null) => void, onError?: OnError) {
    return watchQuery(this.db, ItemRepository.itemQuery(id), ItemRepository.mapItemOrNull, onData, onError);
  }

  watchLowStockCount(companyId: string, onData: (count: number) => void, onError?: OnError) {
    return watchQuery(this.db, ItemRepository.lowStockCountQuery(companyId), mapRowCount, onData, onError);
  }

  save(input: ItemSaveInput): Promise<string> {
    return saveItem(this.db, input, this.stamps());
  }

  async categoryIds(itemId: string): Promise<string[]> {
    // DISTINCT gives a category once even if several undeleted rows link it to the item.
    const rows = await this.db.getAll(
      'SELECT DISTINCT category_id FROM item_categories WHERE item_id = ? AND deleted_at IS NULL',
      [itemId],
    );
    return rows.map((row) => text(row, 'category_id'));
  }

  delete(id: string): Promise<void> {
    return deleteRow(this.db, 'items', id, this.stamps());
  }

  setActive(id: string, active: boolean): Promise<void> {
    return this.update(id, { is_active: active ? 1 : 0 });
  }

  setCode(id: string, code: string): Promise<void> {
    // Trimmed as in `isCodeTaken`, which compares with the stored text exactly and would miss a
    // code saved with spaces around it.
    return this.update(id, { sku: code.trim() });
  }

  /** Whether another item has the code. Case matters: "itm1" and "ITM1" are different codes. */
  async isCodeTaken(companyId: string, code: string, exceptId?: string | null): Promise<boolean> {
    // A blank code counts as no code, so any number of items may have it.
    if (!code.trim()) return false;
    // `IS NOT` matters when no item is excepted: `id IS NOT NULL` holds for every item, whereas
    // `id <> NULL` would hold for none and each code would seem free.
    const row = await this.db.getOptional(
      'SELECT 1 FROM items WHERE company_id = ? AND sku = ? AND deleted_at IS NULL AND id IS NOT ? LIMIT 1',
      [companyId, code.trim(), exceptId ?? null],
    );
    return row !== null;
  }

  assignNextCode(companyId: string): Promise<string> {
    return assignNextCode(this.db, companyId, this.stamps());
  }

  setSalePrices(updates: readonly SalePriceUpdate[]): Promise<number> {
    return setSalePrices(this.db, updates, this.stamps());
  }

  /** Changes the given fields only. */
  async setGstFields(id: string, { hsnSac, tax }: ItemGstFields): Promise<void> {
    // Returns early so that a call without fields does not touch the row.
    if (hsnSac === undefined && !tax) return;
    // Spreading `false` or `undefined` adds no key, so a field that was not given never reaches
    // the update.
    await this.update(id, {
      ...(hsnSac !== undefined && { hsn_sac: hsnSac.trim() }),
      ...(tax && { tax_group_id: tax.groupId, gst_rate: tax.gstRate, cess_rate: tax.cessRate }),
    });
  }

  /** The HSN/SAC codes of the company's items, the most frequent first. */
  async recentHsnCodes(companyId: string, limit = 20): Promise<HsnUse[]> {
    // The comparison with '' also drops items whose code is NULL. Inactive items count, deleted
    // ones do not. MAX picks the alphabetically last name of the group, and codes used equally
    // often are ordered by the code itself, which keeps the result stable under the limit.
    const rows = await this.db.getAll(
      `SELECT hsn_sac, MAX(name) AS description, COUNT(*) AS uses FROM items
        WHERE company_id = ? AND deleted_at IS NULL AND hsn_sac <> '' GROUP BY hsn_sac ORDER BY uses DESC, hsn_sac LIMIT ?`,
      [companyId, limit],
    );
    return rows.map((row) => ({
      code: text(row, 'hsn_sac'),
      description: text(row, 'description'),
      uses: int(row, 'uses') ?? 0,
    }));
  }

  /**
   * Changes only the columns named in `changes`; the setters for the active flag, the code and the
   * tax fields all write through here.
   */
  private update(id: string, changes: ColumnRecord): Promise<void> {
    return updateRow(this.db, 'items', id, changes, this.stamps());
  }
}
