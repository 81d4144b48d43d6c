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
async function standInCategories(asked: Asked): Promise<Map<unknown, unknown>> {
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

/**
 * The cells of an item's category, of which the item's id and the category that it had then are known. One that was deleted by
 * the end of the period gives its place to the next of the item's, or to none.
 */
export async function categoriesOf(asked: Asked): Promise<(itemId: unknown, categoryId: unknown) => Cells> {
  const [names, standIns] = [await namesOf(asked, 'categories'), await standInCategories(asked)];
  return (itemId, categoryId) => {
    const id = names.has(categoryId) ? categoryId : standIns.get(itemId);
    return { category_id: names.has(id) ? id : null, category_name: names.get(id) ?? null, ref: null };
  };
}
