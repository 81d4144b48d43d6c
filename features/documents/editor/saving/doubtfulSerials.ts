import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { stockSign } from '@/domain/ledger/stockEntry';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { notInStockWarning, type SerialWarning } from '../../../stock/tracking/serialDialogState';
import type { OpenEditor } from '../model/editorSession';
import type { EditorState } from '../state/editorState';
import { withQuickLine } from '../state/lineNumbers';

export interface DoubtfulSerial {
  readonly id: string;
  /** Name of the item. */
  readonly name: string;
  readonly warning: SerialWarning;
}

/** Finds serial numbers that the user should check, e.g. because the phone on this bill was already sold. */
export async function doubtfulSerials({ store, around }: OpenEditor): Promise<readonly DoubtfulSerial[]> {
  const { state, baseline } = store.getState();
  const { db, companyId } = around().setup.company;
  const sign = stockSign(state.docType);
  const serialsOf = ({ lines }: EditorState) =>
    lines.flatMap(({ itemId, name, serialNos }) =>
      itemId ? serialNos.map((no) => ({ id: BatchSerial.serialId(companyId, itemId, no), name, no })) : [],
    );
  const byId = (form: EditorState) => Map.groupBy(serialsOf(form), ({ id }) => id);
  const storedSerials: ReturnType<typeof byId> = state.invoiceId && baseline ? byId(baseline) : new Map();
  const isAdded = ([id, places]: [string, unknown[]]) => places.length > (storedSerials.get(id)?.length ?? 0);
  const addedSerials = sign === 0 ? [] : [...byId(withQuickLine(state))].filter(isAdded);
  if (addedSerials.length === 0) return [];

  const query = BatchSerialRepository.serialsByIdQuery(
    addedSerials.map(([id]) => id),
    state.invoiceId ?? undefined,
  );
  // If this query fails, the document is saved without checking the stock.
  const stored = await readQuery(db, query, BatchSerialRepository.mapSerials).catch(() => []);
  const known = new Map(stored.map((serial) => [serial.id, serial]));
  return addedSerials.flatMap(([id, [serial, duplicate]]): DoubtfulSerial[] => {
    if (!serial) return [];
    const { name, no } = serial;
    // The number is on the document twice, e.g. because two orders with the same piece are billed together.
    if (duplicate) return [{ id, name, warning: { serialNo: no, kind: 'twice' } }];
    const { stock = 0, wentOut = false, lastBill } = known.get(id) ?? {};
    if (sign > 0) return stock > 0 ? [{ id, name, warning: { serialNo: no, kind: 'in_stock' } }] : [];
    return stock <= 0 && wentOut ? [{ id, name, warning: notInStockWarning(no, lastBill) }] : [];
  });
}
