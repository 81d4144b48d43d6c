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
