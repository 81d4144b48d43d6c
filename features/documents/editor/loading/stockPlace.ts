import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorState } from '../state/editorState';

/**
 * The godown from whose stock a document takes. Null for all of them while godowns are switched off: no field could choose the
 * second one, and what was moved there before could not be sold.
 */
export const stockGodownOf = (
  { branchId }: Pick<EditorState, 'branchId'>,
  { settings }: Pick<EditorSetup, 'settings'>,
): string | null => (settings.godowns ? branchId : null);

/** Where the stock of its items is counted. */
export const stockPlaceOf = (state: Pick<EditorState, 'branchId'>, setup: EditorSetup) => ({
  companyId: setup.company.companyId,
  branchId: stockGodownOf(state, setup),
});
