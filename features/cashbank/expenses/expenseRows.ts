/*
 * Turns stored bills and loyalty redemptions into rows for display, and adds up bills for the
 * totals. Both kinds of row share one head, so a list can treat date, number and party alike.
 * Money stays in bigint minor units while it is added up, and becomes an `AmountView` only at the
 * end.
 */
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import type { RedeemedSale } from '@/data/parties/loyaltyQueries';
import { pointsText } from '@/domain/parties/loyalty';
import { paymentTypeOf } from '../../shared/documents/docFamily';
import { type StatusView, saleStatus } from '../../shared/documents/saleStatus';
import type { PaymentType } from '../../shared/payments/paymentModes';
import { type AmountView, amountView } from '../../shared/values/amounts';

interface BillHead {
  readonly id: string;
  readonly date: string;
  readonly number: string;
  /** Empty if the bill has no party. */
  readonly party: string;
}

export interface ExpenseBillRow extends BillHead {
  readonly paymentTypes: readonly PaymentType[];
  readonly amount: AmountView;
  readonly balance: AmountView;
  readonly dueDate: string | null;
  readonly status: StatusView;
}

/** A sale on which loyalty points were redeemed. */
export interface LoyaltyRedeemedRow extends BillHead {
  readonly points: string;
  readonly value: AmountView;
}

/**
 * `today` only goes into the status, so the caller has to build the rows again when the day
 * changes.
 */
export const expenseBillRow = (bill: InvoiceListRow, today: string): ExpenseBillRow => ({
  id: bill.id,
  date: bill.docDate,
  number: bill.number,
  party: bill.partyName ?? '',
  paymentTypes: paymentTypeOf(bill),
  amount: amountView(bill.grandTotalMinor),
  balance: amountView(bill.balanceMinor),
  dueDate: bill.dueDate,
  status: saleStatus(bill, today),
});

export const loyaltyRedeemedRow = (sale: RedeemedSale): LoyaltyRedeemedRow => ({
  id: sale.id,
  date: sale.date,
  number: sale.number,
  party: sale.partyName,
  points: pointsText(sale.pointsC),
  value: amountView(sale.valueMinor),
});

export function expenseTotals(bills: readonly InvoiceListRow[]): { total: AmountView; balance: AmountView } {
  // Only the total leaves out cancelled bills. With bills of 100 and 20 and a cancelled one of 7,
  // it is 120. The balance is summed over every bill, so it counts on a cancelled bill having
  // nothing left to pay. An empty list gives zero for both.
  const notCancelled = bills.filter(({ status }) => status !== 'cancelled');
  return {
    total: amountView(notCancelled.reduce((sum, bill) => sum + bill.grandTotalMinor, 0n)),
    balance: amountView(bills.reduce((sum, bill) => sum + bill.balanceMinor, 0n)),
  };
}
