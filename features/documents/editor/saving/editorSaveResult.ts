import { toUserError } from '@/core/api/userError';
import type { MessageId, PlainMessageId, Values } from '@/core/messages/useT';
import { FinalizeException, type SaveFailure } from '@/data/finalizer/failures';
import { paysOut } from '../state/editorRules';

export interface EditorSaveError {
  readonly message: MessageId;
  readonly detail: string | null;
  readonly values?: Values;
}

export type EditorSaveResult =
  | {
      readonly ok: true;
      readonly id: string;
      /** Empty for an expense without one. */
      readonly number: string;
      /** Units that were saved without their serial numbers. */
      readonly serialNote?: { readonly missing: string; readonly total: string } | null;
      /** The document is stored, but not all that belongs to it. */
      readonly warning?: PlainMessageId;
    }
  | {
      readonly ok: false;
      readonly message: MessageId;
      readonly detail?: string | null;
      readonly values?: Values;
      /** There is nothing to tell: a question has opened, or the save that was pressed first is still running. */
      readonly silent?: boolean;
    };

/** What the user has said so far about one save. No question is asked twice on its way. */
export interface SaveAnswers {
  readonly andNew?: boolean;
  readonly expired?: boolean;
  readonly lowStock?: boolean;
  readonly keepOpen?: boolean;
}

export type SaveQuestion =
  | { readonly kind: 'expired'; readonly items: readonly { name: string; batchNo: string; exp: string }[] }
  | { readonly kind: 'lowStock'; readonly items: readonly string[] }
  | { readonly kind: 'partial' };

type SaveErrors = Readonly<Partial<Record<SaveFailure, PlainMessageId>>>;

export const SALE_SAVE_ERRORS: SaveErrors = {
  links_exceed_total: 'sales_err_linkedAboveTotal',
  received_exceeds_total: 'sales_err_receivedAboveTotal',
  supplier_bill_no_too_long: 'purchase_err_billNoTooLong',
  reference_too_long: 'purchase_err_referenceTooLong',
  over_linked: 'link_err_overLinked',
  over_available: 'link_err_overAvailable',
  linked_bill_not_live: 'link_err_billGone',
  linked_bill_other_party: 'link_err_partyLocked',
  party_locked_by_links: 'link_err_partyLocked',
  firm_linked: 'firm_err_linked',
  linked_bill_other_firm: 'firm_err_otherFirm',
  ref_invoice_other_firm: 'firm_err_otherFirm',
  firm_not_found: 'firm_err_notFound',
  cheque_closed: 'chq_reopenToEdit',
  loyalty_over_limit: 'loyalty_err_overLimit',
  loyalty_off: 'loyalty_err_overLimit',
  doc_converted: 'src_err_converted',
  order_partial_locked: 'src_err_partialLocked',
  source_converted: 'src_err_sourceConverted',
  source_not_live: 'src_err_sourceGone',
  source_other_party: 'src_err_sourceParty',
  source_not_bulk: 'src_err_notBulk',
  advance_mismatch: 'src_err_advance',
  order_advance_billed: 'src_err_advanceBilled',
  ref_invoice_invalid: 'ret_err_refGone',
  ref_invoice_other_party: 'ret_err_refParty',
  ref_invoice_number_too_long: 'ret_err_refNumberTooLong',
  loyalty_not_converted: 'ret_err_pointsNotConverted',
  loyalty_exceeds_total: 'ret_err_pointsAboveTotal',
  batch_without_item: 'bs_err_notTracked',
  batch_not_tracked: 'bs_err_notTracked',
  serial_not_tracked: 'bs_err_notTracked',
  batch_no_too_long: 'bs_err_batchNoTooLong',
  batch_field_too_long: 'bs_err_fieldTooLong',
  batch_mrp_invalid: 'bs_err_mrp',
  batch_date_invalid: 'bs_err_date',
  serial_no_invalid: 'bs_err_serialTooLong',
  serial_duplicate: 'bs_err_serialDuplicate',
  serial_count: 'bs_err_serialsAboveQty',
  no_offline_series: 'num_err_noSeries',
  device_removed: 'num_err_deviceRemoved',
  // Another device was faster than the screen.
  'only finalized documents can change': 'sales_err_notEditable',
  'invoice was deleted': 'sales_err_notEditable',
};

export const PURCHASE_SAVE_ERRORS: SaveErrors = {
  ...SALE_SAVE_ERRORS,
  links_exceed_total: 'purchase_err_linkedAboveTotal',
  received_exceeds_total: 'purchase_err_paidAboveTotal',
};

export function saveErrorOf(error: unknown, docType: string): EditorSaveError {
  if (!(error instanceof FinalizeException)) return { message: 'sales_saveFailed', detail: toUserError(error).detail };
  const message = (paysOut(docType) ? PURCHASE_SAVE_ERRORS : SALE_SAVE_ERRORS)[error.message as SaveFailure];
  return message ? { message, detail: null } : { message: 'sales_saveFailed', detail: error.message };
}
