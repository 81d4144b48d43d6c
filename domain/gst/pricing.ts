import { Decimal, quotient, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

export const DiscountType = { percent: 'percent', amount: 'amount' } as const;
export type DiscountType = (typeof DiscountType)[keyof typeof DiscountType];

export function parseDiscountType(text: string): DiscountType {
  return text === DiscountType.amount ? DiscountType.amount : DiscountType.percent;
}

export const PriceSource = { sale: 'sale', wholesale: 'wholesale' } as const;
export type PriceSource = (typeof PriceSource)[keyof typeof PriceSource];

/** Rates are in percent. */
export interface PriceInput {
  readonly qty: Decimal;
  readonly salePrice: Decimal;
  readonly rate: Decimal;
  readonly cess?: Decimal | null;
  readonly salePriceInclusive?: boolean;
  readonly wholesalePrice?: Decimal | null;
  readonly wholesalePriceInclusive?: boolean;
  readonly wholesaleMinQty?: Decimal | null;
  readonly discountType?: DiscountType;
  readonly discount?: Decimal | null;
}

/** Factor that converts a price without tax to one with tax: 1.18 at 18 %. */
export function taxFactor(rate: Decimal, cess?: Decimal | null): Decimal {
  return quotient(rate.plus(cess ?? zero), 100).plus(1);
}

function addTax(price: Decimal, rate: Decimal, cess?: Decimal | null): Decimal {
  return Rounding.round(price.times(taxFactor(rate, cess)), Rounding.line);
}

function removeTax(price: Decimal, rate: Decimal, cess?: Decimal | null): Decimal {
  const factor = taxFactor(rate, cess);
  return factor.isZero() ? Rounding.round(price, Rounding.line) : quotient(price, factor, Rounding.line);
}

/** Computes a discount. It is never below 0 or above the price. */
function applyDiscount(price: Decimal, type: DiscountType, value: Decimal): { amount: Decimal; net: Decimal } {
  const base = Rounding.round(price, Rounding.line);
  const requested =
    type === DiscountType.amount
      ? Rounding.round(value, Rounding.line)
      : quotient(base.times(value), 100, Rounding.line);
  const amount = Decimal.max(Decimal.min(requested, base), zero);
  return { amount, net: base.minus(amount) };
}

/**
 * Price of a unit without tax, for the given quantity. Documents use `priceOnBill` instead, which also considers the
 * terms of the document.
 */
function effectivePrice(input: PriceInput): { unitPriceExclusive: Decimal; source: PriceSource } {
  const wholesalePrice = input.wholesalePrice ?? zero;
  const wholesaleMinQty = input.wholesaleMinQty ?? zero;
  const wholesale = wholesalePrice.gt(0) && wholesaleMinQty.gt(0) && input.qty.gte(wholesaleMinQty);
  const price = wholesale ? wholesalePrice : input.salePrice;
  const inclusive = wholesale ? input.wholesalePriceInclusive : input.salePriceInclusive;
  const exclusive = inclusive ? removeTax(price, input.rate, input.cess) : price;
  const { net } = applyDiscount(exclusive, input.discountType ?? DiscountType.percent, input.discount ?? zero);
  return { unitPriceExclusive: net, source: wholesale ? PriceSource.wholesale : PriceSource.sale };
}

/** Splits an MRP, which always includes tax, into taxable value and tax. */
function mrpTax(mrp: Decimal, rate: Decimal, cess?: Decimal | null): { taxable: Decimal; tax: Decimal } {
  const taxable = removeTax(mrp, rate, cess);
  return { taxable, tax: Rounding.round(mrp, Rounding.line).minus(taxable) };
}

function priceFromMrp(mrp: Decimal, discountPct: Decimal): Decimal {
  const share = Decimal.max(Decimal.min(new Decimal(100).minus(discountPct), 100), 0);
  return quotient(mrp.times(share), 100, Rounding.minor);
}

export const Pricing = { addTax, removeTax, applyDiscount, effectivePrice, mrpTax, priceFromMrp } as const;
