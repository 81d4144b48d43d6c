import { refusalCode, refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import type { RoundingRule } from '@/data/documents/agreedTerms';
import { totalQuantity } from '@/domain/documents/totalQuantity';
import { Gst } from '@/domain/gst/gst';
import type { GstDocInput, GstDocResult, GstLineResult, TaxAmounts } from '@/domain/gst/gstDocument';
import type { TaxMode } from '@/domain/gst/gstTerms';
import { Decimal, quotient, sum, toDecimal, zero } from '@/domain/money/decimal';
import { paiseToRupees, roundToPaisa } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { holdsTaxes, taxInPaise } from '../../../shared/documents/documentTotals';
import { toPaise } from '../../../shared/values/paiseText';
import { amountOrZero, nonZero, readAmount } from '../../../shared/values/parseAmount';
import { returnsTheRest } from '../returns/leftOfBill';
import type { EditorLine } from '../state/editorLine';
import { gstSides, type IssuingFirm, taxModeOf } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isLiveLine } from '../state/lineNumbers';
import { twoPlaces } from '../state/numberTexts';
import { toLineInput } from './toDocumentInput';

export interface TotalsSettings extends IssuingFirm {
  readonly baseCurrency: string;
  readonly freeQty: boolean;
  readonly rounding?: RoundingRule;
}

/** Amounts of a line in rupees, with 2 decimals. */
export interface LineTotal {
  readonly key: string;
  /** Quantity times price, less the discount. Includes tax if the price was entered with tax. */
  readonly amount: string;
  readonly withTax: string;
  readonly tax: string;
  readonly taxable: string;
  /** Taxable value less what the goods cost. Null if no cost is known. */
  readonly profit: string | null;
  /**
   * How far the price with tax is from the MRP, in percent: "-15" means 15% below it. Null if both are equal, or if
   * there is no MRP.
   */
  readonly mrpDifferencePct: string | null;
}

interface Sums {
  readonly ok: true;
  readonly mode: TaxMode;
  readonly lines: readonly LineTotal[];
  /** Sum of the items at their entered prices, before discounts. */
  readonly subtotal: Decimal;
  /** Discounts on lines and on the whole document. */
  readonly discount: Decimal;
  readonly totalQty: string;
  readonly itemCount: number;
  readonly grandTotal: Decimal;
}

export interface ComputedTotals extends Sums {
  readonly empty: false;
  readonly calc: GstDocResult;
  readonly charges: Decimal;
  readonly docDiscount: Decimal;
  readonly docDiscountPct: Decimal;
  readonly tax: Decimal;
  /** The total with the tax that is owed under reverse charge. */
  readonly billTotal: Decimal;
  readonly reverseCharge: boolean;
  /** The total before round-off. */
  readonly paiseSum: string;
  readonly roundOffTyped: boolean;
  /**
   * The few paise by which the total before round-off differs from the amounts shown for the lines. The form counts them
   * as round-off, like the saved bill.
   */
  readonly linesRest: Decimal;
}

/** Errors that are shown at the discount field. */
const discountErrors = {
  discount_above_items: 'sales_err_docDiscountTooBig',
  discount_to_zero: 'sales_err_docDiscountTaxedZero',
} as const;

export type TotalsErrorId = (typeof discountErrors)[keyof typeof discountErrors];

export type EditorTotals =
  | ComputedTotals
  | (Sums & { readonly empty: true; readonly calc: null })
  | {
      readonly ok: false;
      readonly empty: false;
      readonly mode: TaxMode;
      /** A technical message, which is not shown to users. */
      readonly error: string;
      readonly message: PlainMessageId;
      readonly errorId?: TotalsErrorId;
    };

/**
 * The fields of the form that `computeTotals` reads, besides the lines. The totals must be computed again if one of
 * them has changed.
 */
export const totalsFields = [
  'docType',
  'placeOfSupply',
  'supplierGstType',
  'supplyType',
  'reverseCharge',
  'priceInclusive',
  'docDiscount',
  'docDiscountPct',
  'docDiscountEntry',
  'roundOff',
  'roundOffKept',
  'conversion',
  'returning',
] as const satisfies readonly (keyof EditorState)[];

interface ReadLine {
  readonly line: EditorLine;
  /** The settings of the document that the line's amounts depend on, as text. */
  readonly setting: string;
  readonly input: ReturnType<typeof toLineInput>;
  readonly gross: Decimal;
  total?: LineTotal;
  /** What the saved bill shows for the line, with tax. */
  shown?: Decimal;
}

// Caches the values of each line. An unchanged line keeps its `LineTotal` object, so its card is not drawn again.
const readLines = new WeakMap<EditorLine, ReadLine>();

function readLine(line: EditorLine, setting: string, inclusive: boolean, countsFree: boolean): ReadLine {
  const known = readLines.get(line);
  if (known?.setting === setting) return known;
  const input = { ...toLineInput(line, countsFree, false), inclusive };
  const read = { line, setting, input, gross: input.qty.times(input.unitPrice) };
  readLines.set(line, read);
  return read;
}

const taxOf = ({ cgst, sgst, igst, cess, other }: TaxAmounts) => sum([cgst, sgst, igst, cess, other]);

/** An MRP includes all taxes, so it is compared with the price with tax. */
function mrpDifferencePct(withTax: Decimal, mrp: Decimal): string | null {
  return mrp.gt(0) ? (nonZero(quotient(withTax.minus(mrp).times(100), mrp, 1))?.toFixed() ?? null) : null;
}

function lineTotalOf({ line, input }: ReadLine, result: GstLineResult): LineTotal {
  const tax = taxInPaise(result);
  const cost = line.kind === 'item' ? readAmount(line.purchasePrice ?? '') : null;
  // The cost includes free goods.
  const givenQty = input.qty.plus(input.freeQty ?? 0);
  const baseQty = input.unitFactor.gt(0) ? givenQty.div(input.unitFactor) : givenQty;
  const withTax = holdsTaxes({ inclusive: input.inclusive, taxCode: line.taxCode })
    ? result.foreignTotal
    : result.foreignTotal.plus(tax);
  return {
    key: line.key,
    amount: twoPlaces(result.foreignTotal),
    withTax: twoPlaces(withTax),
    tax: twoPlaces(tax),
    taxable: twoPlaces(result.taxable),
    profit: cost && twoPlaces(result.taxable.minus(cost.times(baseQty))),
    mrpDifferencePct: mrpDifferencePct(withTax, amountOrZero(line.mrp).times(input.qty)),
  };
}

function shownAmount({ line, total }: ReadLine, result: GstLineResult): Decimal {
  return line.kind === 'charge' ? roundToPaisa(result.taxable.plus(taxOf(result))) : toDecimal(total?.withTax ?? '0');
}

/**
 * Returns the round-off that was typed or stored. Returns "" if round-off is switched off, or if the total has changed
 * since.
 */
export const typedRoundOff = ({ roundOff, roundOffKept }: EditorState, paiseSum: string): string =>
  roundOff && roundOffKept?.sum === paiseSum ? roundOffKept.amount : '';

/** Adds `by` to a typed round-off. Blank and invalid text stays as it is. */
export function movedRoundOff(text: string, by: Decimal): string {
  const paise = toPaise(text);
  return by.isZero() || typeof paise !== 'bigint' ? text : twoPlaces(paiseToRupees(paise).plus(by));
}

function calculate(state: EditorState, input: GstDocInput) {
  const percent = state.docDiscountEntry === 'pct' ? readAmount(state.docDiscountPct) : null;
  const docDiscount = percent
    ? Rounding.round(Gst.compute(input).subTotal.times(percent).div(100), Rounding.minor)
    : readAmount(state.docDiscount);
  const roundedByRule = Gst.compute({ ...input, docDiscount });
  const paiseSum = twoPlaces(roundedByRule.grandTotal.minus(roundedByRule.roundOff));
  const typed = toPaise(typedRoundOff(state, paiseSum));
  const isTyped = typeof typed === 'bigint';
  const kept = isTyped ? paiseToRupees(typed) : (restOfReturn(state, paiseSum) ?? restOfOrder(state, paiseSum));
  const differs = kept && !kept.eq(roundedByRule.roundOff);
  const calc = differs ? Gst.compute({ ...input, docDiscount, roundOff: true, roundOffAmount: kept }) : roundedByRule;
  return { calc, paiseSum, roundOffTyped: isTyped };
}

/**
 * Returns the round-off of the last return of a bill. With it, the totals of all returns add up to exactly the bill's
 * total, although each return was rounded separately. Returns null for any other document, or if the difference is more
 * than rounding.
 */
function restOfReturn(state: EditorState, paiseSum: string): Decimal | null {
  if (!state.returning || !returnsTheRest(state)) return null;
  const rest = toDecimal(state.returning.total).minus(paiseSum);
  return rest.abs().lte(state.returning.roundOffMost) ? rest : null;
}

/** Up to this difference, in rupees, a bill still gets the total of its order. */
const TAX_ROUNDING = 0.05;

/**
 * The round-off that brings a bill to the total of its order, which may be paid already. Null if the difference is more
 * than rounding.
 */
function restOfOrder({ conversion, roundOff, roundOffKept }: EditorState, paiseSum: string): Decimal | null {
  if (!conversion || !roundOffKept) return null;
  const apart = toDecimal(roundOffKept.sum).minus(paiseSum);
  return apart.abs().lte(TAX_ROUNDING) ? apart.plus(roundOff ? amountOrZero(roundOffKept.amount) : 0) : null;
}

function computed(state: EditorState, live: readonly EditorLine[], settings: TotalsSettings, mode: TaxMode) {
  const { priceInclusive, supplyType } = state;
  const setting = [mode, supplyType, priceInclusive, settings.freeQty].join();
  const lines = live.map((line) => readLine(line, setting, priceInclusive, settings.freeQty));
  const sides = gstSides(state, settings);
  const { calc, ...roundOff } = calculate(state, {
    ...sides,
    supplyType,
    currency: settings.baseCurrency,
    baseCurrency: settings.baseCurrency,
    exchangeRate: new Decimal(1),
    lines: lines.map(({ input }) => input),
    roundOff: state.roundOff,
    roundOffMode: settings.rounding?.mode ?? 'nearest',
    roundOffTo: readAmount(settings.rounding?.to ?? '') ?? new Decimal(1),
  });
  const items = lines.filter(({ line }) => line.kind === 'item');
  const tax = taxOf(calc);
  const lineTotals = lines.map((read, at) => {
    const result = calc.lines[at] as GstLineResult;
    read.total ??= lineTotalOf(read, result);
    read.shown ??= shownAmount(read, result);
    return read.total;
  });
  const shown = sum(lines.map((read) => read.shown ?? zero));
  return {
    ok: true,
    empty: false,
    mode,
    calc,
    lines: lineTotals,
    linesRest: sides.reverseCharge ? zero : toDecimal(roundOff.paiseSum).plus(calc.docDiscount).minus(shown),
    subtotal: sum(items.map(({ gross }) => gross)),
    charges: sum(lines.filter(({ line }) => line.kind === 'charge').map(({ gross }) => gross)),
    discount: sum(lines.map(({ input }) => input.discount)).plus(calc.docDiscount),
    totalQty: totalQuantity(items.map(({ line, input }) => ({ qty: input.qty, unit: line.unitCode }))),
    itemCount: items.length,
    docDiscount: calc.docDiscount,
    docDiscountPct: calc.subTotal.isZero() ? zero : Gst.pctFromDiscount(calc.subTotal, calc.docDiscount),
    grandTotal: calc.grandTotal,
    tax,
    billTotal: sides.reverseCharge ? calc.grandTotal.plus(tax) : calc.grandTotal,
    reverseCharge: sides.reverseCharge,
    ...roundOff,
  } satisfies ComputedTotals;
}

/** Computes the totals of the form. If they cannot be computed, the result says why. */
export function computeTotals(state: EditorState, settings: TotalsSettings): EditorTotals {
  const mode = taxModeOf(state, settings);
  const live = state.lines.filter(isLiveLine);
  if (live.length === 0) {
    const nothing = { totalQty: '0', grandTotal: zero, subtotal: zero, discount: zero, itemCount: 0 };
    return { ok: true, empty: true, mode, lines: [], calc: null, ...nothing };
  }
  try {
    return computed(state, live, settings, mode);
  } catch (failure) {
    const error = failure instanceof Error ? failure.message : String(failure);
    const errorId = new Map(Object.entries(discountErrors)).get(`${refusalCode(failure)}`);
    const message = refusalMessage(failure) ?? 'err_unknown';
    return { ok: false, empty: false, mode, error, message, ...(errorId && { errorId }) };
  }
}
