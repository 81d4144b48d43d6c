import { type Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { GstCalculationError } from './gstCalculationError';
import type { GstLineInput, GstLineResult, TaxAmounts } from './gstDocument';
import type { SupplyType, TaxMode } from './gstTerms';
import { Pricing } from './pricing';

/** The values of a document that the computation of its lines needs. */
interface LineSetting {
  mode: TaxMode;
  supplyType: SupplyType;
  exchangeRate: Decimal;
  foreign: boolean;
}

const untaxed: TaxAmounts = { cgst: zero, sgst: zero, igst: zero, cess: zero, other: zero };

/**
 * Whether all GST is charged as IGST, even within one state. This applies to exports and to supplies to special
 * economic zones (SEZ), if tax is paid on them.
 */
export const paysIgst = (supplyType: string) => supplyType === 'export_igst' || supplyType === 'sez_igst';

const percentOf = (value: Decimal, rate: Decimal, places?: number) =>
  rate.isZero() ? zero : quotient(value.times(rate), 100, places);

export type TaxedLine = Pick<GstLineInput, 'gstRate' | 'cessRate' | 'taxCode' | 'components'>;

function lineMode(line: TaxedLine, { mode, supplyType }: Pick<LineSetting, 'mode' | 'supplyType'>): TaxMode {
  if (mode === 'none' || !line.taxCode) return mode;
  if (line.taxCode === 'none' || line.taxCode === 'exempt') return 'none';
  return paysIgst(supplyType) || line.taxCode === 'igst' ? 'inter' : 'intra';
}

/** All taxes of a line together, in percent. */
export const combinedRate = ({ components, gstRate, cessRate }: TaxedLine): Decimal =>
  (components?.length ? sum(components.map(({ rate }) => rate)) : gstRate).plus(cessRate ?? zero);

/**
 * The percentage of tax in a price that includes tax. Returns 0 for a line without GST, even if the line has another
 * tax: that tax is added to the price.
 */
export const includedRate = (line: TaxedLine, setting: Pick<LineSetting, 'mode' | 'supplyType'>): Decimal =>
  lineMode(line, setting) === 'none' ? zero : combinedRate(line);

/** Quantity times price, less the discount. Throws if line `n` has an invalid value. */
function lineTotal(line: GstLineInput, n: number, mode: TaxMode): Decimal {
  const discount = line.discount ?? zero;
  const negativeCharge = line.kind === 'charge' && line.unitPrice.lt(0);
  if (negativeCharge && mode !== 'none' && !line.gstRate.plus(line.cessRate ?? 0).isZero()) {
    throw new GstCalculationError('taxed_negative_charge', { line: n });
  }
  if (line.qty.lt(0) || (line.unitPrice.lt(0) && !negativeCharge) || discount.lt(0)) {
    throw new GstCalculationError('negative_line', { line: n });
  }
  const total = Rounding.round(line.qty.times(line.unitPrice).minus(discount), Rounding.line);
  if (total.lt(0) && !negativeCharge) throw new GstCalculationError('discount_above_line', { line: n });
  return total;
}

function componentTaxes(
  components: NonNullable<GstLineInput['components']>,
  taxable: Decimal,
  { mode, supplyType }: LineSetting,
): TaxAmounts {
  if (mode === 'none') return untaxed;
  const taxes = { ...untaxed };
  for (const { kind, rate } of components) {
    const tax = kind !== 'other' && paysIgst(supplyType) ? 'igst' : kind;
    taxes[tax] = taxes[tax].plus(percentOf(taxable, rate, Rounding.line));
  }
  return taxes;
}

function rateTaxes(gstRate: Decimal, taxable: Decimal, mode: TaxMode): TaxAmounts {
  if (mode === 'none') return untaxed;
  if (mode === 'inter') return { ...untaxed, igst: percentOf(taxable, gstRate, Rounding.line) };
  // CGST and SGST must be equal. If SGST were computed as the rest of the tax, it could differ from CGST by a paisa.
  const half = quotient(percentOf(taxable, gstRate), 2, Rounding.line);
  return { ...untaxed, cgst: half, sgst: half };
}

/** Computes line `n`. `foreign` is what the line adds to the total in the document's own currency. */
export function computeLine(
  line: GstLineInput,
  n: number,
  setting: LineSetting,
): { result: GstLineResult; foreign: Decimal } {
  const mode = lineMode(line, setting);
  const foreignTotal = lineTotal(line, n, mode);
  const components = line.components?.length ? line.components : null;
  const cessRate = line.cessRate ?? zero;
  const heldRate = line.inclusive ? includedRate(line, setting) : zero;

  let taxable = Rounding.round(foreignTotal.times(setting.exchangeRate), Rounding.line);
  if (heldRate.gt(0)) taxable = Pricing.removeTax(taxable, heldRate);
  const taxes = components ? componentTaxes(components, taxable, setting) : rateTaxes(line.gstRate, taxable, mode);
  const takesCess = (components ? setting.mode : mode) !== 'none';
  const cess = takesCess ? percentOf(taxable, cessRate, Rounding.line) : zero;

  const foreign =
    !setting.foreign || mode === 'none' || line.inclusive
      ? foreignTotal
      : foreignTotal.plus(percentOf(foreignTotal, combinedRate(line), Rounding.line));
  return { result: { foreignTotal, taxable, ...taxes, cess }, foreign };
}
