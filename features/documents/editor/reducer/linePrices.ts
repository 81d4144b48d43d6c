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
import { batchesHad, batchOrNone } from '../state/typedBatch';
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

/** What of a bill the prices of its lines depend on. */
export interface BillPricing extends Pick<EditorState, 'supplyType' | 'priceInclusive' | 'wholesaleOn'> {
  readonly mode: TaxMode;
}

/** What a line and its bill say of a price. */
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

/** What the line has its price from. None once somebody typed one. */
export const pricesOf = ({ priceAuto, priceList, agreedPrice }: EditorLine): PriceList | null =>
  (priceAuto === undefined ? agreedPrice : priceAuto && priceList) || null;

/** Under which bill a line was priced last: a key changes one line, and the other 199 are not worked out again. */
const pricedUnder = new WeakMap<EditorLine, string>();

/** The line at the price of its list, less what comes off each unit, unless somebody typed something else. */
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

/** The MRP of a batch as its line counts it; empty for none. */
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
  const isOfLast = line.mrp !== '' && line.mrp === mrpOnLine(line, line.batch);
  // A batch without an MRP must not be billed with that of the last one.
  const mrp = isOfLast ? (line.before?.mrp ?? '') : line.mrp;
  return syncDiscount({
    ...line,
    batch: batchOrNone(batch),
    before: { ...line.before, batches: batchesHad(line), typed, mrp },
    ...(opts.batchMrp && { mrp: batchMrp || mrp }),
    ...(line.priceList && {
      priceList: { ...line.priceList, batchMrp: opts.mrpPrice && batchMrp ? `${batch.mrp?.trim()}` : null },
    }),
  });
}

/** Eight decimals undo a division that kept ten: a third of 100 comes back as 100. */
const EXACT_PLACES = 8;

/** The line with other units in one base unit: price and MRP follow, so that the goods cost the same. */
function withFactor(line: EditorLine, unitFactor: string): EditorLine {
  const present = readAmount(line.unitFactor) ?? 1;
  const inUnit = (text: string) => {
    const price = readAmount(text);
    if (!price) return text;
    return unitPriceText(quotient(Rounding.round(price.times(present), EXACT_PLACES), toDecimal(unitFactor)));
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
 * Whether a price that was typed before the unit is that of the unit: 2000 for nails at 80 a kilo was meant for the bag of 25,
 * and 75 was not. Of two units it is for the one to whose own price it is nearer; where there was none, it stays.
 */
function isOfNewUnit({ priceAuto, unitPrice, before }: EditorLine, now: EditorLine): boolean {
  if (priceAuto !== false || !before?.price) return false;
  const typed = amountOrZero(unitPrice);
  const had = amountOrZero(before.price.unitPrice);
  const has = amountOrZero(now.before?.price?.unitPrice ?? '');
  return typed.times(typed).gte(had.times(has)) === has.gte(had);
}

export function withUnit(line: EditorLine, unitCode: string): EditorLine {
  const choices = line.unitChoices;
  const factor = choices && factorIn(choices, unitCode);
  if (!factor || unitCode === line.unitCode) return { ...line, unitCode };
  const next = { ...withFactor(line, factor), unitCode };
  return isOfNewUnit(line, next) ? { ...next, unitPrice: line.unitPrice } : next;
}

/**
 * The line once somebody has said what its unit holds; with null, once that was taken back. A bag that counted as a kilo had the
 * price of a bag all the same, and keeps it, unless the one that was typed is nearer to the list's of a kilo. A line that counted
 * by another factor does so until that is `corrected`.
 */
export function withSecondUnit(line: EditorLine, units: UnitChoice | null, corrected = false): EditorLine {
  const known = { ...line, unitChoices: units, itemUnits: undefined };
  const factor = units ? factorIn(units, line.unitCode) : '1';
  if (!factor || factor === line.unitFactor || (units && line.unitFactor !== '1' && !corrected)) return known;
  // Agreed for a bag, it is no price of a kilo.
  const next = { ...withFactor(known, factor), agreedPrice: undefined };
  const { price, ofStock } = line.before ?? {};
  if (units && line.unitFactor === '1' && price?.priceAuto && line.priceAuto === false && !isOfNewUnit(line, next)) {
    return syncDiscount({ ...next, before: { ...next.before, ofStock: line.unitPrice } });
  }
  // Unless another price was typed meanwhile, the slip gives back the one that it took.
  const isBack = !units && ofStock !== undefined && amountOrZero(next.unitPrice).eq(amountOrZero(ofStock));
  return isBack
    ? syncDiscount({ ...next, unitPrice: ofStock, before: { ...next.before, ofStock: undefined } })
    : { ...next, unitPrice: line.unitPrice };
}
