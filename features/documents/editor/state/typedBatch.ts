import { batchFields, type LineBatch } from '@/data/stock/batches';
import type { DocType } from '@/domain/documents/documentTypes';
import { listFor } from '@/domain/ledger/stockEntry';
import { ungrouped } from '../../../shared/values/parseAmount';
import { type BatchField, batchCells, isMrp } from '../../../stock/tracking/batchCells';
import { parseBatchDate } from '../../../stock/tracking/batchDates';
import type { BatchSerialSettings } from '../../../stock/tracking/trackingSettings';
import type { EditorLine } from './editorLine';

const blankBatch: LineBatch = { batchNo: '', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };

/**
 * Returns null for a batch whose fields are all empty. Its goods would otherwise be counted in a batch without a
 * number.
 */
export const batchOrNone = (batch: LineBatch): LineBatch | null =>
  batch.id || Object.values(batchFields(batch)).some((text) => text?.trim()) ? batch : null;

/** Whether a batch number always means a stored batch. Only purchases and purchase orders can add new batches. */
export const takesStoredBatch = (docType: DocType): boolean => listFor(docType)?.newRows === false;

/** Stored batches that the line has or had, the latest one last. */
export function storedBatchesOf({ batch, before }: EditorLine): readonly LineBatch[] {
  const storedBatches = before?.batches ?? [];
  return batch?.id ? [...storedBatches.filter(({ id }) => id !== batch.id), batch] : storedBatches;
}

/** Returns the changed fields of a line whose batch was found not to be in stock. */
export const notInStockFields = ({ batch, before }: EditorLine) => ({ before: { ...before, batchNotInStock: batch } });

/**
 * Returns the batch number, and the other batch fields that the user typed. Other details of a stored batch are left
 * out, since they do not apply to a different batch.
 */
export function typedOf({ batch, before }: EditorLine): LineBatch {
  const { batchNo = '' } = batch ?? {};
  return { ...blankBatch, ...(batch && !batch.id && !before?.typed ? batch : { batchNo, ...before?.typed }) };
}

/**
 * Enters text into a batch field of a line. Returns the batch and the typed fields, or null for an invalid date or MRP.
 */
export function withTypedCell(
  line: EditorLine,
  column: BatchField,
  text: string,
  { docType, cfg }: { readonly docType: DocType; readonly cfg: BatchSerialSettings },
): { readonly batch: LineBatch; readonly typed: Partial<LineBatch> } | null {
  const storedBatches = storedBatchesOf(line);
  // A field may show less than the stored value, e.g. an expiry date without its day. If a stored batch of this line
  // shows the typed text, that batch's exact value is used.
  const batchShowingText = storedBatches.findLast((storedBatch) => batchCells(storedBatch, cfg)[column] === text);
  const isDate = column === 'exp' || column === 'mfg';
  const field = isDate ? (`${column}Date` as const) : column;
  const date = isDate && parseBatchDate(text, column === 'exp' ? cfg.expiryFormat : cfg.mfgFormat);
  const entered = column === 'mrp' ? ungrouped(text) : text;
  const isRefused = date === 'invalid' || (column === 'mrp' && entered !== '' && !isMrp(entered));
  if (!batchShowingText && isRefused) return null;
  const typed = {
    batchNo: line.batch?.batchNo ?? '',
    ...line.before?.typed,
    [field]: batchShowingText ? batchShowingText[field] : isDate ? date : entered,
  };
  const matchingBatch = storedBatches.findLast((storedBatch) =>
    Object.entries(typed).every(([name, value]) => (Reflect.get(storedBatch, name) || '') === (value || '')),
  );
  const meansOtherBatch = column === 'batchNo' && takesStoredBatch(docType);
  const rest = meansOtherBatch ? typedOf(line) : (line.batch ?? blankBatch);
  return { typed, batch: matchingBatch ?? { ...rest, ...typed, id: undefined } };
}
