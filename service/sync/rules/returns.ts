import { goodsLineOf } from '@/data/documents/returnedGoods';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { goodsLeft } from '@/domain/documents/returnedGoods';
import type { CompanyRow, RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Upload } from '../upload';

/** The returns of a bill that stand. */
const returnsOf = (upload: Upload, billId: unknown) =>
  upload
    .rowsWith('invoices', 'ref_invoice_id', billId)
    .filter(({ data }) => !isEnded(data) && !isDraft(data) && DocTypeSets.returns.has(`${data.doc_type}`));

const goodsOf = (upload: Upload, id: unknown) =>
  upload
    .rowsWith('invoice_lines', 'invoice_id', id)
    .flatMap((line) => goodsLineOf({ id: line.id, ...line.data }) ?? []);

/** What was on a bill or a return before this upload wrote its lines anew: nothing of a new one, and null while they stay. */
function formerGoodsOf(upload: Upload, { id, op }: SavedRecord) {
  const former = upload.written.filter(({ table, before }) => table === 'invoice_lines' && before?.invoice_id === id);
  if (op !== 'PUT' && former.length === 0) return null;
  return former.flatMap((line) => goodsLineOf({ id: line.id, ...line.before }) ?? []);
}

/** Two devices may each return a bill whole: what came back first stays. Of a cancelled bill nothing is left to credit. */
export function checkReturns(upload: Upload): void {
  for (const record of upload.records) if (record.table === 'invoices') checkReturn(upload, record);
}

/** Whether an edited bill holds less than came back of it, or still less than before. */
function isCutBelow(upload: Upload, record: SavedRecord, returns: readonly CompanyRow[]): boolean {
  const former = formerGoodsOf(upload, record);
  if (!former) return false;
  const back = returns.flatMap((note) => goodsOf(upload, note.id));
  return goodsLeft(goodsOf(upload, record.id), back).excess.gt(goodsLeft(former, back).excess);
}

const isSameParty = (one: RowData, other: RowData) => (one.party_id || null) === (other.party_id || null);

function checkReturn(upload: Upload, record: SavedRecord): void {
  const { id, op, before, after } = record;
  const returns = before ? returnsOf(upload, id) : [];
  if (before && returns.some((note) => upload.isUnknown(note))) {
    // Cancelled as well, the bill would give its goods and its money back a second time.
    const ends = !isEnded(before) && isEnded(after);
    // Given to another party, it would have that one pay for what the first was credited with.
    if (ends || !isSameParty(before, after) || isCutBelow(upload, record, returns)) {
      throw new Refusal('already_returned', 'Goods of this bill came back on another device.');
    }
  }
  const billId = after.ref_invoice_id;
  if (!billId || isEnded(after) || isDraft(after) || !DocTypeSets.returns.has(`${after.doc_type}`)) return;
  const billed = upload.row('invoices', billId);
  if (op === 'PUT' && billed && (isEnded(billed) || !isSameParty(billed, after))) {
    throw new Refusal('changed_elsewhere', 'The bill was cancelled or given to another party on another device.');
  }
  const former = formerGoodsOf(upload, record);
  if (!former) return;
  const others = returnsOf(upload, billId).filter((note) => note.id !== id);
  const bill = goodsOf(upload, billId);
  const back = others.flatMap((note) => goodsOf(upload, note.id));
  const excessWith = (lines: typeof bill) => goodsLeft(bill, [...back, ...lines]).excess;
  if (excessWith(goodsOf(upload, id)).gt(excessWith(former))) {
    throw new Refusal('already_returned', 'These goods came back on another device already.');
  }
}
