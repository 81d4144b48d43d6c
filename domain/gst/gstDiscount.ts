import { type Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { GstCalculationError } from './gstCalculationError';

/**
 * Converts a line's discount from percent to an amount. It is a share of quantity times price as entered, so it
 * includes tax if the price does.
 */
export function discountFromPct(qty: Decimal, unitPrice: Decimal, percent: Decimal): Decimal {
  if (percent.lt(0) || percent.gt(100)) {
    throw new GstCalculationError('discount_percent');
  }
  return quotient(qty.times(unitPrice).times(percent), 100, Rounding.line);
}

/**
 * Converts a discount from an amount to percent, with the fewest decimals that still give the same amount in paise. For
 * example, a discount of 31.86 on 318.57 is 10 %, and not 10.001 %.
 */
export function pctFromDiscount(value: Decimal, discount: Decimal): Decimal {
  const exact = discount.times(100).div(value);
  const inPaise = Rounding.round(discount, Rounding.minor);
  const givesSameAmount = (percent: Decimal) =>
    Rounding.round(value.times(percent).div(100), Rounding.minor).eq(inPaise);
  return [0, 1, 2].map((places) => Rounding.round(exact, places)).find(givesSameAmount) ?? Rounding.round(exact, 3);
}

/** Divides a discount among lines in proportion to their values. The largest line takes the rounding difference. */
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
