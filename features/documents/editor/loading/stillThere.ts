import { BatchSerialRepository, type SerialStock } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { serialCount } from '@/domain/stock/serialCapacity';
import type { EditorSetup } from '../model/useEditorSetup';
import { syncDiscount } from '../reducer/linePrices';
import { withReturnShares } from '../returns/shares';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineNumbers } from '../state/lineNumbers';
import { lineQtyText } from '../state/numberTexts';

/** The line with as much of its goods as is there, in its unit. What was paid for goes first. */
function withQty(line: EditorLine, there: Decimal): EditorLine[] {
  const { qty, freeQty } = lineNumbers(line);
  if (there.gte(qty.plus(freeQty))) return [line];
  if (there.lte(0)) return [];
  const paid = Decimal.min(qty, there);
  const free = there.minus(paid);
  const texts = { qty: lineQtyText(paid), freeQty: free.isZero() ? '' : lineQtyText(free) };
  return [syncDiscount({ ...line, ...texts, freeAuto: line.freeAuto && paid.lt(qty) })];
}

/**
 * A new return proposes what can come back. Of a purchase that are the pieces, and of a batch as much, that are still here; of a
 * sale those numbers that the customer has, and that did not come back by another way or were sold to somebody else since.
 */
export async function onlyStillThere(
  state: EditorState,
  { company: { db, companyId } }: Pick<EditorSetup, 'company'>,
): Promise<EditorState> {
  const { serialsByIdQuery, mapSerials, knownBatchesQuery, mapBatches } = BatchSerialRepository;
  const bought = state.docType === 'debit_note';
  const idOf = ({ itemId }: EditorLine, serialNo: string) => BatchSerial.serialId(companyId, itemId ?? '', serialNo);
  const numbers = state.lines.flatMap((line) => line.serialNos.map((serialNo) => idOf(line, serialNo)));
  const batched = bought ? state.lines.flatMap(({ itemId, batch }) => (itemId && batch?.id ? itemId : [])) : [];
  const [serials, batches] = await Promise.all([
    numbers.length > 0 ? readQuery(db, serialsByIdQuery(numbers), mapSerials) : [],
    batched.length > 0 ? readQuery(db, knownBatchesQuery(companyId, [...new Set(batched)]), mapBatches) : [],
  ]);
  if (serials.length + batches.length === 0) return state;

  const isThere = ({ stock, lastBill }: SerialStock) =>
    bought ? stock > 0 : stock <= 0 && (!lastBill || lastBill.invoiceId === state.refInvoiceId);
  const gone = new Set(serials.flatMap((serial) => (isThere(serial) ? [] : serial.id)));
  const held = new Map(batches.map(({ id, stock }) => [id, toDecimal(stock)]));
  const lines = state.lines.flatMap((line) => {
    const { serialNos, batch, serialFactor } = line;
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    const all = qty.plus(freeQty);
    const stock = held.get(batch?.id ?? '');
    if (stock && batch?.id) {
      held.set(batch.id, stock.minus(all.div(unitFactor)));
      return withQty(line, Decimal.max(stock, zero).times(unitFactor));
    }
    const present = serialNos.filter((serialNo) => !gone.has(idOf(line, serialNo)));
    if (present.length === serialNos.length) return [line];
    const missing = serialCount('0', '', serialNos.length - present.length, line.unitFactor, serialFactor).qty;
    return withQty({ ...line, serialNos: present }, all.minus(missing));
  });
  return withReturnShares({ ...state, lines });
}
