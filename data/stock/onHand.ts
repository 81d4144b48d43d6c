import { type SqlQuery, sql } from '../store/sql';

/**
 * An item's stock as it counts, from its movements `m` that meet a condition; reads the item as `i`. Whole decimals only:
 * 0.1 + 0.2 - 0.3 is not 0 to SQLite, and a sold-out item would stand under "In stock". Pieces of a box were once stored to
 * four places, and never added up to the box: less than half a piece is what they left behind, and no goods.
 */
export function onHandSql(condition: SqlQuery): SqlQuery {
  const net = sql`SUM(CAST(m.qty_delta AS REAL))`;
  const factor = sql`CAST(i.conversion_factor AS REAL)`;
  return sql`(SELECT CASE WHEN ABS(${net}) < 0.5 AND ${net} <> 0 AND ${factor} > 1 AND ABS(${net}) * ${factor} < 0.5
      AND NOT EXISTS (SELECT 1 FROM units s WHERE s.id = i.secondary_unit_id AND s.decimals > 0)
    THEN 0.0 ELSE ROUND(COALESCE(${net}, 0), 4) END
    FROM stock_movements m WHERE ${condition})`;
}
