import type { WriteContext } from '../ledger/journalWriter';
import type { DbTransaction, Row } from '../store/database';
import { bool, text } from '../store/rowReaders';
import { insertStamp, updateRows } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

/** A prefix for the numbers of a firm's documents of one type, e.g. "INV-". */
export interface DocPrefixRow {
  readonly id: string;
  readonly firmId: string;
  readonly docType: string;
  readonly prefix: string;
  readonly selected: boolean;
}

/** The firm and document type that a prefix belongs to. */
export interface PrefixOwner {
  readonly companyId: string;
  readonly firmId: string;
  readonly docType: string;
}

export interface DocPrefixInput extends PrefixOwner {
  readonly orgId: string;
  readonly prefix: string;
  /** Whether to select the prefix for new documents. */
  readonly select: boolean;
}

type Stamps = Omit<WriteContext, 'deviceId'>;

/**
 * Reads all prefixes. For each firm and document type, at most one of them is selected. If two offline devices have
 * selected different ones, the later choice wins.
 */
export function docPrefixesQuery(companyId: string): SqlQuery {
  return sql`SELECT id, firm_id, doc_type, prefix, selected = 1 AND NOT EXISTS (SELECT 1 FROM doc_prefixes later
      WHERE later.company_id = p.company_id AND later.firm_id = p.firm_id AND later.doc_type = p.doc_type
        AND later.selected = 1 AND later.deleted_at IS NULL AND later.hlc > p.hlc) AS selected
    FROM doc_prefixes p
    WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY firm_id, doc_type, created_at, prefix`;
}

export function mapDocPrefixes(rows: readonly Row[]): DocPrefixRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    firmId: text(row, 'firm_id'),
    docType: text(row, 'doc_type'),
    prefix: text(row, 'prefix'),
    selected: bool(row, 'selected'),
  }));
}

const ofOwner = ({ companyId, firmId, docType }: PrefixOwner) =>
  sql`company_id = ${companyId} AND firm_id = ${firmId} AND doc_type = ${docType}`;

/** Returns the id of the prefix, which may exist already. */
export async function addDocPrefix(tx: DbTransaction, input: DocPrefixInput, stamps: Stamps): Promise<string> {
  const query = sql`SELECT id FROM doc_prefixes WHERE ${ofOwner(input)} AND prefix = ${input.prefix}
    AND deleted_at IS NULL ORDER BY created_at, id`;
  const stored = await tx.getOptional(query.sql, query.params);
  const id = stored ? text(stored, 'id') : stamps.uuid();
  if (!stored) {
    const { firmId, docType, prefix } = input;
    await insertRows(tx, 'doc_prefixes', [
      { id, firm_id: firmId, doc_type: docType, prefix, selected: 0, ...insertStamp(input, stamps) },
    ]);
  }
  if (input.select) await selectDocPrefix(tx, input, id, stamps);
  return id;
}

/** Selects one prefix of a firm and document type, and deselects the others. Null selects none. */
export async function selectDocPrefix(tx: DbTransaction, owner: PrefixOwner, id: string | null, stamps: Stamps) {
  const change = async (selected: 0 | 1, where: SqlQuery) => {
    const query = sql`SELECT id FROM doc_prefixes WHERE ${where}`;
    const ids = (await tx.getAll(query.sql, query.params)).map((row) => text(row, 'id'));
    await updateRows(tx, 'doc_prefixes', ids, { selected }, stamps);
  };
  await change(0, sql`${ofOwner(owner)} AND selected = 1 AND id <> ${id ?? ''}`);
  if (id !== null) await change(1, sql`id = ${id} AND deleted_at IS NULL AND COALESCE(selected, 0) <> 1`);
}
