import { todayIso } from '@/core/calendar/calendar';
import type { CompanyData } from '@/core/company/companyContext';
import { CompanyRepository } from '@/data/company/companyRepository';
import { readQuery } from '@/data/store/readQuery';
import type { CustomFieldRule } from '../../shared/customFields/customValues';
import type { GstScheme } from '../bookedPrice';
import { formCustomValues, formToFields } from './itemColumns';
import { conversionOf, type ItemForm } from './itemForm';
import { openingStockToRecord } from './openingStock';

interface ItemWrite {
  /** Null until the item has a row. */
  readonly id: string | null;
  readonly form: ItemForm;
  /** The form whose opening stock is the stored one. */
  readonly baseline: ItemForm;
  readonly defs: readonly CustomFieldRule[];
  readonly shop: GstScheme;
  /** Hears of the row at once: a later step may fail, and the next try must not make a second item. */
  readonly onStored: (id: string) => void;
  readonly commitPictures: (id: string) => Promise<void>;
}

type Written =
  | { readonly ending: 'code_taken' }
  /** Without a godown all but the opening stock is written. */
  | { readonly ending: 'saved' | 'no_godown'; readonly id: string };

/** Writes a checked form, in four transactions. Each of them can be made again without harm. */
export async function writeItemForm({ db, repos, orgId, companyId }: CompanyData, write: ItemWrite): Promise<Written> {
  const { form } = write;
  if (await repos.items.isCodeTaken(companyId, form.sku, write.id)) return { ending: 'code_taken' };

  const id = await repos.items.save({
    orgId,
    companyId,
    id: write.id,
    fields: formToFields(form, write.id === null),
    customFields: formCustomValues(form, write.defs),
    categoryIds: form.categoryIds,
  });
  write.onStored(id);
  await write.commitPictures(id);

  const conversion = conversionOf(form);
  if (conversion) await repos.unitConversions.ensure({ orgId, companyId, ...conversion });

  const opening = openingStockToRecord(form, write.baseline, { today: todayIso(), shop: write.shop });
  if (opening) {
    const [mainGodown] = await readQuery(db, CompanyRepository.branchesQuery(companyId), CompanyRepository.mapBranches);
    if (!mainGodown) return { ending: 'no_godown', id };
    await repos.stock.recordOpeningStock({ orgId, companyId, branchId: mainGodown.id, itemId: id, ...opening });
  }
  return { ending: 'saved', id };
}
