import { type ActionResult, useAction } from '../../shared/editing/useAction';
import type { MasterResult } from './masterResult';

/** Deletes a category or unit, and shows a snackbar with its name and "Undo". */
export function useRemoveMaster<Entry>(remove: (entry: Entry) => Promise<MasterResult>) {
  return useAction(async (entry: Entry, name: string): Promise<ActionResult> => {
    const result = await remove(entry);
    return result.ok ? { ...result, message: 'items_deletedNamed', values: { name } } : result;
  }).run;
}
