import type { EditorLine } from '@/features/documents/editor/state/editorLine';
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
