import { type Decimal, zero } from '@/domain/money/decimal';
import type { Row } from '../store/database';
import { bool, realDec, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';
import { onHandSql } from './onHand';

/** Stock of an item in one godown. */
export interface GodownStock {
  readonly branchId: string;
  readonly name: string;
  readonly isDefault: boolean;
  readonly qty: Decimal;
  /**
   * The quantity reserved for open sale orders and challans. `mapBranchStock` sets it to 0, and `godownsInUse` fills it
   * in.
   */
  readonly reserved: Decimal;
}

/** Stock of an item in every godown of the company, the main one first. */
export function branchStockQuery(companyId: string, itemId: string): SqlQuery {
  return sql`SELECT b.id, b.name, b.is_default,
      ${onHandSql(sql`m.company_id = b.company_id AND m.item_id = ${itemId} AND m.branch_id = b.id`)} AS qty
    FROM branches b LEFT JOIN items i ON i.id = ${itemId} WHERE b.company_id = ${companyId} AND b.deleted_at IS NULL ORDER BY b.is_default DESC, b.name`;
}

export function mapBranchStock(rows: readonly Row[]): GodownStock[] {
  return rows.map((row) => ({
    branchId: text(row, 'id'),
    name: text(row, 'name'),
    isDefault: bool(row, 'is_default'),
    qty: realDec(row, 'qty'),
    reserved: zero,
  }));
}
