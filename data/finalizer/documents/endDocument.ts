import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { DbTransaction, Row } from '../../store/database';
import { indiaTime } from '../../store/indiaTime';
import { text } from '../../store/rowReaders';
import { deleteRow, updateRow } from '../../store/rowStamp';
import { type FinalizerContext, liveInvoice } from '../context';
import { FinalizeException } from '../failures';
import { title } from '../kinds';
import { unlinkBill } from '../links/links';
import { reversePostings } from '../posting';
import { assertOpenDates, readSettings } from '../settings';
import { assertMayEnd } from './changeCheck';
import { writeBackAdvance } from './conversion';
import { reverseLoyalty } from './loyalty';

/** `reason` must come from `cancelReason`. */
export async function cancelInvoice(
  tx: DbTransaction,
  ctx: FinalizerContext,
  id: string,
  reason: string,
): Promise<void> {
  const stored = await liveInvoice(tx, id);
  if (DocTypeSets.returns.has(text(stored, 'doc_type'))) throw new FinalizeException('return_no_cancel');
  await undo(tx, ctx, stored, 'Cancel');
  await updateRow(tx, 'invoices', id, { status: 'cancelled', cancel_reason: reason, cancelled_at: ctx.now }, ctx);
}

export async function deleteInvoice(tx: DbTransaction, ctx: FinalizerContext, id: string): Promise<void> {
  const stored = await liveInvoice(tx, id);
  await undo(tx, ctx, stored, 'Delete');
  await deleteRow(tx, 'invoices', id, ctx);
}

/**
 * The date on which a cancellation is booked. A bill is reversed on its own date. An order or another unposted document
 * from an earlier day is cancelled with today's date, since an order's advance is paid back today.
 */
function cancelledOn(stored: Row, { now }: FinalizerContext): string {
  const date = text(stored, 'doc_date');
  const today = indiaTime(now).date;
  return DocTypeSets.unposted.has(text(stored, 'doc_type')) && date < today ? today : date;
}

/**
 * Reverses a document's postings and points, and the advance of the order that it was made from. Deletes the document's
 * links to payments and other bills, but keeps its lines, number and conversion links as its history.
 */
async function undo(tx: DbTransaction, ctx: FinalizerContext, stored: Row, verb: 'Cancel' | 'Delete'): Promise<void> {
  const id = text(stored, 'id');
  const day = verb === 'Cancel' ? cancelledOn(stored, ctx) : text(stored, 'doc_date');
  const settings = await readSettings(tx, text(stored, 'company_id'));
  assertOpenDates(settings, [day]);
  await assertMayEnd(tx, stored);
  const narration = `${verb} ${title(text(stored, 'doc_type'))} ${text(stored, 'number')}`.trim();
  await reversePostings(tx, ctx, stored, narration, day);
  await writeBackAdvance(tx, ctx, stored, verb);
  await reverseLoyalty(tx, ctx, settings, stored);
  await unlinkBill(tx, ctx, id);
}
