import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { itemsWithoutRateQuery, mapItemNames } from '@/data/items/itemsWithoutRate';
import { useSaleSettings } from './saleSettings';

/**
 * The items and additional charges on which a business that charges GST bills none, for want of a rate. `registers`: it is about
 * to get a GSTIN.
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
