import type { ItemListRow } from '@/data/items/item';
import { itemsByCodeQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { OpenEditor } from '../model/editorSession';
import { findByScannedCode } from '../state/editorRules';
import { stockPlaceOf } from './stockPlace';

/** From whose stock the document takes. */
export const godownOf = ({ store, around }: OpenEditor) => stockPlaceOf(store.getState().state, around().setup);

/** All that have precisely this code: two items may share one. */
export async function itemsOfCode(editor: OpenEditor, code: string): Promise<ItemListRow[]> {
  const { db } = editor.around().setup.company;
  return findByScannedCode(
    await readQuery(db, itemsByCodeQuery(godownOf(editor), code), ItemRepository.mapItems),
    code,
  );
}
