import type { Decimal } from '@/domain/money/decimal';
import { parseReceivedSplit } from '../finalizer/payments/splits';
import type { StoredSplitRow } from '../finalizer/records';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { bool, int, minor, str, text } from '../store/rowReaders';
import { type SqlQuery, sql, sqlList } from '../store/sql';
import { type AgreedTerms, agreedTermsOf } from './agreedTerms';
import { type DocumentFields, documentFields } from './documentFields';
import { readFields, storedDecimal } from './fields';

/** A document of any type, with its entered and calculated values. */
export interface Invoice extends RowMeta, DocumentFields {
  readonly branchId: string;
  readonly firmId: string;
  readonly sellerGstin: string;
  readonly sellerStateCode: string;
  readonly buyerGstin: string;
  readonly buyerGstType: string;
  readonly docType: string;
  readonly status: string;
  readonly number: string;
  readonly fy: string;
  readonly docDate: string;
  readonly partyId: string | null;
  readonly supplyType: string;
  readonly paymentMode: string;
  readonly currency: string;
  readonly exchangeRate: Decimal;
  readonly taxableTotal: Decimal;
  readonly cgstMinor: bigint;
  readonly sgstMinor: bigint;
  readonly igstMinor: bigint;
  readonly cessMinor: bigint;
  readonly otherMinor: bigint;
  readonly roundOffMinor: bigint;
  readonly grandTotalMinor: bigint;
  readonly cancelReason: string | null;
  readonly cancelledAt: string | null;
  readonly finalizedAt: string | null;
  readonly createdBy: string | null;
  readonly docDiscount: Decimal;
  readonly loyaltyPointsC: bigint;
  readonly loyaltyValueMinor: bigint;
  readonly roundOffEnabled: boolean;
  readonly revision: number;
  readonly amendedAt: string | null;
  readonly lockedReason: string | null;
  /** Money received or paid on the document itself, without later payments. */
  readonly receivedOnBillMinor: bigint;
  readonly receivedMode: string;
  readonly receivedBankAccountId: string | null;
  readonly supplierGstType: string;
  /** GSTIN of the supplier on a purchase or debit note. Empty if it is not known, e.g. on older documents. */
  readonly supplierGstin: string;
  readonly receivedRows: readonly StoredSplitRow[];
  /** Null if unknown, e.g. on documents from older versions of the app. */
  readonly agreed: AgreedTerms | null;
  /** Record of another module that the document was made from. */
  readonly source: { readonly type: string; readonly id: string } | null;
}

/**
 * Taxes of a document, added up for all lines with the same tax code and rates. `gstRate` is the rate of GST plus the
 * rates of all taxes other than GST and cess.
 */
export interface InvoiceTax {
  readonly taxCode: string;
  readonly gstRate: Decimal;
  readonly cessRate: Decimal;
  readonly taxable: Decimal;
  readonly cgst: Decimal;
  readonly sgst: Decimal;
  readonly igst: Decimal;
  readonly cess: Decimal;
  readonly other: Decimal;
}

/** The rows of a document as they stood before a change. */
export interface InvoiceSnapshot {
  readonly invoice: Row;
  readonly lines: readonly Row[];
}

export interface InvoiceRevision {
  readonly id: string;
  readonly revision: number;
  readonly changedBy: string | null;
  readonly changedAt: string;
  readonly snapshot: InvoiceSnapshot | null;
}

export function invoiceQuery(id: string): SqlQuery {
  return sql`SELECT * FROM invoices WHERE id = ${id} AND deleted_at IS NULL`;
}

export function invoicesByIdQuery(ids: readonly string[]): SqlQuery {
  return sql`SELECT * FROM invoices WHERE id IN (${sqlList(ids)}) AND deleted_at IS NULL`;
}

export function taxesQuery(invoiceId: string): SqlQuery {
  return sql`SELECT * FROM invoice_taxes WHERE invoice_id = ${invoiceId} AND deleted_at IS NULL
    ORDER BY gst_rate, cess_rate`;
}

export function revisionsQuery(invoiceId: string): SqlQuery {
  return sql`SELECT * FROM invoice_revisions WHERE invoice_id = ${invoiceId} ORDER BY revision DESC`;
}

export function mapInvoice(row: Row): Invoice {
  const source = { type: text(row, 'source_type'), id: text(row, 'source_id') };
  return {
    ...mapMeta(row),
    ...readFields(documentFields, row),
    agreed: agreedTermsOf(row),
    branchId: text(row, 'branch_id'),
    firmId: text(row, 'firm_id'),
    sellerGstin: text(row, 'seller_gstin'),
    sellerStateCode: text(row, 'seller_state_code'),
    buyerGstin: text(row, 'buyer_gstin'),
    buyerGstType: text(row, 'buyer_gst_type'),
    docType: text(row, 'doc_type'),
    status: text(row, 'status'),
    number: text(row, 'number'),
    fy: text(row, 'fy'),
    docDate: text(row, 'doc_date'),
    partyId: str(row, 'party_id'),
    supplyType: str(row, 'supply_type') ?? 'regular',
    paymentMode: str(row, 'payment_mode') ?? 'credit',
    currency: str(row, 'currency') ?? 'INR',
    exchangeRate: storedDecimal(row, 'exchange_rate', '1'),
    taxableTotal: storedDecimal(row, 'taxable_total'),
    cgstMinor: minor(row, 'cgst_minor'),
    sgstMinor: minor(row, 'sgst_minor'),
    igstMinor: minor(row, 'igst_minor'),
    cessMinor: minor(row, 'cess_minor'),
    otherMinor: minor(row, 'other_minor'),
    roundOffMinor: minor(row, 'round_off_minor'),
    grandTotalMinor: minor(row, 'grand_total_minor'),
    cancelReason: str(row, 'cancel_reason'),
    cancelledAt: str(row, 'cancelled_at'),
    finalizedAt: str(row, 'finalized_at'),
    createdBy: str(row, 'created_by'),
    docDiscount: storedDecimal(row, 'doc_discount'),
    loyaltyPointsC: minor(row, 'loyalty_points_c'),
    loyaltyValueMinor: minor(row, 'loyalty_value_minor'),
    roundOffEnabled: str(row, 'round_off_enabled') === null || bool(row, 'round_off_enabled'),
    revision: int(row, 'revision') ?? 1,
    amendedAt: str(row, 'amended_at'),
    lockedReason: str(row, 'locked_reason'),
    receivedOnBillMinor: minor(row, 'received_minor'),
    receivedMode: str(row, 'received_mode') ?? 'cash',
    receivedBankAccountId: str(row, 'received_bank_account_id'),
    supplierGstType: text(row, 'supplier_gst_type'),
    supplierGstin: text(row, 'supplier_gstin'),
    receivedRows: parseReceivedSplit(str(row, 'received_split')),
    source: source.type && source.id ? source : null,
  };
}

export function mapInvoiceOrNull([row]: readonly Row[]): Invoice | null {
  return row ? mapInvoice(row) : null;
}

export function mapTaxes(rows: readonly Row[]): InvoiceTax[] {
  return rows.map((row) => ({
    taxCode: text(row, 'tax_code'),
    gstRate: storedDecimal(row, 'gst_rate'),
    cessRate: storedDecimal(row, 'cess_rate'),
    taxable: storedDecimal(row, 'taxable'),
    cgst: storedDecimal(row, 'cgst'),
    sgst: storedDecimal(row, 'sgst'),
    igst: storedDecimal(row, 'igst'),
    cess: storedDecimal(row, 'cess'),
    other: storedDecimal(row, 'other'),
  }));
}

export function mapRevisions(rows: readonly Row[]): InvoiceRevision[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    revision: int(row, 'revision') ?? 0,
    changedBy: str(row, 'changed_by'),
    changedAt: str(row, 'changed_at') ?? text(row, 'created_at'),
    snapshot: snapshotOf(str(row, 'snapshot')),
  }));
}

function snapshotOf(json: string | null): InvoiceSnapshot | null {
  const stored = readJson(json) as Partial<InvoiceSnapshot> | null | undefined;
  return stored?.invoice ? { invoice: stored.invoice, lines: stored.lines ?? [] } : null;
}
