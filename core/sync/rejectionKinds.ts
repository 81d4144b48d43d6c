import {
  doneTwiceReasons,
  NEEDS_REFUSED,
  OTHER_RECORD,
  onlyInforms,
  type RefusalReason,
  type RejectionReason,
  rejectionReasons,
} from '@/data/rejections/reasons';
import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { PlainMessageId } from '../messages/useT';

/**
 * Returns the reason for a refusal. A missing reason, or one that only newer servers know, counts as
 * "validation_failed".
 */
export function normalizeReason(reason: string | null | undefined): RejectionReason {
  return rejectionReasons.find((known) => known === reason) ?? 'validation_failed';
}

const ofConflicts = [...doneTwiceReasons, NEEDS_REFUSED] as const;

const wordedReason = (reason: string | null | undefined): RefusalReason =>
  ofConflicts.find((known) => known === reason) ?? normalizeReason(reason);

export const reasonMessage = (reason: string | null | undefined): PlainMessageId =>
  `rejectionReason_${wordedReason(reason)}`;

export const reasonFix = (reason: string | null | undefined): PlainMessageId => `rej_fix_${wordedReason(reason)}`;

/** Whether the server would probably refuse the recreated record for the same reason. */
export const recreateUnlikelyToHelp = (reason: string) =>
  reason === 'permission_denied' || doneTwiceReasons.some((twice) => twice === reason);

const EDIT = '_edit';

/** A notice's kind is the type of the refused record. It ends in "_edit" if only a change to the record was refused. */
export const isEditNotice = (kind: string) => kind.endsWith(EDIT);
export const baseDocType = (kind: string) => (isEditNotice(kind) ? kind.slice(0, -EDIT.length) : kind);

export const isPaymentOutNotice = (kind: string) => baseDocType(kind) === 'payment_out';
export const isPaymentNotice = (kind: string) => isPaymentOutNotice(kind) || baseDocType(kind) === 'payment_in';
export const isTransferNotice = (kind: string) => baseDocType(kind) === 'cash_transfer';

const stockKinds = ['stock_opening', 'stock_adjustment', 'stock_transfer', 'stock_transfer_edit'];
export const isStockNotice = (kind: string) => stockKinds.includes(kind);

const labelled = [
  'sale',
  'purchase',
  'expense',
  'credit_note',
  'debit_note',
  'estimate',
  'challan',
  'stock_opening',
  'stock_adjustment',
  'payment_in',
  'payment_out',
  'bill_link',
  'document_link',
  'cash_transfer',
  'stock_transfer',
  'party_opening',
] as const;

export function docTypeLabel(kind: string): PlainMessageId {
  return `docType_${labelled.find((label) => label === baseDocType(kind)) ?? 'other'}`;
}

/**
 * Whether a notice can only be dismissed, because it contains no complete document that could be recreated as a draft.
 */
export const isDismissOnly = (kind: string) =>
  isStockNotice(kind) ||
  isEditNotice(kind) ||
  isPaymentNotice(kind) ||
  isTransferNotice(kind) ||
  kind === 'party_opening' ||
  kind === OTHER_RECORD;

/**
 * The text of the question before a refused document is discarded. The shop may have handed over goods or money with it.
 * Leaves this out if another device has booked the same, since the document would then count twice.
 */
export function discardText(kind: string, reason: string, mayRecreate: boolean): PlainMessageId {
  const isDoneTwice = doneTwiceReasons.some((twice) => twice === reason);
  const movesGoodsOrMoney = DocTypeSets.takeMoney.has(kind) || DocTypeSets.promisesGoods.has(kind);
  if (isDoneTwice || !movesGoodsOrMoney) return 'rej_discardBody';
  return reason === 'permission_denied' || !mayRecreate ? 'rej_discardMovedAsk' : 'rej_discardMoved';
}

/** Advice for the user on what to do about a refused change. */
export function noticeFix(kind: string, reason: string): PlainMessageId {
  const isEdit = isEditNotice(kind);
  // Both records are saved, although they conflict. The usual advice would make the user enter one of them again.
  if (onlyInforms(reason)) return reasonFix(reason);
  // The usual advice is to make the entry or change again, which would be refused again.
  if (reason === 'permission_denied' && isDismissOnly(kind)) return 'rej_fix_notAllowed';
  if (isStockNotice(kind)) return 'rej_fix_stock';
  // The payment itself stays saved, but it could not be linked: the bill was settled on another device.
  if (isPaymentNotice(kind) && isEdit && reason === 'over_linked') return 'rej_fix_settledElsewhere';
  // Linking the bills again would be refused again, because the advance or the other bill is used up.
  if (baseDocType(kind) === 'bill_link' && reason === 'over_linked') return 'rej_fix_over_linked';
  // The user must check the record before making the change again: it may have been cancelled or deleted. If a bill was
  // paid on another device, changing it to cash would count the money twice.
  if (isEdit && ['changed_elsewhere', 'over_linked'].includes(reason)) return 'rej_fix_editElsewhere';
  if (isPaymentOutNotice(kind)) return isEdit ? 'rej_fix_paymentOutEdit' : 'rej_fix_paymentOut';
  if (isPaymentNotice(kind)) return isEdit ? 'rej_fix_paymentEdit' : 'rej_fix_payment';
  if (isTransferNotice(kind)) return isEdit ? 'rej_fix_transferEdit' : 'rej_fix_transfer';
  if (kind === 'party_opening') return 'rej_fix_party_opening';
  if (kind === OTHER_RECORD) return 'rej_fix_other';
  // The general advice is to make the edit again. If goods of the bill were returned on another device, the user must
  // check the returns first.
  if (!isEdit || reason === 'already_returned') return reasonFix(reason);
  if (reason !== 'source_converted') return 'rej_fix_edit';
  // For a bill, this reason means that the service has cancelled it: another device had already billed the same order,
  // challan or other document.
  return Conversion.isSource(baseDocType(kind)) ? 'rej_fix_convertedEdit' : 'rej_fix_billedTwice';
}
