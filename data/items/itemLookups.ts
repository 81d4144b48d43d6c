import type { Decimal } from '@/domain/money/decimal';
import type { Row } from '../store/database';
import { dec, str, text } from '../store/rowReaders';
import { type SqlQuery, sql, sqlList } from '../store/sql';

/** The two units in which an item can be billed. */
export interface UnitChoice {
  readonly base: string;
  readonly secondary: string;
  /** How many secondary units make one base unit, as decimal text. */
  readonly factor: string;
}

/** What a document line shows of its item besides the name. */
export interface ItemDisplayFields {
  readonly sku: string | null;
  readonly categoryName: string | null;
}

/** The ids for an IN (…), with a placeholder if there are none. */
const idsOf = (itemIds: readonly string[]) => sqlList(itemIds.length > 0 ? itemIds : ['none']);

export function unitChoicesQuery(itemIds: readonly string[]): SqlQuery {
  return sql`SELECT i.id, b.code AS base_code, s.code AS secondary_code, i.conversion_factor
    FROM items i JOIN units b ON b.id = i.unit_id JOIN units s ON s.id = i.secondary_unit_id
    WHERE i.id IN (${idsOf(itemIds)}) AND i.conversion_factor IS NOT NULL`;
}

export const twoUnitsOf = (codes: Omit<UnitChoice, 'factor'>, factor: Decimal | null): UnitChoice | null =>
  codes.base && codes.secondary && factor?.gt(0) ? { ...codes, factor: factor.toFixed() } : null;

export function mapUnitChoices(rows: readonly Row[]): Record<string, UnitChoice> {
  const choices: Record<string, UnitChoice> = {};
  for (const row of rows) {
    const codes = { base: text(row, 'base_code'), secondary: text(row, 'secondary_code') };
    const units = twoUnitsOf(codes, dec(row, 'conversion_factor'));
    if (units) choices[text(row, 'id')] = units;
  }
  return choices;
}

export function itemDisplayFieldsQuery(itemIds: readonly string[]): SqlQuery {
  return sql`SELECT i.id, i.sku, (SELECT group_concat(name, ', ') FROM (
      SELECT c.name FROM categories c
      WHERE c.id IN (SELECT l.category_id FROM item_categories l WHERE l.item_id = i.id AND l.deleted_at IS NULL)
      ORDER BY c.name)) AS category_name
    FROM items i WHERE i.id IN (${idsOf(itemIds)})`;
}

export function mapItemDisplayFields(rows: readonly Row[]): Record<string, ItemDisplayFields> {
  return Object.fromEntries(
    rows.map((row) => [text(row, 'id'), { sku: str(row, 'sku'), categoryName: str(row, 'category_name') }]),
  );
}
