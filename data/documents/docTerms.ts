import type { WriteContext } from '../ledger/journalWriter';
import { mapMeta, type RowMeta } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { jsonTexts } from '../store/jsonText';
import { int, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

/** A saved text of terms and conditions. */
export interface DocTerm extends RowMeta {
  readonly title: string;
  readonly body: string;
  /** Document types; empty stands for all. */
  readonly appliesTo: readonly string[];
  readonly sortOrder: number;
}

export interface DocTermInput {
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent for a new text. */
  readonly id?: string | null;
  readonly title: string;
  readonly body: string;
  readonly appliesTo: readonly string[];
  /** Absent leaves the order as it is. */
  readonly sortOrder?: number;
}

export function docTermsQuery(companyId: string): SqlQuery {
  return sql`SELECT * FROM doc_terms WHERE company_id = ${companyId} AND deleted_at IS NULL
    ORDER BY sort_order, title COLLATE NOCASE`;
}

export function mapDocTerms(rows: readonly Row[]): DocTerm[] {
  return rows.map((row) => ({
    ...mapMeta(row),
    title: text(row, 'title'),
    body: text(row, 'body'),
    appliesTo: jsonTexts(str(row, 'applies_to')),
    sortOrder: int(row, 'sort_order') ?? 0,
  }));
}

/** Gives the text's id. */
export async function saveDocTerm(
  db: Pick<DbTransaction, 'execute'>,
  { orgId, companyId, id, title, body, appliesTo, sortOrder }: DocTermInput,
  stamps: Omit<WriteContext, 'deviceId'>,
): Promise<string> {
  const fields = { title, body, applies_to: JSON.stringify(appliesTo) };
  if (id) {
    await updateRow(
      db,
      'doc_terms',
      id,
      { ...fields, ...(sortOrder !== undefined && { sort_order: sortOrder }) },
      stamps,
    );
    return id;
  }
  const newId = stamps.uuid();
  await insertRows(db, 'doc_terms', [
    { id: newId, ...fields, sort_order: sortOrder ?? 0, ...insertStamp({ orgId, companyId }, stamps) },
  ]);
  return newId;
}
