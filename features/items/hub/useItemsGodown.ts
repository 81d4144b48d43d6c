import { useMemo } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useBranches } from '../../stock/godowns/useBranches';

export const chosenGodown = (options: readonly { readonly id: string }[], id: string | null): string | null =>
  options.some((option) => option.id === id) ? id : null;

/** The godown whose stock is shown in item lists and on item pages, or null for all godowns. */
export function useItemsGodown() {
  const key = `${useCompanyData().companyId}:items.godown`;
  const stored = usePrefs((prefs) => prefs.listFilters[key] ?? null);
  const setListFilter = usePrefs((prefs) => prefs.setListFilter);
  const { stock, godowns } = useSaleSettings();
  const { all } = useBranches();
  return useMemo(() => {
    const options = all.map(({ id, name, isDefault }) => ({ id, name, isDefault }));
    const enabled = stock && godowns && options.length > 1;
    const branchId = enabled ? chosenGodown(options, stored) : null;
    return {
      enabled,
      options,
      branchId,
      name: options.find(({ id }) => id === branchId)?.name ?? null,
      set: (id: string | null) => setListFilter(key, id),
    };
  }, [all, stock, godowns, stored, key, setListFilter]);
}
