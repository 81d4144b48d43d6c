import type { WriteContext } from '../ledger/journalWriter';
import { mapMeta, type RowMeta } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { columnsOf, type FieldColumns } from '../store/fieldColumns';
import { jsonTexts } from '../store/jsonText';
import { assertLiveRow } from '../store/liveRow';
import { int, str, text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

/** A saved text of terms and conditions that can be chosen on documents. */
export interface DocTerm extends RowMeta {
  readonly title: string;
  readonly body: string;
  /** Document types that offer the text. Empty means all. */
  readonly appliesTo: readonly string[];
  readonly sortOrder: number;
}

interface DocTermFields {
  readonly title: string;
  readonly body: string;
  readonly appliesTo: readonly string[];
  readonly sortOrder: number;
}

export interface DocTermInput extends Partial<DocTermFields> {
  readonly orgId: string;
  readonly companyId: string;
  /** Null or absent creates a new text. When a stored text is changed, absent fields keep their values. */
  readonly id?: string | null;
}

const columns: FieldColumns<DocTermFields> = {
  title: ['title', (title) => title],
  body: ['body', (body) => body],
  appliesTo: ['applies_to', (docTypes) => JSON.stringify(docTypes)],
  sortOrder: ['sort_order', (order) => order],
};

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

/** Returns the id of the text. */
export async function saveDocTerm(
  tx: DbTransaction,
  { orgId, companyId, id, ...fields }: DocTermInput,
  stamps: Omit<WriteContext, 'deviceId'>,
): Promise<string> {
  if (id) {
    await assertLiveRow(tx, 'doc_terms', id);
    await updateRow(tx, 'doc_terms', id, columnsOf(columns, fields), stamps);
    return id;
  }
  const newId = stamps.uuid();
  const row = columnsOf(columns, { sortOrder: 0, ...fields });
  await insertRows(tx, 'doc_terms', [{ id: newId, ...row, ...insertStamp({ orgId, companyId }, stamps) }]);
  return newId;
}
