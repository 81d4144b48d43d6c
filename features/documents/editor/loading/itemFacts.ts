import type { ItemListRow } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { OpenedDocument } from '../model/editorSession';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import { priceListOf } from '../reducer/pickedLine';
import { reduceEditorAll } from '../reducer/reduceEditor';
import type { EditorState } from '../state/editorState';
import { itemPickFor } from './itemPickFor';
import { lineTrackingOf } from './picks';
import { stockGodownOf, stockPlaceOf } from './stockPlace';
import { type StoredDocument, stockWithOwn } from './storedDocument';

export const itemIdsOf = ({ lines, quick }: EditorState) => [
  ...new Set([...lines, quick].flatMap(({ itemId }) => itemId ?? [])),
];

/** The items of a document's lines, with the stock from which it takes. */
export const readBilledItems = (setup: EditorSetup, state: EditorState): Promise<ItemListRow[]> =>
  readQuery(setup.company.db, itemsByIdQuery(stockPlaceOf(state, setup), itemIdsOf(state)), ItemRepository.mapItems);

export function withStockHints(
  state: EditorState,
  items: readonly ItemListRow[],
  stored: StoredDocument | null,
  setup: EditorSetup,
) {
  const godownId = stockGodownOf(state, setup);
  const byId = new Map<string | null, ItemListRow>(items.map((item) => [item.id, item]));
  return changeLines(state, (line) => {
    const item = byId.get(line.itemId);
    if (!item?.trackStock) return line;
    const stockHint = stockWithOwn(item.stock, item.id, godownId, stored).toFixed();
    return { ...line, stockHint, minStockHint: item.minStock?.gt(0) ? item.minStock.toFixed() : null };
  });
}

/** Their prices stay those of the document; a price that is typed anew goes back to the list as the list has it. */
function withPriceLists(opened: OpenedDocument, items: readonly ItemListRow[], setup: EditorSetup) {
  const byId = new Map<string | null, ItemListRow>(items.map((item) => [item.id, item]));
  return changeLines(opened.state, (line) => {
    const item = byId.get(line.itemId);
    // A return has its discount of each unit from its bill.
    return item && !line.discountAuto
      ? { ...line, priceList: priceListOf(itemPickFor(item, opened, setup), opened.state.docType) }
      : line;
  });
}

/** Gives stored lines what picked ones know of their items. A document can be changed without it, so no read fails it. */
export async function withItemFacts(opened: OpenedDocument, setup: EditorSetup): Promise<OpenedDocument> {
  const { company, tracking } = setup;
  const { db } = company;
  const ids = itemIdsOf(opened.state);
  if (ids.length === 0) return opened;
  const [items, choices, itemDisplay] = await Promise.all([
    readBilledItems(setup, opened.state).catch(() => []),
    readQuery(db, ItemRepository.unitChoicesQuery(ids), ItemRepository.mapUnitChoices).catch(() => ({})),
    readQuery(db, ItemRepository.displayFieldsQuery(ids), ItemRepository.mapDisplayFields).catch(() => ({})),
  ]);
  const state = reduceEditorAll(withStockHints(opened.state, items, opened.stored, setup), [
    { type: 'setUnitChoices', choices },
    {
      type: 'setTracking',
      tracking: Object.fromEntries(items.map((item) => [item.id, lineTrackingOf(item, tracking)])),
      factors: Object.fromEntries(items.map((item) => [item.id, item.conversionFactor?.toFixed() ?? null])),
    },
  ]);
  return { ...opened, state: withPriceLists({ ...opened, state }, items, setup), itemDisplay };
}
