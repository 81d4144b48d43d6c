import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { itemsWithoutRateQuery, mapItemNames } from '@/data/items/itemsWithoutRate';
import { useSaleSettings } from './saleSettings';

/**
 * The names of items and additional charges without a GST rate, if the business charges GST: bills would contain no GST
 * for them. `registers` is true if the business is about to get a GSTIN.
 */
export function useWithoutRate(registers = false): readonly string[] {
  const { companyId } = useCompanyData();
  const { gst, additionalCharges, charges } = useSaleSettings();
  const schemes = useFirms().firms.map(({ gstRegistration }) => gstRegistration);
  const isCharged = registers ? !schemes.includes('composition') : gst && schemes.includes('regular');
  const items = useRepoQuery(isCharged ? itemsWithoutRateQuery(companyId) : null, mapItemNames);
  if (!isCharged) return [];
  const offered = additionalCharges ? charges.filter(({ on, rate }) => on && rate === null) : [];
  return [...items.data, ...offered.map(({ name }) => name)];
}
