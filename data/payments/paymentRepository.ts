import { mapRowCount } from '../store/window';
import {
  billReceiptsQuery,
  linksQuery,
  mapBillReceipts,
  mapLinks,
  mapOpenBills,
  mapUnused,
  openBillsQuery,
  unusedByPartyQuery,
} from './allocations';
import { mapPayment, mapPaymentOrNull, paymentQuery } from './payment';
import {
  mapPaymentListRow,
  mapPaymentTotals,
  mapPaymentWindow,
  type PaymentListFilter,
  paymentConditions,
  paymentsCountQuery,
  paymentsFrom,
  paymentsQuery,
  paymentTotalsQuery,
} from './paymentList';

/** Queries for payments. `Finalizer` saves them. */
export const PaymentRepository = {
  from: paymentsFrom,
  /** The conditions of a list and their parameters, to use after `from`. */
  filter(filter: PaymentListFilter) {
    const { sql: where, params } = paymentConditions(filter);
    return { where, params };
  },
  paymentsQuery,
  paymentsCountQuery,
  totalsQuery: paymentTotalsQuery,
  mapRow: mapPaymentListRow,
  mapWindow: mapPaymentWindow,
  mapCount: mapRowCount,
  mapTotals: mapPaymentTotals,

  paymentQuery,
  mapPayment,
  mapPaymentOrNull,

  linksQuery,
  openBillsQuery,
  billReceiptsQuery,
  unusedByPartyQuery,
  mapLinks,
  mapOpenBills,
  mapBillReceipts,
  mapUnused,
} as const;
