import { onHandSql } from '../stock/onHand';
import { searchPattern } from '../store/search';
import { joinSql, raw, type SqlQuery, sql, sqlList } from '../store/sql';
import { windowSize } from '../store/window';
import { mainCategoryNameSql } from './mainCategory';

/** Filter, order and window of an item list. Empty texts count as absent. */
export interface ItemFilter {
  readonly companyId: string;
  readonly id?: string | null;
  readonly includeInactive?: boolean;
  /** "goods" (or "product", which means the same) or "service". */
  readonly kind?: string | null;
  /** Searches name, code, HSN/SAC, location and custom fields. */
  readonly search?: string | null;
  readonly categoryId?: string | null;
  /** "lowStock", "inStock" or "outOfStock". Any other text shows all. */
  readonly stockFilter?: string | null;
  /** The same as `stockFilter` "lowStock". Ignored if `stockFilter` is one of its three values. */
  readonly lowStockOnly?: boolean;
  /** Shows the stock of this godown. Absent means of all godowns together. */
  readonly branchId?: string | null;
  /** "nameDesc", "priceAsc", "priceDesc", "stockAsc", "stockDesc" or "recent"; any other text sorts by name. */
  readonly sort?: string | null;
  readonly limit?: number;
  readonly offset?: number;
}

/**
 * SQL for an item's stock. It needs no filter for cancelled records, since their movements were reversed by further
 * movements.
 */
function stockExpr(branchId: string | null | undefined): SqlQuery {
  const godown = branchId ? sql`AND m.branch_id = ${branchId}` : raw('');
  return onHandSql(sql`m.company_id = i.company_id AND m.item_id = i.id ${godown}`);
}

const minStock = raw('CAST(i.min_stock AS REAL)');

const stockConditions = new Map<string | null | undefined, (stock: SqlQuery) => SqlQuery>([
  ['lowStock', (stock) => sql`i.track_stock = 1 AND ${minStock} > 0 AND ${stock} <= ${minStock}`],
  ['inStock', (stock) => sql`${stock} > 0`],
  ['outOfStock', (stock) => sql`i.track_stock = 1 AND ${stock} <= 0`],
]);

function searchCondition(pattern: string): SqlQuery {
  const custom = sql`SELECT v.entity_id FROM custom_field_values v
    WHERE v.entity = 'item' AND v.deleted_at IS NULL AND (v.text_value LIKE ${pattern} OR v.number_value LIKE ${pattern})`;
  return sql`(i.name LIKE ${pattern} OR i.sku LIKE ${pattern} OR i.hsn_sac LIKE ${pattern} OR i.location LIKE ${pattern}
    OR i.id IN (${custom}))`;
}

function filter(of: ItemFilter, stock: SqlQuery): SqlQuery {
  const conditions = [sql`i.company_id = ${of.companyId} AND i.deleted_at IS NULL`];
  if (of.id) conditions.push(sql`i.id = ${of.id}`);
  if (!of.includeInactive) conditions.push(raw('i.is_active = 1'));
  if (of.kind) conditions.push(sql`i.kind = ${of.kind === 'product' ? 'goods' : of.kind}`);
  const pattern = searchPattern(of.search);
  if (pattern !== null) conditions.push(searchCondition(pattern));
  if (of.categoryId) {
    conditions.push(sql`i.id IN (SELECT c.item_id FROM item_categories c
      WHERE c.company_id = ${of.companyId} AND c.category_id = ${of.categoryId} AND c.deleted_at IS NULL)`);
  }
  const condition = stockConditions.get(of.stockFilter) ?? (of.lowStockOnly ? stockConditions.get('lowStock') : null);
  if (condition) conditions.push(condition(stock));
  return joinSql(conditions, ' AND ');
}

/**
 * Sorts the best matches first: an exact name, an exact code, names that contain the text, codes that begin with it,
 * then all other items.
 */
function matchRank(typed: string): SqlQuery {
  return sql`CASE WHEN i.name LIKE ${typed} THEN 0 WHEN i.sku LIKE ${typed} THEN 1 WHEN i.name LIKE ${`${typed}%`} THEN 2
    WHEN i.name LIKE ${`% ${typed}%`} THEN 3 WHEN i.name LIKE ${`%${typed}%`} THEN 4 WHEN i.sku LIKE ${`${typed}%`} THEN 5
    ELSE 6 END, `;
}

const price = raw('CAST(i.sale_price AS REAL)');

const sorts = new Map<string | null | undefined, (stock: SqlQuery) => SqlQuery>([
  ['nameDesc', () => raw('i.name DESC')],
  ['priceAsc', () => sql`${price}, i.name`],
  ['priceDesc', () => sql`${price} DESC, i.name`],
  ['stockAsc', (stock) => sql`${stock}, i.name`],
  ['stockDesc', (stock) => sql`${stock} DESC, i.name`],
  ['recent', () => raw('i.updated_at DESC')],
]);

function order(of: ItemFilter, stock: SqlQuery): SqlQuery {
  const typed = of.search?.trim();
  return sql`${typed ? matchRank(typed) : raw('')}${sorts.get(of.sort)?.(stock) ?? raw('i.name')}, i.id`;
}

/**
 * One window of the list. The inner query finds the ids first: computing stock and picture for all items before sorting
 * would take several times as long.
 */
export function itemsQuery(of: ItemFilter): SqlQuery {
  const { limit = windowSize, offset = 0 } = of;
  const stock = stockExpr(of.branchId);
  const sorted = order(of, stock);
  return sql`SELECT i.*, u.code AS unit_code, u.decimals AS unit_decimals, ${mainCategoryNameSql} AS category_name, ${stock} AS stock,
      (SELECT p.thumb FROM item_images p WHERE p.company_id = i.company_id AND p.item_id = i.id AND p.deleted_at IS NULL
        ORDER BY p.is_primary DESC, p.sort_order LIMIT 1) AS primary_thumb, ${offset} AS window_offset
    FROM items i LEFT JOIN units u ON u.id = i.unit_id LEFT JOIN categories c ON c.id = i.category_id
    WHERE i.id IN (SELECT i.id FROM items i WHERE ${filter(of, stock)} ORDER BY ${sorted} LIMIT ${limit} OFFSET ${offset})
    ORDER BY ${sorted}`;
}

export function itemsCountQuery(of: ItemFilter): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM items i WHERE ${filter(of, stockExpr(of.branchId))}`;
}

/** The godown whose stock is shown. Without `branchId`, all godowns. */
interface Godown {
  readonly companyId: string;
  readonly branchId: string | null;
}

function billableQuery({ branchId }: Godown, condition: SqlQuery): SqlQuery {
  return sql`SELECT i.*, u.code AS unit_code, u.decimals AS unit_decimals, ${mainCategoryNameSql} AS category_name,
      ${stockExpr(branchId)} AS stock
    FROM items i LEFT JOIN units u ON u.id = i.unit_id LEFT JOIN categories c ON c.id = i.category_id
    WHERE ${condition} ORDER BY +i.name, i.id`;
}

/** Includes deleted and inactive items, since stored bills may still contain them. */
export const itemsByIdQuery = (godown: Godown, ids: readonly string[]): SqlQuery =>
  billableQuery(godown, sql`i.id IN (${sqlList(ids)})`);

/**
 * Finds the items with this code, also inactive ones. Also finds codes that continue after a space, since imported codes
 * may end in a space. The caller compares the codes exactly.
 */
export function itemsByCodeQuery(godown: Godown, code: string): SqlQuery {
  // The plus sign stops SQLite from using the index with `deleted_at` instead of the one on codes.
  const coded = sql`i.company_id = ${godown.companyId} AND i.sku >= ${code} AND i.sku < ${`${code}!`}`;
  return billableQuery(godown, sql`${coded} AND +i.deleted_at IS NULL`);
}
