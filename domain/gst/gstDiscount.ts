import { type Decimal, quotient, sum, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';
import { GstCalculationError } from './gstCalculationError';

/** The discount of a line as an amount: a percent of quantity times price as entered, with tax if that includes it. */
export function discountFromPct(qty: Decimal, unitPrice: Decimal, percent: Decimal): Decimal {
  if (percent.lt(0) || percent.gt(100)) {
    throw new GstCalculationError('discount percent must be between 0 and 100');
  }
  return quotient(qty.times(unitPrice).times(percent), 100, Rounding.line);
}

/** Spreads a discount over lines by their values. The largest line takes what rounding leaves over. */
export function allocateDiscount(values: readonly Decimal[], discount: Decimal): Decimal[] {
  if (discount.lt(0)) throw new GstCalculationError('document discount cannot be negative');
  if (discount.isZero()) return values.map(() => zero);
  const total = sum(values);
  if (total.lte(0) || discount.gt(total)) {
    throw new GstCalculationError('document discount exceeds the value of the items');
  }
  const shares = values.map((value) => quotient(discount.times(value), total, Rounding.line));
  const largest = values.reduce((best, value, index) => (value.gt(values[best] ?? value) ? index : best), 0);
  const others = sum(shares.filter((_, index) => index !== largest));
  shares[largest] = Rounding.round(discount.minus(others), Rounding.line);
  return shares;
}
