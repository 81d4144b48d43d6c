import { invoiceSettleSql, invoiceStatusSql } from '@/data/documents/settlement';
import { paymentUnusedSql } from '@/data/payments/unused';
import { day, minor, text } from '@/data/store/rowReaders';
import { raw, type SqlQuery, sql } from '@/data/store/sql';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { Decimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { daysBetween } from '@/domain/shared/daysBetween';
import { type Asked, type Cells, rowsOf } from '../engine/report';
import { weightOf } from './chosen';
import { billMoney, breakupOf, type MoneyPart, paymentMoney, readBanks } from './moneyParts';
import { supplierGst, supplierGstSql } from './supplierGst';

/**
 * A document or payment as a report row, with the cells that several reports share. Most of its amounts are null if it
 * was cancelled.
 */
export interface RecordRow extends Cells {
  readonly id: string;
  /** `doc_type` without "_cancelled". */
  readonly type: string;
  readonly status: string;
  readonly total: bigint | null;
  /** The document's total, even if it was cancelled later. */
  readonly agreed?: bigint;
  /** The amount received or paid on the document itself, without later payments. */
  readonly on_bill?: bigint | null;
  readonly received: bigint | null;
  /** The open amount of a document, or the unused part of a payment. */
  readonly balance: bigint | null;
  readonly payment_types: readonly MoneyPart[];
}

/**
 * The party's current name, or the name typed on a bill without a party. Needs the tables `i` (documents) and `party`
 * in the statement.
 */
export const partyNameSql = raw("COALESCE(party.name, NULLIF(i.billing_name, ''))");

// A subquery and no join: several accounts may have the same code, and a join would list the expense once for each of
// them.
export const expenseCategorySql = raw(`CASE i.doc_type WHEN 'expense' THEN (SELECT a.name FROM accounts a
  WHERE a.company_id = i.company_id AND a.code = i.expense_account_code ORDER BY a.deleted_at, a.id LIMIT 1) END`);

/**
 * Reads the documents that match `where`, oldest first. `where` must name their table `i`. Received amounts, balances
 * and statuses are computed as in the app's lists.
 */
export async function documentRows(asked: Asked, where: SqlQuery): Promise<RecordRow[]> {
  const banks = await readBanks(asked);
  const rows = await rowsOf(
    asked,
    sql`SELECT i.id, i.doc_type, i.number, i.doc_date, i.doc_time, i.created_at, i.due_date, i.party_id, i.billing_name,
        ${partyNameSql} AS party_name, party.phone, i.buyer_gstin, ${supplierGstSql},
        i.supplier_bill_no, i.po_number, i.po_date, i.notes, i.expense_account_code, ${expenseCategorySql} AS category,
        i.payment_mode, i.grand_total_minor, i.loyalty_points_c, i.loyalty_value_minor, i.received_minor, i.received_mode,
        i.received_bank_account_id, i.received_split, ${raw(invoiceSettleSql.received)} AS received,
        ${invoiceStatusSql(asked.today)} AS status
      FROM invoices i LEFT JOIN parties party ON party.id = i.party_id
      WHERE ${where} ORDER BY i.doc_date, COALESCE(i.doc_time, ''), i.created_at, i.id`,
  );
  return rows.map((row) => {
    const [id, type, status] = [text(row, 'id'), text(row, 'doc_type'), text(row, 'status')];
    const live = status !== 'cancelled';
    const amount = (column: string) => (live ? minor(row, column) : null);
    const [money, points, due] = [billMoney(row, banks), minor(row, 'loyalty_points_c'), day(row, 'due_date')];
    const open = minor(row, 'grand_total_minor') - minor(row, 'loyalty_value_minor') - minor(row, 'received');
    return {
      id,
      type,
      ref: { kind: 'invoice', id },
      weight: live ? weightOf(type) : 0,
      doc_type: live ? type : `${type}_cancelled`,
      date: day(row, 'doc_date'),
      time: row.doc_time,
      created_at: row.created_at,
      number: row.number,
      supplier_bill_no: row.supplier_bill_no,
      party_id: row.party_id,
      party_name: row.party_name,
      billing_name: row.billing_name,
      party_phone: row.phone,
      // A sale keeps its own copy of the GSTIN: a customer who registered later did not buy under that number.
      gstin: DocTypeSpecs.find(type)?.side === 'sales' ? (row.buyer_gstin ?? row.party_gstin) : supplierGst(row).gstin,
      account: row.expense_account_code,
      category: row.category,
      payment_types: money,
      payment_breakup: live ? breakupOf(money) : [],
      total: amount('grand_total_minor'),
      agreed: minor(row, 'grand_total_minor'),
      on_bill: amount('received_minor'),
      loyalty_value: amount('loyalty_value_minor'),
      loyalty_points: live && points !== 0n ? Rounding.fromMinor(points, 2) : null,
      received: amount('received'),
      balance: live ? open : null,
      due_date: live ? due : null,
      status,
      overdue_days: status === 'overdue' && due ? daysBetween(due, asked.today) : null,
      po_number: row.po_number,
      po_date: day(row, 'po_date'),
      note: row.notes,
    };
  });
}

/**
 * Whether a record matches a status filter. As in the app's lists, "unpaid" and "unused" match every record with an
 * open amount, including partly settled and overdue ones.
 */
export const hasStatus = ({ status, balance }: RecordRow, asked: string): boolean =>
  asked === 'unpaid' || asked === 'unused' ? Boolean(balance) : status === asked;

const opposite = (amount: bigint | null | undefined) => (amount == null ? null : -amount);

/** Makes the amounts of a return negative, so that adding up an exported or printed list gives its total. */
export function withSign(row: RecordRow): RecordRow {
  if (row.weight !== -1) return row;
  const points = row.loyalty_points as Decimal | null;
  return {
    ...row,
    weight: 1,
    total: opposite(row.total),
    on_bill: opposite(row.on_bill),
    received: opposite(row.received),
    balance: opposite(row.balance),
    loyalty_points: points?.neg(),
    payment_breakup: (row.payment_breakup as MoneyPart[]).map((part) => ({ ...part, amount: -part.amount })),
  };
}

/** Reads the payments that match `where`, oldest first. `where` must name their table `p`. */
export async function paymentRows(asked: Asked, where: SqlQuery): Promise<RecordRow[]> {
  const banks = await readBanks(asked);
  const rows = await rowsOf(
    asked,
    sql`SELECT p.id, p.kind, p.status, p.number, p.pay_date, p.created_at, p.party_id, party.name AS party_name, p.mode,
        p.bank_account_id, p.amount_split, p.reference, p.notes, p.amount_minor, p.discount_minor,
        ${raw(paymentUnusedSql)} AS unused, (SELECT SUM(a.amount_minor) FROM payment_allocations a
          WHERE a.payment_id = p.id AND a.deleted_at IS NULL) AS linked
      FROM payments p LEFT JOIN parties party ON party.id = p.party_id
      WHERE ${where} ORDER BY p.pay_date, p.created_at, p.id`,
  );
  return rows.map((row) => {
    const [id, type] = [text(row, 'id'), `payment_${row.kind}`];
    const live = row.status !== 'cancelled';
    const amount = (column: string) => (live ? minor(row, column) : null);
    const used = minor(row, 'unused') === 0n ? 'used' : minor(row, 'linked') > 0n ? 'partial' : 'unused';
    return {
      id,
      type,
      ref: { kind: 'payment', id },
      weight: live ? 1 : 0,
      doc_type: live ? type : `${type}_cancelled`,
      date: day(row, 'pay_date'),
      created_at: row.created_at,
      number: row.number,
      party_id: row.party_id,
      party_name: row.party_name,
      payment_types: paymentMoney(row, banks),
      total: amount('amount_minor'),
      received: amount('amount_minor'),
      discount: amount('discount_minor'),
      linked: amount('linked'),
      balance: amount('unused'),
      status: live ? used : 'cancelled',
      note: row.notes,
    };
  });
}
