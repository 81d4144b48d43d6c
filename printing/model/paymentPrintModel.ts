import type { PageOptions } from './pageOptions';
import type { PrintCompany, PrintParty, PrintSignature } from './printModel';
import type { PrintPair } from './printPair';

export type PaymentLabelKey =
  | 'receiptNo'
  | 'date'
  | 'mode'
  | 'reference'
  | 'bankAccount'
  | 'receivedFrom'
  | 'amountReceived'
  | 'billsSettled'
  | 'billNo'
  | 'billDate'
  | 'billTotal'
  | 'settled'
  | 'unusedAdvance'
  | 'amountInWords'
  | 'partyBalance'
  | 'notes'
  | 'forCompany'
  | 'cancelled'
  | 'revision'
  | 'thanks'
  | 'phone'
  | 'email'
  | 'gstin'
  | 'state'
  | 'discount'
  | 'total';

export interface PaymentPrintDoc {
  readonly number: string;
  readonly date: string;
  readonly mode: string;
  /** `reference` and `bankAccount` are empty for a split payment: `rows` then names them for each part. */
  readonly reference: string;
  readonly bankAccount: string;
  readonly revision: number;
  /** The reason for the cancellation, which may be empty. Null if the payment is not cancelled. */
  readonly cancelled: string | null;
}

export interface PrintSettledBill {
  readonly number: string;
  readonly date: string;
  /** Null if the user may not see it: on a payment to a party, the totals of bills need the right to see costs. */
  readonly total: string | null;
  /** How much of the bill this payment settles. */
  readonly amount: string;
}

/** A payment, in or out, with every text ready to print. */
export interface PaymentPrintModel {
  readonly title: string;
  readonly company: PrintCompany;
  readonly doc: PaymentPrintDoc;
  readonly receivedFrom: PrintParty;
  readonly amount: string;
  /** The parts of a split payment, e.g. "UPI (4471)" with its amount. Otherwise empty. */
  readonly rows: readonly PrintPair[];
  readonly discount: { readonly amount: string; readonly total: string } | null;
  readonly amountInWords: string | null;
  readonly settled: readonly PrintSettledBill[];
  readonly unused: string | null;
  readonly partyBalance: string | null;
  readonly notes: string | null;
  readonly signature: PrintSignature | null;
  /** The reason for a cancellation is printed only if `cancelReason` has a caption. */
  readonly labels: Readonly<Record<PaymentLabelKey, string>> & { readonly cancelReason?: string };
  readonly page: PageOptions;
}
