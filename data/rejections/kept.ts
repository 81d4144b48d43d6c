import { v7 } from 'uuid';
import type { CompanyDatabase, DbTransaction, QueuedChange, QueuedTransaction, Row } from '../store/database';
import { nowIso } from '../store/nowIso';
import { str, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import {
  customValueRows,
  type Notice,
  noticeOfBillLink,
  noticeOfPartyOpening,
  noticeOfRecord,
  noticeOfStock,
  type RecordTable,
  readRecord,
  recordTables,
} from './noticeContents';
import { isRecreatedDraft } from './notices';

type Refused = Pick<QueuedTransaction, 'transactionId' | 'crud'>;

/**
 * Stores a notice if a refused transaction has added a document, payment, transfer, set-off, stock entry or opening
 * balance. Call it before the upload is completed: after that, the record may be gone from this device.
 */
export async function keepRefused(db: CompanyDatabase, refused: Refused, savedBy = ''): Promise<void> {
  await db.writeTransaction(async (tx) => {
    const notice = await noticeOfAdded(tx, refused.crud);
    if (notice) await insertNotice(tx, notice, `${refused.transactionId ?? 0}`, savedBy);
    for (const change of refused.crud) await updateNoticeAfter(tx, change);
  });
}

/**
 * The notice for the record that a transaction added. Returns null for an edit, and for a record that needs no notice
 * or is no longer on this device.
 */
async function noticeOfAdded(tx: DbTransaction, crud: readonly QueuedChange[]): Promise<Notice | null> {
  const addedIds = (tableName: string) =>
    crud.flatMap(({ op, table, id }) => (op === 'PUT' && table === tableName ? [id] : []));
  const rows = (table: string) =>
    tx.getAll(`SELECT * FROM ${table} WHERE id IN (SELECT value FROM json_each(?))`, [JSON.stringify(addedIds(table))]);

  for (const table of recordTables) {
    const change = crud.find((one) => one.table === table && one.op !== 'DELETE');
    // An edit needs no copy of the record: the record stays on this device, and the sync client restores its former
    // state.
    if (change) return change.op === 'PUT' ? noticeOfRecord(tx, table, change.id) : null;
  }
  const [link] = await rows('bill_links');
  if (link) return noticeOfBillLink(tx, v7(), text(link, 'id'));
  const moves = await rows('stock_movements');
  if (moves.length > 0) return noticeOfStock(tx, v7(), moves);
  const [entry = {}] = await rows('journal_entries');
  const isOpening = text(entry, 'source_type').startsWith('party_opening');
  return isOpening ? noticeOfPartyOpening(tx, v7(), text(entry, 'source_id')) : null;
}

/**
 * Adds a notice, unless the record or transaction already has one: after a crash, the same transaction can be uploaded
 * and refused again.
 */
async function insertNotice(tx: DbTransaction, notice: Notice, transactionId: string, savedBy: string): Promise<void> {
  const { id, companyId, docType, number, payload } = notice;
  if (await isRecreatedDraft(tx, id)) return;
  const query = sql`INSERT INTO rejected_documents
      (id, company_id, doc_type, number, payload, rejected_at, transaction_id, saved_by)
    SELECT ${id}, ${companyId}, ${docType}, ${number}, ${JSON.stringify(payload)}, ${nowIso()}, ${transactionId},
      ${savedBy || null}
    WHERE NOT EXISTS (
      SELECT 1 FROM rejected_documents WHERE id = ${id} OR (reason IS NULL AND transaction_id = ${transactionId}))`;
  await tx.execute(query.sql, query.params);
}

/**
 * Adds a later refused change to the notice of its record, e.g. a bill's custom fields, which are uploaded after the
 * bill.
 */
async function updateNoticeAfter(tx: DbTransaction, { table, op, id, opData = {} }: QueuedChange): Promise<void> {
  const record = recordTables.find((name) => name === table);
  if (record && op === 'PATCH') await updateNotice(tx, record, id);
  if (table !== 'custom_field_values' || opData.entity !== 'invoice') return;
  const billId = `${opData.entity_id}`;
  const custom = JSON.stringify(await customValueRows(tx, billId));
  await tx.execute(`UPDATE rejected_documents SET payload = json_set(payload, '$.custom', json(?)) WHERE id = ?`, [
    custom,
    billId,
  ]);
}

/**
 * Stores a record's current contents in the notice of its refusal. Does nothing if the record has no unconfirmed
 * changes.
 */
async function updateNotice(tx: DbTransaction, table: RecordTable, id: string): Promise<void> {
  const row = await readRecord(tx, table, id);
  if (row?.sync_status !== 'pending') return;
  const notice = await noticeOfRecord(tx, table, id);
  await tx.execute('UPDATE rejected_documents SET payload = ? WHERE id = ?', [JSON.stringify(notice?.payload), id]);
}

const KEPT_SQL = 'SELECT * FROM rejected_documents WHERE reason IS NULL AND (id = ? OR transaction_id = ?)';

/**
 * Adds the reason to a notice that was stored when the upload was refused. Returns false if there is no such notice.
 */
export async function joinReason(tx: DbTransaction, rejection: Row): Promise<boolean> {
  const recordId = text(rejection, 'document_id');
  const [transactionId = ''] = text(rejection, 'op_id').split(':');
  const kept = await tx.getOptional(KEPT_SQL, [recordId, transactionId]);
  if (!kept) return false;
  // The notice of a document has the document's id. An opening stock, for example, can be refused more than once for
  // the same item, so its notice gets the rejection's id.
  const id = kept.id === recordId ? recordId : text(rejection, 'id');
  const columns = [
    'company_id',
    'doc_type',
    'number',
    'payload',
    'rejected_at',
    'resolved_at',
    'resolution',
    'saved_by',
    'told_at',
  ];
  await tx.execute('DELETE FROM rejected_documents WHERE id = ?', [text(kept, 'id')]);
  await tx.execute(
    `INSERT INTO rejected_documents (id, reason, message, ${columns.join(', ')}) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    [id, text(rejection, 'reason'), str(rejection, 'message'), ...columns.map((column) => str(kept, column))],
  );
  for (const table of recordTables) await updateNotice(tx, table, recordId);
  return true;
}
