import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { advanceGoneSql } from '../documents/settlement';
import { splitRowsSql } from '../finalizer/payments/splits';
import type { ChequeKey } from '../finalizer/transfers/transferInput';
import type { Row } from '../store/database';
import { minor, str, text } from '../store/rowReaders';
import { type SqlQuery, sqlCodes } from '../store/sql';

/** A cheque received or given. It has no table of its own: cheques are part of payments and documents. */
export interface Cheque extends ChequeKey {
  /** "payment_in", "payment_out" or a document type. */
  readonly kind: string;
  readonly direction: 'in' | 'out';
  readonly partyName: string;
  readonly number: string;
  readonly reference: string;
  readonly date: string;
  readonly amountMinor: bigint;
  /** The whole amount that was paid with the payment or on the document, not only by this cheque. */
  readonly paidMinor: bigint;
  /** The date written on the cheque. Empty if not entered. */
  readonly chequeDate: string;
  /** The transfer that deposited or withdrew the cheque. Null if there is none. */
  readonly transferId: string | null;
  readonly transferDate: string | null;
  readonly bankName: string;
  readonly bankAccountId: string | null;
  /** The latest transfer of the cheque, even if it was deleted. */
  readonly lastTransferId: string | null;
}

const byCheque = `CASE s.type WHEN 'object' THEN s.value ->> 'mode' END = 'cheque'`;

const splitCheque = (date: string) => `s.value ->> 'reference' AS reference, ${date} AS date,
  s.value ->> 'amount_minor' AS amount_minor, COALESCE(s.value ->> 'cheque_date', '') AS cheque_date`;

// The conditions on `kind` and `doc_type` make SQLite use the `list` indexes. A condition on a column outside these
// indexes, e.g. `received_mode`, must come last: otherwise SQLite would read every bill from its table.
const livePayment = `p.company_id = ? AND p.kind IN ('in', 'out') AND p.status = 'finalized' AND p.deleted_at IS NULL`;

// Leaves out orders whose advance was reversed, since their cheques can no longer be deposited.
const liveDocument = `i.company_id = ?
  AND i.doc_type IN (${sqlCodes(DocTypeSets.takeMoney)})
  AND i.status = 'finalized' AND i.deleted_at IS NULL
  AND NOT ${advanceGoneSql}`;

const cheques = `
  SELECT p.id AS source_id, COALESCE(s.value ->> 'id', '') AS row_id, 'payment_' || p.kind AS kind, p.party_id, p.number,
    p.amount_minor AS paid_minor, ${splitCheque('p.pay_date')}
  FROM payments p, ${splitRowsSql('p.amount_split')} s
  WHERE ${livePayment} AND p.amount_split LIKE '%cheque%' AND ${byCheque}
  UNION ALL
  SELECT p.id, '', 'payment_' || p.kind, p.party_id, p.number, p.amount_minor, p.reference, p.pay_date, p.amount_minor, ''
  FROM payments p
  WHERE ${livePayment} AND COALESCE(p.amount_split, '') = '' AND p.mode = 'cheque' AND p.amount_minor > 0
  UNION ALL
  SELECT i.id, COALESCE(s.value ->> 'id', ''), i.doc_type, i.party_id, i.number, i.received_minor,
    ${splitCheque('i.doc_date')}
  FROM invoices i, ${splitRowsSql('i.received_split')} s
  WHERE ${liveDocument} AND i.received_split LIKE '%cheque%' AND ${byCheque}
  UNION ALL
  SELECT i.id, '', i.doc_type, i.party_id, i.number, i.received_minor, '', i.doc_date, i.received_minor, ''
  FROM invoices i
  WHERE ${liveDocument} AND COALESCE(i.received_split, '') = '' AND i.received_minor > 0
    AND i.received_mode = 'cheque'`;

const newestTransfer = (live = '') => `(SELECT t.id FROM cash_transfers t
    WHERE t.cheque_source_id = c.source_id AND t.cheque_row_id = c.row_id ${live} ORDER BY t.created_at DESC LIMIT 1)`;

// Finds the transfer first and joins it by its id: SQLite uses no other index of a view on the right side of a LEFT
// JOIN.
const query = (companyId: string, where = '', key: readonly string[] = []): SqlQuery => ({
  sql: `SELECT c.*, p.name AS party_name, t.transfer_date, b.name AS bank_name,
      COALESCE(t.to_bank_account_id, t.from_bank_account_id) AS bank_account_id
    FROM (SELECT c.*, ${newestTransfer('AND t.deleted_at IS NULL')} AS transfer_id, ${newestTransfer()} AS last_transfer_id
      FROM (${cheques}) c ${where}) c
    LEFT JOIN parties p ON p.id = c.party_id
    LEFT JOIN cash_transfers t ON t.id = c.transfer_id
    LEFT JOIN bank_accounts b ON b.id = COALESCE(t.to_bank_account_id, t.from_bank_account_id)
    ORDER BY c.date DESC, c.source_id DESC, c.row_id`,
  params: [companyId, companyId, companyId, companyId, ...key],
});

const dayOf = (value: string) => value.slice(0, 10);

function chequesQuery(companyId: string): SqlQuery {
  return query(companyId);
}

function chequeQuery(companyId: string, { sourceId, rowId }: ChequeKey): SqlQuery {
  return query(companyId, 'WHERE c.source_id = ? AND c.row_id = ?', [sourceId, rowId]);
}

function mapCheques(rows: readonly Row[]): Cheque[] {
  return rows.map((row) => {
    const kind = text(row, 'kind');
    const transferDate = str(row, 'transfer_date');
    return {
      sourceId: text(row, 'source_id'),
      rowId: text(row, 'row_id'),
      kind,
      direction: kind === 'payment_out' ? 'out' : moneyWay(kind),
      partyName: text(row, 'party_name'),
      number: text(row, 'number'),
      reference: text(row, 'reference'),
      date: dayOf(text(row, 'date')),
      amountMinor: minor(row, 'amount_minor'),
      paidMinor: minor(row, 'paid_minor'),
      chequeDate: dayOf(text(row, 'cheque_date')),
      transferId: str(row, 'transfer_id'),
      transferDate: transferDate && dayOf(transferDate),
      bankName: text(row, 'bank_name'),
      bankAccountId: str(row, 'bank_account_id'),
      lastTransferId: str(row, 'last_transfer_id'),
    };
  });
}

/** The transfers that deposited or withdrew cheques of one payment or document. */
function closedQuery(sourceId: string): SqlQuery {
  return {
    sql: 'SELECT cheque_row_id, id FROM cash_transfers WHERE cheque_source_id = ? AND deleted_at IS NULL',
    params: [sourceId],
  };
}

/** Maps the id of a cheque's `SplitRow` to the id of the transfer that deposited or withdrew the cheque. */
function mapClosed(rows: readonly Row[]): Map<string, string> {
  return new Map(rows.map((row) => [text(row, 'cheque_row_id'), text(row, 'id')]));
}

/** Queries for cheques. These have no table of their own, but are read from payments, documents and transfers. */
export const ChequeRepository = { chequesQuery, chequeQuery, mapCheques, closedQuery, mapClosed } as const;
