import type { DateRange, PeriodId } from '../lists/periods';
import type { ReceiptMode } from './paymentModes';

/** The filter of a list of payments. `from` and `to` only apply to the period "custom". */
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
