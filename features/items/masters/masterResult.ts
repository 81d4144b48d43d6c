import type { MasterRepository } from '@/data/items/masterRepository';
import type { SaveResult } from '../../shared/editing/saveResult';

/** The result of a change to a category or unit. Failed writes throw instead. */
export type MasterResult = SaveResult<{ readonly undo?: () => Promise<void> }>;

/** Deletes a category or unit. Undo restores the same row, so that items with this category or unit have it again. */
export async function removeMaster(
  masters: MasterRepository,
  table: 'categories' | 'units',
  id: string,
): Promise<MasterResult> {
  await masters.softDelete(table, id);
  return { ok: true, id, undo: () => masters.update(table, id, { deleted_at: null }) };
}
