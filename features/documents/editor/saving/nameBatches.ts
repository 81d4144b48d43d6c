import { batchFields, type LineBatch, namedBatch } from '@/data/stock/batches';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { stockSign } from '@/domain/ledger/stockEntry';
import { toDecimal } from '@/domain/money/decimal';
import type { KnownBatch } from '@/domain/stock/meantBatch';
import type { SaveRefusal } from '../../../shared/editing/saveResult';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { BatchApplyOptions } from '../reducer/editorAction';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { findLine, withQuickLine } from '../state/lineNumbers';
import { notInStockFields, takesStoredBatch, typedOf } from '../state/typedBatch';

/**
 * The batches on the bill that is being returned. Their stock is set to 1: they may be sold out, and the search prefers
 * batches in stock.
 */
function billedBatches({ returning }: EditorState): KnownBatch[] {
  const billed = returning?.lines.flatMap(({ line: { itemId, batch } }) =>
    itemId && batch?.id ? [[batch.id, { ...batchFields(batch), id: batch.id, itemId, stock: '1' }] as const] : [],
  );
  return [...new Map(billed).values()];
}

/** Returns the stored batch that fits the typed details, `batch` itself if none fits, or null if several do. */
function meantOn(line: EditorLine, itemId: string, batch: LineBatch, known: readonly KnownBatch[]): LineBatch | null {
  const typedBatch = typedOf(line);
  const named = namedBatch(itemId, typedBatch, known);
  return named === typedBatch ? batch : named;
}

/**
 * Replaces typed batches by the stored batches that they mean, and notes which typed batches are not in stock.
 * Returns a refusal if a typed batch can mean several. A save passes no `pricing`, so that prices stay.
 */
export async function nameBatches(editor: OpenEditor, pricing?: BatchApplyOptions): Promise<SaveRefusal | null> {
  const { state, baseline } = editor.store.getState();
  const stored = state.invoiceId && baseline;
  if (!takesStoredBatch(state.docType)) return null;
  const typed = withQuickLine(state).lines.flatMap((line) => {
    const { key, itemId, batch } = line;
    const isTyped = batch && !batch.id && (!stored || findLine(stored, key)?.batch !== batch);
    return itemId && isTyped ? [{ line, itemId, batch }] : [];
  });
  if (typed.length === 0) return null;
  const { db, companyId } = editor.around().setup.company;
  const itemIds = [...new Set(typed.map(({ itemId }) => itemId))];
  const query = BatchSerialRepository.knownBatchesQuery(companyId, itemIds, state.invoiceId ?? '');
  // If this query fails, the save goes on, since the finalizer finds the batch again.
  const onFile = await readQuery(db, query, BatchSerialRepository.mapBatches).catch(() => null);
  const billed = billedBatches(state);
  const takesStock = stockSign(state.docType) < 0;
  for (const { line, itemId, batch } of typed) {
    const { key, name: item } = line;
    const isOnReturnedBill = billed.some((each) => each.itemId === itemId);
    const named = meantOn(line, itemId, batch, isOnReturnedBill ? billed : (onFile ?? []));
    if (!named) {
      const values = { item, batch: batch.batchNo.trim() };
      return { ok: false, message: 'bs_err_whichBatch', detail: null, values };
    }
    if (findLine(editor.store.getState().state, key)?.batch !== batch) continue;
    const { typed } = line.before ?? {};
    if (named.id && pricing) dispatchEdit(editor, { type: 'setLineBatch', key, batch: named, typed, opts: pricing });
    else if (named.id) dispatchEdit(editor, { type: 'setLine', key, patch: { batch: named } });
    const isInStock = onFile?.some(({ id, stock }) => id === named.id && toDecimal(stock).gt(0)) ?? true;
    const namedLine = findLine(editor.store.getState().state, key);
    if (takesStock && !isInStock && namedLine)
      dispatchEdit(editor, { type: 'setLine', key, patch: notInStockFields(namedLine) });
  }
  return null;
}
