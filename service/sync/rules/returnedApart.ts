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
 * Whether the goods of a bill were returned completely, but not the free goods or charges that belong to them. This
 * happens if two devices each return a part.
 */
function lacksRest(upload: Upload, billId: unknown, returns: readonly CompanyRow[]): boolean {
  if (!returns.some((note) => upload.isUnknown(note))) return false;
  const [billed, returnedLines] = [linesOf(upload, billId), returns.flatMap(({ id }) => linesOf(upload, id))];
  const remaining = [...goodsLeft(goodsOf(billed), goodsOf(returnedLines)).left.values()];
  const isCharge = ({ kind }: Row) => kind === 'charge';
  const lacksFree = remaining.some(({ qty, freeQty }) => qty.isZero() && freeQty.gt(0));
  return (
    lacksFree || (remaining.every(({ qty }) => qty.isZero()) && billed.some(isCharge) && !returnedLines.some(isCharge))
  );
}

/**
 * Whether another device has edited the bill in a way that its returns forbid, e.g. with a new price. That device did
 * not know of the returns.
 */
function isCorrectedApart(upload: Upload, billId: unknown, returns: readonly CompanyRow[]): boolean {
  const [former] = upload
    .rowsWith('invoice_revisions', 'invoice_id', billId)
    .filter((revision) => upload.isUnknown(revision))
    .sort((a, b) => Number(a.data.revision) - Number(b.data.revision));
  const formerState = readJson(`${former?.data.snapshot ?? ''}`);
  if (!isJsonObject(formerState) || !isJsonObject(formerState.invoice) || !Array.isArray(formerState.lines))
    return false;
  const factsOf = (id: unknown) => documentFactsOf({ id, ...upload.row('invoices', id) }, linesOf(upload, id));
  const ties = { ...noTies, returns: returns.map(({ id }) => factsOf(id)) };
  return changeRefusal(documentFactsOf(formerState.invoice, formerState.lines), factsOf(billId), ties) !== null;
}

/**
 * Tells a device that its return conflicts with a change by another device. Both changes are kept, since the goods and
 * the money have already changed hands.
 */
export function tellReturnedApart(upload: Upload): void {
  const savedReturns = upload.records.filter(({ table, after }) => {
    return table === 'invoices' && after.ref_invoice_id && !isDraft(after) && !isEnded(after);
  });
  // One notice for each bill, even if several of its returns are uploaded together.
  for (const [billId, record] of new Map(savedReturns.map((one) => [one.after.ref_invoice_id, one]))) {
    const returns = returnsOf(upload, billId);
    const isCorrected = isCorrectedApart(upload, billId, returns);
    if (!isCorrected && !lacksRest(upload, billId, returns)) continue;
    const [line] = linesOf(upload, billId);
    const name = `${upload.row('invoices', billId)?.number ?? ''}`;
    // The notice names a line of the bill. If it named the return, the device would undo the return.
    const piece = { ...record, table: 'invoice_lines', id: `${line?.id}`, data: { name } } as const;
    const message = isCorrected
      ? 'Another device corrected the bill.'
      : 'Another device took back goods of the same bill.';
    tellRefusal(upload.store, new Refusal('returned_apart', message), { sender: upload.sender, changes: [piece] });
  }
}
