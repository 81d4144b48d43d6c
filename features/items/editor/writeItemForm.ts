import { todayIso } from '@/core/calendar/calendar';
import type { CompanyData } from '@/core/company/companyContext';
import { CompanyRepository } from '@/data/company/companyRepository';
import { itemsByCodeQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { CustomFieldRule } from '../../shared/customFields/customValues';
import type { UserMessage } from '../../shared/editing/saveResult';
import type { GstScheme } from '../bookedPrice';
import { itemChanges } from './itemColumns';
import { conversionOf, type ItemForm } from './itemForm';
import { loadOpening } from './loadItemForm';
import { isLockedAndUnchanged, openingStockToRecord } from './openingStock';

interface ItemWrite {
  /** Null until the item is stored. */
  readonly id: string | null;
  readonly form: ItemForm;
  /**
   * The form as it was loaded, or as it was last written to the item's row. It is newer than `baseline` if the last
   * save failed after writing the row. Null for an item without a row.
   */
  readonly written: ItemForm | null;
  /** The form as it was opened or last saved. An opening stock that differs from it has to be written. */
  readonly baseline: ItemForm;
  readonly defs: readonly CustomFieldRule[];
  readonly shop: GstScheme;
  /** Days before this one are locked. */
  readonly lockBefore: string;
  /**
   * Called as soon as the item has a row. If a later step fails, the next save must update this item instead of adding
   * a second one.
   */
  readonly onStored: (id: string) => void;
  readonly commitPictures: (id: string) => Promise<void>;
}

type Written =
  | { readonly ending: 'code_taken'; readonly refusal: UserMessage }
  /** "no_godown": there is no godown for the opening stock. Everything else is written. */
  | { readonly ending: 'saved' | 'no_godown'; readonly id: string };

/**
 * Writes the changes of a valid form in several transactions. After a failure the whole save can be repeated without
 * adding anything twice.
 */
export async function writeItemForm({ db, repos, orgId, companyId }: CompanyData, write: ItemWrite): Promise<Written> {
  const { form, baseline, shop } = write;
  if (await repos.items.isCodeTaken(companyId, form.sku, write.id)) {
    const code = form.sku.trim();
    const items = await readQuery(db, itemsByCodeQuery({ companyId, branchId: null }, code), ItemRepository.mapItems);
    const name = items.find(({ id, sku, isActive }) => !isActive && sku === code && id !== write.id)?.name;
    return {
      ending: 'code_taken',
      // Whoever may save an item may also mark one active.
      refusal: name
        ? { message: 'items_codeInactive', values: { code, name, mayEdit: 'true' } }
        : { message: 'items_codeTaken' },
    };
  }

  const changes = itemChanges(write.written, form, write.defs);
  const id = await repos.items.save({ orgId, companyId, id: write.id, ...changes });
  write.onStored(id);
  await write.commitPictures(id);

  const conversion = conversionOf(form);
  if (conversion) await repos.unitConversions.ensure({ orgId, companyId, ...conversion });

  const today = todayIso();
  const isLocked = isLockedAndUnchanged(form, baseline, write.lockBefore);
  if (!isLocked && openingStockToRecord(form, baseline, { today, shop })) {
    const [mainGodown] = await readQuery(db, CompanyRepository.branchesQuery(companyId), CompanyRepository.mapBranches);
    if (!mainGodown) return { ending: 'no_godown', id };
    const place = { orgId, companyId, branchId: mainGodown.id, itemId: id };
    await repos.stock.restateOpeningStock(async (tx) => {
      const stored = await loadOpening(tx, companyId, id);
      const opening = openingStockToRecord(form, baseline, { today, shop, stored });
      return opening && { ...place, ...opening };
    });
  }
  return { ending: 'saved', id };
}
