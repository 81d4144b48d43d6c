import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/**
 * The godown that a document takes stock from. Null means all godowns, while the company has them switched off: there
 * is no field then to choose another one, and goods that were moved there could not be sold.
 */
export const stockGodownOf = (
  { branchId }: Pick<EditorState, 'branchId'>,
  { settings }: Pick<EditorSetup, 'settings'>,
): string | null => (settings.godowns ? branchId : null);

/** Company and godown whose stock counts for the document, for item queries. */
export const stockPlaceOf = (state: Pick<EditorState, 'branchId'>, setup: EditorSetup) => ({
  companyId: setup.company.companyId,
  branchId: stockGodownOf(state, setup),
});
