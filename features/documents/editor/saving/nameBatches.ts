import { batchFields, enteredBatch } from '@/data/stock/batches';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { listFor } from '@/domain/ledger/stockEntry';
import { isNumberAlone } from '@/domain/stock/meantBatch';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine, withQuickLine } from '../state/lineNumbers';

const unpriced = { batchMrp: false, mrpPrice: false };

/**
 * Where goods leave, a batch of which only the number was typed gets the details of the one that has it: without its expiry the
 * save could not ask about that. What a stored document says stays.
 */
export async function nameBatches(editor: OpenEditor): Promise<void> {
  const { state, baseline } = editor.store.getState();
  if (listFor(state.docType)?.newRows !== false) return;
  const typed = withQuickLine(state).lines.flatMap(({ key, itemId, batch }) => {
    const isNew = batch && (!baseline || findLine(baseline, key)?.batch !== batch);
    return itemId && isNew && isNumberAlone({ itemId, ...batchFields(batch) }) ? [{ key, itemId, batch }] : [];
  });
  if (typed.length === 0) return;
  const { db, companyId } = editor.around().setup.company;
  const query = BatchSerialRepository.knownBatchesQuery(companyId, [...new Set(typed.map(({ itemId }) => itemId))]);
  // The books know it again by themselves, so no read fails the save.
  const known = await readQuery(db, query, BatchSerialRepository.mapBatches).catch(() => []);
  for (const { key, itemId, batch } of typed) {
    const { batch: named } = enteredBatch(companyId, itemId, batch, known);
    const isAsTyped = findLine(editor.store.getState().state, key)?.batch === batch;
    if (named !== batch && isAsTyped) dispatchEdit(editor, { type: 'setLineBatch', key, patch: named, opts: unpriced });
  }
}
