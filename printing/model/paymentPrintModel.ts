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
  /** Empty for a split payment, like `bankAccount`: its rows carry them. */
  readonly reference: string;
  readonly bankAccount: string;
  readonly revision: number;
  /** The reason, which may be empty; null while the payment stands. */
  readonly cancelled: string | null;
}

export interface PrintSettledBill {
  readonly number: string;
  readonly date: string;
  /** Null where it is not for the user's eyes. */
  readonly total: string | null;
  /** What this payment gave to the bill. */
  readonly amount: string;
}

/** A payment, every text ready to print. Money in and money out differ only in title and captions. */
export interface PaymentPrintModel {
  readonly title: string;
  readonly company: PrintCompany;
  readonly doc: PaymentPrintDoc;
  readonly receivedFrom: PrintParty;
  readonly amount: string;
  /** The parts of a split payment. */
  readonly rows: readonly PrintPair[];
  readonly discount: { readonly amount: string; readonly total: string } | null;
  readonly amountInWords: string | null;
  readonly settled: readonly PrintSettledBill[];
  readonly unused: string | null;
  readonly partyBalance: string | null;
  readonly notes: string | null;
  readonly signature: PrintSignature | null;
  /** The reason of a cancelled payment is printed only if `cancelReason` has a caption. */
  readonly labels: Readonly<Record<PaymentLabelKey, string>> & { readonly cancelReason?: string };
  readonly page: PageOptions;
}
