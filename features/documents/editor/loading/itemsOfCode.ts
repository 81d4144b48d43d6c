import type { ItemListRow } from '@/data/items/item';
import { itemsByCodeQuery, itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { OpenEditor } from '../model/editorSession';
import { billedItemIds } from '../returns/tiedToBill';
import { findByScannedCode } from '../state/editorRules';
import { stockPlaceOf } from './stockPlace';

/** From whose stock the document takes. */
export const godownOf = ({ store, around }: OpenEditor) => stockPlaceOf(store.getState().state, around().setup);

/**
 * All that have precisely this code: two items may share one. On a return the goods of its bill come first, also when they are
 * sold no more.
 */
export async function itemsOfCode(editor: OpenEditor, code: string): Promise<ItemListRow[]> {
  const { db } = editor.around().setup.company;
  const billedIds = billedItemIds(editor.store.getState().state);
  if (billedIds.length > 0) {
    const billed = await readQuery(db, itemsByIdQuery(godownOf(editor), billedIds), ItemRepository.mapItems);
    const own = findByScannedCode(billed, code);
    if (own.length > 0) return own;
  }
  return findByScannedCode(
    await readQuery(db, itemsByCodeQuery(godownOf(editor), code), ItemRepository.mapItems),
    code,
  );
}
