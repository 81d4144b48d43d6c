import type { CompanyData } from '@/core/company/companyContext';
import { createRepos } from '@/core/company/repos';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { shop } from '@/data/testing/company';
import { zero } from '@/domain/money/decimal';
import { noGst } from './bookedPrice';
import { withTracking } from './editor/changeItemForm';
import type { ItemForm } from './editor/itemForm';
import { loadItemForm } from './editor/loadItemForm';
import { withOpeningNames } from './editor/openingNames';
import { writeItemForm } from './editor/writeItemForm';

/**
 * Switches an item to tracking by batch or serial number, and enters the batches or serial numbers of its opening stock
 * as the item form does.
 */
export async function enterOpeningNames(
  db: CompanyDatabase,
  id: string,
  tracking: 'batch' | 'serial',
  names: (form: ItemForm) => Partial<ItemForm>,
): Promise<void> {
  const { orgId, companyId, deviceId } = shop;
  const company = { db, orgId, companyId, repos: createRepos(db, new Hlc(deviceId), deviceId) } as CompanyData;
  const baseline = await loadItemForm(company, id);
  const [item] = await readQuery(db, itemsByIdQuery({ companyId, branchId: null }, [id]), ItemRepository.mapItems);
  if (!baseline || !item) throw new Error(`there is no ${id}`);
  const { batchesQuery, mapBatches, serialsQuery, mapSerials } = BatchSerialRepository;
  const known = await (tracking === 'batch'
    ? readQuery(db, batchesQuery(companyId, id, id), mapBatches)
    : readQuery(db, serialsQuery(companyId, id, id), mapSerials));
  const followed = withTracking(baseline, tracking);
  const form = withOpeningNames(followed, names(followed), item.stock.minus(item.openingQty ?? zero), known);
  await writeItemForm(company, {
    id,
    baseline,
    written: baseline,
    defs: [],
    shop: noGst,
    lockBefore: '',
    form: { ...form, openingAsOf: item.openingAsOf ?? '2025-04-01' },
    onStored: () => {},
    commitPictures: async () => {},
  });
}
