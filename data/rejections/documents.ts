import { unlinkBill } from '../finalizer/links/links';
import type { DbTransaction, Row } from '../store/database';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { noticeOfBillLink, noticeOfRecord, readRecord } from './noticeContents';
import { addNotice, type RollBack, removeEntries, removeRows } from './rollBack';

const billLinksOf = (id: string) => sql`(receivable_invoice_id = ${id} OR payable_invoice_id = ${id})`;

/** Removes a refused new document with its lines, postings and links. Its contents are kept in the notice. */
export const rollBackDocument: RollBack = async (tx, rejection, id, now, hlc) => {
  const notice = await noticeOfRecord(tx, 'invoices', id);
  if (notice) await addNotice(tx, rejection, notice, now);

  // Unlinks the payments of the document, so that they can settle other bills.
  await unlinkBill(tx, { hlc, now }, id);

  await removeEntries(tx, sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'serial_movements', sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'invoice_taxes', sql`invoice_id = ${id}`, 'all');
  await removeRows(tx, 'invoice_lines', sql`invoice_id = ${id}`, 'all');
  await removeRows(tx, 'bill_links', billLinksOf(id), 'all');
  await removeRows(tx, 'document_links', sql`bill_id = ${id}`, 'pending');
  await removeRows(tx, 'invoices', sql`id = ${id}`, 'all');
};

/** Undoes a refused edit. The document itself stays: the sync client restores its former header, lines and taxes. */
export async function rollBackChange(
  tx: DbTransaction,
  rejection: Row,
  id: string,
  document: Row,
  now: string,
): Promise<void> {
  await removeEntries(tx, sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'stock_movements', sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'serial_movements', sql`source_id = ${id}`, 'pending');
  await removeRows(tx, 'loyalty_ledger', sql`invoice_id = ${id}`, 'pending');
  await removeRows(tx, 'invoice_revisions', sql`invoice_id = ${id}`, 'pending');
  await removeRows(tx, 'bill_links', billLinksOf(id), 'pending');
  const notice = {
    id: text(rejection, 'id'),
    companyId: text(document, 'company_id'),
    docType: `${text(document, 'doc_type')}_edit`,
    number: str(document, 'number'),
    payload: { edit: true, invoice_id: id },
  };
  await addNotice(tx, rejection, notice, now);
}

export const rollBackBillLink: RollBack = async (tx, rejection, id, now) => {
  const notice = await noticeOfBillLink(tx, text(rejection, 'id'), id);
  await removeRows(tx, 'bill_links', sql`id = ${id}`, 'pending');
  await addNotice(tx, rejection, { ...notice, companyId: notice.companyId || text(rejection, 'company_id') }, now);
};

export const rollBackDocumentLink: RollBack = async (tx, rejection, id, now) => {
  const link = await readRecord(tx, 'document_links', id);
  if (!link) return;
  await removeRows(tx, 'document_links', sql`id = ${id}`, 'pending');
  const notice = {
    id: text(rejection, 'id'),
    companyId: text(link, 'company_id'),
    docType: 'document_link_edit',
    number: text((await readRecord(tx, 'invoices', text(link, 'bill_id'))) ?? {}, 'number'),
    payload: { edit: true, document_link_id: id },
  };
  await addNotice(tx, rejection, notice, now);
};
