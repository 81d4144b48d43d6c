import { type Decimal, fixedString } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { unitPricePlaces } from '@/domain/money/unitPrice';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';

// How the editor formats numbers, for input boxes and for reading.

export const twoPlaces = (value: Decimal): string => fixedString(value, Rounding.minor);

/** Returns "" for null and 0. */
export const twoPlacesOrBlank = (value: Decimal | null | undefined): string =>
  value && !value.isZero() ? twoPlaces(value) : '';

export const paiseAsRupees = (minor: bigint): string => twoPlaces(paiseToRupees(minor));

/** A price with all its decimals, at least 2. If it were rounded to paise, a bill could change when it is opened. */
export const unitPriceText = (price: Decimal): string =>
  price.decimalPlaces() > Rounding.minor ? price.toFixed() : twoPlaces(price);

/** The discount of a line, with all its decimals like a price. Empty for 0. */
export const discountText = (discount: Decimal): string => (discount.isZero() ? '' : unitPriceText(discount));

/** Formats the price of a line for reading, e.g. as ₹1,133.00. Text that is not a number counts as 0. */
export function shownUnitPrice(text: string, qty: string): string {
  const price = amountOrZero(text);
  return formatIndian(price, { fractionDigits: unitPricePlaces(price, amountOrZero(qty)) });
}

/** Formats an amount for reading, in rupees and paise. */
export const shownRupees = (text: string): string => formatIndian(amountOrZero(text));

/** Shortens an amount to paise for its input box. A computed discount can have four decimals, e.g. 84.7458. */
export function inPaise(text: string): string {
  const amount = readAmount(text);
  return amount && amount.decimalPlaces() > Rounding.minor ? twoPlaces(amount) : text;
}

/**
 * A price with more decimals than this counts as computed, since users do not type that many. Computed prices can have
 * ten.
 */
const TYPED_PLACES = 6;

/** Shortens a computed price for its input box, e.g. 8.4745762712 to 8.47. Typed prices stay as they are. */
export function shownPrice(text: string): string {
  const price = readAmount(text);
  if (!price || price.decimalPlaces() <= TYPED_PLACES) return text;
  return price.abs().gte(1) ? twoPlaces(price) : price.toSignificantDigits(4).toFixed();
}

export const gstRateText = (rate: Decimal): string => (rate.isInteger() ? rate.toFixed() : twoPlaces(rate));

export const lineQtyText = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toFixed();
