import type { LineBatch } from '@/data/stock/batches';
import { Gst } from '@/domain/gst/gst';
import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { readAmount } from '../../../shared/values/parseAmount';
import { batchMrpDiscount, batchSalePrice } from '../../../stock/tracking/batchPrice';
import type { EditorLine } from '../state/editorLine';
import { isGstCode } from '../state/lineNumbers';
import { twoPlaces, unitPriceText } from '../state/numberTexts';
import type { BatchApplyOptions } from './editorAction';

/** Lets the discount that was not typed follow the one that was. */
export function syncDiscount(line: EditorLine): EditorLine {
  if (!line.discountEntry) return line.discount || line.discountPct ? { ...line, discount: '', discountPct: '' } : line;
  const qty = readAmount(line.qty);
  const price = readAmount(line.unitPrice);
  if (line.discountEntry === 'pct') {
    const percent = readAmount(line.discountPct);
    if (!qty || !price || !percent || percent.lt(0) || percent.gt(100)) return line;
    return { ...line, discount: twoPlaces(Gst.discountFromPct(qty, price, percent)) };
  }
  const amount = readAmount(line.discount);
  const base = qty && price && qty.times(price);
  return { ...line, discountPct: amount && base && !base.isZero() ? twoPlaces(amount.div(base).times(100)) : '' };
}

/** The price that the quantity calls for: an item is picked first and counted afterwards. */
export function pricedByQty(line: EditorLine, wholesaleOn: boolean): EditorLine {
  const { qtyPrices, priceAuto, qty } = line;
  if (!qtyPrices || !priceAuto) return line;
  const many = wholesaleOn && readAmount(qty)?.gte(qtyPrices.minQty);
  return { ...line, unitPrice: many ? qtyPrices.wholesale : qtyPrices.retail };
}

/** A taxed price for a bill whose prices include tax, or do not. */
export function inPriceMode(
  { price, inclusive }: { readonly price: Decimal; readonly inclusive: boolean },
  billInclusive: boolean,
  rate: Decimal,
  cess?: Decimal | null,
): Decimal {
  if (inclusive === billInclusive) return price;
  return (billInclusive ? Pricing.addTax : Pricing.removeTax)(price, rate, cess);
}

function batchPriceOf(line: EditorLine, mrp: string): string | null {
  if (!line.mrpPricing || line.priceAuto === false) return null;
  const { discPct, inclusive } = batchMrpDiscount(line.mrpPricing, line.qty);
  const { gstRate, cessRate } = line;
  const taxed = isGstCode(line.taxCode);
  return batchSalePrice({
    mrp,
    discPct,
    itemInclusive: inclusive,
    billInclusive: line.inclusive,
    taxed,
    gstRate,
    cessRate,
  });
}

export function withBatch(line: EditorLine, batch: LineBatch, opts: BatchApplyOptions): EditorLine {
  const mrp = batch.mrp?.trim() ?? '';
  const unitPrice = opts.mrpPrice ? batchPriceOf(line, mrp) : null;
  return syncDiscount({
    ...line,
    batch,
    ...(opts.batchMrp && /^\d+(\.\d+)?$/.test(mrp) && { mrp: twoPlaces(toDecimal(mrp)) }),
    ...(unitPrice !== null && { unitPrice, priceAuto: true, qtyPrices: null }),
  });
}

/** Between an item's two units the price follows, so that the goods cost the same. */
export function withUnit(line: EditorLine, unitCode: string): EditorLine {
  const choices = line.unitChoices;
  if (!choices || unitCode === line.unitCode || (unitCode !== choices.secondary && unitCode !== choices.base)) {
    return { ...line, unitCode };
  }
  const unitFactor = unitCode === choices.secondary ? choices.factor : '1';
  const basePrice = readAmount(line.unitPrice)?.times(readAmount(line.unitFactor) ?? 1);
  const unitPrice = basePrice ? unitPriceText(basePrice.div(unitFactor)) : line.unitPrice;
  return { ...line, unitCode, unitFactor, unitPrice, priceAuto: false };
}
