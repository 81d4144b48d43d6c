import type { Decimal } from '@/domain/money/decimal';
import type { LineProblem } from '@/domain/stock/stockTransferCheck';

/** Refusal codes. The error that is thrown has the code as its `message`. */
const codes = [
  // Any record
  'firm_not_found',
  'cheque_closed',
  'no_offline_series',
  'device_removed',
  'changed_elsewhere',
  'amount_too_large',

  // Changes to a stored document
  'doc_converted',
  'order_partial_locked',
  'party_locked_by_links',
  'returned_other_party',
  'bill_returned',
  'returned_terms',
  'firm_linked',
  'return_no_cancel',
  'order_advance_billed',

  // Fields of a document, and mismatches between a return and its bill
  'source_type_invalid',
  'source_id_required',
  'supplier_bill_no_too_long',
  'ref_invoice_number_too_long',
  'ref_invoice_date_invalid',
  'ref_invoice_invalid',
  'ref_invoice_other_party',
  'ref_invoice_other_firm',
  'return_above_billed',
  'return_other_serial',
  'return_above_bill_total',
  'billed_below_returned',

  // Money received or paid
  'received_negative',
  'received_on_paid_sale',
  'received_exceeds_total',
  'received_split_mismatch',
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
  'serial_in_stock',

  // Loyalty points
  'loyalty_negative',
  'loyalty_not_sale',
  'loyalty_not_converted',
  'loyalty_needs_party',
  'loyalty_off',
  'loyalty_exceeds_total',
  'loyalty_over_limit',

  // Payments
  'discount_negative',
  'amount_not_positive',
  'over_allocated',
  'payment_firm_locked',
  'nothing_to_move',
  'payment_discounted',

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
] as const;

/** Older refusal codes, with the error messages by which they are known in logs. */
const texts = {
  cancel_reason_required: 'cancel_reason is required',
  invoice_not_found: 'invoice not found',
  invoice_deleted: 'invoice was deleted',
  invoice_not_finalized: 'only finalized documents can change',
  not_a_draft: 'only drafts can be finalized',
  doc_type_change: 'document type cannot change',
  no_lines: 'invoice has no lines',
  reverse_charge_on_sale: 'reverse charge applies to purchases only',
  expense_category_required: 'an expense requires an expense category',
  purchase_needs_supplier: 'a purchase requires a supplier',
  debit_note_needs_supplier: 'a debit note requires a supplier',
  supplier_not_found: 'supplier not found',
  credit_needs_party: 'credit documents require a party',
  tax_result_missing: 'tax result missing for a line',
  received_mode_unknown: 'unknown received mode',
  payment_needs_party: 'a receipt needs a party',
  payment_not_found: 'receipt not found',
  payment_deleted: 'receipt was deleted',
  payment_not_finalized: 'only saved receipts can change',
  transfer_not_found: 'transfer not found',
  transfer_deleted: 'transfer was deleted',
  stock_transfer_not_found: 'stock transfer not found',
  stock_transfer_deleted: 'stock transfer was deleted',
} as const;

type PlainCode = (typeof codes)[number] | keyof typeof texts;

type ValuedRefusal =
  /** A date of the record lies before the company's lock date. */
  | { readonly code: 'period_locked'; readonly date: string; readonly lockDate: string }
  | { readonly code: 'invoice_locked'; readonly reason: string }
  | { readonly code: 'payment_mode_unknown'; readonly mode: string };

/** Why a save was refused: a code, and for some codes the values that the message needs. */
export type Refusal = { readonly code: PlainCode } | ValuedRefusal;
export type RefusalCode = Refusal['code'];

function textOf(refusal: Refusal): string {
  switch (refusal.code) {
    case 'period_locked':
      return `period_locked: ${refusal.date} is before the lock date ${refusal.lockDate}`;
    case 'invoice_locked':
      return `invoice is locked (${refusal.reason})`;
    case 'payment_mode_unknown':
      return `unknown payment mode ${refusal.mode}`;
    default:
      return new Map<string, string>(Object.entries(texts)).get(refusal.code) ?? refusal.code;
  }
}

/**
 * Thrown when a save is refused. Nothing of the operation is written. The message is for logs: screens choose their
 * text by the code.
 */
export class FinalizeException extends Error {
  override name = 'FinalizeException';
  readonly refusal: Refusal;

  constructor(refusal: PlainCode | ValuedRefusal) {
    const whole = typeof refusal === 'string' ? { code: refusal } : refusal;
    super(textOf(whole));
    this.refusal = whole;
  }
}

/** A line of a stock transfer that moves more than is available. */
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

  constructor(code: PlainCode, problems: readonly LineProblem[] = [], short: readonly ShortLine[] = []) {
    super(code);
    this.problems = problems;
    this.short = short;
  }
}
