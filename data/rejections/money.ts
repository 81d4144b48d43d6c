import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import type { DbTransaction, Row } from '../store/database';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { opFromPayload } from './payload';
import { addNotice, companyOf, readRecord, removeEntries, removeRows } from './takeBack';

/** An edited payment stays with its links: the sync client brings their former state back. */
export async function rollBackPayment(tx: DbTransaction, rejection: Row, id: string, now: string): Promise<void> {
  const payment = await readRecord(tx, 'payments', id);
  const isOut = rejection.doc_type === 'payment_out' || payment?.kind === 'out';
  const docType = isOut ? 'payment_out' : 'payment_in';
  const shared = { companyId: companyOf(payment, rejection), number: text(payment ?? {}, 'number') };
  if (opFromPayload(str(rejection, 'payload'), 'payment') !== 'PUT') {
    await removeEntries(tx, sql`source_id = ${id}`, 'pending');
    const payload = { edit: true, payment_id: id };
    await addNotice(tx, rejection, { ...shared, id: text(rejection, 'id'), docType: `${docType}_edit`, payload }, now);
    return;
  }
  const links = await tx.getAll('SELECT * FROM payment_allocations WHERE payment_id = ?', [id]);
  await addNotice(tx, rejection, { ...shared, id, docType, payload: { payment, links } }, now);
  await removeEntries(tx, sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'payment_allocations', sql`payment_id = ${id}`, 'all');
  await removeRows(tx, 'payments', sql`id = ${id}`, 'all');
}

export async function rollBackTransfer(tx: DbTransaction, rejection: Row, id: string, now: string): Promise<void> {
  const transfer = await readRecord(tx, 'cash_transfers', id);
  const isNew = opFromPayload(str(rejection, 'payload'), 'transfer') === 'PUT';
  await removeEntries(tx, sql`source_id = ${id}`, isNew ? 'all' : 'pending');
  if (isNew) await removeRows(tx, 'cash_transfers', sql`id = ${id}`, 'all');
  const notice = isNew
    ? { id, docType: 'cash_transfer', payload: { transfer } }
    : { id: text(rejection, 'id'), docType: 'cash_transfer_edit', payload: { edit: true, transfer_id: id } };
  await addNotice(tx, rejection, { ...notice, companyId: companyOf(transfer, rejection), number: '' }, now);
}

export async function rollBackPartyOpening(tx: DbTransaction, rejection: Row, id: string, now: string): Promise<void> {
  const { opening, reversal } = PartyOpeningSource;
  await removeEntries(tx, sql`source_id = ${id} AND source_type IN (${opening}, ${reversal})`, 'pending');
  const party = (await readRecord(tx, 'parties', id)) ?? {};
  const notice = {
    id: text(rejection, 'id'),
    companyId: text(rejection, 'company_id') || text(party, 'company_id'),
    docType: 'party_opening',
    number: text(party, 'name'),
    payload: { party_id: id },
  };
  await addNotice(tx, rejection, notice, now);
}
