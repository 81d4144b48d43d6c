import { mainCategorySql } from '@/data/items/mainCategory';
import { text } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { type Asked, type Cells, rowsOf } from '../engine/report';

/** Current names by id, without records that were deleted by the end of the period. */
export async function namesOf(asked: Asked, table: 'categories' | 'party_groups'): Promise<Map<unknown, string>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT id, name FROM ${raw(table)}
      WHERE deleted_at IS NULL OR date(deleted_at, '+330 minutes') > ${asked.to}`,
  );
  return new Map(rows.map((row) => [row.id, text(row, 'name')]));
}

/** For items whose main category was deleted: the id of the category that takes its place, by item id. */
async function standInCategories(asked: Asked): Promise<Map<unknown, unknown>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT item.id, ${mainCategorySql('item')} AS category_id FROM items item
      WHERE item.past IS NOT NULL OR item.category_id IN (SELECT id FROM categories WHERE deleted_at IS NOT NULL)`,
  );
  return new Map(rows.map((row) => [row.id, row.category_id]));
}

/** The cells with which a party's row begins. All bills without a party share one row without a name. */
export const partyCells = (partyId: unknown, name: unknown): Cells => ({
  party_id: partyId || null,
  party_name: partyId ? name : null,
  ref: partyId ? { kind: 'party', id: partyId } : null,
});

/**
 * Returns a function that makes a row's category cells. Pass it the category that the item had on the date of the bill
 * or report. If the item's main category is deleted, its next category takes its place.
 */
export async function categoriesOf(asked: Asked): Promise<(itemId: unknown, categoryId: unknown) => Cells> {
  const [names, standIns] = [await namesOf(asked, 'categories'), await standInCategories(asked)];
  return (itemId, categoryId) => {
    const id = names.has(categoryId) ? categoryId : standIns.get(itemId);
    return { category_id: names.has(id) ? id : null, category_name: names.get(id) ?? null, ref: null };
  };
}
