import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { Row } from '../store/database';
import { bool, minor, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes, sqlList } from '../store/sql';
import { invoiceSettleSql, takenOnDocumentSql } from './settlement';

const orderTypes = raw(sqlCodes(DocTypeSets.orders));

/** A bill or order that was made from another document. */
export interface SourceLinkRow {
  readonly sourceId: string;
  readonly billId: string;
  readonly billDocType: string;
  readonly number: string;
  readonly docDate: string;
  readonly cancelled: boolean;
  readonly deleted: boolean;
}

/** Finds which of these types have documents that are not fully billed yet, e.g. open orders. */
export const openTypesQuery = (companyId: string, docTypes: readonly string[]): SqlQuery =>
  sql`SELECT value AS doc_type FROM json_each(${JSON.stringify(docTypes)}) WHERE EXISTS (SELECT 1 FROM invoices i
    WHERE i.company_id = ${companyId} AND i.doc_type = value AND i.deleted_at IS NULL AND i.status = 'finalized'
      AND NOT EXISTS (SELECT 1 FROM document_links WHERE source_id = i.id AND closes = 1))`;

export const mapOpenTypes = (rows: readonly Row[]): readonly string[] => rows.map((row) => text(row, 'doc_type'));

/** A set-off of a bill. All fields except `id` and `amountMinor` describe the other bill. */
export interface BillLinkRow {
  readonly id: string;
  readonly invoiceId: string;
  readonly docType: string;
  readonly number: string;
  readonly supplierBillNo: string;
  readonly docDate: string;
  readonly amountMinor: bigint;
}

/** A bill that can be set off against the bill being edited. */
export interface LinkCandidate {
  readonly invoiceId: string;
  readonly docType: string;
  readonly number: string;
  readonly supplierBillNo: string;
  readonly docDate: string;
  readonly totalMinor: bigint;
  /**
   * How much of this bill can be set off against the bill being edited: this bill's open balance, plus `linkedMinor`,
   * which is already set off between these two bills. If this bill is a return, `useLinkPayment` subtracts what was
   * refunded.
   */
  readonly availableMinor: bigint;
  readonly linkedMinor: bigint;
}

export interface LinkCandidateInput {
  readonly companyId: string;
  readonly partyId: string;
  readonly firmId: string;
  readonly docTypes: readonly string[];
  /** Id of the bill being edited. "" if it is not saved yet. */
  readonly billId: string;
}

export interface DuplicateBillRow {
  readonly id: string;
  readonly number: string;
}

export interface DuplicateBillInput {
  readonly companyId: string;
  readonly partyId: string;
  readonly fy: string;
  readonly supplierBillNo: string;
  /** Id of the purchase that is being edited. */
  readonly excludeId?: string | null;
}

/**
 * Finds the bills and orders that were made from these documents, including those that were cancelled or deleted since.
 */
export function sourceLinksQuery(sourceIds: readonly string[]): SqlQuery {
  return sql`SELECT l.source_id, l.bill_id, i.doc_type, i.number, i.doc_date, i.status, i.deleted_at
    FROM document_links l JOIN invoices i ON i.id = l.bill_id
    WHERE l.source_id IN (${sqlList(sourceIds.length > 0 ? sourceIds : ['none'])}) ORDER BY l.created_at, l.id`;
}

/**
 * The advance that is reversed when a document is cancelled or deleted. For an order, this is its own advance. For a
 * bill, it is the advance of the orders that the bill was made from.
 */
export const advanceOnQuery = (id: string): SqlQuery =>
  sql`SELECT SUM(${raw(takenOnDocumentSql)}) AS advance FROM invoices i WHERE i.doc_type IN (${orderTypes})
    AND (i.id = ${id} OR i.id IN (SELECT source_id FROM document_links WHERE bill_id = ${id}))`;

/** An order with an advance that no bill has used yet. */
export interface WaitingAdvance {
  readonly number: string;
  readonly amountMinor: bigint;
  /** Whether a cheque that paid the advance was deposited or withdrawn. */
  readonly banked: boolean;
}

/**
 * Finds orders of the bill's party and firm whose advance no bill has used yet: sale orders for a sale, purchase orders
 * for a purchase.
 */
export const waitingAdvancesQuery = (billId: string): SqlQuery =>
  sql`SELECT i.number, i.received_minor,
      EXISTS (SELECT 1 FROM cash_transfers t WHERE t.cheque_source_id = i.id AND t.deleted_at IS NULL) AS banked
    FROM invoices bill CROSS JOIN invoices i ON i.party_id = bill.party_id AND i.company_id = bill.company_id
      AND i.deleted_at IS NULL AND i.status = 'finalized' AND i.doc_type = bill.doc_type || '_order'
    WHERE bill.id = ${billId} AND i.received_minor > 0 AND +i.firm_id = bill.firm_id
      AND NOT EXISTS (SELECT 1 FROM document_links l WHERE l.source_id = i.id)
    ORDER BY i.doc_date, i.number`;

export const mapWaitingAdvances = (rows: readonly Row[]): WaitingAdvance[] =>
  rows.map((row) => ({
    number: text(row, 'number'),
    amountMinor: minor(row, 'received_minor'),
    banked: bool(row, 'banked'),
  }));

/** The set-offs of a bill, each with the id of the other bill. */
const setOffsOf = (billId: string) => sql`
  SELECT id, payable_invoice_id AS other_id, amount_minor FROM bill_links
  WHERE receivable_invoice_id = ${billId} AND deleted_at IS NULL
  UNION ALL
  SELECT id, receivable_invoice_id, amount_minor FROM bill_links
  WHERE payable_invoice_id = ${billId} AND deleted_at IS NULL`;

export function billLinksQuery(billId: string): SqlQuery {
  return sql`SELECT l.id, i.id AS invoice_id, i.doc_type, i.number, i.supplier_bill_no, i.doc_date, l.amount_minor
    FROM (${setOffsOf(billId)}) l JOIN invoices i ON i.id = l.other_id
    WHERE i.deleted_at IS NULL ORDER BY i.doc_date, i.number`;
}

export function linkCandidatesQuery({ companyId, partyId, firmId, docTypes, billId }: LinkCandidateInput): SqlQuery {
  // The plus sign keeps SQLite from using the index on `firm_id`, which would read all documents of the firm.
  return sql`WITH here AS MATERIALIZED (${setOffsOf(billId)}), bill AS MATERIALIZED (
      SELECT i.id, i.doc_type, i.number, i.supplier_bill_no, i.doc_date, i.grand_total_minor,
        ${raw(invoiceSettleSql.balance)} AS balance,
        COALESCE((SELECT SUM(h.amount_minor) FROM here h WHERE h.other_id = i.id), 0) AS linked
      FROM invoices i
      WHERE i.party_id = ${partyId} AND i.company_id = ${companyId} AND +i.firm_id = ${firmId} AND i.deleted_at IS NULL
        AND i.status = 'finalized' AND i.id <> ${billId} AND i.doc_type IN (${sqlList(docTypes)}))
    SELECT *, balance + linked AS available FROM bill WHERE balance + linked > 0
    ORDER BY doc_date, number, id`;
}

/**
 * Finds purchases that have the same supplier and the same bill number in a fiscal year. If there is one, the bill was
 * probably entered before.
 */
export function duplicateSupplierBillQuery(input: DuplicateBillInput): SqlQuery {
  return sql`SELECT id, number FROM invoices
    WHERE party_id = ${input.partyId} AND company_id = ${input.companyId} AND doc_type = 'purchase' AND fy = ${input.fy}
      AND deleted_at IS NULL AND status = 'finalized' AND supplier_bill_no <> ''
      AND LOWER(TRIM(supplier_bill_no)) = LOWER(TRIM(${input.supplierBillNo})) AND id <> ${input.excludeId ?? ''}
    ORDER BY doc_date, number`;
}

/**
 * Finds a party's bill by the number that the user typed. That is the shop's own number for a sale, and the supplier's
 * for a purchase.
 */
export function billOfNumberQuery(
  { companyId, partyId, firmId }: Pick<LinkCandidateInput, 'companyId' | 'partyId' | 'firmId'>,
  docType: 'sale' | 'purchase',
  number: string,
): SqlQuery {
  const column = raw(docType === 'sale' ? 'number' : 'supplier_bill_no');
  return sql`SELECT id, number FROM invoices
    WHERE party_id = ${partyId} AND company_id = ${companyId} AND deleted_at IS NULL AND status = 'finalized'
      AND doc_type = ${docType} AND +firm_id = ${firmId} AND LOWER(TRIM(${column})) = LOWER(${number}) LIMIT 1`;
}

export function mapSourceLinks(rows: readonly Row[]): SourceLinkRow[] {
  return rows.map((row) => ({
    sourceId: text(row, 'source_id'),
    billId: text(row, 'bill_id'),
    billDocType: text(row, 'doc_type'),
    number: text(row, 'number'),
    docDate: text(row, 'doc_date'),
    cancelled: row.status === 'cancelled',
    deleted: str(row, 'deleted_at') !== null,
  }));
}

export function mapBillLinks(rows: readonly Row[]): BillLinkRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    invoiceId: text(row, 'invoice_id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    supplierBillNo: text(row, 'supplier_bill_no'),
    docDate: text(row, 'doc_date'),
    amountMinor: minor(row, 'amount_minor'),
  }));
}

export function mapLinkCandidates(rows: readonly Row[]): LinkCandidate[] {
  return rows.map((row) => ({
    invoiceId: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    supplierBillNo: text(row, 'supplier_bill_no'),
    docDate: text(row, 'doc_date'),
    totalMinor: minor(row, 'grand_total_minor'),
    availableMinor: minor(row, 'available'),
    linkedMinor: minor(row, 'linked'),
  }));
}

export function mapDuplicateBills(rows: readonly Row[]): DuplicateBillRow[] {
  return rows.map((row) => ({ id: text(row, 'id'), number: text(row, 'number') }));
}
