import type { ItemListRow } from '@/data/items/item';
import { itemsByCodeQuery, itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { OpenEditor } from '../model/editorSession';
import { withBilledCodes } from '../model/scanResults';
import { billedItemIds } from '../returns/tiedToBill';
import { findByScannedCode } from '../state/editorRules';
import { stockPlaceOf } from './stockPlace';

/** Company and godown whose stock counts for the open document, for item queries. */
export const godownOf = ({ store, around }: OpenEditor) => stockPlaceOf(store.getState().state, around().setup);

/** Notes inactive goods that were scanned. With "not found", the user would add the same item again. */
export function noteInactive({ store }: OpenEditor, name: string, codes: readonly string[]): void {
  store.setState(({ scans }) => {
    const others = withBilledCodes(scans, codes);
    return { scans: { ...others, inactive: [...others.inactive, ...codes.map((code) => ({ code, name }))] } };
  });
}

/**
 * Finds the items with exactly this code. On a return, an item of its bill takes precedence. If only an inactive item
 * has the code, notes that item and returns none.
 */
export async function itemsOfCode(editor: OpenEditor, code: string): Promise<ItemListRow[]> {
  const { db } = editor.around().setup.company;
  const billedIds = billedItemIds(editor.store.getState().state);
  if (billedIds.length > 0) {
    const billed = await readQuery(db, itemsByIdQuery(godownOf(editor), billedIds), ItemRepository.mapItems);
    const billedMatches = findByScannedCode(billed, code);
    if (billedMatches.length > 0) return billedMatches;
  }
  const items = findByScannedCode(
    await readQuery(db, itemsByCodeQuery(godownOf(editor), code), ItemRepository.mapItems),
    code,
  );
  const active = items.filter(({ isActive }) => isActive);
  if (items[0] && active.length === 0) noteInactive(editor, items[0].name, [code]);
  return active;
}
