import { type Decimal, fixedString } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';

// The forms in which the editor itself writes numbers into its boxes.

export const twoPlaces = (value: Decimal): string => fixedString(value, Rounding.minor);

/** Empty for none and for 0. */
export const twoPlacesOrBlank = (value: Decimal | null | undefined): string =>
  value && !value.isZero() ? twoPlaces(value) : '';

export const paiseAsRupees = (minor: bigint): string => twoPlaces(Rounding.fromMinor(minor, Rounding.minor));

/** With 4 decimals only where 2 would lose something. */
export function unitPriceText(price: Decimal): string {
  const rounded = Rounding.round(price, Rounding.line);
  return fixedString(rounded, rounded.decimalPlaces() > Rounding.minor ? Rounding.line : Rounding.minor);
}

/** An amount off a line, which a bill keeps as exactly as its prices. Empty for none. */
export const discountText = (discount: Decimal): string => (discount.isZero() ? '' : unitPriceText(discount));

export const gstRateText = (rate: Decimal): string => (rate.isInteger() ? rate.toFixed() : twoPlaces(rate));

export const lineQtyText = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toFixed();
