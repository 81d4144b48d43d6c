import { v7 } from 'uuid';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import { type CustomValues, MasterRepository } from '../items/masterRepository';
import type { RejectedDocument } from '../ledger/ledgerQueries';
import { tableColumns } from '../schema/schema';
import type { Hlc } from '../store/clock';
import type { CompanyDatabase, DbReader, DbTransaction, Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { nowIso } from '../store/nowIso';
import { str, text } from '../store/rowReaders';
import { deleteRow } from '../store/rowStamp';
import { type SqlQuery, sql } from '../store/sql';
import { buildDraftFromRejected, draftIdOf, insertStatement } from './draftFromRejected';

interface Device {
  readonly hlc: Hlc;
  readonly deviceId: string;
}

/** Makes a draft from a refused document, unless there is one already, and returns the draft's id. */
export async function recreateAsDraft(
  db: CompanyDatabase,
  { id: noticeId, payload }: Pick<RejectedDocument, 'id' | 'payload'>,
  { hlc, deviceId }: Device,
): Promise<string> {
  const draftId = draftIdOf(noticeId);
  const ids = [draftId];
  const { invoice, lines } = buildDraftFromRejected(payload, {
    newId: () => ids.pop() ?? v7(),
    hlc: () => hlc.next(),
    now: nowIso(),
    deviceId,
    invoiceColumns: tableColumns.invoices,
    lineColumns: tableColumns.invoice_lines,
  });
  await db.writeTransaction(async (tx) => {
    if (await tx.getOptional('SELECT 1 FROM invoices WHERE id = ?', [draftId])) return;
    const statements = [
      insertStatement('invoices', invoice),
      ...lines.map((line) => insertStatement('invoice_lines', line)),
    ];
    for (const statement of statements) await tx.execute(statement.sql, statement.params);
  });
  return draftId;
}

/**
 * Finds the open notice of a refused new document, payment or transfer by the record's id. Other notices, e.g. of
 * refused edits, have ids of their own.
 */
export const openNoticeQuery = (recordId: string): SqlQuery =>
  sql`SELECT id FROM rejected_documents WHERE id = ${recordId} AND resolved_at IS NULL`;

/** Closes a notice, and deletes the draft that was made from it. */
export async function resolveNotice(
  tx: DbTransaction,
  noticeId: string,
  resolution: 'recreated' | 'discarded',
  hlc: Hlc,
): Promise<void> {
  const now = nowIso();
  await tx.execute('UPDATE rejected_documents SET resolved_at = ?, resolution = ? WHERE id = ?', [
    now,
    resolution,
    noticeId,
  ]);
  const draftId = draftIdOf(noticeId);
  const draft = await tx.getOptional(
    "SELECT 1 FROM invoices WHERE id = ? AND status = 'draft' AND deleted_at IS NULL",
    [draftId],
  );
  if (draft) await deleteRow(tx, 'invoices', draftId, { hlc, now });
}

/** An open notice without its contents. */
export interface OpenNotice {
  readonly id: string;
  readonly docType: string;
  readonly number: string;
  readonly reason: string;
  /** Whether the app has told the user about this notice. */
  readonly isTold: boolean;
}

/** The open notices of a company. Leaves out their contents, since the app watches this query all the time. */
export const openNoticesQuery = (companyId: string): SqlQuery =>
  sql`SELECT id, doc_type, number, reason, told_at FROM rejected_documents
    WHERE company_id = ${companyId} AND resolved_at IS NULL ORDER BY rejected_at DESC`;

export const mapOpenNotices = (rows: readonly Row[]): OpenNotice[] =>
  rows.map((row) => ({
    id: text(row, 'id'),
    docType: text(row, 'doc_type'),
    number: text(row, 'number'),
    reason: text(row, 'reason'),
    isTold: row.told_at !== null,
  }));

export async function markTold(db: CompanyDatabase, noticeIds: readonly string[]): Promise<void> {
  await db.execute('UPDATE rejected_documents SET told_at = ? WHERE id IN (SELECT value FROM json_each(?))', [
    nowIso(),
    JSON.stringify(noticeIds),
  ]);
}

/**
 * Whether a record is a draft that was made from a refused document. If such a draft is refused, too, it gets no notice
 * of its own: the document would be listed twice, and could be entered twice.
 */
export async function isRecreatedDraft(tx: DbReader, id: string): Promise<boolean> {
  return (await tx.getAll('SELECT id FROM rejected_documents')).some((row) => draftIdOf(text(row, 'id')) === id);
}

/**
 * Removes the notices of refused drafts, which older versions of the app added beside that of the refused document. If
 * the document was entered again from such a notice, its own notice is closed.
 */
export async function removeNoticesOfDrafts(db: CompanyDatabase, hlc: Hlc): Promise<void> {
  const notices = await db.getAll('SELECT id, resolution, resolved_at FROM rejected_documents');
  const byDraft = new Map(notices.map((row) => [draftIdOf(text(row, 'id')), row]));
  const ofDrafts = notices.filter((row) => byDraft.has(text(row, 'id')));
  if (ofDrafts.length === 0) return;
  const originOf = (row: Row): Row => {
    const source = byDraft.get(text(row, 'id'));
    return source ? originOf(source) : row;
  };
  await db.writeTransaction(async (tx) => {
    for (const row of ofDrafts) {
      const origin = originOf(row);
      if (row.resolution === 'recreated' && origin.resolved_at === null) {
        await resolveNotice(tx, text(origin, 'id'), 'recreated', hlc);
      }
      // Also deletes the draft that was made from this notice.
      await resolveNotice(tx, text(row, 'id'), 'discarded', hlc);
      await tx.execute('DELETE FROM rejected_documents WHERE id = ?', [text(row, 'id')]);
    }
  });
}

/** The open notice that a draft was made from. */
export async function noticeOfDraft(db: DbReader, draftId: string): Promise<Row | undefined> {
  const open = await db.getAll('SELECT id, payload FROM rejected_documents WHERE resolved_at IS NULL');
  return open.find((row) => draftIdOf(text(row, 'id')) === draftId);
}

/**
 * Reads rows that are stored in a notice. Empty without a notice, and if the notice was written by an app version that
 * did not store them.
 */
export function keptRows(notice: Row | undefined, name: 'custom' | 'links' | 'setOffs'): Row[] {
  const payload = readJson(str(notice ?? {}, 'payload'));
  const rows = isJsonObject(payload) ? payload[name] : null;
  return Array.isArray(rows) ? rows.filter(isJsonObject) : [];
}

export const customValuesOfRefused = async (db: DbReader, draftId: string): Promise<CustomValues> =>
  MasterRepository.mapCustomValues(keptRows(await noticeOfDraft(db, draftId), 'custom'));

/**
 * Closes the notice of a refused document after a copy of its draft was saved. Does nothing for a copy of any other
 * document.
 */
export async function resolveCopied(db: CompanyDatabase, copiedId: string, hlc: Hlc): Promise<void> {
  const notice = await noticeOfDraft(db, copiedId);
  if (notice) await db.writeTransaction((tx) => resolveNotice(tx, text(notice, 'id'), 'recreated', hlc));
}
