import { goodsOf } from '@/data/documents/billReturns';
import { documentFactsOf } from '@/data/documents/documentTies';
import type { Row } from '@/data/store/database';
import { readJson } from '@/data/store/jsonText';
import { changeRefusal, noTies } from '@/domain/documents/documentChange';
import { goodsLeft } from '@/domain/documents/goodsLeft';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { CompanyRow } from '../../store/companyRows';
import { Refusal, tellRefusal } from '../refusals';
import { isDraft, isEnded, type Upload } from '../upload';
import { linesOf, returnsOf } from './returnsOf';

/**
 * What was given free comes back with the last of its line, and what was charged beside the goods with the last of all. Of two
 * devices that each took back a part, neither knew that it was the last.
 */
function lacksRest(upload: Upload, billId: unknown, returns: readonly CompanyRow[]): boolean {
  if (!returns.some((note) => upload.isUnknown(note))) return false;
  const [billed, back] = [linesOf(upload, billId), returns.flatMap(({ id }) => linesOf(upload, id))];
  const left = [...goodsLeft(goodsOf(billed), goodsOf(back)).left.values()];
  const isCharge = ({ kind }: Row) => kind === 'charge';
  const lacksFree = left.some(({ qty, freeQty }) => qty.isZero() && freeQty.gt(0));
  return lacksFree || (left.every(({ qty }) => qty.isZero()) && billed.some(isCharge) && !back.some(isCharge));
}

/**
 * Whether another device has corrected the bill as it could not have, had it known of what came back: its price, its discount,
 * its points. The goods then came back at what they had cost before.
 */
function isCorrectedApart(upload: Upload, billId: unknown, returns: readonly CompanyRow[]): boolean {
  const [former] = upload
    .rowsWith('invoice_revisions', 'invoice_id', billId)
    .filter((revision) => upload.isUnknown(revision))
    .sort((a, b) => Number(a.data.revision) - Number(b.data.revision));
  const said = readJson(`${former?.data.snapshot ?? ''}`);
  if (!isJsonObject(said) || !isJsonObject(said.invoice) || !Array.isArray(said.lines)) return false;
  const factsOf = (id: unknown) => documentFactsOf({ id, ...upload.row('invoices', id) }, linesOf(upload, id));
  const ties = { ...noTies, returns: returns.map(({ id }) => factsOf(id)) };
  return changeRefusal(documentFactsOf(said.invoice, said.lines), factsOf(billId), ties) !== null;
}

/** The goods are back on the shelf and the customer has the money, so whatever another device did to the bill, both stay. */
export function tellReturnedApart(upload: Upload): void {
  const made = upload.records.filter(({ table, after }) => {
    return table === 'invoices' && after.ref_invoice_id && !isDraft(after) && !isEnded(after);
  });
  // Once for each bill, however many of its returns come together.
  for (const [billId, record] of new Map(made.map((one) => [one.after.ref_invoice_id, one]))) {
    const returns = returnsOf(upload, billId);
    const isCorrected = isCorrectedApart(upload, billId, returns);
    if (!isCorrected && !lacksRest(upload, billId, returns)) continue;
    const [line] = linesOf(upload, billId);
    const name = `${upload.row('invoices', billId)?.number ?? ''}`;
    // Named after a line of the bill: told of the return, the device would take that back.
    const piece = { ...record, table: 'invoice_lines', id: `${line?.id}`, data: { name } } as const;
    const told = isCorrected
      ? 'Another device corrected the bill.'
      : 'Another device took back goods of the same bill.';
    tellRefusal(upload.store, new Refusal('returned_apart', told), { sender: upload.sender, changes: [piece] });
  }
}
