import { FinalizeException, type RefusalCode } from '@/data/finalizer/failures';
import { GstCalculationError, type GstRefusal } from '@/domain/gst/gstCalculationError';
import { PostingError, type PostingRefusal } from '@/domain/ledger/posting';
import { TransferError, type TransferErrorCode } from '@/domain/ledger/transfer';
import { type NumberingError, NumberingException } from '@/domain/numbering/numberingException';
import type { PlainMessageId } from './useT';

/** The codes of refused changes, e.g. of a bill that cannot be saved. */
type AnyRefusalCode = RefusalCode | GstRefusal | PostingRefusal | TransferErrorCode | NumberingError;

/** For refusals that are the app's own fault: it has passed invalid data. */
const ownMistake = 'err_ownMistake';

/** The message for each code. A new code does not compile until it has a message here. */
const messages: Readonly<Record<AnyRefusalCode, PlainMessageId>> = {
  // Several kinds of records
  firm_not_found: 'firm_err_notFound',
  cheque_closed: 'chq_reopenToEdit',
  no_offline_series: 'num_err_noSeries',
  device_removed: 'num_err_deviceRemoved',
  amount_too_large: 'err_amountTooLarge',
  changed_elsewhere: 'overtaken_title',
  period_locked: 'sales_err_locked',
  cancel_reason_required: 'sales_err_reasonRequired',
  too_long: 'exp_err_numberInvalid',
  invalid_chars: 'exp_err_numberInvalid',
  invalid_counter: ownMistake,
  bad_template: ownMistake,

  // A stored document. It may have been deleted, locked or converted on another device while it was open here.
  invoice_not_found: 'settings_gone',
  invoice_deleted: 'sales_err_notEditable',
  invoice_not_finalized: 'sales_err_notEditable',
  invoice_locked: 'sales_err_notEditable',
  not_a_draft: 'sales_err_notEditable',
  doc_type_change: ownMistake,
  doc_converted: 'src_err_converted',
  order_partial_locked: 'src_err_partialLocked',
  party_locked_by_links: 'link_err_partyLocked',
  returned_other_party: 'ret_err_returnedParty',
  bill_returned: 'ret_deleteFirst',
  returned_terms: 'ret_err_termsStay',
  firm_linked: 'firm_err_linked',
  return_no_cancel: 'ret_err_noCancel',
  order_advance_billed: 'src_err_advanceBilled',

  // Contents of a document
  no_lines: 'sales_err_noLines',
  source_type_invalid: ownMistake,
  source_id_required: ownMistake,
  supplier_bill_no_too_long: 'purchase_err_billNoTooLong',
  ref_invoice_number_too_long: 'ret_err_refNumberTooLong',
  ref_invoice_date_invalid: 'sales_err_dateInvalid',
  ref_invoice_invalid: 'ret_err_refGone',
  ref_invoice_other_party: 'ret_err_refParty',
  ref_invoice_other_firm: 'firm_err_otherFirm',
  return_above_billed: 'ret_err_aboveBilled',
  return_other_serial: 'ret_err_otherSerial',
  return_above_bill_total: 'ret_err_aboveTotal',
  billed_below_returned: 'ret_err_billedBelow',
  reverse_charge_on_sale: ownMistake,
  expense_category_required: 'exp_err_categoryPick',
  expense_account_required: 'exp_err_categoryPick',
  purchase_needs_supplier: 'sales_err_partyRequired',
  debit_note_needs_supplier: 'sales_err_partyRequired',
  supplier_not_found: 'settings_gone',
  credit_needs_party: 'sales_err_partyRequired',
  party_required: 'sales_err_partyRequired',
  unknown_doc_type: ownMistake,
  unbalanced_entry: ownMistake,

  // Total of a document
  exchange_rate: ownMistake,
  negative_discount: 'err_numberNegative',
  negative_share: 'err_numberNegative',
  discount_above_items: 'sales_err_docDiscountTooBig',
  discount_above_line: 'sales_err_docDiscountTooBig',
  discount_to_zero: 'sales_err_docDiscountTaxedZero',
  discount_percent: 'sales_err_discountPercent',
  round_off_multiple: 'sales_err_roundOffTo',
  total_below_zero: 'sales_err_belowZero',
  taxed_negative_charge: 'sales_err_taxedNegativeCharge',
  negative_line: 'err_numberNegative',
  tax_component: ownMistake,
  tax_result_missing: ownMistake,

  // Money received or paid
  received_negative: 'link_err_amount',
  received_on_paid_sale: 'sales_err_paidInFull',
  received_exceeds_total: 'sales_err_receivedAboveTotal',
  received_split_mismatch: 'exp_err_paymentNotTotal',
  received_mode_unknown: ownMistake,
  payment_mode_unknown: ownMistake,
  bank_account_required: 'xfer_err_bank',
  reference_too_long: 'purchase_err_referenceTooLong',
  cheque_date_invalid: 'pay_err_chequeDate',
  advance_on_order: ownMistake,
  advance_on_return: ownMistake,
  advance_without_order: 'src_err_advance',
  advance_mismatch: 'src_err_advance',

  // Batches and serial numbers
  batch_without_item: 'bs_err_notTracked',
  batch_not_tracked: 'bs_err_notTracked',
  batch_no_too_long: 'bs_err_batchNoTooLong',
  batch_field_too_long: 'bs_err_fieldTooLong',
  batch_mrp_invalid: 'bs_err_mrp',
  batch_date_invalid: 'bs_err_date',
  serial_not_tracked: 'bs_err_notTracked',
  serial_no_invalid: 'bs_err_serialTooLong',
  serial_duplicate: 'bs_err_serialDuplicate',
  serial_count: 'bs_err_serialsAboveQty',
  serial_in_stock: 'bs_err_serialsHere',

  // Loyalty points
  loyalty_negative: 'loyalty_err_points',
  loyalty_not_sale: ownMistake,
  loyalty_not_converted: 'ret_err_pointsNotConverted',
  loyalty_needs_party: 'sales_err_partyRequired',
  loyalty_off: 'loyalty_err_overLimit',
  loyalty_exceeds_total: 'ret_err_pointsAboveTotal',
  loyalty_over_limit: 'loyalty_err_overLimit',

  // Payments
  payment_needs_party: 'sales_err_partyRequired',
  discount_negative: 'err_numberInvalid',
  amount_not_positive: 'pay_err_amountRequired',
  over_allocated: 'pay_err_overAllocated',
  payment_firm_locked: 'firm_err_linked',
  payment_not_found: 'settings_gone',
  payment_deleted: 'settings_gone',
  payment_not_finalized: 'pay_err_notEditable',
  nothing_to_move: 'err_conflict',
  payment_discounted: 'pay_err_discounted',

  // Links between payments and bills, and between bills
  row_not_positive: 'link_err_amount',
  duplicate_bill: ownMistake,
  link_bill_not_open: 'pay_err_billNotOpen',
  link_other_party: 'pay_err_otherParty',
  link_other_firm: 'firm_err_otherFirm',
  link_bill_not_credit_sale: 'pay_err_billNotOpen',
  link_bill_not_credit_purchase: 'pay_err_billNotOpen',
  link_exceeds_balance: 'pay_err_rowAboveBalance',
  links_exceed_total: 'sales_err_linkedAboveTotal',
  bill_links_not_allowed: ownMistake,
  linked_bill_not_live: 'link_err_billGone',
  linked_bill_other_party: 'link_err_billGone',
  linked_bill_other_firm: 'firm_err_otherFirm',
  linked_bill_same_side: ownMistake,
  over_available: 'link_err_overAvailable',
  over_linked: 'link_err_overLinked',

  // Conversion of a document, e.g. of an order to a bill
  conversion_no_source: ownMistake,
  source_not_live: 'src_err_sourceGone',
  source_wrong_type: ownMistake,
  source_other_party: 'src_err_sourceParty',
  source_converted: 'src_err_sourceConverted',
  source_not_bulk: 'src_err_notBulk',
  source_line_unknown: 'err_conflict',

  // Cash and bank transfers
  transfer_amount_invalid: 'err_numberInvalid',
  transfer_not_found: 'settings_gone',
  transfer_deleted: 'settings_gone',
  transfer_kind_change: ownMistake,
  transfer_kind_invalid: ownMistake,
  transfer_bank_unexpected: ownMistake,
  transfer_same_bank: 'xfer_err_sameBank',
  cheque_reopen_to_edit: 'chq_reopenToEdit',
  cheque_required: ownMistake,
  cheque_not_found: 'settings_gone',
  cheque_direction: ownMistake,
  cheque_amount: 'err_conflict',

  // Godown transfers
  godown_off: 'xferStock_err_off',
  transfer_date_invalid: 'sales_err_dateInvalid',
  godown_not_found: 'xferStock_err_godown',
  item_not_found: 'xferStock_err_item',
  stock_transfer_invalid: 'err_checkFields',
  stock_short: 'xferStock_err_short',
  stock_short_confirm: 'xferStock_err_short',
  stock_transfer_not_found: 'settings_gone',
  stock_transfer_deleted: 'settings_gone',
};

/** Returns the code of a refusal, or null for other errors, such as a full disk. */
export function refusalCode(error: unknown): AnyRefusalCode | null {
  if (error instanceof FinalizeException) return error.refusal.code;
  const isRule =
    error instanceof GstCalculationError ||
    error instanceof PostingError ||
    error instanceof TransferError ||
    error instanceof NumberingException;
  return isRule ? error.code : null;
}

/** Messages of one area of the app, for codes whose general message does not fit there. */
export type RefusalWords = Readonly<Partial<Record<AnyRefusalCode, PlainMessageId>>>;

/** The message for a code. */
export const refusalWords = (code: AnyRefusalCode, areaWords: RefusalWords = {}): PlainMessageId =>
  areaWords[code] ?? messages[code];

/** Replaces messages when a record is deleted: the general message for `cheque_closed` speaks of editing. */
export const deletingWords: RefusalWords = { cheque_closed: 'chq_err_deleteClosed' };

/** Returns the message for a refusal, or null for other errors. */
export function refusalMessage(error: unknown, areaWords: RefusalWords = {}): PlainMessageId | null {
  const code = refusalCode(error);
  return code && refusalWords(code, areaWords);
}
