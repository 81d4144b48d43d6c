import type { ItemListRow } from '@/data/items/item';
import { Perm } from '@/domain/company/permissions';
import { listFor } from '@/domain/ledger/stockEntry';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { OpenedDocument } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { buildItemPick, type ItemPick } from './picks';
import { stockWithOwn } from './storedDocument';

export const withoutCost = (item: ItemListRow): ItemListRow => ({ ...item, purchasePrice: null });

export const itemDisplayOf = ({ id, sku, categoryName }: ItemListRow) => ({ [id]: { sku, categoryName } });

/** An item as it enters this document, for this user. */
export function itemPickFor(
  item: ItemListRow,
  { state, stored }: Pick<OpenedDocument, 'state' | 'stored'>,
  setup: EditorSetup,
): ItemPick {
  const { settings, taxChoices, unitCodeOf } = setup;
  const stock = stockWithOwn(item.stock, item.id, state.branchId, stored);
  return buildItemPick(
    { ...(setup.can(Perm.costView) ? item : withoutCost(item)), stock },
    {
      taxChoices,
      companyState: issuingFirm(state.firmId, stored, setup).supplierState,
      placeOfSupply: state.placeOfSupply,
      itemUnits: settings.itemUnits,
      wholesale: settings.wholesale && state.wholesaleOn,
      supplierSide: pricedAtCost(state.docType),
      unitCodeOf,
      batchSerial: listFor(state.docType) ? setup.tracking : undefined,
    },
  );
}
