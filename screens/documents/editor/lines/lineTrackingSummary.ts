import type { T } from '@/core/messages/useT';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import { storedBatchesOf } from '@/features/documents/editor/state/typedBatch';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { batchFacts } from '@/features/stock/tracking/batchCells';

export type TrackingView = DocumentEditor['batchSerial']['cellsView'];

/**
 * The line's batch or serial numbers, e.g. "Batch No. B17 · Exp. Date 03/2027". A dash means that no batch was chosen.
 */
export function lineTrackingSummary({ cells, columns, labels, serialCell }: TrackingView, line: EditorLine): string {
  const batch = line.batch && cells(line);
  return [
    (batch?.batchNo || line.tracking === 'batch') && columns.batchNo && `${labels.batchNo} ${batch?.batchNo || '—'}`,
    batch && batchFacts(batch, { fields: columns, labels }, ['exp', 'mrp', 'modelNo', 'size', 'mfg']),
    serialCell(line).show && `${labels.serial}: ${line.serialNos.join(', ') || '0'}`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * Says that the typed batch of a line is not in stock, and which batch the line had before. Its goods would otherwise
 * stay in stock unnoticed, e.g. after a typing error in the MRP.
 */
export function batchWarning(view: TrackingView, line: EditorLine, t: T): string | null {
  if (!line.batch || line.batch !== line.before?.batchNotInStock) return null;
  const former = storedBatchesOf(line).findLast(({ id }) => id !== line.batch?.id);
  return former
    ? t('bs_notInStockBefore', { batch: lineTrackingSummary(view, { ...line, batch: former }) })
    : t('bs_notInStock');
}
