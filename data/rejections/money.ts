import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import { opFromPayload } from './payload';
import { saidByNone, saidByPartyOpening, saidByRecord } from './said';
import { addNotice, type RollBack, removeEntries, removeRows } from './takeBack';

/**
 * Undoes a refused payment. After a refused edit, the payment and its links stay: the sync client restores their former
 * state.
 */
export const rollBackPayment: RollBack = async (tx, rejection, id, now) => {
  const said = (await saidByRecord(tx, 'payments', id)) ?? saidByNone(rejection, { payment: null, links: [] });
  if (opFromPayload(str(rejection, 'payload'), 'payment') !== 'PUT') {
    await removeEntries(tx, sql`source_id = ${id}`, 'pending');
    const edit = {
      id: text(rejection, 'id'),
      docType: `${said.docType}_edit`,
      payload: { edit: true, payment_id: id },
    };
    await addNotice(tx, rejection, { ...said, ...edit }, now);
    return;
  }
  await addNotice(tx, rejection, said, now);
  await removeEntries(tx, sql`source_id = ${id}`, 'all');
  await removeRows(tx, 'payment_allocations', sql`payment_id = ${id}`, 'all');
  await removeRows(tx, 'payments', sql`id = ${id}`, 'all');
};

export const rollBackTransfer: RollBack = async (tx, rejection, id, now) => {
  const isNew = opFromPayload(str(rejection, 'payload'), 'transfer') === 'PUT';
  const said = (await saidByRecord(tx, 'cash_transfers', id)) ?? saidByNone(rejection, { transfer: null });
  await removeEntries(tx, sql`source_id = ${id}`, isNew ? 'all' : 'pending');
  if (isNew) await removeRows(tx, 'cash_transfers', sql`id = ${id}`, 'all');
  const edit = { id: text(rejection, 'id'), docType: 'cash_transfer_edit', payload: { edit: true, transfer_id: id } };
  await addNotice(tx, rejection, isNew ? said : { ...said, ...edit }, now);
};

export const rollBackPartyOpening: RollBack = async (tx, rejection, id, now) => {
  const { opening, reversal } = PartyOpeningSource;
  const notice = await saidByPartyOpening(tx, text(rejection, 'id'), id);
  await removeEntries(tx, sql`source_id = ${id} AND source_type IN (${opening}, ${reversal})`, 'pending');
  await addNotice(tx, rejection, { ...notice, companyId: text(rejection, 'company_id') || notice.companyId }, now);
};
