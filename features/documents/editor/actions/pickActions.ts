import type { ExpenseItem } from '@/data/cashbank/expenseItemRepository';
import type { ItemListRow } from '@/data/items/item';
import type { PartyRate } from '@/data/parties/partyRateRepository';
import { Perm } from '@/domain/company/permissions';
import { toDecimal } from '@/domain/money/decimal';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { lineTaxOf } from '../../../shared/documents/lineTax';
import { itemDisplayOf, itemPickFor } from '../loading/itemPickFor';
import type { ItemPick } from '../loading/picks';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import { isIntraState } from '../state/editorRules';
import { findLine } from '../state/lineNumbers';

export function suppliesWithinState({ store, around }: OpenEditor): boolean {
  const { state, stored } = store.getState();
  return isIntraState(issuingFirm(state.firmId, stored, around().setup).supplierState, state.placeOfSupply);
}

/** The tax of a choice for this document's supply. */
export function chosenTax(editor: OpenEditor, choiceId: string | null) {
  const { taxChoices, settings } = editor.around().setup;
  const choice = settings.gst ? taxChoices.find(({ id }) => id === choiceId) : null;
  return lineTaxOf(choice, suppliesWithinState(editor));
}

/** What the document's party paid or asked for the item last time. A rate that cannot be read is none. */
export async function readPartyRate({ store, around }: OpenEditor, itemId: string): Promise<PartyRate | null> {
  const { docType, partyId } = store.getState().state;
  const { settings, company, can } = around().setup;
  const bought = pricedAtCost(docType);
  // A supplier's rate is a cost.
  if (!settings.partyWiseRate || !partyId || docType === 'expense' || (bought && !can(Perm.costView))) return null;
  const rate = await company.repos.partyRates
    .rateOf(company.companyId, partyId, itemId, bought ? 'purchase' : 'sale')
    .catch(() => null);
  return store.getState().state.partyId === partyId ? rate : null;
}

export function fillLine(editor: OpenEditor, key: string, item: ItemListRow): ItemPick {
  const session = editor.store.getState();
  const pick = itemPickFor(item, session, editor.around().setup);
  dispatchEdit(editor, { type: 'pickItem', key, pick });
  editor.store.setState({ itemDisplay: { ...session.itemDisplay, ...itemDisplayOf(item) } });
  return pick;
}

export function applyRate(editor: OpenEditor, key: string, pick: ItemPick, partyRate: PartyRate | null): void {
  if (partyRate) dispatchEdit(editor, { type: 'applyPartyRate', key, pick: { ...pick, partyRate } });
}

/** Opens the batch or the serial dialog for a line as it stands now. */
export function openTrackDialog({ store, around }: OpenEditor, lineKey: string, kind: 'batch' | 'serial'): void {
  const { state, saving } = store.getState();
  const line = findLine(state, lineKey);
  if (!line?.itemId || state.docType === 'expense' || saving) return;
  const serials = kind === 'serial' && {
    qty: line.qty.trim() || '1',
    freeQty: around().setup.settings.freeQty ? line.freeQty : '',
    factor: line.unitFactor || '1',
    itemFactor: line.serialFactor,
    selected: line.serialNos,
  };
  const request = { itemId: line.itemId, itemName: line.name, kind: state.docType, ...serials };
  store.setState({ track: { kind, lineKey, request } });
}

export function pickActions(editor: OpenEditor) {
  return {
    pickItem(key: string, item: ItemListRow) {
      const pick = fillLine(editor, key, item);
      if (pick.tracking) openTrackDialog(editor, key, pick.tracking);
      editor.queue.waitFor(readPartyRate(editor, item.id).then((rate) => applyRate(editor, key, pick, rate)));
    },
    pickExpenseItem(key: string, item: ExpenseItem) {
      const tax = chosenTax(editor, item.taxGroupId || item.taxRateId);
      const picked = { ...item, gstRate: toDecimal(tax.gstRate), taxCode: tax.taxCode, tax };
      dispatchEdit(editor, { type: 'pickExpenseItem', key, item: picked });
    },
  };
}
