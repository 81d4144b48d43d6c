import type { UnitChoice } from '@/data/items/itemLookups';
import type { LineBatch } from '@/data/stock/batches';
import { Gst } from '@/domain/gst/gst';
import { includedRate } from '@/domain/gst/gstLine';
import type { TaxMode } from '@/domain/gst/gstTerms';
import { offOnBill, type PricedLine, type PriceList, priceOnBill } from '@/domain/items/priceOnBill';
import { quotient, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { factorIn, lineNumbers, lineTaxes } from '../state/lineNumbers';
import { discountText, twoPlaces, unitPriceText } from '../state/numberTexts';
import { batchOrNone, storedBatchesOf } from '../state/typedBatch';
import type { BatchApplyOptions } from './editorAction';

/** Computes the amount of a discount from its percentage, or the percentage if the amount was entered. */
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

/** The fields of a bill that the prices of its lines depend on. */
export interface BillPricing extends Pick<EditorState, 'supplyType' | 'priceInclusive' | 'wholesaleOn'> {
  readonly mode: TaxMode;
}

/** Collects what the price of a line depends on. */
export function pricedLineOf(line: EditorLine, bill: BillPricing): PricedLine {
  const { qty, unitFactor } = lineNumbers(line);
  return {
    qty,
    unitFactor,
    taxRate: includedRate(lineTaxes(line), bill),
    inclusive: bill.priceInclusive,
    wholesaleOn: bill.wholesaleOn,
  };
}

/**
 * Returns the price list that the line's price is computed from. Returns null if the price is not computed, e.g.
 * because the user typed it.
 */
export const pricesOf = ({ priceAuto, priceList, agreedPrice }: EditorLine): PriceList | null =>
  (priceAuto === undefined ? agreedPrice : priceAuto && priceList) || null;

/**
 * The settings of the bill under which a line was last priced. While the line and these settings stay the same, it need
 * not be priced again.
 */
const pricedUnder = new WeakMap<EditorLine, string>();

/**
 * Updates price and discount of a line from its price list and its discount per base unit. Typed prices and discounts
 * stay.
 */
export function listedLine(line: EditorLine, bill: BillPricing): EditorLine {
  const { unitOff } = line;
  const prices = pricesOf(line);
  if (!prices && !unitOff) return line;
  const setting = `${bill.mode} ${bill.supplyType} ${bill.priceInclusive} ${bill.wholesaleOn}`;
  if (pricedUnder.get(line) === setting) return line;
  const sold = pricedLineOf(line, bill);
  const next = {
    unitPrice: prices ? unitPriceText(priceOnBill(prices, sold).unitPrice) : line.unitPrice,
    discount: unitOff ? discountText(Rounding.round(offOnBill(unitOff, sold), Rounding.line)) : line.discount,
  };
  const same = next.unitPrice === line.unitPrice && next.discount === line.discount;
  const priced = same ? line : syncDiscount({ ...line, ...next });
  pricedUnder.set(priced, setting);
  return priced;
}

/** Returns the MRP of a batch, converted to the unit of the line. Returns "" if the batch has no valid MRP. */
function mrpOnLine(line: EditorLine, batch: LineBatch | null): string {
  const mrp = batch?.mrp?.trim() ?? '';
  return /^\d+(\.\d+)?$/.test(mrp) ? unitPriceText(quotient(toDecimal(mrp), lineNumbers(line).unitFactor)) : '';
}

export function withBatch(
  line: EditorLine,
  batch: LineBatch,
  opts: BatchApplyOptions,
  typed?: Partial<LineBatch>,
): EditorLine {
  const batchMrp = mrpOnLine(line, batch);
  const isFromLastBatch = line.mrp !== '' && line.mrp === mrpOnLine(line, line.batch);
  // If the MRP came from the line's former batch, uses the MRP that the line had without a batch. Otherwise, a new
  // batch without an MRP would be billed with the MRP of the former batch.
  const mrp = isFromLastBatch ? (line.before?.mrp ?? '') : line.mrp;
  return syncDiscount({
    ...line,
    batch: batchOrNone(batch),
    before: { ...line.before, batches: storedBatchesOf(line), typed, mrp },
    ...(opts.batchMrp && { mrp: batchMrp || mrp }),
    ...(line.priceList && {
      priceList: { ...line.priceList, batchMrp: opts.mrpPrice && batchMrp ? `${batch.mrp?.trim()}` : null },
    }),
  });
}

/**
 * Prices are divided with ten decimals. Converting a price back rounds to eight, so that a third of 100, times three,
 * is 100 again.
 */
const EXACT_PLACES = 8;

/** Changes how many line units make one base unit. Price and MRP are converted, so that the goods cost the same. */
function withFactor(line: EditorLine, unitFactor: string): EditorLine {
  const formerFactor = readAmount(line.unitFactor) ?? 1;
  const inUnit = (text: string) => {
    const price = readAmount(text);
    if (!price) return text;
    return unitPriceText(quotient(Rounding.round(price.times(formerFactor), EXACT_PLACES), toDecimal(unitFactor)));
  };
  const { price, discount, mrp } = line.before ?? {};
  const before = line.before && {
    ...line.before,
    price: price && { ...price, unitPrice: inUnit(price.unitPrice) },
    discount: discount && { ...discount, unitPrice: inUnit(discount.unitPrice) },
    mrp: mrp && inUnit(mrp),
  };
  return { ...line, unitFactor, unitPrice: inUnit(line.unitPrice), mrp: inUnit(line.mrp), before };
}

/**
 * Whether a typed price is meant for the unit chosen afterwards. At ₹80 a kilo and ₹2,000 a bag, 1900 is meant for a
 * bag, and 75 for a kilo.
 */
function isOfNewUnit({ priceAuto, unitPrice, before }: EditorLine, now: EditorLine): boolean {
  if (priceAuto !== false || !before?.price) return false;
  const typed = amountOrZero(unitPrice);
  const formerPrice = amountOrZero(before.price.unitPrice);
  const newPrice = amountOrZero(now.before?.price?.unitPrice ?? '');
  const isAboveMean = typed.times(typed).gte(formerPrice.times(newPrice));
  return isAboveMean === newPrice.gte(formerPrice);
}

export function withUnit(line: EditorLine, unitCode: string): EditorLine {
  const choices = line.unitChoices;
  const factor = choices && factorIn(choices, unitCode);
  if (!factor || unitCode === line.unitCode) return { ...line, unitCode };
  const next = { ...withFactor(line, factor), unitCode };
  return isOfNewUnit(line, next) ? { ...next, unitPrice: line.unitPrice } : next;
}

/**
 * Sets how much the line's unit holds, e.g. 25 kilos in a bag. The price stays, unless the user typed it for a kilo: it
 * is then converted.
 */
export function withSecondUnit(line: EditorLine, units: UnitChoice | null, corrected = false): EditorLine {
  const lineWithUnits = { ...line, unitChoices: units, itemUnits: undefined };
  const factor = units ? factorIn(units, line.unitCode) : '1';
  if (!factor || factor === line.unitFactor || (units && line.unitFactor !== '1' && !corrected)) return lineWithUnits;
  // Drops `agreedPrice`, a price per stock unit that was computed with the line's former factor. If a bag counted as
  // one kilo until now, for example, it is the price of a bag, and not that of a kilo.
  const next = { ...withFactor(lineWithUnits, factor), agreedPrice: undefined };
  const { price, ofStock } = line.before ?? {};
  const isTyped = price?.priceAuto && line.priceAuto === false;
  const isOfStockUnit = isTyped && line.unitFactor === '1' && !isOfNewUnit(line, next);
  if (units && isOfStockUnit) {
    return syncDiscount({ ...next, before: { ...next.before, ofStock: line.unitPrice } });
  }
  // `units` is null when the user undoes an entry such as "1 bag = 25 kilos". A price that was typed for a kilo before
  // that entry is restored, unless the price has changed since.
  const isUndone = !units && ofStock !== undefined && amountOrZero(next.unitPrice).eq(amountOrZero(ofStock));
  return isUndone
    ? syncDiscount({ ...next, unitPrice: ofStock, before: { ...next.before, ofStock: undefined } })
    : { ...next, unitPrice: line.unitPrice };
}
