import type { PlainMessageId } from '@/core/messages/useT';
import type { MasterRepository } from '@/data/items/masterRepository';

/** How a change of a category or a unit ended. A write that fails throws instead. */
export type MasterResult =
  | { readonly ok: true; readonly id: string; readonly undo?: () => Promise<void> }
  | { readonly ok: false; readonly message: PlainMessageId };

export const masterRefused = (message: PlainMessageId): MasterResult => ({ ok: false, message });

/** The undo brings the row back under its id, so that the items which point to it are whole again. */
export async function removeMaster(
  masters: MasterRepository,
  table: 'categories' | 'units',
  id: string,
): Promise<MasterResult> {
  await masters.softDelete(table, id);
  return { ok: true, id, undo: () => masters.update(table, id, { deleted_at: null }) };
}
