import { goodsOf } from '@/data/documents/returnedGoods';
import type { Row } from '@/data/store/database';
import { goodsLeft } from '@/domain/documents/returnedGoods';
import { Refusal, tellRefusal } from '../refusals';
import { isDraft, isEnded, type Upload } from '../upload';
import { linesOf, returnsOf } from './returnsOf';

/**
 * What was given free comes back with the last of its line, and what was charged beside the goods with the last of all. Of two
 * devices that each took back a part, neither knew that it was the last: both returns stay, and who comes second is told.
 */
export function tellReturnedApart(upload: Upload): void {
  const made = upload.records.filter(({ table, op, after }) => {
    return table === 'invoices' && op === 'PUT' && after.ref_invoice_id && !isDraft(after) && !isEnded(after);
  });
  // Once for each bill, however many of its returns come together.
  for (const [billId, record] of new Map(made.map((one) => [one.after.ref_invoice_id, one]))) {
    const returns = returnsOf(upload, billId);
    if (!returns.some((note) => upload.isUnknown(note))) continue;

    const [billed, back] = [linesOf(upload, billId), returns.flatMap(({ id }) => linesOf(upload, id))];
    const left = [...goodsLeft(goodsOf(billed), goodsOf(back)).left.values()];
    const isCharge = ({ kind }: Row) => kind === 'charge';
    const lacksFree = left.some(({ qty, freeQty }) => qty.isZero() && freeQty.gt(0));
    const lacksCharges = left.every(({ qty }) => qty.isZero()) && billed.some(isCharge) && !back.some(isCharge);
    if (!lacksFree && !lacksCharges) continue;
    const [line] = billed;
    const name = `${upload.row('invoices', billId)?.number ?? ''}`;
    // Named after a line of the bill: told of the return, the device would take that back.
    const piece = { ...record, table: 'invoice_lines', id: `${line?.id}`, data: { name } } as const;
    const refusal = new Refusal('returned_apart', 'Another device took back goods of the same bill.');
    tellRefusal(upload.store, refusal, { sender: upload.sender, changes: [piece] });
  }
}
