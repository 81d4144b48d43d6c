import type { ItemListRow } from '@/data/items/item';
import { itemsByCodeQuery, itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { OpenEditor } from '../model/editorSession';
import { billedItemIds } from '../returns/tiedToBill';
import { findByScannedCode } from '../state/editorRules';
import { stockPlaceOf } from './stockPlace';

/** Company and godown whose stock counts for the open document, for item queries. */
export const godownOf = ({ store, around }: OpenEditor) => stockPlaceOf(store.getState().state, around().setup);

/** Finds the items with exactly this code. On a return, an item of its bill takes precedence. */
export async function itemsOfCode(editor: OpenEditor, code: string): Promise<ItemListRow[]> {
  const { db } = editor.around().setup.company;
  const billedIds = billedItemIds(editor.store.getState().state);
  if (billedIds.length > 0) {
    const billed = await readQuery(db, itemsByIdQuery(godownOf(editor), billedIds), ItemRepository.mapItems);
    const billedMatches = findByScannedCode(billed, code);
    if (billedMatches.length > 0) return billedMatches;
  }
  return findByScannedCode(
    await readQuery(db, itemsByCodeQuery(godownOf(editor), code), ItemRepository.mapItems),
    code,
  );
}
