import { mergedList } from '@/domain/shared/mergedList';
import type { WriteContext } from '../ledger/journalWriter';
import type { DbReader, DbTransaction, Row } from '../store/database';
import { str, text } from '../store/rowReaders';
import { insertStamp, type RowOwner, updateRow, updateRows } from '../store/rowStamp';
import { insertRows } from '../store/sql';

type Writing = Omit<WriteContext, 'deviceId'>;

/**
 * A user's change of an item's categories: their ids when the form was opened, and their ids now. The main category
 * comes first.
 */
export interface CategoriesEdit {
  readonly filled: readonly string[];
  readonly typed: readonly string[];
}

/** Sorts the linked categories, the main one first. If the item has no links, returns only its main category. */
export function mainCategoryFirst(links: readonly string[], main: string | null): string[] {
  const all = links.length > 0 || !main ? links : [main];
  return [...all].sort((a, b) => Number(b === main) - Number(a === main));
}

const linksOf = (db: DbReader, itemId: string) =>
  db.getAll('SELECT id, category_id, deleted_at FROM item_categories WHERE item_id = ?', [itemId]);

const isLive = (link: Row) => str(link, 'deleted_at') === null;

/**
 * Merges a user's change into the stored categories, which another device may have changed since the form was opened.
 */
export async function editCategories(
  tx: DbTransaction,
  item: RowOwner & { readonly id: string },
  { filled, typed }: CategoriesEdit,
  ctx: Writing,
): Promise<void> {
  const links = (await linksOf(tx, item.id)).filter(isLive).map((link) => text(link, 'category_id'));
  const row = await tx.get('SELECT category_id FROM items WHERE id = ?', [item.id]);
  const former = str(row, 'category_id') || null;
  const edited = mergedList(filled, typed, mainCategoryFirst(links, former), (id) => id);
  // If the user has not changed the main category, the stored one stays, even if another device has changed it.
  const [main = null] = typed[0] === filled[0] ? mainCategoryFirst(edited, former) : edited;
  if (main !== former) await updateRow(tx, 'items', item.id, { category_id: main }, ctx);
  await writeCategoryLinks(tx, item, edited, ctx);
}

/**
 * Links the item to exactly these categories. A removed link is restored rather than added again, so that two devices
 * that add the same category end up with one row.
 */
export async function writeCategoryLinks(
  tx: DbTransaction,
  item: RowOwner & { readonly id: string },
  categoryIds: readonly string[],
  ctx: Writing,
): Promise<void> {
  const wanted = new Set(categoryIds.filter((id) => id !== ''));
  const links = await linksOf(tx, item.id);
  const live = links.filter(isLive);
  const dropped = live.filter((link) => !wanted.has(text(link, 'category_id')));
  const linked = new Set(live.map((link) => text(link, 'category_id')));
  const missing = new Set([...wanted].filter((id) => !linked.has(id)));
  const revived = links.filter((link) => missing.delete(text(link, 'category_id')));
  const ids = (rows: readonly Row[]) => rows.map((row) => text(row, 'id'));
  await updateRows(tx, 'item_categories', ids(dropped), { deleted_at: ctx.now }, ctx);
  await updateRows(tx, 'item_categories', ids(revived), { deleted_at: null }, ctx);
  const rows = [...missing].map((categoryId) => ({
    id: ctx.uuid(),
    item_id: item.id,
    category_id: categoryId,
    ...insertStamp(item, ctx),
  }));
  await insertRows(tx, 'item_categories', rows);
}
