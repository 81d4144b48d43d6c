import { batchFields, type LineBatch } from '@/data/stock/batches';
import type { DocType } from '@/domain/documents/documentTypes';
import { listFor } from '@/domain/ledger/stockEntry';
import { type BatchField, batchCells } from '../../../stock/tracking/batchCells';
import { parseBatchDate } from '../../../stock/tracking/batchDates';
import type { BatchSerialSettings } from '../../../stock/tracking/trackingSettings';
import type { EditorLine } from './editorLine';

export const blankBatch: LineBatch = { batchNo: '', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };

/** Emptied again, the cells of a line name no batch: its goods would come out of one without a number. */
export const batchOrNone = (batch: LineBatch): LineBatch | null =>
  batch.id || Object.values(batchFields(batch)).some((text) => text?.trim()) ? batch : null;

/** Only where goods come in can somebody enter a new batch: everywhere else a number means one that is there. */
export const takesStoredBatch = (docType: DocType): boolean => listFor(docType)?.newRows === false;

/** The batches on file that a line has had, the last one last. */
export function batchesHad({ batch, before }: Pick<EditorLine, 'batch' | 'before'>): readonly LineBatch[] {
  const had = before?.batches ?? [];
  return batch?.id ? [...had.filter(({ id }) => id !== batch.id), batch] : had;
}

/** What somebody typed, and what did not come with the last batch on file. */
export function typedDetails(line: EditorLine): Partial<LineBatch> {
  const { batchNo: _, ...came } = batchFields(batchesHad(line).at(-1) ?? blankBatch);
  const typed = Object.entries(batchFields(line.batch ?? blankBatch));
  return Object.fromEntries(
    typed.filter(([name, value]) => name in came && value && value !== Reflect.get(came, name)),
  );
}

function typedCell(column: BatchField, text: string, cfg: BatchSerialSettings): Partial<LineBatch> | null {
  if (column === 'mrp') return { mrp: text.trim() || null };
  if (column !== 'exp' && column !== 'mfg') return { [column]: text };
  const date = parseBatchDate(text, column === 'exp' ? cfg.expiryFormat : cfg.mfgFormat);
  if (date === 'invalid') return null;
  return column === 'exp' ? { expDate: date } : { mfgDate: date };
}

const columnFields = { exp: 'expDate', mfg: 'mfgDate' } as const;

/**
 * The batch of a line after somebody typed into one of its cells; null for a date that is none. Texts that are there again stand
 * for what they stood for: a month tells less than the day on which a batch expires, and nothing tells its id.
 */
export function withTypedCell(
  line: EditorLine,
  column: BatchField,
  text: string,
  { docType, cfg }: { readonly docType: DocType; readonly cfg: BatchSerialSettings },
): LineBatch | null {
  const had = batchesHad(line);
  const field = column === 'exp' || column === 'mfg' ? columnFields[column] : column;
  const shows = (one: LineBatch) => batchCells(one, cfg)[column] === text;
  const last = had.findLast(shows);
  const typed = last ? { [field]: last[field] } : typedCell(column, text, cfg);
  if (!typed) return null;
  const present = line.batch ?? blankBatch;
  const changed: LineBatch = { ...present, ...typed, id: undefined };
  if (!takesStoredBatch(docType)) {
    const cells = JSON.stringify(batchCells(changed, cfg));
    return had.findLast((one) => JSON.stringify(batchCells(one, cfg)) === cells) ?? changed;
  }
  // What came with the batch that was picked, like its expiry, is not typed: it says nothing of another one.
  const own = { ...typedDetails(line), ...typed };
  const again = had.findLast((one) => {
    const fields = batchFields(one);
    const isNumber = column === 'batchNo' || one.batchNo === present.batchNo;
    return isNumber && shows(one) && Object.entries(own).every(([name, value]) => Reflect.get(fields, name) === value);
  });
  return again ?? (column === 'batchNo' ? { ...blankBatch, ...own } : changed);
}
