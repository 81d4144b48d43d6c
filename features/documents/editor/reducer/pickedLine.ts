import { Decimal, zero } from '@/domain/money/decimal';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import type { LineTax } from '../../../shared/documents/lineTax';
import { nonZero, readAmount } from '../../../shared/values/parseAmount';
import type { ItemPick } from '../loading/picks';
import type { EditorLine, QtyPrices } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { isGstCode } from '../state/lineNumbers';
import { gstRateText, twoPlaces, twoPlacesOrBlank } from '../state/numberTexts';
import type { ExpenseItemPick } from './editorAction';
import { inPriceMode, syncDiscount } from './linePrices';

/** What a line keeps of the tax that was chosen for it, beside the rates. */
export const taxChoiceFields = (tax: LineTax | undefined) =>
  tax && { components: tax.components, taxGroupId: tax.taxGroupId, taxRateId: tax.taxRateId };

const wholesalePriceOf = ({ wholesale, item }: ItemPick) => (wholesale ? nonZero(item.wholesalePrice) : null);

function listedPrice(pick: ItemPick, line: EditorLine, bought: boolean) {
  const { item } = pick;
  if (bought) return { price: item.purchasePrice ?? zero, inclusive: item.purchasePriceInclusive };
  const wholesale = wholesalePriceOf(pick);
  const qty = readAmount(line.qty) ?? new Decimal(1);
  if (wholesale && (!item.wholesaleMinQty || qty.gte(item.wholesaleMinQty))) {
    return { price: wholesale, inclusive: item.wholesalePriceInclusive };
  }
  return { price: item.salePrice ?? zero, inclusive: item.priceInclusive };
}

export function pickedPrice(state: EditorState, line: EditorLine, pick: ItemPick): string {
  const source = pick.partyRate ?? listedPrice(pick, line, pricedAtCost(state.docType));
  if (!isGstCode(pick.taxCode)) return twoPlaces(source.price);
  return twoPlaces(inPriceMode(source, state.priceInclusive, pick.item.gstRate ?? zero, pick.item.cessRate));
}

function qtyPricesOf(state: EditorState, line: EditorLine, pick: ItemPick): QtyPrices | null {
  const minQty = pick.item.wholesaleMinQty;
  if (pick.partyRate || !minQty?.gt(0) || !wholesalePriceOf(pick) || pricedAtCost(state.docType)) return null;
  const priceOf = (qty: string) => pickedPrice(state, { ...line, qty }, pick);
  return { minQty: minQty.toFixed(), retail: priceOf('0'), wholesale: priceOf(minQty.toFixed()) };
}

const boughtFields = { discountPct: '', discount: '', discountEntry: null, purchasePrice: null, mrpPricing: null };

function soldFields(pick: ItemPick): Partial<EditorLine> {
  const { item } = pick;
  const discount = twoPlacesOrBlank(item.saleDiscount);
  const entry = item.saleDiscountType === 'amount' ? 'amount' : 'pct';
  const wholesale = {
    discPct: item.mrpWholesaleDiscPct?.toFixed() ?? '',
    inclusive: item.wholesalePriceInclusive,
    minQty: item.wholesaleMinQty?.toFixed() ?? null,
  };
  return {
    discount: entry === 'amount' ? discount : '',
    discountPct: entry === 'pct' ? discount : '',
    discountEntry: discount ? entry : null,
    purchasePrice: item.purchasePrice && twoPlaces(item.purchasePrice),
    minStockHint: pick.stock && item.minStock?.gt(0) ? item.minStock.toFixed() : null,
    mrpPricing: {
      discPct: item.mrpSaleDiscPct?.toFixed() ?? '',
      inclusive: item.priceInclusive,
      wholesale: wholesalePriceOf(pick) && !pick.partyRate ? wholesale : null,
    },
  };
}

export function withItem(state: EditorState, line: EditorLine, pick: ItemPick): EditorLine {
  const { item } = pick;
  return syncDiscount({
    ...line,
    kind: 'item',
    itemId: item.id,
    name: item.name,
    hsnSac: item.hsnSac ?? '',
    itemDescription: item.description ?? '',
    unitCode: pick.unitCode,
    unitFactor: '1',
    unitChoices: pick.unitChoices,
    qty: line.qty || '1',
    unitPrice: pickedPrice(state, line, pick),
    priceAuto: true,
    qtyPrices: qtyPricesOf(state, line, pick),
    inclusive: state.priceInclusive,
    gstRate: gstRateText(item.gstRate ?? zero),
    cessRate: twoPlacesOrBlank(item.cessRate),
    taxCode: pick.taxCode,
    ...taxChoiceFields(pick.tax),
    mrp: item.mrp ? twoPlaces(item.mrp) : '',
    stockHint: pick.stock?.toFixed() ?? null,
    tracking: pick.tracking,
    serialFactor: pick.serialFactor,
    batch: null,
    serialNos: [],
    ...(pricedAtCost(state.docType) ? boughtFields : soldFields(pick)),
  });
}

export function withExpenseItem(state: EditorState, line: EditorLine, item: ExpenseItemPick): EditorLine {
  const source = { price: item.price, inclusive: item.priceInclusive };
  const price = isGstCode(item.taxCode) ? inPriceMode(source, state.priceInclusive, item.gstRate) : item.price;
  return {
    ...line,
    kind: 'item',
    itemId: null,
    expenseItemId: item.id,
    name: item.name,
    hsnSac: item.hsnSac,
    itemDescription: item.description,
    qty: line.qty || '1',
    unitPrice: twoPlaces(price),
    inclusive: state.priceInclusive,
    gstRate: gstRateText(item.gstRate),
    cessRate: '',
    taxCode: item.taxCode,
    ...taxChoiceFields(item.tax),
  };
}
