import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { TaxRepository } from '@/data/company/taxRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { UnitConversionRepository } from '@/data/items/unitConversionRepository';
import { useCustomFieldDefs } from '../../shared/customFields/useCustomFields';
import { mapItemTaxOptions } from './itemTaxOptions';

/**
 * The units, categories, tax groups and custom fields that the item form offers. They update while the form is open.
 */
export function useItemChoices() {
  const { companyId } = useCompanyData();
  const units = useRepoQuery(MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits);
  const conversions = useRepoQuery(UnitConversionRepository.listQuery(companyId), UnitConversionRepository.map);
  const categories = useRepoQuery(MasterRepository.categoriesQuery(companyId), MasterRepository.mapCategories);
  const taxes = useRepoQuery(TaxRepository.choicesQuery(companyId), mapItemTaxOptions);
  const defs = useCustomFieldDefs('item');
  return {
    read: allReads(units, conversions, categories, taxes, defs),
    units: units.data,
    categories: categories.data,
    taxGroups: taxes.data,
    customDefs: defs.data,
    /** The factors that items have used between these two units, oldest first. */
    savedRates: (baseUnitId: string | null, secondaryUnitId: string | null): string[] =>
      conversions.data
        .filter((pair) => pair.baseUnitId === baseUnitId && pair.secondaryUnitId === secondaryUnitId)
        .map(({ factor }) => factor.toFixed()),
  };
}
