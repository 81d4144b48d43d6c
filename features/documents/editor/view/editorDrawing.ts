import type { EditorActions } from '../actions/editorActions';
import type { EditorFigures } from '../model/editorFigures';
import type { EditorSession } from '../model/editorSession';
import type { EditorSetup } from '../model/useEditorSetup';
import type { LineTotal } from '../totals/computeTotals';
import type { EditorCheck, EditorErrors, EditorField, LineField, PaidRowField } from '../totals/validateEditor';
import type { EditorFields } from './editorFields';
import type { EditorRecords } from './useEditorRecords';

export const errorReaders = (errors: EditorErrors) => ({
  error: (field: EditorField) => errors[field] ?? null,
  lineError: (key: string, field: LineField) => errors[`line:${key}:${field}`] ?? null,
  rowError: (key: string, field: PaidRowField) => errors[`paid:${key}:${field}`] ?? null,
});

/** The data of one render, from which the parts of the form are computed. */
export interface EditorDrawing {
  readonly session: EditorSession;
  readonly setup: EditorSetup;
  readonly records: EditorRecords;
  readonly figures: EditorFigures;
  readonly checks: EditorCheck;
  /** Functions that return the error to show at a field. Before the first attempt to save, they return null. */
  readonly errors: ReturnType<typeof errorReaders>;
  readonly show: EditorFields;
  /** Whether the document sells goods or services, and GST is charged on it. */
  readonly chargesGst: boolean;
  readonly lineTotal: (key: string) => LineTotal | null;
  readonly actions: EditorActions;
}
