import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';
import { useCompanyData } from '@/core/company/companyContext';

/**
 * The state of a list or a strip that outlives its screen. In another company it is `fresh`: not even the first drawing
 * may show, or ask by, what was open or searched in the last one.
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
