import type { ExpenseItem } from '@/data/cashbank/expenseItemRepository';
import type { ItemListRow } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import { toDecimal } from '@/domain/money/decimal';
import { itemDisplayOf, itemPickFor } from '../loading/itemPickFor';
import { godownOf, itemsOfCode } from '../loading/itemsOfCode';
import { type PartyRates, partyRatesOf } from '../loading/partyRates';
import type { ItemPick } from '../loading/picks';
import { taxOfChoice } from '../loading/taxedToday';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { withBilledCodes } from '../model/scanResults';
import { batchesBeside, findLine, isLiveLine, qtyOfSerials, serialsBeside } from '../state/lineNumbers';

export const chosenTax = ({ store, around }: OpenEditor, choiceId: string | null) =>
  taxOfChoice(choiceId, store.getState().state, around().setup);

export async function readPartyRates(editor: OpenEditor, itemIds: readonly string[]): Promise<PartyRates> {
  const { state } = editor.store.getState();
  const rates = await partyRatesOf(state, itemIds, editor.around().setup);
  // If the user has picked another party in the meantime, reads the rates of that party instead.
  return editor.store.getState().state.partyId === state.partyId ? rates : readPartyRates(editor, itemIds);
}

/**
 * Applies the party's last prices of these items to all lines whose price comes from a price list. Typed and stored
 * prices stay.
 */
export function applyPartyRates(editor: OpenEditor, itemIds: readonly string[]): void {
  const read = readPartyRates(editor, itemIds);
  editor.queue.waitFor(read.then((rates) => dispatchEdit(editor, { type: 'applyPartyRates', rates })));
}

export function fillLine(editor: OpenEditor, key: string, item: ItemListRow): ItemPick {
  const session = editor.store.getState();
  const pick = itemPickFor(item, session, editor.around().setup);
  dispatchEdit(editor, { type: 'pickItem', key, pick });
  editor.store.setState(({ scans }) => ({
    itemDisplay: { ...session.itemDisplay, ...itemDisplayOf(item) },
    scans: withBilledCodes(scans, [item.sku ?? '']),
  }));
  return pick;
}

/** Opens the batch or serial number dialog for a line. */
export function openTrackDialog(
  { store, around }: OpenEditor,
  lineKey: string,
  kind: 'batch' | 'serial',
  scanned = false,
): void {
  const { state, saving } = store.getState();
  const line = findLine(state, lineKey);
  if (!line?.itemId || state.docType === 'expense' || saving) return;
  const serials = kind === 'serial' && {
    qty: (line.typedQty ?? line.qty).trim() || qtyOfSerials(line, 1),
    freeQty: around().setup.settings.freeQty ? line.freeQty : '',
    itemFactor: line.serialFactor,
    selected: line.serialNos,
    taken: serialsBeside(state, line),
  };
  const entry = {
    kind: state.docType,
    day: state.docDate,
    godownId: state.branchId,
    changedId: state.invoiceId ?? undefined,
    beside: batchesBeside(state, line),
  };
  const units = { unit: line.unitCode, stockUnit: line.unitChoices?.base, factor: line.unitFactor || '1' };
  const request = { itemId: line.itemId, itemName: line.name, ...units, ...entry, ...serials };
  store.setState({ track: { kind, lineKey, request, scanned } });
}

/**
 * Opens the batch or serial number dialog if the picked item needs one. Returned goods already have the batch of their
 * bill.
 */
export function askForTracking(editor: OpenEditor, key: string, { tracking }: ItemPick, scanned = false): void {
  const batched = tracking === 'batch' && findLine(editor.store.getState().state, key)?.batch;
  if (tracking && !batched) openTrackDialog(editor, key, tracking, scanned);
}

export function pickActions(editor: OpenEditor) {
  function pickItem(key: string, item: ItemListRow) {
    askForTracking(editor, key, fillLine(editor, key, item));
    applyPartyRates(editor, [item.id]);
  }
  return {
    pickItem,
    /**
     * Picks the item that has the typed code. Returns false if not exactly one item is found: the user then has to
     * choose.
     */
    async pickByCode(key: string, typed: string): Promise<boolean> {
      const code = typed.trim();
      const [item, second] = code ? await itemsOfCode(editor, code).catch(() => []) : [];
      if (!item || second) return false;
      pickItem(key, item);
      return true;
    },
    /** Picks an item that was just created from the editor. Returns false if the item is not found. */
    async pickNewItem(key: string, id: string): Promise<boolean> {
      const { db } = editor.around().setup.company;
      const [item] = await readQuery(db, itemsByIdQuery(godownOf(editor), [id]), ItemRepository.mapItems);
      if (!item) return false;
      const { quick } = editor.store.getState().state;
      // If several items are created one after the other, each gets a line.
      const needsNewLine = !findLine(editor.store.getState().state, key) || (key === quick.key && isLiveLine(quick));
      if (needsNewLine) dispatchEdit(editor, { type: 'commitQuick', merge: false });
      pickItem(needsNewLine ? editor.store.getState().state.quick.key : key, item);
      return true;
    },
    pickExpenseItem(key: string, item: ExpenseItem) {
      const tax = chosenTax(editor, item.taxGroupId || item.taxRateId);
      const picked = { ...item, gstRate: toDecimal(tax.gstRate), taxCode: tax.taxCode, tax };
      dispatchEdit(editor, { type: 'pickExpenseItem', key, item: picked });
    },
  };
}
