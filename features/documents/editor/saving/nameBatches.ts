import { batchFields, enteredBatch } from '@/data/stock/batches';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { listFor } from '@/domain/ledger/stockEntry';
import { batchesOfNumber, isNumberAlone, sameBatch } from '@/domain/stock/meantBatch';
import type { SaveRefusal } from '../../../shared/editing/saveResult';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine, withQuickLine } from '../state/lineNumbers';

const unpriced = { batchMrp: false, mrpPrice: false };

/**
 * Where goods leave, a batch of which only the number was typed gets the details of the one that has it: without its expiry the
 * save could not ask about that. Where several have it, none is guessed: the save is refused. What a stored document says
 * stays.
 */
export async function nameBatches(editor: OpenEditor): Promise<SaveRefusal | null> {
  const { state, baseline } = editor.store.getState();
  if (listFor(state.docType)?.newRows !== false) return null;
  const typed = withQuickLine(state).lines.flatMap(({ key, name, itemId, batch }) => {
    const isNew = batch && (!baseline || findLine(baseline, key)?.batch !== batch);
    return itemId && isNew && isNumberAlone({ itemId, ...batchFields(batch) }) ? [{ key, name, itemId, batch }] : [];
  });
  if (typed.length === 0) return null;
  const { db, companyId } = editor.around().setup.company;
  const query = BatchSerialRepository.knownBatchesQuery(companyId, [...new Set(typed.map(({ itemId }) => itemId))]);
  // The books know it again by themselves, so no read fails the save.
  const known = await readQuery(db, query, BatchSerialRepository.mapBatches).catch(() => []);
  for (const { key, name: item, itemId, batch } of typed) {
    const fields = { itemId, ...batchFields(batch) };
    if (!sameBatch(fields, known) && batchesOfNumber(fields, known).length > 1) {
      const values = { item, batch: batch.batchNo.trim() };
      return { ok: false, message: 'bs_err_whichBatch', detail: null, values };
    }
    const { batch: named } = enteredBatch(companyId, itemId, batch, known);
    const isAsTyped = findLine(editor.store.getState().state, key)?.batch === batch;
    if (named !== batch && isAsTyped) dispatchEdit(editor, { type: 'setLineBatch', key, patch: named, opts: unpriced });
  }
  return null;
}
