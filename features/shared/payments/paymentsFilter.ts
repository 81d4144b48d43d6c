import type { DateRange, PeriodId } from '../lists/periods';
import type { ReceiptMode } from './paymentModes';

/** What a list of payments shows. The two dates count for a custom period only. */
export interface PaymentsFilter extends DateRange {
  readonly search: string;
  readonly period: PeriodId;
  readonly mode: ReceiptMode | null;
  readonly firmId: string | null;
}

export const defaultPaymentsFilter: PaymentsFilter = {
  search: '',
  period: 'month',
  from: null,
  to: null,
  mode: null,
  firmId: null,
};

export const isPaymentsFilterActive = ({ search, period, mode, firmId }: PaymentsFilter): boolean =>
  Boolean(search.trim() || period !== defaultPaymentsFilter.period || mode || firmId);
