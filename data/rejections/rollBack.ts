import type { TableName } from '../schema/schema';
import type { Hlc } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql } from '../store/sql';
import type { Notice } from './noticeContents';
import { isRecreatedDraft } from './notices';

/** Undoes one kind of refused change and, if the user must know of it, adds a notice. `id` is the record's id. */
export type RollBack = (tx: DbTransaction, rejection: Row, id: string, now: string, hlc: Hlc) => Promise<void>;

/**
 * Which of the matching rows are deleted: all, or only those with changes that the server has not confirmed
 * ("pending").
 */
export type Which = 'all' | 'pending';

const andPending = (which: Which) => raw(which === 'pending' ? " AND sync_status = 'pending'" : '');

async function execute(tx: DbTransaction, query: SqlQuery): Promise<void> {
  await tx.execute(query.sql, query.params);
}

/** Deletes rows for good. Setting `deleted_at` would not do, since balances and stock also count deleted rows. */
export function removeRows(tx: DbTransaction, table: TableName, where: SqlQuery, which: Which): Promise<void> {
  return execute(tx, sql`DELETE FROM ${raw(table)} WHERE ${where}${andPending(which)}`);
}

/** Deletes journal entries with their lines. */
export async function removeEntries(tx: DbTransaction, where: SqlQuery, which: Which): Promise<void> {
  const entries = sql`SELECT id FROM journal_entries WHERE ${where}${andPending(which)}`;
  await removeRows(tx, 'journal_lines', sql`entry_id IN (${entries})`, 'all');
  await removeRows(tx, 'journal_entries', where, which);
}

/**
 * Adds a notice, unless the record already has one: after a new record is refused, its later changes are refused, too.
 */
export async function addNotice(tx: DbTransaction, rejection: Row, notice: Notice, now: string): Promise<void> {
  const { id, companyId, docType, number, payload } = notice;
  if (await isRecreatedDraft(tx, id)) return;
  await execute(
    tx,
    sql`INSERT INTO rejected_documents (id, company_id, doc_type, number, reason, message, payload, rejected_at)
      SELECT ${id}, ${companyId}, ${docType}, ${number}, ${text(rejection, 'reason')}, ${str(rejection, 'message')},
        ${JSON.stringify(payload)}, ${now}
      WHERE NOT EXISTS (SELECT 1 FROM rejected_documents WHERE id IN (${id}, ${text(rejection, 'document_id')}))`,
  );
}
