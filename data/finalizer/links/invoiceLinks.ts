import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { mapAdvance, sourcesAdvanceQuery } from '../../documents/linkedDocuments';
import type { DbTransaction, Row } from '../../store/database';
import { readQuery } from '../../store/readQuery';
import { minor, text } from '../../store/rowReaders';
import { FinalizeException } from '../failures';

type Reference = readonly [table: string, column: string];

const settling: readonly Reference[] = [
  ['payment_allocations', 'invoice_id'],
  ['bill_links', 'receivable_invoice_id'],
  ['bill_links', 'payable_invoice_id'],
];
const referring: readonly Reference[] = [
  ...settling,
  ['document_links', 'bill_id'],
  ['document_links', 'source_id'],
  ['invoices', 'ref_invoice_id'],
];

async function count(tx: DbTransaction, id: string, references: readonly Reference[]): Promise<number> {
  const counts = references.map(
    ([table, column]) => `(SELECT COUNT(*) FROM ${table} WHERE ${column} = ? AND deleted_at IS NULL)`,
  );
  const row = await tx.get(
    `SELECT ${counts.join(' + ')} AS n`,
    references.map(() => id),
  );
  return Number(row.n);
}

/** How many payments and other bills settle a document. While any does, it stays with its party. */
export function linkCount(tx: DbTransaction, id: string): Promise<number> {
  return count(tx, id, settling);
}

/** How many records refer to a document or it to them. While any does, it stays with its firm. */
export async function anyLinkCount(tx: DbTransaction, stored: Row): Promise<number> {
  return (await count(tx, text(stored, 'id'), referring)) + (stored.ref_invoice_id ? 1 : 0);
}

/** What the orders that a bill was made from had received: exactly this much of it is advance. */
export const sourcesAdvance = (tx: DbTransaction, billId: string): Promise<bigint> =>
  readQuery(tx, sourcesAdvanceQuery(billId), mapAdvance);

/** An order whose advance a live bill has used can't end before that bill does. */
export async function assertOrderAdvanceKept(tx: DbTransaction, stored: Row): Promise<void> {
  if (!DocTypeSets.orders.has(text(stored, 'doc_type')) || minor(stored, 'received_minor') === 0n) return;
  const billed = await tx.getOptional(
    `SELECT 1 FROM document_links l JOIN invoices b ON b.id = l.bill_id
     WHERE l.source_id = ? AND b.status = 'finalized' AND b.deleted_at IS NULL LIMIT 1`,
    [text(stored, 'id')],
  );
  if (billed) throw new FinalizeException('order_advance_billed');
}
