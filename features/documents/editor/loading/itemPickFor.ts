import type { Item, ItemListRow } from '@/data/items/item';
import { Perm } from '@/domain/company/permissions';
import { listFor } from '@/domain/ledger/stockEntry';
import type { OpenedDocument } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import type { EditorState } from '../state/editorState';
import { buildItemPick, type ItemPick } from './picks';
import { stockGodownOf } from './stockPlace';
import { stockWithOwn } from './storedDocument';

export const withoutCost = (item: ItemListRow): ItemListRow => ({ ...item, purchasePrice: null });

const noRates = { gstRate: null, cessRate: null, taxGroupId: null, taxRateId: null };

/**
 * Removes the tax of an item if the company does not charge GST. Its price is then charged as it is stored, whether it
 * includes tax or not.
 */
export const asCharged = <Kept extends Item>(item: Kept, { gst }: { readonly gst: boolean }): Kept =>
  gst ? item : { ...item, ...noRates };

/** Leaves out the item's MRP and description if the company has switched them off. */
const withUsedFields = (item: ItemListRow, { mrpEnabled, description }: EditorSetup['settings']): ItemListRow => ({
  ...item,
  mrp: mrpEnabled ? item.mrp : null,
  description: description ? item.description : null,
});

/** Removes the MRPs and item descriptions of a document's lines if the company has switched them off. */
export function withUsedDetails(state: EditorState, { settings }: Pick<EditorSetup, 'settings'>): EditorState {
  const { mrpEnabled, description, columns } = settings;
  const describes = description || state.docType === 'expense';
  return changeLines(state, (line) => {
    const mrp = mrpEnabled || columns.includes('mrp') ? line.mrp : '';
    const itemDescription = describes ? line.itemDescription : '';
    const isUnchanged = mrp === line.mrp && itemDescription === line.itemDescription;
    return isUnchanged ? line : { ...line, mrp, itemDescription };
  });
}

export const itemDisplayOf = ({ id, sku, categoryName }: ItemListRow) => ({ [id]: { sku, categoryName } });

/** Prepares an item for a line of this document. The cost is left out if the user may not see it. */
export function itemPickFor(
  item: ItemListRow,
  { state, stored }: Pick<OpenedDocument, 'state' | 'stored'>,
  setup: EditorSetup,
): ItemPick {
  const { settings, taxChoices, unitCodeOf } = setup;
  const { supplierState: companyState, registration } = issuingFirm(state, setup);
  const stock = stockWithOwn(item.stock, item.id, stockGodownOf(state, setup), stored);
  return buildItemPick(
    { ...withUsedFields(asCharged(setup.can(Perm.costView) ? item : withoutCost(item), settings), settings), stock },
    {
      taxChoices,
      companyState,
      placeOfSupply: state.placeOfSupply,
      wholesale: settings.wholesale,
      discounts: settings.itemWiseDiscount,
      scheme: { gst: settings.gst, registration },
      unitCodeOf,
      batchSerial: listFor(state.docType) ? setup.tracking : undefined,
    },
  );
}
