import type { CompanyData } from '@/core/company/companyContext';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import type { SqlQuery } from '@/data/store/sql';
import { type ItemForm, itemToForm } from './itemForm';

/**
 * The form of a stored item; null when there is none. It fails as a whole: a form without the categories that could not
 * be read would delete them with its next save.
 */
export async function loadItemForm({ db, repos, companyId }: CompanyData, id: string): Promise<ItemForm | null> {
  const rows = ({ sql, params }: SqlQuery) => db.getAll(sql, params);
  const [item, custom, links, batches, openingRows] = await Promise.all([
    rows(ItemRepository.itemQuery(id)).then(ItemRepository.mapItemOrNull),
    repos.masters.customValues(id),
    repos.items.categoryIds(id),
    rows(BatchSerialRepository.batchesQuery(companyId, id)).then(BatchSerialRepository.mapBatches),
    rows(BatchSerialRepository.openingQuery(id)),
  ]);
  if (!item || item.deletedAt) return null;
  // The links come in no order, and a save makes the first one the main category.
  const mainFirst = [...links].sort((a, b) => Number(b === item.categoryId) - Number(a === item.categoryId));
  const opening = BatchSerialRepository.mapOpening(batches)(openingRows);
  return itemToForm(item, custom, links.length > 0 ? mainFirst : undefined, opening);
}
