import { mainCategorySql } from '@/data/items/mainCategory';
import { text } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { type Asked, type Cells, rowsOf } from '../engine/report';

/** Today's names by id. What was deleted by the end of the period has none. */
export async function namesOf(asked: Asked, table: 'categories' | 'party_groups'): Promise<Map<unknown, string>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT id, name FROM ${raw(table)}
      WHERE deleted_at IS NULL OR date(deleted_at, '+330 minutes') > ${asked.to}`,
  );
  return new Map(rows.map((row) => [row.id, text(row, 'name')]));
}

/** By the item's id, what stands in for a main category that was deleted. */
export async function standInCategories(asked: Asked): Promise<Map<unknown, unknown>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT item.id, ${mainCategorySql('item')} AS category_id FROM items item
      WHERE item.category_id IN (SELECT id FROM categories WHERE deleted_at IS NOT NULL)`,
  );
  return new Map(rows.map((row) => [row.id, row.category_id]));
}

/** The cells of a row that sums up one party. All bills without a party make one row without a name. */
export const partyCells = (partyId: unknown, name: unknown): Cells => ({
  party_id: partyId || null,
  party_name: partyId ? name : null,
  ref: partyId ? { kind: 'party', id: partyId } : null,
});

/** Items whose only category was deleted count as having none. */
export const categoryCells = (categories: ReadonlyMap<unknown, string>, categoryId: unknown): Cells => ({
  category_id: categories.has(categoryId) ? categoryId : null,
  category_name: categories.get(categoryId) ?? null,
  ref: null,
});
