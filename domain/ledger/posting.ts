import type { PostedDocType } from '../documents/documentTypes';
import type { Decimal } from '../money/decimal';
import { memberOf } from '../shared/memberOf';
import type { JournalLine } from './journalLine';

export type PostingRefusal =
  | 'loyalty_negative'
  | 'loyalty_not_sale'
  | 'loyalty_exceeds_total'
  | 'received_negative'
  | 'received_split_mismatch'
  | 'received_on_paid_sale'
  | 'received_exceeds_total'
  | 'advance_on_return'
  | 'advance_on_order'
  | 'discount_negative'
  | 'expense_account_required'
  | 'party_required'
  | 'bank_account_required'
  | 'unbalanced_entry'
  | 'unknown_doc_type';

/**
 * Thrown for an entry that cannot be posted. No part of it is stored. The code decides which message the screen shows.
 */
export class PostingError extends Error {
  override name = 'PostingError';
  readonly code: PostingRefusal;

  constructor(code: PostingRefusal, text: string = code) {
    super(text);
    this.code = code;
  }
}

export const PostingDocType = {
  sale: 'sale',
  purchase: 'purchase',
  creditNote: 'credit_note',
  debitNote: 'debit_note',
  paymentIn: 'payment_in',
  paymentOut: 'payment_out',
  expense: 'expense',
  saleOrder: 'sale_order',
  purchaseOrder: 'purchase_order',
} as const satisfies Record<string, PostingDocType>;
export type PostingDocType = PostedDocType | 'payment_in' | 'payment_out';

export function parsePostingDocType(text: string): PostingDocType {
  const docType = memberOf(PostingDocType, text);
  if (!docType) throw new PostingError('unknown_doc_type', `unknown doc_type: ${text}`);
  return docType;
}

/** How a document is settled. "credit" leaves the amount open on the party's account. */
export const PaymentMode = { credit: 'credit', cash: 'cash', bank: 'bank' } as const;
export type PaymentMode = (typeof PaymentMode)[keyof typeof PaymentMode];

export function parsePaymentMode(text: string | null | undefined): PaymentMode {
  return memberOf(PaymentMode, text) ?? 'credit';
}

/** Payment mode for the part of a bill that was already paid as an advance on its order. */
export const ADVANCE_MODE = 'advance';

/** One part of the money of a document or payment. */
export interface ReceiptSplit {
  /** "cash", "cheque", "advance", or a mode that goes through a bank account, such as "upi". */
  mode: string;
  amountMinor: bigint;
  bankAccountId?: string;
}

/** Amounts in minor units of the base currency. */
export interface CompleteTotals {
  /** Taxable value of all lines and charges, before the document discount. */
  taxableTotalMinor: bigint;
  docDiscountMinor: bigint;
  chargesTaxableMinor: bigint;
  cgstMinor: bigint;
  sgstMinor: bigint;
  igstMinor: bigint;
  cessMinor: bigint;
  otherMinor: bigint;
  /** Above 0 if rounding raised the total. */
  roundOffMinor: bigint;
  grandTotalMinor: bigint;
  /** The part of each tax that cannot be claimed as input tax credit. */
  blockedCgstMinor: bigint;
  blockedSgstMinor: bigint;
  blockedIgstMinor: bigint;
  blockedCessMinor: bigint;
  reverseCharge: boolean;
  /** Value of the loyalty points that were redeemed on a sale, or given back on a credit note. */
  loyaltyMinor: bigint;
  /** Money that was received or paid on the document itself, not by a linked payment. */
  receivedMinor: bigint;
  /** Empty means cash. */
  receivedMode: string;
  bankAccountId: string;
  /** The parts of the received or paid money. If there are any, they replace `receivedMode` and `bankAccountId`. */
  receipts: readonly ReceiptSplit[];
  /** `amountMinor` and `discountMinor` are used for payments only. */
  amountMinor: bigint;
  discountMinor: bigint;
  /** Exchange gain. Below 0 for a loss. */
  fxDiffMinor: bigint;
  expenseAccountCode: string;
}

/** Absent amounts are 0, and other absent values are empty or false. */
export type PostingTotals = Partial<CompleteTotals>;

const noTotals: CompleteTotals = {
  taxableTotalMinor: 0n,
  docDiscountMinor: 0n,
  chargesTaxableMinor: 0n,
  cgstMinor: 0n,
  sgstMinor: 0n,
  igstMinor: 0n,
  cessMinor: 0n,
  otherMinor: 0n,
  roundOffMinor: 0n,
  grandTotalMinor: 0n,
  blockedCgstMinor: 0n,
  blockedSgstMinor: 0n,
  blockedIgstMinor: 0n,
  blockedCessMinor: 0n,
  reverseCharge: false,
  loyaltyMinor: 0n,
  receivedMinor: 0n,
  receivedMode: '',
  bankAccountId: '',
  receipts: [],
  amountMinor: 0n,
  discountMinor: 0n,
  fxDiffMinor: 0n,
  expenseAccountCode: '',
};

export function completeTotals(totals: PostingTotals): CompleteTotals {
  const given = Object.entries(totals).filter(([, value]) => value !== undefined);
  return { ...noTotals, ...Object.fromEntries(given) };
}

/** An item line of a document, in the item's base unit. */
export interface PostingStockLine {
  itemId: string;
  /** Id of the godown. */
  branchId: string;
  qty: Decimal;
  freeQty?: Decimal | null;
  batchId?: string | null;
}

export interface PostingInput {
  docType: PostingDocType;
  paymentMode: PaymentMode;
  partyId: string;
  branchId: string;
  lines?: readonly PostingStockLine[];
  totals: PostingTotals;
}

export interface StockMove {
  readonly itemId: string;
  /** Id of the godown. */
  readonly branchId: string;
  /** In the item's base unit, above 0 when stock comes in. */
  readonly qtyDelta: Decimal;
  readonly batchId?: string;
}

export interface PostingResult {
  readonly journal: readonly JournalLine[];
  readonly stock: readonly StockMove[];
}
