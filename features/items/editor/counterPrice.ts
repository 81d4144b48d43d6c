import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, fixedString } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { amountOrZero, nonZero, readAmount } from '../../shared/values/parseAmount';
import type { ItemForm } from './itemForm';

const inclusiveFields = {
  salePrice: 'salePriceInclusive',
  purchasePrice: 'purchaseInclusive',
  wholesalePrice: 'wholesaleInclusive',
} as const;

export type PriceField = keyof typeof inclusiveFields;

export const priceInclusiveField = (field: PriceField) => inclusiveFields[field];

/** The typed price without GST and cess. */
export function withoutTax(form: ItemForm, field: PriceField): Decimal {
  const price = amountOrZero(form[field]);
  if (!form[priceInclusiveField(field)]) return price;
  return Pricing.removeTax(price, amountOrZero(form.gstRate), amountOrZero(form.cessRate));
}

/**
 * Converts a typed price: adds GST and cess if it was typed without them, and removes them if it was typed with them.
 * Returns null if there is no price or no tax.
 */
export function counterPrice(form: ItemForm, field: PriceField) {
  const price = nonZero(readAmount(form[field]));
  const gst = amountOrZero(form.gstRate);
  const cess = amountOrZero(form.cessRate);
  if (!price || gst.plus(cess).isZero()) return null;
  const inclusive = !form[priceInclusiveField(field)];
  const converted = (inclusive ? Pricing.addTax : Pricing.removeTax)(price, gst, cess);
  // Whether the price exceeds the MRP once tax is added.
  const aboveMrp = inclusive && field !== 'purchasePrice' && Boolean(nonZero(readAmount(form.mrp))?.lt(converted));
  return { value: fixedString(converted, Rounding.minor), inclusive, aboveMrp };
}
