import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { noticeOfMissing, noticeOfPartyOpening, noticeOfRecord } from './noticeContents';
import { opFromPayload } from './payload';
import { addNotice, type RollBack, removeEntries, removeRows } from './rollBack';

/**
 * Undoes a refused payment. After a refused edit, the payment and its links stay: the sync client restores their former
 * state.
 */
export const rollBackPayment: RollBack = async (tx, rejection, id, now) => {
  const notice = (await noticeOfRecord(tx, 'payments', id)) ?? noticeOfMissing(rejection, { payment: null, links: [] });
  if (opFromPayload(str(rejection, 'payload'), 'payment') !== 'PUT') {
    await removeEntries(tx, sql`source_id = ${id}`, 'pending');
    const edit = {
      id: text(rejection, 'id'),
      docType: `${notice.docType}_edit`,
      payload: { edit: true, payment_id: id },
    };
    await addNotice(tx, rejection, { ...notice, ...edit }, now);
    return;
  }
  await addNotice(tx, rejection, notice, now);
  await removeEntries(tx, sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'payment_allocations', sql`payment_id = ${id}`, 'all');
  await removeRows(tx, 'payments', sql`id = ${id}`, 'all');
};

export const rollBackTransfer: RollBack = async (tx, rejection, id, now) => {
  const isNew = opFromPayload(str(rejection, 'payload'), 'transfer') === 'PUT';
  const notice = (await noticeOfRecord(tx, 'cash_transfers', id)) ?? noticeOfMissing(rejection, { transfer: null });
  await removeEntries(tx, sql`source_id = ${id}`, isNew ? 'all' : 'pending');
  if (isNew) await removeRows(tx, 'cash_transfers', sql`id = ${id}`, 'all');
  const edit = { id: text(rejection, 'id'), docType: 'cash_transfer_edit', payload: { edit: true, transfer_id: id } };
  await addNotice(tx, rejection, isNew ? notice : { ...notice, ...edit }, now);
};

export const rollBackPartyOpening: RollBack = async (tx, rejection, id, now) => {
  const { opening, reversal } = PartyOpeningSource;
  const notice = await noticeOfPartyOpening(tx, text(rejection, 'id'), id);
  await removeEntries(tx, sql`source_id = ${id} AND source_type IN (${opening}, ${reversal})`, 'pending');
  await addNotice(tx, rejection, { ...notice, companyId: text(rejection, 'company_id') || notice.companyId }, now);
};
