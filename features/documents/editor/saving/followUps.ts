import { changedColumns } from '@/core/forms/changedColumns';
import { resolveCopied } from '@/data/rejections/notices';
import { Perm } from '@/domain/company/permissions';
import type { TaxMode } from '@/domain/gst/gstTerms';
import { priceInList, priceOnBill } from '@/domain/items/priceOnBill';
import { Rounding } from '@/domain/money/rounding';
import { customValuesToStore } from '../../../shared/customFields/customValues';
import { afterCommit } from '../../../shared/editing/afterCommit';
import type { EditorSetup } from '../model/useEditorSetup';
import { pricedLineOf } from '../reducer/linePrices';
import { isAdvanceRow } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { countsAs, lineNumbers } from '../state/lineNumbers';

/**
 * The prices that the user has typed. Other prices are not remembered: an order, a copy or an old bill with a new note
 * would bring back an outdated price.
 */
function typedPrices(state: EditorState, mode: TaxMode) {
  return state.lines.flatMap((line) => {
    const { itemId, priceList, priceAuto, unitCode } = line;
    const { unitPrice } = lineNumbers(line);
    if (line.kind !== 'item' || !itemId || !priceList || priceAuto !== false || !unitPrice.gt(0)) return [];
    // Skips a price if nobody has entered how much its unit holds. Otherwise, the price of a bag would be remembered
    // for a kilo.
    if (countsAs(line)) return [];
    const priced = pricedLineOf(line, { ...state, mode });
    const { inclusive } = priceList.retail;
    const price = priceInList(unitPrice, inclusive, priced);
    return [{ itemId, price, inclusive, unitCode, many: priceOnBill(priceList, priced).isWholesaleQty }];
  });
}

async function rememberPrices(state: EditorState, mode: TaxMode, { settings, can, company }: EditorSetup) {
  const { docType: side, partyId } = state;
  if (side !== 'sale' && side !== 'purchase') return;
  const { orgId, companyId, repos } = company;
  const prices = typedPrices(state, mode);
  if (partyId) {
    // While party-wise prices are off, new ones are not added, but those that exist are kept up to date. Otherwise, an
    // outdated price would apply once they are on again.
    const onlyExisting = !settings.partyWiseRate;
    await repos.partyRates.remember({ orgId, companyId, partyId, side }, prices, { onlyExisting });
    if (settings.partyWiseRate) return;
  }
  if (side === 'sale' && settings.updateSalePrice && can(Perm.itemsWrite)) {
    // A price for a wholesale quantity does not become the item's price. All other prices are rounded, since people
    // read and edit them.
    const own = prices.filter(({ many }) => !many);
    await repos.items.setSalePrices(
      own.map((update) => ({ ...update, price: Rounding.round(update.price, Rounding.line) })),
    );
  }
}

interface Saved {
  readonly id: string;
  readonly state: EditorState;
  readonly mode: TaxMode;
  /** The custom values that are stored, as far as the form knows. */
  readonly storedCustom: EditorState['custom'];
  readonly copiedId: string | null;
}

/** Runs the steps that follow a saved document. Returns the names of the steps that failed. */
export function runFollowUps({ id, state, mode, storedCustom, copiedId }: Saved, setup: EditorSetup) {
  const { db, hlc, orgId, companyId, repos } = setup.company;
  // Writes only the values that were changed here. Otherwise, changes that another device has made to the other values
  // would be lost.
  const values = customValuesToStore(changedColumns(storedCustom, state.custom), setup.customDefs);
  const paid = state.receivedRows.find((row) => !isAdvanceRow(row));
  return afterCommit({
    prices: () => rememberPrices(state, mode, setup),
    customValues: () => repos.invoices.writeCustomValues({ orgId, companyId, invoiceId: id, values }),
    paymentType: () => paid && setup.lastPayment.remember(paid.mode, paid.bankAccountId),
    refusalNotice: () => copiedId && resolveCopied(db, copiedId, hlc),
  });
}
