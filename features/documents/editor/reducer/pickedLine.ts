import type { Item } from '@/data/items/item';
import type { MasterPrice, PriceList } from '@/domain/items/priceOnBill';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { type LineTax, noTax, taxText } from '../../../shared/documents/lineTax';
import { nonZero, readAmount } from '../../../shared/values/parseAmount';
import type { ItemPick } from '../loading/picks';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { gstRateText, twoPlacesOrBlank, unitPriceText } from '../state/numberTexts';
import type { ExpenseItemPick } from './editorAction';
import { syncDiscount } from './linePrices';

/**
 * Ids and components of the tax that was chosen for a line. The line has separate fields for its GST and cess rates.
 */
export const taxChoiceFields = (tax: LineTax | undefined) =>
  tax && { components: tax.components, taxGroupId: tax.taxGroupId, taxRateId: tax.taxRateId };

/**
 * Returns the tax fields of a line that has the tax of its item. `itemTax` stores this tax as text, which shows later
 * whether the user has chosen another one.
 */
export const itemTaxFields = (tax: LineTax) => ({
  gstRate: gstRateText(toDecimal(tax.gstRate)),
  cessRate: twoPlacesOrBlank(readAmount(tax.cessRate)),
  taxCode: tax.taxCode,
  ...taxChoiceFields(tax),
  itemTax: taxText(tax),
});

const masterPrice = (price: Decimal | null, inclusive: boolean) => ({ price: (price ?? zero).toFixed(), inclusive });

export const retailOnly = (price: Decimal | null, inclusive: boolean): PriceList => ({
  retail: masterPrice(price, inclusive),
  wholesale: null,
  party: null,
  mrpOff: null,
  batchMrp: null,
});

function wholesaleOf({ wholesalePrice, wholesalePriceInclusive, wholesaleMinQty }: Item): PriceList['wholesale'] {
  const price = nonZero(wholesalePrice);
  return price && { ...masterPrice(price, wholesalePriceInclusive), minQty: (wholesaleMinQty ?? zero).toFixed() };
}

/** The item's own prices for a type of document: its purchase price, or its sale prices. */
export function priceListOf({ item, wholesale }: Pick<ItemPick, 'item' | 'wholesale'>, docType: string): PriceList {
  if (pricedAtCost(docType)) return retailOnly(item.purchasePrice, item.purchasePriceInclusive);
  return {
    ...retailOnly(item.salePrice, item.priceInclusive),
    wholesale: wholesale ? wholesaleOf(item) : null,
    mrpOff: { retail: item.mrpSaleDiscPct?.toFixed() ?? '', wholesale: item.mrpWholesaleDiscPct?.toFixed() ?? null },
  };
}

/** The item's own discount in rupees per base unit. It includes tax if the item's price does. */
export function unitOffOf({ item, discounts }: ItemPick, docType: string): MasterPrice | null {
  const off = item.saleDiscountType === 'amount' && discounts ? nonZero(item.saleDiscount) : null;
  return off && !pricedAtCost(docType) ? masterPrice(off, item.priceInclusive) : null;
}

/**
 * Returns the cost of one base unit, for the profit of a sale. Returns null if the cost is not known, and for purchase
 * documents.
 */
export const costTextOf = ({ cost }: ItemPick, docType: string): string | null =>
  cost && !pricedAtCost(docType) ? unitPriceText(cost) : null;

const boughtFields = { discountPct: '', discount: '', discountEntry: null, unitOff: null };

function soldFields(pick: ItemPick, unitOff: MasterPrice | null): Partial<EditorLine> {
  const { item, discounts } = pick;
  const discountPct = discounts && item.saleDiscountType !== 'amount' ? twoPlacesOrBlank(item.saleDiscount) : '';
  return {
    discount: '',
    discountPct,
    discountEntry: unitOff ? 'amount' : discountPct ? 'pct' : null,
    unitOff,
    minStockHint: pick.stock && item.minStock?.gt(0) ? item.minStock.toFixed() : null,
  };
}

const goodsOf = ({ itemId, expenseItemId }: EditorLine) => itemId ?? expenseItemId;

/**
 * Puts a picked item on a line. If the line had the same item earlier, before another one was picked, restores the
 * price and other values that the line had then.
 */
function restoredOrFresh(line: EditorLine, fresh: EditorLine, tax: LineTax): EditorLine {
  const { items = [], ...own } = line.before ?? {};
  const others = items.filter((one) => goodsOf(one) !== goodsOf(line));
  const remembered = goodsOf(line) ? [...others, { ...line, before: own }] : others;
  const former = others.find((one) => goodsOf(one) === goodsOf(fresh));
  // `itc` says whether input tax can be claimed. It was entered for the former item, so another item starts with the
  // default.
  const itc = goodsOf(line) && goodsOf(line) !== goodsOf(fresh) ? 'input' : line.itc;
  if (!former) return { ...fresh, itc, typedQty: undefined, before: { items: remembered } };
  const { key, qty, freeQty, freeAuto, sourceLineId, inclusive, stockHint, priceList } = fresh;
  const isOwnTax = !former.asAgreed && former.itemTax === taxText(former);
  return {
    ...former,
    ...{ key, qty, freeQty, freeAuto, sourceLineId, inclusive, stockHint },
    ...(isOwnTax && itemTaxFields(tax)),
    typedQty: former.qty === qty ? former.typedQty : undefined,
    priceList: priceList && { ...priceList, batchMrp: former.priceList?.batchMrp ?? null },
    before: { ...former.before, items: remembered },
  };
}

/** Puts an item on a line. The price is filled in afterwards by `atListPrices`, as after every edit. */
export function withItem(state: EditorState, line: EditorLine, pick: ItemPick): EditorLine {
  const { item, tax } = pick;
  const fresh: EditorLine = {
    ...line,
    kind: 'item',
    itemId: item.id,
    name: item.name,
    hsnSac: item.hsnSac ?? '',
    itemDescription: item.description ?? '',
    unitCode: pick.unitCode,
    unitFactor: '1',
    unitChoices: pick.unitChoices,
    itemUnits: undefined,
    qty: line.qty || '1',
    unitPrice: '',
    priceAuto: true,
    priceList: priceListOf(pick, state.docType),
    inclusive: state.priceInclusive,
    ...itemTaxFields(tax),
    mrp: item.mrp ? unitPriceText(item.mrp) : '',
    stockHint: pick.stock?.toFixed() ?? null,
    stockUnit: pick.unitCode,
    tracking: pick.tracking,
    serialFactor: pick.serialFactor,
    asAgreed: false,
    // The picked item may be on another line of the bill: without this id, `tiedToBill` searches for that line.
    ...(state.returning && { sourceLineId: null }),
    batch: null,
    // The serial numbers stay if the same item is picked again.
    serialNos: line.itemId === item.id ? line.serialNos : [],
    purchasePrice: costTextOf(pick, state.docType),
    ...(pricedAtCost(state.docType) ? boughtFields : soldFields(pick, unitOffOf(pick, state.docType))),
  };
  return syncDiscount(restoredOrFresh(line, fresh, tax));
}

export function withExpenseItem(state: EditorState, line: EditorLine, item: ExpenseItemPick): EditorLine {
  const { taxCode } = item;
  const tax = { ...noTax, ...item.tax, gstRate: item.gstRate.toFixed(), cessRate: '', taxCode };
  const fresh: EditorLine = {
    ...line,
    kind: 'item',
    itemId: null,
    expenseItemId: item.id,
    name: item.name,
    hsnSac: item.hsnSac,
    itemDescription: item.description,
    qty: line.qty || '1',
    unitPrice: '',
    priceAuto: true,
    priceList: retailOnly(item.price, item.priceInclusive),
    inclusive: state.priceInclusive,
    ...itemTaxFields(tax),
  };
  return restoredOrFresh(line, fresh, tax);
}
