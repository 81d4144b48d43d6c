import { type Decimal, fixedString } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { unitPricePlaces } from '@/domain/money/unitPrice';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';

// The forms in which the editor itself writes numbers into its boxes.

export const twoPlaces = (value: Decimal): string => fixedString(value, Rounding.minor);

/** Empty for none and for 0. */
export const twoPlacesOrBlank = (value: Decimal | null | undefined): string =>
  value && !value.isZero() ? twoPlaces(value) : '';

export const paiseAsRupees = (minor: bigint): string => twoPlaces(paiseToRupees(minor));

/** Whole, and with 2 decimals at least. A price cut to its paise would change the bill by opening it. */
export const unitPriceText = (price: Decimal): string =>
  price.decimalPlaces() > Rounding.minor ? price.toFixed() : twoPlaces(price);

/** An amount off a line, which a bill keeps as exactly as its prices. Empty for none. */
export const discountText = (discount: Decimal): string => (discount.isZero() ? '' : unitPriceText(discount));

/** The price of a line as a person reads it: ₹1,133.00. What is no number yet is nothing. */
export function shownUnitPrice(text: string, qty: string): string {
  const price = amountOrZero(text);
  return formatIndian(price, { fractionDigits: unitPricePlaces(price, amountOrZero(qty)) });
}

/** An amount as a person reads it, in rupees and paise. */
export const shownRupees = (text: string): string => formatIndian(amountOrZero(text));

/** An amount as its box shows it: what a discount of ₹100 with tax comes to without it is kept to four places. */
export function inPaise(text: string): string {
  const amount = readAmount(text);
  return amount && amount.decimalPlaces() > Rounding.minor ? twoPlaces(amount) : text;
}

/** Nobody types more decimals than these; a price that was worked out may have ten. */
const TYPED_PLACES = 6;

/** A price as its box shows it: one that was worked out is shortened to what can be read, 8.4745762712 to 8.47. */
export function shownPrice(text: string): string {
  const price = readAmount(text);
  if (!price || price.decimalPlaces() <= TYPED_PLACES) return text;
  return price.abs().gte(1) ? twoPlaces(price) : price.toSignificantDigits(4).toFixed();
}

export const gstRateText = (rate: Decimal): string => (rate.isInteger() ? rate.toFixed() : twoPlaces(rate));

export const lineQtyText = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toFixed();
