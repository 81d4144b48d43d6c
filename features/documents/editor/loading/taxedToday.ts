import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import type { Invoice } from '@/data/documents/invoice';
import type { Party } from '@/data/parties/partyList';
import { readQuery } from '@/data/store/readQuery';
import { sameChargeName } from '@/domain/documents/sameChargeName';
import { inPriceMode, type PriceList } from '@/domain/items/priceOnBill';
import { sum } from '@/domain/money/decimal';
import { isReturn } from '../../../shared/documents/docFamily';
import { type LineTax, lineTaxOf, noTax, taxText } from '../../../shared/documents/lineTax';
import { amountOrZero } from '../../../shared/values/parseAmount';
import { billPricingOf, issuingFirm } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { changeLines } from '../reducer/lineCases';
import { type BillPricing, pricedLineOf } from '../reducer/linePrices';
import { itemTaxFields, priceListOf, retailOnly } from '../reducer/pickedLine';
import { reduceEditor } from '../reducer/reduceEditor';
import type { EditorLine } from '../state/editorLine';
import { isIntraState } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isGstCode, lineNumbers } from '../state/lineNumbers';
import { discountText, unitPriceText } from '../state/numberTexts';
import { readBilledItems } from './itemFacts';
import { itemPickFor } from './itemPickFor';

const suppliesWithinState = (state: EditorState, setup: EditorSetup) =>
  isIntraState(issuingFirm(state, setup).supplierState, state.placeOfSupply);

/** Returns the tax for an entry of the tax list. For a supply between two states, a GST slab becomes IGST. */
export function taxOfChoice(choiceId: string | null, state: EditorState, setup: EditorSetup): LineTax {
  const choice = setup.settings.gst ? setup.taxChoices.find(({ id }) => id === choiceId) : null;
  return lineTaxOf(choice, suppliesWithinState(state, setup));
}

/** The tax, HSN or SAC code and prices that a line would get if it were entered now. */
interface Today {
  readonly tax: LineTax;
  readonly hsnSac: string | null;
  readonly prices?: PriceList;
}

/** Returns SAC and tax of a charge from the settings, or null if the settings do not have the charge. */
export function knownCharge(name: string, state: EditorState, setup: EditorSetup) {
  const { charges, gst } = setup.settings;
  const charge = charges.find((each) => sameChargeName(each.name, name));
  if (!charge) return null;
  const taxCode = suppliesWithinState(state, setup) ? 'gst' : 'igst';
  const tax: LineTax = gst && charge.rate !== null ? { ...noTax, taxCode, gstRate: charge.rate } : noTax;
  return { hsnSac: charge.sac, tax };
}

/**
 * Reads the document's items as they are now. The returned function gives the `Today` of a line, or null if its item or
 * charge is not found.
 */
async function readToday(state: EditorState, setup: EditorSetup): Promise<(line: EditorLine) => Today | null> {
  const { db, companyId } = setup.company;
  const hasExpenseItems = state.lines.some(({ expenseItemId }) => expenseItemId);
  const [items, expenseItems] = await Promise.all([
    readBilledItems(setup, state),
    hasExpenseItems ? readQuery(db, ExpenseItemRepository.listQuery(companyId), ExpenseItemRepository.map) : [],
  ]);
  const byItem = new Map<string | null, Today>([
    ...items.map((item) => {
      const pick = itemPickFor(item, { state, stored: null }, setup);
      return [item.id, { tax: pick.tax, hsnSac: item.hsnSac, prices: priceListOf(pick, state.docType) }] as const;
    }),
    ...expenseItems.map(({ id, hsnSac, price, priceInclusive, ...item }) => {
      const tax = taxOfChoice(item.taxGroupId || item.taxRateId, state, setup);
      return [id, { tax: { ...tax, cessRate: '' }, hsnSac, prices: retailOnly(price, priceInclusive) }] as const;
    }),
  ]);
  return ({ kind, name, itemId, expenseItemId }) =>
    (kind === 'charge' ? knownCharge(name, state, setup) : byItem.get(itemId ?? expenseItemId)) ?? null;
}

/**
 * Whether the user chose another tax for the line than that of its item. This is a guess if the item's tax was not
 * stored with the line, as in older app versions.
 */
function isChosen(line: EditorLine, present: LineTax): boolean {
  if (line.itemTax !== null) return line.itemTax !== taxText(line);
  const isNamed = Boolean(line.taxGroupId || line.taxRateId) && isGstCode(line.taxCode);
  return !isNamed || present.taxCode === 'none';
}

/**
 * Converts price and discount of a line to the price mode of the bill, i.e. with or without tax. The source documents
 * may have had different modes.
 */
function inBillMode(line: EditorLine, bill: BillPricing): EditorLine {
  if (line.inclusive === bill.priceInclusive) return line;
  const priced = pricedLineOf(line, bill);
  const convert = (text: string) => inPriceMode(amountOrZero(text), line.inclusive, priced);
  return {
    ...line,
    inclusive: bill.priceInclusive,
    unitPrice: unitPriceText(convert(line.unitPrice)),
    discount: discountText(convert(line.discount)),
  };
}

/**
 * Keeps the price with tax of the source document, even if the tax rate has changed since: goods with a price tag of
 * ₹118 still cost ₹118. This needs two things. First, the item's list price includes tax, or the line has the MRP.
 * Second, the price with tax is still a list price, or the source document charged no tax on the line. Any other price
 * stays as it was entered, with or without tax.
 */
function atAgreedPrice(line: EditorLine, { retail, wholesale }: PriceList, bill: BillPricing): EditorLine {
  const withTax = inBillMode(line, { ...bill, mode: line.boreTax ? 'intra' : 'none', priceInclusive: true });
  const { unitPrice, unitFactor } = lineNumbers(withTax);
  const price = unitPrice.times(unitFactor);
  // Whether the agreed price is still a list price, apart from rounding.
  const wasListPrice = [retail, wholesale].some((listed) => listed && price.minus(listed.price).abs().lte(0.01));
  // An MRP includes all taxes, and nobody may be billed more.
  const includesTax = retail.inclusive || line.unitPrice === line.mrp;
  const isKept = includesTax && (wasListPrice || !line.boreTax);
  return isKept ? { ...withTax, agreedPrice: retailOnly(price, true) } : line;
}

/**
 * Whether the place of supply was filled in from the party or the firm, and not chosen by the user. If the party's
 * state was not stored with the document, as in older app versions, this is a guess.
 */
function followedParty({ agreed, placeOfSupply, sellerStateCode, createdAt }: Invoice, party: Party | null): boolean {
  const partyState = agreed?.partyState ?? null;
  if (party && partyState === null) return party.updatedAt > createdAt;
  return placeOfSupply === (partyState || sellerStateCode);
}

/**
 * Adds up charges with the same name and tax, e.g. the freight of several challans, because the form has one field for
 * each charge.
 */
const withMergedCharges = (lines: readonly EditorLine[]) =>
  lines.flatMap((line) => {
    if (line.kind !== 'charge') return line;
    const alike = lines.filter(
      (other) => other.kind === 'charge' && sameChargeName(other.name, line.name) && taxText(other) === taxText(line),
    );
    const unitPrice = unitPriceText(sum(alike.map((charge) => lineNumbers(charge).unitPrice)));
    return line === alike[0] ? { ...line, unitPrice } : [];
  });

/**
 * Updates taxes and place of supply on a document that is made from another one. Values that the user chose stay, but
 * all taxes are removed if the company no longer charges GST.
 */
export async function taxedToday(
  copy: EditorState,
  { inv, party }: { readonly inv: Invoice; readonly party: Party | null },
  setup: EditorSetup,
): Promise<EditorState> {
  // A copy of a return keeps its taxes, since returned goods have the tax that they were billed with.
  if (isReturn(copy.docType) && setup.settings.gst) return copy;
  const { defaultPlace, supplierState } = issuingFirm(copy, setup);
  const placeOfSupply = followedParty(inv, party) ? party?.stateCode || defaultPlace : copy.placeOfSupply;
  const placed = reduceEditor({ ...copy, placeOfSupply }, { type: 'remapTax', companyState: supplierState });
  const todayOf = await readToday(placed, setup);
  const bill = billPricingOf(placed, setup);
  const taxed = changeLines(placed, (line) => {
    const today = todayOf(line);
    // If the company no longer charges GST, taxes are removed: the form has no field in which the user could do so.
    const tax = setup.settings.gst ? today && !isChosen(line, today.tax) && today.tax : noTax;
    // A deduction, i.e. a charge below 0, is not taxed.
    const deducts = line.kind === 'charge' && lineNumbers(line).unitPrice.lt(0);
    const fresh = { hsnSac: today?.hsnSac || line.hsnSac, ...(tax && !deducts && itemTaxFields(tax)) };
    const agreed = today?.prices ? atAgreedPrice(line, today.prices, bill) : line;
    return inBillMode({ ...agreed, ...fresh }, bill);
  });
  return { ...taxed, lines: withMergedCharges(taxed.lines) };
}
