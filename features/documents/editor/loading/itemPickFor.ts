import type { Item, ItemListRow } from '@/data/items/item';
import { Perm } from '@/domain/company/permissions';
import { listFor } from '@/domain/ledger/stockEntry';
import type { OpenedDocument } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { buildItemPick, type ItemPick } from './picks';
import { stockGodownOf } from './stockPlace';
import { stockWithOwn } from './storedDocument';

export const withoutCost = (item: ItemListRow): ItemListRow => ({ ...item, purchasePrice: null });

const noRates = { gstRate: null, cessRate: null, taxGroupId: null, taxRateId: null };

/** A company that charges no GST sells an item at the price that it has, with or without tax in it. */
export const asCharged = <Kept extends Item>(item: Kept, { gst }: { readonly gst: boolean }): Kept =>
  gst ? item : { ...item, ...noRates };

export const itemDisplayOf = ({ id, sku, categoryName }: ItemListRow) => ({ [id]: { sku, categoryName } });

/** An item as it enters this document, for this user. */
export function itemPickFor(
  item: ItemListRow,
  { state, stored }: Pick<OpenedDocument, 'state' | 'stored'>,
  setup: EditorSetup,
): ItemPick {
  const { settings, taxChoices, unitCodeOf } = setup;
  const { supplierState: companyState, registration } = issuingFirm(state, setup);
  const stock = stockWithOwn(item.stock, item.id, stockGodownOf(state, setup), stored);
  return buildItemPick(
    { ...asCharged(setup.can(Perm.costView) ? item : withoutCost(item), settings), stock },
    {
      taxChoices,
      companyState,
      placeOfSupply: state.placeOfSupply,
      itemUnits: settings.itemUnits,
      wholesale: settings.wholesale,
      discounts: settings.itemWiseDiscount,
      scheme: { gst: settings.gst, registration },
      unitCodeOf,
      batchSerial: listFor(state.docType) ? setup.tracking : undefined,
    },
  );
}
