import { Decimal, sum, zero } from '../money/decimal';
import { roundToPaisa } from '../money/paise';
import { Rounding } from '../money/rounding';
import { roundTotal } from '../money/roundOff';
import { GstCalculationError } from './gstCalculationError';
import { allocateDiscount, discountFromPct, pctFromDiscount } from './gstDiscount';
import { type GstDocInput, GstDocResult, type GstLineResult, type TaxAmounts } from './gstDocument';
import { computeLine, paysIgst } from './gstLine';
import { firmStateFor, purchaseRegistration, sides, stateOfSupplyPrefill, supplierIssued } from './gstSides';
import type { TaxMode } from './gstTerms';
import { blockedItc, itcClaimable } from './inputTaxCredit';

const one = new Decimal(1);

function mode(registration: string, supplyType: string, supplierState: string, placeOfSupply: string): TaxMode {
  if (registration === 'composition' || registration === 'unregistered') return 'none';
  if (supplyType === 'export_lut' || supplyType === 'sez_lut') return 'none';
  if (paysIgst(supplyType)) return 'inter';
  return supplierState !== '' && supplierState === placeOfSupply ? 'intra' : 'inter';
}

function checkDiscount(docDiscount: Decimal, subTotal: Decimal, itemsTaxed: boolean): void {
  if (docDiscount.lt(0)) throw new GstCalculationError('negative_discount');
  if (docDiscount.gt(subTotal)) {
    throw new GstCalculationError('discount_above_items');
  }
  if (docDiscount.gt(0) && docDiscount.eq(subTotal) && itemsTaxed) {
    throw new GstCalculationError('discount_to_zero');
  }
}

/** Rounds the total off. `total` is the sum with rounded taxes, and `exact` the sum with unrounded taxes. */
function roundedOff(total: Decimal, exact: Decimal, input: GstDocInput): Decimal {
  if (input.roundOff === false) return total;
  if (input.roundOffAmount) return total.plus(Rounding.round(input.roundOffAmount, Rounding.minor));
  const mode = input.roundOffMode ?? 'nearest';
  // `total` and `exact` can differ by a few paise. To round up, the lower of them is used, and otherwise the higher.
  // For example, a soap at ₹10 can have a `total` of ₹9.99, while `exact` is ₹10. Rounded down from `total`, the soap
  // would cost ₹9.
  const from = mode === 'up' ? Decimal.min(total, exact) : Decimal.max(total, exact);
  const rounded = roundTotal(from, mode, input.roundOffTo ?? one);
  // A total that would be rounded to 0 stays as it is, e.g. ₹476.94 to the nearest thousand.
  return rounded.isZero() && total.gt(0) ? total : rounded;
}

type Sums = TaxAmounts & { taxable: Decimal };

function sumLines(lines: readonly GstLineResult[]): Sums {
  const sumOf = (part: keyof Sums) => sum(lines.map((line) => line[part]));
  return {
    taxable: sumOf('taxable'),
    cgst: sumOf('cgst'),
    sgst: sumOf('sgst'),
    igst: sumOf('igst'),
    cess: sumOf('cess'),
    other: sumOf('other'),
  };
}

const allTaxes = ({ cgst, sgst, igst, cess, other }: TaxAmounts) => cgst.plus(sgst).plus(igst).plus(cess).plus(other);

/**
 * Computes the taxes and totals of a document. The editor shows the result while the user types, and the same function
 * computes the amounts that are posted to the ledger.
 */
function compute(input: GstDocInput): GstDocResult {
  if (input.lines.length === 0) throw new GstCalculationError('no_lines');
  if (input.exchangeRate.lte(0)) throw new GstCalculationError('exchange_rate');
  const document = {
    mode: mode(input.registration, input.supplyType, input.supplierState, input.placeOfSupply),
    supplyType: input.supplyType,
    exchangeRate: input.exchangeRate,
    foreign: input.currency !== '' && input.currency !== input.baseCurrency,
  };
  const computed = input.lines.map((line, index) => computeLine(line, index + 1, document));
  const lines = computed.map(({ result }) => result);
  const sums = sumLines(lines);
  const charges = sumLines(lines.filter((_, index) => input.lines[index]?.kind === 'charge'));
  const itemsTax = allTaxes(sums).minus(allTaxes(charges));

  // The sums are rounded, not the taxes of single lines. Otherwise the tax of a long bill could be several paise more
  // or less than the tax on its taxable total.
  const taxes = {
    cgst: roundToPaisa(sums.cgst),
    sgst: roundToPaisa(sums.sgst),
    igst: roundToPaisa(sums.igst),
    cess: roundToPaisa(sums.cess),
    other: roundToPaisa(sums.other),
  };
  const docDiscount = roundToPaisa((input.docDiscount ?? zero).times(input.exchangeRate));
  const itemsTaxable = sums.taxable.minus(charges.taxable);
  const subTotal = roundToPaisa(input.reverseCharge ? itemsTaxable : itemsTaxable.plus(itemsTax));
  checkDiscount(docDiscount, subTotal, !input.reverseCharge && itemsTax.gt(0));

  // Rounded, since the ledger posts the taxable total in whole paise. Otherwise the entry might not balance.
  const taxable = roundToPaisa(sums.taxable);
  const unrounded = (input.reverseCharge ? taxable : taxable.plus(allTaxes(taxes))).minus(docDiscount);
  const exact = roundToPaisa(input.reverseCharge ? sums.taxable : sums.taxable.plus(allTaxes(sums))).minus(docDiscount);
  const grandTotal = roundedOff(unrounded, exact, input);
  if (grandTotal.lt(0)) throw new GstCalculationError('total_below_zero');

  return new GstDocResult({
    lines,
    taxableTotal: sums.taxable,
    ...taxes,
    roundOff: grandTotal.minus(unrounded),
    grandTotal,
    grandTotalMinor: Rounding.toMinor(grandTotal, input.baseMinorUnits ?? 2),
    foreignGrandTotalMinor: document.foreign
      ? Rounding.toMinor(
          sum(computed.map(({ foreign }) => foreign)).minus(input.docDiscount ?? zero),
          input.foreignMinorUnits ?? 2,
        )
      : 0n,
    docDiscount,
    subTotal,
    chargesTaxable: charges.taxable,
  });
}

export const Gst = {
  compute,
  mode,
  discountFromPct,
  pctFromDiscount,
  allocateDiscount,
  supplierIssued,
  firmStateFor,
  sides,
  stateOfSupplyPrefill,
  purchaseRegistration,
  itcClaimable,
  blockedItc,
} as const;
