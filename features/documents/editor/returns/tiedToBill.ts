import { inUnit } from '@/data/documents/conversionSource';
import { batchFields } from '@/data/stock/batches';
import { zero } from '@/domain/money/decimal';
import { fold } from '@/domain/stock/fold';
import { mayBeBatch } from '@/domain/stock/meantBatch';
import { serialCount } from '@/domain/stock/serialCapacity';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isLiveLine, lineNumbers } from '../state/lineNumbers';
import type { ReturnableLine, ReturningBill } from './returningBill';

/** Whether the document can have this place of supply. A return can keep its own place, or get that of its bill. */
export const maySupplyTo = ({ refInvoiceId, returning, placeOfSupply }: EditorState, place: string): boolean =>
  !refInvoiceId || place === placeOfSupply || place === returning?.placeOfSupply;

/** Ids of the items that are left to return of the bill. Empty if the document is not the return of a bill. */
export const billedItemIds = ({ returning }: Pick<EditorState, 'returning'>): string[] => [
  ...new Set(returning?.lines.flatMap(({ line }) => line.itemId ?? [])),
];

export const sameGoods = (one: EditorLine, other: EditorLine) =>
  one.itemId === other.itemId && (one.itemId !== null || one.name.trim() === other.name.trim());

/**
 * Whether the batch on a line of the return can be the batch of the bill line. A batch that is still being typed has no
 * id, so its number and other details are compared.
 */
function sameBatch({ batch }: EditorLine, { batch: billed }: EditorLine): boolean {
  if (!batch?.batchNo) return true;
  if (!billed) return false;
  if (batch.id && billed.id) return batch.id === billed.id;
  return mayBeBatch({ itemId: '', ...batchFields(batch) }, { itemId: '', ...batchFields(billed) });
}

/** Whether all serial numbers of a line are on the bill line, and were not returned yet. */
function hasSerials({ serialNos }: EditorLine, billed: EditorLine): boolean {
  if (serialNos.length === 0 || serialNos === billed.serialNos) return true;
  const sold = new Set(billed.serialNos.map(fold));
  return serialNos.every((serialNo) => sold.has(fold(serialNo)));
}

const matches = (line: EditorLine, { line: billed }: ReturnableLine) =>
  sameGoods(line, billed) && sameBatch(line, billed) && hasSerials(line, billed);

/**
 * Like `matches`, but also accepts a batch or serial numbers that the bill line does not have: the item may not have
 * been tracked yet when the bill was made.
 */
function mayMatch(line: EditorLine, { line: billed }: ReturnableLine): boolean {
  if (!sameGoods(line, billed) || (billed.batch && !sameBatch(line, billed))) return false;
  const { qty, freeQty, unitFactor, serialFactor } = billed;
  const numbers = new Set([...billed.serialNos, ...line.serialNos].map(fold));
  return hasSerials(line, billed) || serialCount(qty, freeQty, numbers.size, unitFactor, serialFactor).fits;
}

/** Returns a function that tells whether a line returns goods of the bill. */
export function isBilledBy({ lines }: ReturningBill) {
  const byId = new Map(lines.map((line) => [line.id as string | null, line]));
  return (line: EditorLine) => {
    const billed = byId.get(line.sourceLineId);
    return billed !== undefined && mayMatch(line, billed);
  };
}

/** Gives a line the price, discount and tax of its bill line. A typed price and a chosen unit stay. */
function withBillTerms(line: EditorLine, { id, line: billed }: ReturnableLine): EditorLine {
  const { key, qty, typedQty, serialNos } = line;
  const own = {
    key,
    qty: qty || '1',
    typedQty,
    serialNos,
    batch: line.batch ?? billed.batch,
    freeQty: '',
    sourceLineId: id,
  };
  // The bill line has no second unit if the item got one only after the bill was made. The line of the return then
  // keeps the units that it has.
  const unitChoices = billed.unitChoices ?? line.unitChoices;
  const serialFactor = billed.serialFactor ?? line.serialFactor;
  const linked = { ...billed, ...own, unitChoices, serialFactor, freeAuto: true };
  // An item that was just picked gets the unit of the bill.
  const counted = line.sourceLineId === null ? linked : withUnit(linked, line.unitCode);
  return syncDiscount({ ...counted, ...(line.priceAuto === false && { unitPrice: line.unitPrice, priceAuto: false }) });
}

/** Links each line of a return to the bill line that it returns, whether it was picked, scanned or typed. */
export function tiedToBill(state: EditorState, bill: ReturningBill): EditorState {
  const byId = new Map(bill.lines.map((line) => [line.id as string | null, line]));
  const unreturned = new Map(bill.lines.map(({ id, line }) => [id, lineNumbers(line).qty]));
  const subtract = (line: EditorLine, billed: ReturnableLine) => {
    const own = lineNumbers(line);
    const part = inUnit(own.qty, own, lineNumbers(billed.line));
    unreturned.set(billed.id, (unreturned.get(billed.id) ?? zero).minus(part));
  };
  const all = [...state.lines, state.quick];
  const unlinked = new Set<EditorLine>();
  for (const line of all) {
    if (line.kind !== 'item') continue;
    const own = byId.get(line.sourceLineId);
    const isOwn = own && (matches(line, own) || (mayMatch(line, own) && !bill.lines.some((one) => matches(line, one))));
    if (isOwn) subtract(line, own);
    else if (isLiveLine(line)) unlinked.add(line);
  }
  if (unlinked.size === 0) return state;
  const link = (line: EditorLine): EditorLine => {
    if (!unlinked.has(line)) return line;
    const exactMatches = bill.lines.filter((billed) => matches(line, billed));
    const candidates = exactMatches.length > 0 ? exactMatches : bill.lines.filter((billed) => mayMatch(line, billed));
    const billLine = candidates.find(({ id }) => unreturned.get(id)?.gt(0)) ?? candidates[0];
    if (!billLine) return line;
    const linked = withBillTerms(line, billLine);
    subtract(linked, billLine);
    return linked;
  };
  return { ...state, lines: state.lines.map(link), quick: link(state.quick) };
}
