import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/**
 * Returns the godown whose stock counts for a document, or null for the stock of all godowns. If godowns are switched
 * off, all of them count, because the form has no field to choose one.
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
