import { lostDigit, stockTrace } from '@/domain/stock/countedStock';
import { raw, type SqlQuery, sql, sqlList } from '../store/sql';

const isWhole = (unit: string) => `COALESCE((SELECT u.decimals FROM units u WHERE u.id = i.${unit}), 0) <= 0`;

/**
 * SQL for the result of `wholePiecesIn` for the item `i`: the number of pieces in one base unit, e.g. 12 bottles in a
 * box. Uses a subquery for each unit, since a single one for both makes lists slower.
 */
export const wholePiecesSql = raw(`CASE WHEN CAST(i.conversion_factor AS REAL) > 1
  AND ${isWhole('unit_id')} AND ${isWhole('secondary_unit_id')} THEN CAST(i.conversion_factor AS REAL) END`);

/** Result of `wholePiecesIn` for several items, in the column `pieces`. */
export const packedQuery = (itemIds: readonly string[]): SqlQuery =>
  sql`SELECT i.id, ${wholePiecesSql} AS pieces FROM items i WHERE i.id IN (${sqlList(itemIds)})`;

/**
 * Stock of the item `i` from its movements `m`, counted like in `countedStock`. Rounded, since 0.1 + 0.2 - 0.3 is not 0
 * in SQLite.
 */
export function onHandSql(condition: SqlQuery): SqlQuery {
  const net = sql`SUM(CAST(m.qty_delta AS REAL))`;
  const factor = sql`CAST(i.conversion_factor AS REAL)`;
  const whole = sql`ROUND(${net} * ${factor}) / ${factor}`;
  return sql`(SELECT CASE WHEN ${net} <> ROUND(${net}) AND ${factor} > 1
      AND (${whole} = 0 AND ABS(${net}) < ${stockTrace} OR ABS(${net} - ${whole}) <= ${lostDigit} * COUNT(*)) AND ${wholePiecesSql} IS NOT NULL
    THEN ROUND(${whole}, 4) ELSE ROUND(COALESCE(${net}, 0), 4) END
    FROM stock_movements m WHERE ${condition})`;
}
