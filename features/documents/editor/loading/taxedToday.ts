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

/** The tax of a choice for this document's supply. */
export function taxOfChoice(choiceId: string | null, state: EditorState, setup: EditorSetup): LineTax {
  const choice = setup.settings.gst ? setup.taxChoices.find(({ id }) => id === choiceId) : null;
  return lineTaxOf(choice, suppliesWithinState(state, setup));
}

/** What a line would have if it was entered now. */
interface Today {
  readonly tax: LineTax;
  readonly hsnSac: string | null;
  readonly prices?: PriceList;
}

/** A charge as the settings have it. Null for one that only this document has. */
export function knownCharge(name: string, state: EditorState, setup: EditorSetup) {
  const { charges, gst } = setup.settings;
  const charge = charges.find((each) => sameChargeName(each.name, name));
  if (!charge) return null;
  const taxCode = suppliesWithinState(state, setup) ? 'gst' : 'igst';
  const tax: LineTax = gst && charge.rate !== null ? { ...noTax, taxCode, gstRate: charge.rate } : noTax;
  return { hsnSac: charge.sac, tax };
}

/** Null where nothing but the line itself tells. */
async function readToday(state: EditorState, setup: EditorSetup): Promise<(line: EditorLine) => Today | null> {
  const { db, companyId } = setup.company;
  const spends = state.lines.some(({ expenseItemId }) => expenseItemId);
  const [items, spent] = await Promise.all([
    readBilledItems(setup, state),
    spends ? readQuery(db, ExpenseItemRepository.listQuery(companyId), ExpenseItemRepository.map) : [],
  ]);
  const byItem = new Map<string | null, Today>([
    ...items.map((item) => {
      const pick = itemPickFor(item, { state, stored: null }, setup);
      return [item.id, { tax: pick.tax, hsnSac: item.hsnSac, prices: priceListOf(pick, state.docType) }] as const;
    }),
    ...spent.map(({ id, hsnSac, price, priceInclusive, ...item }) => {
      const tax = taxOfChoice(item.taxGroupId || item.taxRateId, state, setup);
      return [id, { tax: { ...tax, cessRate: '' }, hsnSac, prices: retailOnly(price, priceInclusive) }] as const;
    }),
  ]);
  return ({ kind, name, itemId, expenseItemId }) =>
    (kind === 'charge' ? knownCharge(name, state, setup) : byItem.get(itemId ?? expenseItemId)) ?? null;
}

/** Older versions did not note what an item's tax was: there a rate that has a name is taken for it. */
function isChosen(line: EditorLine, present: LineTax): boolean {
  if (line.itemTax !== null) return line.itemTax !== taxText(line);
  const isNamed = Boolean(line.taxGroupId || line.taxRateId) && isGstCode(line.taxCode);
  return !isNamed || present.taxCode === 'none';
}

/** One document has one price mode, and its sources may each have had another. A price with tax stays what it is. */
function inBillMode(line: EditorLine, bill: BillPricing): EditorLine {
  if (line.inclusive === bill.priceInclusive) return line;
  const sold = pricedLineOf(line, bill);
  const convert = (text: string) => inPriceMode(amountOrZero(text), line.inclusive, sold);
  return {
    ...line,
    inclusive: bill.priceInclusive,
    unitPrice: unitPriceText(convert(line.unitPrice)),
    discount: discountText(convert(line.discount)),
  };
}

/**
 * Where an item's price includes tax, goods that were agreed at it cost what they did, whatever of it is tax by now. So do those
 * that bore none: nobody added any to their price. Any other price was agreed without tax, and bears that of today.
 */
function atItsTag(line: EditorLine, { retail, wholesale }: PriceList, bill: BillPricing): EditorLine {
  const paid = inBillMode(line, { ...bill, mode: line.boreTax ? 'intra' : 'none', priceInclusive: true });
  const { unitPrice, unitFactor } = lineNumbers(paid);
  const price = unitPrice.times(unitFactor);
  // An order for many may be billed in small parts. Older versions cut prices to their paise.
  const isOnTag = [retail, wholesale].some((listed) => listed && price.minus(listed.price).abs().lte(0.01));
  // An MRP holds all taxes, and nobody may be billed above it.
  const includesTax = retail.inclusive || line.unitPrice === line.mrp;
  const holds = includesTax && (isOnTag || !line.boreTax);
  return holds ? { ...paid, agreedPrice: retailOnly(price, true) } : line;
}

/**
 * Whether the place of supply was that of the party, or of the firm where there was none. Older versions did not note where the
 * party was: there it was where it is, unless it was changed since.
 */
function followedParty({ agreed, placeOfSupply, sellerStateCode, createdAt }: Invoice, party: Party | null): boolean {
  const partyState = agreed?.partyState ?? null;
  if (party && partyState === null) return party.updatedAt > createdAt;
  return placeOfSupply === (partyState || sellerStateCode);
}

/** The form has one box for each charge: what several challans ask for freight is one amount in it. */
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
 * Tax was never agreed, it is the law's: what is made from another document bears that of its items and charges as they are now,
 * and is supplied where its party is now, unless somebody had chosen otherwise.
 */
export async function taxedToday(
  copy: EditorState,
  { inv, party }: { readonly inv: Invoice; readonly party: Party | null },
  setup: EditorSetup,
): Promise<EditorState> {
  // What comes back bears the tax that it was sold with, also where the duplicate of a return names no bill.
  if (isReturn(copy.docType) && setup.settings.gst) return copy;
  const { defaultPlace, supplierState } = issuingFirm(copy, setup);
  const placeOfSupply = followedParty(inv, party) ? party?.stateCode || defaultPlace : copy.placeOfSupply;
  const placed = reduceEditor({ ...copy, placeOfSupply }, { type: 'remapTax', companyState: supplierState });
  const todayOf = await readToday(placed, setup);
  const bill = billPricingOf(placed, setup);
  const taxed = changeLines(placed, (line) => {
    const today = todayOf(line);
    // The form has no field for a tax that the company no longer charges, so the document could not be rid of it.
    const tax = setup.settings.gst ? today && !isChosen(line, today.tax) && today.tax : noTax;
    // A deduction takes no tax.
    const deducts = line.kind === 'charge' && lineNumbers(line).unitPrice.lt(0);
    const fresh = { hsnSac: today?.hsnSac || line.hsnSac, ...(tax && !deducts && itemTaxFields(tax)) };
    const agreed = today?.prices ? atItsTag(line, today.prices, bill) : line;
    return inBillMode({ ...agreed, ...fresh }, bill);
  });
  return { ...taxed, lines: withMergedCharges(taxed.lines) };
}
