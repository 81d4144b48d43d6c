import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { mapTies, tiesQuery } from '../../documents/documentTies';
import type { DbTransaction, Row } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { int, minor, text } from '../../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../../store/sql';
import { FinalizeException } from '../failures';

const countSql = (id: string, table: string, ...columns: readonly string[]): SqlQuery =>
  sql`(SELECT COUNT(*) FROM ${raw(table)} WHERE ${id} IN (${raw(columns.join(', '))}) AND deleted_at IS NULL)`;

const settlingSql = (id: string): SqlQuery =>
  sql`${countSql(id, 'payment_allocations', 'invoice_id')}
    + ${countSql(id, 'bill_links', 'receivable_invoice_id', 'payable_invoice_id')}`;

const read = (tx: DbTransaction, count: SqlQuery): Promise<number> =>
  readQuery(tx, sql`SELECT ${count} AS n`, ([row = {}]) => int(row, 'n') ?? 0);

/** How many links to payments and other bills settle a document. */
export const linkCount = (tx: DbTransaction, id: string): Promise<number> => read(tx, settlingSql(id));

/** How many payments, set-offs, conversions and returns link a document to others, in either direction. */
export async function anyLinkCount(tx: DbTransaction, stored: Row): Promise<number> {
  const id = text(stored, 'id');
  const conversions = countSql(id, 'document_links', 'bill_id', 'source_id');
  const count = await read(
    tx,
    sql`${settlingSql(id)} + ${conversions} + ${countSql(id, 'invoices', 'ref_invoice_id')}`,
  );
  return stored.ref_invoice_id ? count + 1 : count;
}

/** Total advance on the orders that a bill was made from. The bill must show exactly this amount as its advance. */
export const sourcesAdvance = (tx: DbTransaction, billId: string): Promise<bigint> =>
  readQuery(
    tx,
    sql`SELECT SUM(received_minor) AS advance FROM invoices WHERE doc_type IN (${raw(sqlCodes(DocTypeSets.orders))})
      AND id IN (SELECT source_id FROM document_links WHERE bill_id = ${billId})`,
    ([row = {}]) => minor(row, 'advance'),
  );

/** Refuses to cancel or delete an order while a bill uses its advance. */
export async function assertOrderAdvanceKept(tx: DbTransaction, stored: Row): Promise<void> {
  const { advanceBilled } = await readQuery(tx, tiesQuery(text(stored, 'id')), mapTies);
  if (advanceBilled) throw new FinalizeException('order_advance_billed');
}
