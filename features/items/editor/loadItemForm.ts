import type { CompanyData } from '@/core/company/companyContext';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { type ItemForm, itemToForm } from './itemForm';

/**
 * The form of a stored item; null when there is none. It fails as a whole: a form without the categories that could not
 * be read would delete them with its next save.
 */
export async function loadItemForm({ db, repos, companyId }: CompanyData, id: string): Promise<ItemForm | null> {
  const [item, custom, links, batches] = await Promise.all([
    readQuery(db, ItemRepository.itemQuery(id), ItemRepository.mapItemOrNull),
    repos.masters.customValues(id),
    repos.items.categoryIds(id),
    readQuery(db, BatchSerialRepository.batchesQuery(companyId, id), BatchSerialRepository.mapBatches),
  ]);
  if (!item || item.deletedAt) return null;
  // The links come in no order, and a save makes the first one the main category.
  const mainFirst = [...links].sort((a, b) => Number(b === item.categoryId) - Number(a === item.categoryId));
  const opening = await readQuery(
    db,
    BatchSerialRepository.openingQuery(id),
    BatchSerialRepository.mapOpening(batches),
  );
  return itemToForm(item, custom, links.length > 0 ? mainFirst : undefined, opening);
}
