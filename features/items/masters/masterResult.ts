import type { MasterRepository } from '@/data/items/masterRepository';
import type { SaveResult } from '../../shared/editing/saveResult';

/** How a change of a category or a unit ended. A write that fails throws instead. */
export type MasterResult = SaveResult<{ readonly undo?: () => Promise<void> }>;

/** The undo brings the row back under its id, so that the items which point to it are whole again. */
export async function removeMaster(
  masters: MasterRepository,
  table: 'categories' | 'units',
  id: string,
): Promise<MasterResult> {
  await masters.softDelete(table, id);
  return { ok: true, id, undo: () => masters.update(table, id, { deleted_at: null }) };
}
