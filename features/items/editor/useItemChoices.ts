import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { TaxRepository } from '@/data/company/taxRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { useCustomFieldDefs } from '../../shared/customFields/useCustomFields';
import { mapItemTaxOptions } from './itemTaxOptions';
import { useSavedRates } from './useSavedRates';

/** What the item form offers to choose from. It stays up to date while the form is open. */
export function useItemChoices() {
  const { companyId } = useCompanyData();
  const units = useRepoQuery(MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits);
  const rates = useSavedRates();
  const categories = useRepoQuery(MasterRepository.categoriesQuery(companyId), MasterRepository.mapCategories);
  const taxes = useRepoQuery(TaxRepository.choicesQuery(companyId), mapItemTaxOptions);
  const defs = useCustomFieldDefs('item');
  return {
    read: allReads(units, rates.read, categories, taxes, defs),
    units: units.data,
    categories: categories.data,
    taxGroups: taxes.data,
    customDefs: defs.data,
    savedRates: rates.savedRates,
  };
}
