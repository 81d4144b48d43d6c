import { goodsLineOf } from '@/data/documents/returnedGoods';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { goodsLeft } from '@/domain/documents/returnedGoods';
import { Refusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Upload } from '../upload';

const goodsOf = (upload: Upload, id: unknown) =>
  upload
    .rowsWith('invoice_lines', 'invoice_id', id)
    .flatMap((line) => goodsLineOf({ id: line.id, ...line.data }) ?? []);

/** Two devices may each return a bill whole: what came back first stays. Of a cancelled bill nothing is left to credit. */
export function checkReturns(upload: Upload): void {
  for (const record of upload.records) if (record.table === 'invoices') checkReturn(upload, record);
}

function checkReturn(upload: Upload, { id, op, after }: SavedRecord): void {
  const billId = after.ref_invoice_id;
  if (op !== 'PUT' || !billId || isDraft(after) || !DocTypeSets.returns.has(`${after.doc_type}`)) return;
  if (isEnded(upload.row('invoices', billId) ?? {})) {
    throw new Refusal('validation_failed', 'The bill that these goods come back from was cancelled on another device.');
  }
  const others = upload
    .rowsWith('invoices', 'ref_invoice_id', billId)
    .filter((note) => note.id !== id && !isEnded(note.data) && !isDraft(note.data));
  const bill = goodsOf(upload, billId);
  const before = others.flatMap((note) => goodsOf(upload, note.id));
  const excessWith = (lines: typeof bill) => goodsLeft(bill, lines).excess;
  if (excessWith([...before, ...goodsOf(upload, id)]).gt(excessWith(before))) {
    throw new Refusal('already_returned', 'These goods came back on another device already.');
  }
}
