import { type Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { GstCalculationError } from './gstCalculationError';

/** The discount of a line as an amount: a percent of quantity times price as entered, with tax if that includes it. */
export function discountFromPct(qty: Decimal, unitPrice: Decimal, percent: Decimal): Decimal {
  if (percent.lt(0) || percent.gt(100)) {
    throw new GstCalculationError('discount_percent');
  }
  return quotient(qty.times(unitPrice).times(percent), 100, Rounding.line);
}

/**
 * What percent of a value was taken off it, with as few decimals as give the same paise: 10 % off 318.57 is 31.86, which by
 * itself would read 10.001 %.
 */
export function pctFromDiscount(value: Decimal, discount: Decimal): Decimal {
  const exact = discount.times(100).div(value);
  const inPaise = Rounding.round(discount, Rounding.minor);
  const gives = (percent: Decimal) => Rounding.round(value.times(percent).div(100), Rounding.minor).eq(inPaise);
  return [0, 1, 2].map((places) => Rounding.round(exact, places)).find(gives) ?? Rounding.round(exact, 3);
}

/** Spreads a discount over lines by their values. The largest line takes what rounding leaves over. */
export function allocateDiscount(values: readonly Decimal[], discount: Decimal): Decimal[] {
  if (discount.lt(0)) throw new GstCalculationError('negative_share');
  if (discount.isZero()) return values.map(() => zero);
  const total = sum(values);
  if (total.lte(0) || discount.gt(total)) {
    throw new GstCalculationError('discount_above_items');
  }
  const shares = values.map((value) => quotient(discount.times(value), total, Rounding.line));
  const largest = values.reduce((best, value, index) => (value.gt(values[best] ?? value) ? index : best), 0);
  const others = sum(shares.filter((_, index) => index !== largest));
  shares[largest] = Rounding.round(discount.minus(others), Rounding.line);
  return shares;
}
