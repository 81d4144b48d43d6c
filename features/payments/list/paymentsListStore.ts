import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { useCompanyData } from '@/core/company/companyContext';
import type { PaymentKind } from '@/data/payments/payment';
import { defaultPaymentsFilter, type PaymentsFilter } from '../../shared/payments/paymentsFilter';

/** What a list of payments is found with again, for as long as the app runs. */
export interface PaymentsListState {
  readonly companyId: string | null;
  readonly filter: PaymentsFilter;
  readonly selectedId: string | null;
  /** The user gave up the selection: the first row does not take it by itself. */
  readonly cleared: boolean;
}

const freshFor = (companyId: string | null): PaymentsListState => ({
  companyId,
  filter: defaultPaymentsFilter,
  selectedId: null,
  cleared: false,
});

const stores = { in: createStore(() => freshFor(null)), out: createStore(() => freshFor(null)) };

export function usePaymentsListState(kind: PaymentKind) {
  const { companyId } = useCompanyData();
  const store = stores[kind];
  const state = useStore(store);
  useLayoutEffect(() => {
    if (store.getState().companyId !== companyId) store.setState(freshFor(companyId));
  }, [store, companyId]);
  // Not even the first drawing may show, or ask by, what was searched in another company.
  return [state.companyId === companyId ? state : freshFor(companyId), store.setState] as const;
}

/** Steers a list from outside its screen. */
export const paymentsListCommandsFor = (kind: PaymentKind) => ({
  select: (selectedId: string | null) => stores[kind].setState({ selectedId, cleared: selectedId === null }),
});

export const paymentsListCommands = paymentsListCommandsFor('in');
