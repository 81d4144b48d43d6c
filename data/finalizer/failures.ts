import type { Decimal } from '@/domain/money/decimal';
import type { LineProblem } from '@/domain/stock/stockTransferCheck';

/**
 * Every text with which the write path itself refuses to save. Editors look them up word for word, so a text changed here
 * silently loses its message there: change it in both.
 */
export const finalizeFailures = [
  // Any record
  'firm_not_found',
  'cancel_reason is required',
  'cheque_closed',
  'no_offline_series',
  'device_removed',
  'changed_elsewhere',

  // A stored document
  'invoice not found',
  'invoice was deleted',
  'only finalized documents can change',
  'only drafts can be finalized',
  'document type cannot change',
  'doc_converted',
  'order_partial_locked',
  'party_locked_by_links',
  'firm_linked',
  'return_no_cancel',
  'order_advance_billed',

  // What a document says
  'invoice has no lines',
  'source_type_invalid',
  'source_id_required',
  'supplier_bill_no_too_long',
  'ref_invoice_number_too_long',
  'ref_invoice_date_invalid',
  'ref_invoice_invalid',
  'ref_invoice_other_party',
  'ref_invoice_other_firm',
  'reverse charge applies to purchases only',
  'an expense requires an expense category',
  'a purchase requires a supplier',
  'a debit note requires a supplier',
  'supplier not found',
  'credit documents require a party',
  'tax result missing for a line',

  // Money received or paid
  'received_negative',
  'received_on_paid_sale',
  'received_exceeds_total',
  'received_split_mismatch',
  'unknown received mode',
  'reference_too_long',
  'cheque_date_invalid',
  'advance_on_order',
  'advance_on_return',
  'advance_without_order',
  'advance_mismatch',

  // Batches and serial numbers
  'batch_without_item',
  'batch_not_tracked',
  'batch_no_too_long',
  'batch_field_too_long',
  'batch_mrp_invalid',
  'batch_date_invalid',
  'serial_not_tracked',
  'serial_no_invalid',
  'serial_duplicate',
  'serial_count',

  // Loyalty points
  'loyalty_negative',
  'loyalty_not_sale',
  'loyalty_not_converted',
  'loyalty_needs_party',
  'loyalty_off',
  'loyalty_exceeds_total',
  'loyalty_over_limit',

  // Payments
  'a receipt needs a party',
  'discount_negative',
  'amount_not_positive',
  'over_allocated',
  'payment_firm_locked',
  'receipt not found',
  'receipt was deleted',
  'only saved receipts can change',
  'nothing_to_move',

  // Links between payments and bills, and between bills
  'row_not_positive',
  'duplicate_bill',
  'link_bill_not_open',
  'link_other_party',
  'link_other_firm',
  'link_bill_not_credit_sale',
  'link_bill_not_credit_purchase',
  'link_exceeds_balance',
  'links_exceed_total',
  'bill_links_not_allowed',
  'linked_bill_not_live',
  'linked_bill_other_party',
  'linked_bill_other_firm',
  'linked_bill_same_side',
  'over_available',
  'over_linked',

  // Conversion
  'conversion_no_source',
  'source_not_live',
  'source_wrong_type',
  'source_other_party',
  'source_converted',
  'source_not_bulk',
  'source_line_unknown',

  // Cash and bank transfers
  'transfer_amount_invalid',
  'transfer not found',
  'transfer was deleted',
  'transfer_kind_change',
  'cheque_reopen_to_edit',
  'cheque_required',
  'cheque_not_found',
  'cheque_direction',
  'cheque_amount',

  // Godown transfers
  'godown_off',
  'transfer_date_invalid',
  'godown_not_found',
  'item_not_found',
  'stock_transfer_invalid',
  'stock_short',
  'stock_short_confirm',
  'stock transfer not found',
  'stock transfer was deleted',
] as const;

export type FinalizeFailure =
  | (typeof finalizeFailures)[number]
  | `period_locked: ${string} is before the lock date ${string}`
  | `invoice is locked (${string})`
  | `unknown payment mode ${string}`;

/** What the rules of numbers, taxes, postings and transfers say themselves; it reaches the editors unchanged. */
export const domainFailures = [
  // NumberingException
  'NumberingException(too_long)',
  'NumberingException(invalid_chars)',
  'NumberingException(invalid_counter)',
  'NumberingException(bad_template)',

  // GstCalculationError
  'document has no lines',
  'exchange rate must be positive',
  'document discount is negative',
  'document discount exceeds the value of the items',
  'a discount cannot take a taxed bill to zero',
  'round-off multiple must be positive',
  'total below zero',
  'discount percent must be between 0 and 100',
  'document discount cannot be negative',

  // PostingError
  'loyalty_negative',
  'loyalty_not_sale',
  'loyalty_exceeds_total',
  'received_negative',
  'received_split_mismatch',
  'received_on_paid_sale',
  'received_exceeds_total',
  'advance_on_return',
  'advance_on_order',
  'discount_negative',
  'expense_account_required',
  'payment_in requires a party',
  'payment_out requires a party',
  'bank_account_required',

  // TransferError
  'transfer_kind_invalid',
  'transfer_amount_invalid',
  'transfer_bank_unexpected',
  'transfer_same_bank',
] as const;

export type DomainFailure =
  | (typeof domainFailures)[number]
  | `line ${number}: ${'a charge below zero takes no tax' | 'negative qty/price/discount' | 'discount exceeds line total'}`
  | `unknown tax component ${string}`
  | `unbalanced entry: debit ${bigint} != credit ${bigint}`
  | `unknown doc_type: ${string}`;

/** Every text that a refused save can carry. */
export type SaveFailure = FinalizeFailure | DomainFailure;

/** The write path refused; nothing of the operation was written. The message is the failure itself. */
export class FinalizeException extends Error {
  override name = 'FinalizeException';

  // A typed constructor: a misspelt failure would reach the user as a text that no editor knows.
  constructor(failure: FinalizeFailure) {
    super(failure);
  }
}

/** A line that the godown concerned cannot cover. */
export interface ShortLine {
  /** Counted from 0. */
  readonly line: number;
  readonly itemId: string;
  readonly available: Decimal;
  readonly qty: Decimal;
}

export class StockTransferException extends FinalizeException {
  override name = 'StockTransferException';
  readonly problems: readonly LineProblem[];
  readonly short: readonly ShortLine[];

  constructor(failure: FinalizeFailure, problems: readonly LineProblem[] = [], short: readonly ShortLine[] = []) {
    super(failure);
    this.problems = problems;
    this.short = short;
  }
}
