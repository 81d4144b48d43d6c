import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';
import { useCompanyData } from '@/core/company/companyContext';

/**
 * The state of a list or strip of tabs, which is kept while its screen is closed. Another company starts with `fresh`.
 */
export function useCompanyState<State extends { readonly companyId: string | null }>(
  store: StoreApi<State>,
  fresh: Partial<State>,
): State {
  const { companyId } = useCompanyData();
  const state = useStore(store);
  useLayoutEffect(() => {
    if (store.getState().companyId !== companyId) store.setState((last) => ({ ...last, ...fresh, companyId }));
  }, [store, fresh, companyId]);
  // Returns `fresh` until the effect has reset the store. Otherwise the first render would show the former company's
  // search or selection.
  return state.companyId === companyId ? state : { ...state, ...fresh, companyId };
}
