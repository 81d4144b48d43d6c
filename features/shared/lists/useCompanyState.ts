import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';
import { useCompanyData } from '@/core/company/companyContext';

/**
 * The state of a list or strip of tabs that is kept when its screen is closed. In another company, it is reset to
 * `fresh`, and even the first render must not use the former company's search or selection.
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
  return state.companyId === companyId ? state : { ...state, ...fresh, companyId };
}
