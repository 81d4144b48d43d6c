import { Firms } from '@/domain/company/firmLinks';
import { DocTypeSets, takesMoney } from '@/domain/documents/docTypeSets';
import { REFERENCE_MAX, SUPPLIER_BILL_NO_MAX } from '@/domain/documents/referenceLimits';
import { supplierIssued } from '@/domain/gst/gstSides';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { Numbering } from '@/domain/numbering/numbering';
import { isReceiptMode } from '@/domain/payments/receiptModes';
import { isDateShaped } from '@/domain/shared/dateShape';
import type { DbTransaction } from '../../store/database';
import { str, text } from '../../store/rowReaders';
import { FinalizeException } from '../failures';
import { receivedOf } from '../payments/splits';
import type { SplitRow } from '../records';
import type { DocumentInput } from './documentInput';

/**
 * Pattern for `source.type` in `DocumentInput`, e.g. "service.job". `source` is the record of another module from which
 * the document was made.
 */
export const sourceTypeRe = /^[a-z][a-z0-9_]*\.[a-z0-9_.]+$/;

export function assertValidSource(source: DocumentInput['source']) {
  if (!source) return;
  if (!sourceTypeRe.test(source.type)) throw new FinalizeException('source_type_invalid');
  if (!source.id) throw new FinalizeException('source_id_required');
}

/** The number that the user typed for an expense. Expenses have no number series. */
export function expenseNumberOf(input: DocumentInput): string | null {
  return (input.docType === 'expense' && input.expenseNumber?.trim()) || null;
}

/**
 * Checks a document before its party is read. The first check that fails decides the refusal code, so their order
 * matters.
 */
export async function checkDocument(tx: DbTransaction, input: DocumentInput, amendedId: string | null) {
  const { docType } = input;
  const received = receivedOf(input);
  if (received < 0n) throw new FinalizeException('received_negative');
  if (received > 0n && !takesMoney(docType, input.paymentMode)) throw new FinalizeException('received_on_paid_sale');
  if (docType === 'purchase' && (input.supplierBillNo ?? '').trim().length > SUPPLIER_BILL_NO_MAX) {
    throw new FinalizeException('supplier_bill_no_too_long');
  }
  if (DocTypeSets.returns.has(docType)) await assertRefInvoice(tx, input, amendedId);
  if (input.reverseCharge && !supplierIssued(docType)) {
    throw new FinalizeException('reverse_charge_on_sale');
  }
  if (docType === 'expense') {
    if (!input.expenseAccountCode) throw new FinalizeException('expense_category_required');
    const number = expenseNumberOf(input);
    if (number !== null) Numbering.validate(number);
  }
  for (const row of input.receivedRows ?? []) checkReceivedRow(docType, row);
}

function checkReceivedRow(docType: string, row: SplitRow) {
  if (row.mode === ADVANCE_MODE) {
    if (DocTypeSets.returns.has(docType)) throw new FinalizeException('advance_on_return');
    if (!DocTypeSets.trade.has(docType)) throw new FinalizeException('advance_on_order');
  } else if (!isReceiptMode(row.mode)) {
    throw new FinalizeException('received_mode_unknown');
  }
  if (row.amountMinor <= 0n) throw new FinalizeException('received_negative');
  checkMoneyTexts(row);
}

/** Checks the reference and the cheque date of a `SplitRow`. Bills and payments have the same limits. */
export function checkMoneyTexts({ reference = '', chequeDate = '' }: SplitRow) {
  if (reference.length > REFERENCE_MAX) throw new FinalizeException('reference_too_long');
  if (chequeDate && !isDateShaped(chequeDate)) throw new FinalizeException('cheque_date_invalid');
}

/** Checks the bill that a credit or debit note refers to. */
export async function assertRefInvoice(tx: DbTransaction, input: DocumentInput, amendedId: string | null) {
  const { refInvoiceId, refInvoiceNumber, refInvoiceDate } = input;
  if ((refInvoiceNumber ?? '').trim().length > SUPPLIER_BILL_NO_MAX)
    throw new FinalizeException('ref_invoice_number_too_long');
  if (refInvoiceDate && !isDateShaped(refInvoiceDate)) throw new FinalizeException('ref_invoice_date_invalid');
  if (!refInvoiceId) return;
  if (amendedId) {
    // The bill was checked when the return was linked to it. If the bill was cancelled since, the return can still be
    // edited.
    const stored = await tx.getOptional('SELECT ref_invoice_id FROM invoices WHERE id = ?', [amendedId]);
    if (stored?.ref_invoice_id === refInvoiceId) return;
  }
  const bill = await tx.getOptional(
    'SELECT doc_type, status, deleted_at, party_id, firm_id FROM invoices WHERE id = ?',
    [refInvoiceId],
  );
  const returned = input.docType === 'credit_note' ? 'sale' : 'purchase';
  if (bill?.doc_type !== returned || bill.status !== 'finalized' || bill.deleted_at) {
    throw new FinalizeException('ref_invoice_invalid');
  }
  if ((str(bill, 'party_id') || null) !== (input.partyId || null)) {
    throw new FinalizeException('ref_invoice_other_party');
  }
  if (!Firms.linkAllowed('return', text(bill, 'firm_id'), input.firmId)) {
    throw new FinalizeException('ref_invoice_other_firm');
  }
}
