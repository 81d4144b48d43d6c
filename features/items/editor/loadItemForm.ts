import type { CompanyData } from '@/core/company/companyContext';
import { mainCategoryFirst } from '@/data/items/itemCategories';
import { ItemRepository } from '@/data/items/itemRepository';
import { readTrackedOpening } from '@/data/stock/batchSerialRepository';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { type ItemForm, itemToForm } from './itemForm';

const readItem = (db: DbReader, id: string) =>
  readQuery(db, ItemRepository.itemQuery(id), ItemRepository.mapItemOrNull);

/**
 * Reads a stored item into a form. Returns null if the item does not exist or was deleted. Throws if a part can't be
 * read, e.g. the categories: the form would otherwise show the item without them.
 */
export async function loadItemForm({ db, repos, companyId }: CompanyData, id: string): Promise<ItemForm | null> {
  const [item, custom, links, opening] = await Promise.all([
    readItem(db, id),
    repos.masters.customValues(id),
    repos.items.categoryIds(id),
    readTrackedOpening(db, companyId, id),
  ]);
  if (!item || item.deletedAt) return null;
  return itemToForm(item, custom, mainCategoryFirst(links, item.categoryId), opening);
}

/** Reads the item's current opening stock, and the prices that its cost depends on. */
export async function loadOpening(db: DbReader, companyId: string, id: string): Promise<ItemForm | null> {
  const item = await readItem(db, id);
  return item && itemToForm(item, {}, [], await readTrackedOpening(db, companyId, id));
}
