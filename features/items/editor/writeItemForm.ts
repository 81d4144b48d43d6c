import { todayIso } from '@/core/calendar/calendar';
import type { CompanyData } from '@/core/company/companyContext';
import { CompanyRepository } from '@/data/company/companyRepository';
import { readQuery } from '@/data/store/readQuery';
import type { CustomFieldRule } from '../../shared/customFields/customValues';
import type { GstScheme } from '../bookedPrice';
import { itemChanges } from './itemColumns';
import { conversionOf, type ItemForm } from './itemForm';
import { loadOpening } from './loadItemForm';
import { openingStockToRecord, restsInClosedBooks } from './openingStock';

interface ItemWrite {
  /** Null until the item has a row. */
  readonly id: string | null;
  readonly form: ItemForm;
  /** The form as its item's row has it, by its filling or by an earlier try; null until there is one. */
  readonly written: ItemForm | null;
  /** The form whose opening stock its user has changed since. */
  readonly baseline: ItemForm;
  readonly defs: readonly CustomFieldRule[];
  readonly shop: GstScheme;
  /** The books are closed before this day. */
  readonly lockBefore: string;
  /** Hears of the row at once: a later step may fail, and the next try must not make a second item. */
  readonly onStored: (id: string) => void;
  readonly commitPictures: (id: string) => Promise<void>;
}

type Written =
  | { readonly ending: 'code_taken' }
  /** Without a godown all but the opening stock is written. */
  | { readonly ending: 'saved' | 'no_godown'; readonly id: string };

/** Writes what was changed in a checked form, in four transactions. Each of them can be made again without harm. */
export async function writeItemForm({ db, repos, orgId, companyId }: CompanyData, write: ItemWrite): Promise<Written> {
  const { form, baseline, shop } = write;
  if (await repos.items.isCodeTaken(companyId, form.sku, write.id)) return { ending: 'code_taken' };

  const changes = itemChanges(write.written, form, write.defs);
  const id = await repos.items.save({ orgId, companyId, id: write.id, ...changes });
  write.onStored(id);
  await write.commitPictures(id);

  const conversion = conversionOf(form);
  if (conversion) await repos.unitConversions.ensure({ orgId, companyId, ...conversion });

  const today = todayIso();
  const rests = restsInClosedBooks(form, baseline, write.lockBefore);
  if (!rests && openingStockToRecord(form, baseline, { today, shop })) {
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
