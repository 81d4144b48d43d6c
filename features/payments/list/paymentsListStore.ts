import { createStore } from 'zustand/vanilla';
import type { PaymentKind } from '@/data/payments/payment';
import { useCompanyState } from '../../shared/lists/useCompanyState';
import type { RowSelection } from '../../shared/lists/useRowSelection';
import { defaultPaymentsFilter, type PaymentsFilter } from '../../shared/payments/paymentsFilter';

/** The state of a payments list. It is kept until the app is closed or another company is opened. */
export interface PaymentsListState extends RowSelection {
  readonly companyId: string | null;
  readonly filter: PaymentsFilter;
}

const fresh: PaymentsListState = { companyId: null, filter: defaultPaymentsFilter, selectedId: null, cleared: false };

const stores = { in: createStore(() => fresh), out: createStore(() => fresh) };

export const usePaymentsListState = (kind: PaymentKind) =>
  [useCompanyState(stores[kind], fresh), stores[kind].setState] as const;

/** Changes that other screens can make to a payments list. */
export const paymentsListCommandsFor = (kind: PaymentKind) => ({
  select: (selectedId: string | null) => stores[kind].setState({ selectedId, cleared: selectedId === null }),
});

export const paymentsListCommands = paymentsListCommandsFor('in');
