import { batchFields, type LineBatch } from '@/data/stock/batches';
import type { DocType } from '@/domain/documents/documentTypes';
import { listFor } from '@/domain/ledger/stockEntry';
import { type BatchField, batchCells } from '../../../stock/tracking/batchCells';
import { parseBatchDate } from '../../../stock/tracking/batchDates';
import type { BatchSerialSettings } from '../../../stock/tracking/trackingSettings';
import type { EditorLine } from './editorLine';

const blankBatch: LineBatch = { batchNo: '', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };

/** Emptied again, the cells of a line name no batch: its goods would come out of one without a number. */
export const batchOrNone = (batch: LineBatch): LineBatch | null =>
  batch.id || Object.values(batchFields(batch)).some((text) => text?.trim()) ? batch : null;

/** Only where goods come in can somebody enter a new batch: everywhere else a number means one that is there. */
export const takesStoredBatch = (docType: DocType): boolean => listFor(docType)?.newRows === false;

/** The batches on file that a line has had, the last one last. */
export function batchesHad({ batch, before }: EditorLine): readonly LineBatch[] {
  const had = before?.batches ?? [];
  return batch?.id ? [...had.filter(({ id }) => id !== batch.id), batch] : had;
}

/** What somebody typed of a line's batch. The rest came with one on file, and says nothing of another. */
export function typedOf({ batch, before }: EditorLine): LineBatch {
  const { batchNo = '' } = batch ?? {};
  return { ...blankBatch, ...(batch && !batch.id && !before?.typed ? batch : { batchNo, ...before?.typed }) };
}

/**
 * What somebody typed into the cells of a line's batch so far, and the batch that it makes; null for a date that is none. Texts that
 * are there again stand for what they stood for: a month tells less than the day on which a batch expires, and nothing tells its id.
 */
export function withTypedCell(
  line: EditorLine,
  column: BatchField,
  text: string,
  { docType, cfg }: { readonly docType: DocType; readonly cfg: BatchSerialSettings },
): { readonly batch: LineBatch; readonly typed: Partial<LineBatch> } | null {
  const had = batchesHad(line);
  const shown = had.findLast((one) => batchCells(one, cfg)[column] === text);
  const isDate = column === 'exp' || column === 'mfg';
  const field = isDate ? (`${column}Date` as const) : column;
  const date = isDate && parseBatchDate(text, column === 'exp' ? cfg.expiryFormat : cfg.mfgFormat);
  if (!shown && date === 'invalid') return null;
  const typed = {
    batchNo: line.batch?.batchNo ?? '',
    ...line.before?.typed,
    [field]: shown ? shown[field] : isDate ? date : text,
  };
  const again = had.findLast((one) =>
    Object.entries(typed).every(([name, value]) => (Reflect.get(one, name) || '') === (value || '')),
  );
  const isOther = column === 'batchNo' && takesStoredBatch(docType);
  const rest = isOther ? typedOf(line) : (line.batch ?? blankBatch);
  return { typed, batch: again ?? { ...rest, ...typed, id: undefined } };
}
