import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { MasterRepository } from '../items/masterRepository';
import type { TableName } from '../schema/schema';
import type { DbTransaction, Row } from '../store/database';
import { text } from '../store/rowReaders';

/** A message to the user about a refused change. */
export interface Notice {
  readonly id: string;
  readonly companyId: string;
  readonly docType: string;
  readonly number: string | null;
  /**
   * Stored as JSON. For most new records, it contains the refused data, so that the user can enter the record again.
   */
  readonly payload: Readonly<Record<string, unknown>>;
}

/** Reads a row by its id. Returns null if it is no longer on this device. */
export function readRecord(tx: DbTransaction, table: TableName, id: string): Promise<Row | null> {
  return tx.getOptional(`SELECT * FROM ${table} WHERE id = ?`, [id]);
}

export function customValueRows(tx: DbTransaction, documentId: string): Promise<Row[]> {
  const { sql, params } = MasterRepository.customValuesQuery(documentId);
  return tx.getAll(sql, params);
}

const paymentType = ({ kind }: Row) => (kind === 'out' ? 'payment_out' : 'payment_in');

/**
 * Functions that read the type and contents of a document, payment or transfer for the notice of its refusal, by the
 * record's table.
 */
const records = {
  invoices: async (tx: DbTransaction, invoice: Row, id: string) => ({
    docType: text(invoice, 'doc_type'),
    payload: {
      invoice,
      lines: await tx.getAll('SELECT * FROM invoice_lines WHERE invoice_id = ? ORDER BY line_no', [id]),
      custom: await customValueRows(tx, id),
      links: await tx.getAll('SELECT * FROM payment_allocations WHERE invoice_id = ? AND deleted_at IS NULL', [id]),
      setOffs: await tx.getAll(
        'SELECT * FROM bill_links WHERE (receivable_invoice_id = ? OR payable_invoice_id = ?) AND deleted_at IS NULL',
        [id, id],
      ),
    },
  }),
  payments: async (tx: DbTransaction, payment: Row, id: string) => ({
    docType: paymentType(payment),
    payload: { payment, links: await tx.getAll('SELECT * FROM payment_allocations WHERE payment_id = ?', [id]) },
  }),
  cash_transfers: async (_: DbTransaction, transfer: Row) => ({ docType: 'cash_transfer', payload: { transfer } }),
  stock_transfers: async (tx: DbTransaction, transfer: Row, id: string) => ({
    docType: 'stock_transfer',
    payload: {
      stock_transfer: transfer,
      lines: await tx.getAll('SELECT * FROM stock_transfer_lines WHERE transfer_id = ? ORDER BY line_no', [id]),
    },
  }),
};
export type RecordTable = keyof typeof records;
export const recordTables = Object.keys(records) as RecordTable[];

/** Makes the notice for a record. Returns null if the record is no longer on this device. */
export async function noticeOfRecord(tx: DbTransaction, table: RecordTable, id: string): Promise<Notice | null> {
  const row = await readRecord(tx, table, id);
  return (
    row && {
      id,
      companyId: text(row, 'company_id'),
      number: text(row, 'number'),
      ...(await records[table](tx, row, id)),
    }
  );
}

/** The notice for a record that is no longer on this device, and whose contents were not kept. */
export const noticeOfMissing = (rejection: Row, payload: Notice['payload']): Notice => ({
  id: text(rejection, 'document_id'),
  companyId: text(rejection, 'company_id'),
  docType: text(rejection, 'doc_type'),
  number: '',
  payload,
});

/** The notice for an opening stock or a stock adjustment. */
export async function noticeOfStock(tx: DbTransaction, id: string, moves: readonly Row[]): Promise<Notice> {
  const [first = {}] = moves;
  const item = await readRecord(tx, 'items', text(first, 'item_id'));
  return {
    id,
    companyId: text(first, 'company_id'),
    docType: moves.some((movement) => movement.source_type === 'opening') ? 'stock_opening' : 'stock_adjustment',
    number: text(item ?? {}, 'name'),
    payload: { stock: moves },
  };
}

const OPENING_SQL = `SELECT e.entry_date AS as_of, l.debit_minor + l.credit_minor AS amount_minor
  FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id AND l.party_id = e.source_id
  WHERE e.source_id = ? AND e.source_type = '${PartyOpeningSource.opening}' AND e.sync_status = 'pending'
  ORDER BY e.hlc DESC LIMIT 1`;

/**
 * Makes the notice which tells the user that a party's opening balance was refused. Call it before the journal entry of
 * the opening balance is deleted, because the notice contains its date and amount.
 */
export async function noticeOfPartyOpening(tx: DbTransaction, id: string, partyId: string): Promise<Notice> {
  const party = (await readRecord(tx, 'parties', partyId)) ?? {};
  const opening = await tx.getOptional(OPENING_SQL, [partyId]);
  return {
    id,
    companyId: text(party, 'company_id'),
    docType: 'party_opening',
    number: text(party, 'name'),
    payload: { party_id: partyId, opening },
  };
}

export async function noticeOfBillLink(tx: DbTransaction, id: string, linkId: string): Promise<Notice> {
  const link = (await readRecord(tx, 'bill_links', linkId)) ?? {};
  const bill = (await readRecord(tx, 'invoices', text(link, 'receivable_invoice_id'))) ?? {};
  return {
    id,
    companyId: text(link, 'company_id'),
    docType: 'bill_link_edit',
    number: text(bill, 'number'),
    payload: { edit: true, bill_link_id: linkId },
  };
}
