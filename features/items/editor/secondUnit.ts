import type { CompanyData } from '@/core/company/companyContext';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import { itemChanges } from './itemColumns';
import { conversionOf, type ItemForm, itemToForm } from './itemForm';
import type { TypedFactor } from './unitFactor';

/** Gives an item its second unit, as its form does. One that it has got meanwhile stays. */
export async function giveSecondUnit(
  { db, repos, orgId, companyId }: CompanyData,
  id: string,
  second: Pick<ItemForm, 'secondaryUnitId' | keyof TypedFactor>,
) {
  const unitsNow = async () =>
    (await readQuery(db, ItemRepository.unitChoicesQuery([id]), ItemRepository.mapUnitChoices))[id] ?? null;
  const known = await unitsNow();
  const item = known ? null : await readQuery(db, ItemRepository.itemQuery(id), ItemRepository.mapItemOrNull);
  if (!item) return { units: known, undo: null };

  const filled = itemToForm(item);
  const form = { ...filled, ...second };
  const save = (from: ItemForm, to: ItemForm) =>
    repos.items.save({ orgId, companyId, id, ...itemChanges(from, to, []) });
  const conversion = conversionOf(form);
  if (conversion) {
    await save(filled, form);
    await repos.unitConversions.ensure({ orgId, companyId, ...conversion });
  }
  return { units: await unitsNow(), undo: () => save(form, filled) };
}
