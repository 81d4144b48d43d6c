import { BatchSerialRepository, type SerialStock } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { Decimal, toDecimal } from '@/domain/money/decimal';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { serialCount } from '@/domain/stock/serialCapacity';
import type { EditorSetup } from '../model/useEditorSetup';
import { syncDiscount } from '../reducer/linePrices';
import { withReturnShares } from '../returns/shares';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineNumbers } from '../state/lineNumbers';
import { lineQtyText } from '../state/numberTexts';

/**
 * Removes goods that can no longer be returned, e.g. a phone that was sold again. Checks serial numbers and, on a
 * return to a supplier, the stock of batches.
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
  // Whether a serial number can be returned. On a return to a supplier, the piece must be in stock. On a customer's
  // return, it must not be in stock, and its latest document, if any, must be the returned bill or a purchase. After
  // another sale, a different customer has the piece. A purchase does not matter, because it may have been entered only
  // after the sale.
  const canReturn = ({ stock, lastBill }: SerialStock) =>
    bought
      ? stock > 0
      : stock <= 0 && (!lastBill || lastBill.docType === 'purchase' || lastBill.invoiceId === state.refInvoiceId);
  const goneSerials = new Set(serials.flatMap((serial) => (canReturn(serial) ? [] : serial.id)));
  const batchStock = new Map(batches.map(({ id, stock }) => [id, toDecimal(stock)]));
  const lines = state.lines.flatMap((line): EditorLine[] => {
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    const total = qty.plus(freeQty);
    const serialNos = line.serialNos.filter((serialNo) => !goneSerials.has(idOf(line, serialNo)));
    const missingSerials = line.serialNos.length - serialNos.length;
    const withSerials = total.minus(serialCount('0', '', missingSerials, line.unitFactor, line.serialFactor).qty);
    const id = line.batch?.id ?? '';
    const stock = batchStock.get(id);
    if (stock) batchStock.set(id, stock.minus(total.div(unitFactor)));
    const available = Decimal.min(withSerials, stock?.times(unitFactor) ?? total);
    if (available.gte(total)) return [line];
    // The available quantity counts as paid goods first, and only the rest as free goods.
    const paid = Decimal.min(qty, available);
    const free = available.gt(paid) ? lineQtyText(available.minus(paid)) : '';
    const part = { serialNos, qty: lineQtyText(paid), freeQty: free, freeAuto: false };
    return paid.gt(0) ? [syncDiscount({ ...line, ...part })] : [];
  });
  const leftOut = state.lines.some((line, at) => line !== lines[at]);
  const returning = state.returning && { ...state.returning, leftOut };
  return withReturnShares({ ...state, lines, returning });
}
