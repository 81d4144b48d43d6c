import type { ItemListRow } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { offOnBill } from '@/domain/items/priceOnBill';
import { stockSign } from '@/domain/ledger/stockEntry';
import { Rounding } from '@/domain/money/rounding';
import { readAmount } from '../../../shared/values/parseAmount';
import type { OpenedDocument } from '../model/editorSession';
import { billPricingOf } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import { type BillPricing, pricedLineOf } from '../reducer/linePrices';
import { costTextOf, priceListOf, unitOffOf } from '../reducer/pickedLine';
import { reduceEditorAll } from '../reducer/reduceEditor';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { lineNumbers, qtyOfSerials } from '../state/lineNumbers';
import { notInStockFields } from '../state/typedBatch';
import { itemPickFor } from './itemPickFor';
import { type ItemPick, lineTrackingOf } from './picks';
import { stockGodownOf, stockPlaceOf } from './stockPlace';
import { type StoredDocument, stockWithOwn } from './storedDocument';

export const itemIdsOf = ({ lines, quick }: EditorState) => [
  ...new Set([...lines, quick].flatMap(({ itemId }) => itemId ?? [])),
];

/**
 * Reads the items of a document's lines, with their stock in the document's godown, or in all godowns if godowns are
 * switched off.
 */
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
    const minStockHint = item.minStock?.gt(0) ? item.minStock.toFixed() : null;
    return { ...line, stockHint, stockUnit: item.unitCode ?? '', minStockHint };
  });
}

/**
 * Returns the item's own discount in rupees per base unit, if the line's discount comes to the same amount. Older app
 * versions did not store whether a line has the discount of its item.
 */
function itemDiscountOf(line: EditorLine, pick: ItemPick, { docType }: EditorState, bill: BillPricing) {
  const unitOff = line.discountEntry === 'amount' ? unitOffOf(pick, docType) : null;
  const off = unitOff && Rounding.round(offOnBill(unitOff, pricedLineOf(line, bill)), Rounding.line);
  return off && readAmount(line.discount)?.eq(off) ? unitOff : null;
}

/**
 * Sets the current price list of the item on each line of an opened document. A price that the user types may also be
 * stored for the party or the item. The price list tells whether that price is stored with or without tax.
 */
function withPriceLists(opened: OpenedDocument, items: readonly ItemListRow[], setup: EditorSetup) {
  const { state } = opened;
  const bill = billPricingOf(state, setup);
  const byId = new Map<string | null, ItemListRow>(items.map((item) => [item.id, item]));
  return changeLines(state, (line) => {
    const item = byId.get(line.itemId);
    // Returned goods have the prices of their bill.
    if (!item || state.returning) return line;
    const pick = itemPickFor(item, opened, setup);
    const unitOff = line.unitOff ?? (line.asAgreed ? null : itemDiscountOf(line, pick, state, bill));
    const purchasePrice = costTextOf(pick, state.docType);
    return { ...line, unitOff, purchasePrice, priceList: priceListOf(pick, state.docType) };
  });
}

/**
 * Lets the quantity of a stored line follow its serial numbers if each piece has one. If the user unticks the number of
 * a piece that is not returned, that piece must not be refunded either.
 */
function withQtyOfSerials(line: EditorLine): EditorLine {
  const count = line.serialNos.length;
  const isComplete = count > 0 && lineNumbers(line).qty.eq(qtyOfSerials(line, count, line.freeQty));
  return isComplete ? { ...line, typedQty: '' } : line;
}

/**
 * Ids of the document's batches that are not in stock, e.g. on the copy of an old bill. Empty for documents that take no
 * stock.
 */
async function batchesNotInStock(
  { docType, invoiceId, lines }: EditorState,
  { company: { db }, tracking }: EditorSetup,
): Promise<ReadonlySet<unknown>> {
  const ids = lines.flatMap(({ batch }) => batch?.id ?? []);
  if (!tracking.batch || ids.length === 0 || stockSign(docType) >= 0) return new Set();
  const query = BatchSerialRepository.goneBatchesQuery(ids, invoiceId ?? '');
  return readQuery(db, query, (rows) => new Set(rows.map(({ id }) => id)));
}

/**
 * Adds the item data that newly picked lines have, such as units and stock, to stored lines. The document can be edited
 * without this data, so errors are ignored.
 */
export async function withItemFacts(opened: OpenedDocument, setup: EditorSetup): Promise<OpenedDocument> {
  const { company, tracking } = setup;
  const { db } = company;
  const ids = itemIdsOf(opened.state);
  if (ids.length === 0) return opened;
  const [items, choices, itemDisplay, goneBatches] = await Promise.all([
    readBilledItems(setup, opened.state).catch(() => []),
    readQuery(db, ItemRepository.unitChoicesQuery(ids), ItemRepository.mapUnitChoices).catch(() => ({})),
    readQuery(db, ItemRepository.displayFieldsQuery(ids), ItemRepository.mapDisplayFields).catch(() => ({})),
    batchesNotInStock(opened.state, setup).catch(() => new Set()),
  ]);
  const state = reduceEditorAll(withStockHints(opened.state, items, opened.stored, setup), [
    { type: 'setUnitChoices', choices },
    {
      type: 'setTracking',
      tracking: Object.fromEntries(items.map((item) => [item.id, lineTrackingOf(item, tracking)])),
      factors: Object.fromEntries(items.map((item) => [item.id, item.conversionFactor?.toFixed() ?? null])),
    },
  ]);
  const priced = withPriceLists({ ...opened, state }, items, setup);
  const marked = changeLines(priced, (line) =>
    goneBatches.has(line.batch?.id) ? { ...line, ...notInStockFields(line) } : line,
  );
  return { ...opened, state: changeLines(marked, withQtyOfSerials), itemDisplay };
}
