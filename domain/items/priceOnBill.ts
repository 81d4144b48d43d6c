import { Pricing, taxFactor } from '../gst/pricing';
import { type Decimal, quotient, toDecimal } from '../money/decimal';

/**
 * A price per base unit, as it is stored for an item or a party. Numbers are text, since they are saved with the draft
 * of a bill.
 */
export interface MasterPrice {
  readonly price: string;
  readonly inclusive: boolean;
}

/** The stored prices for a line's item. The line takes its price from here, unless the user types one. */
export interface PriceList {
  readonly retail: MasterPrice;
  /** Applies from a minimum quantity on, in base units. */
  readonly wholesale: (MasterPrice & { readonly minQty: string }) | null;
  /**
   * The price that is remembered for the bill's party: the last one that the user typed on a bill. Null if there is
   * none.
   */
  readonly party: MasterPrice | null;
  /** Discount off the MRP of a batch, in percent. Null if the price never depends on the MRP, e.g. on a purchase. */
  readonly mrpOff: { readonly retail: string; readonly wholesale: string | null } | null;
  readonly batchMrp: string | null;
}

/** What the price of a line depends on, besides the price list. */
export interface PricedLine {
  /** In the line's own unit. */
  readonly qty: Decimal;
  /** Line units in one base unit, e.g. 12 when the line counts the pieces of a box. */
  readonly unitFactor: Decimal;
  /** Percentage of tax that a price with tax includes on this bill. 0 if the line is not taxed. */
  readonly taxRate: Decimal;
  /** Whether the bill's prices include tax. */
  readonly inclusive: boolean;
  readonly wholesaleOn: boolean;
}

function chosenPrice(
  list: PriceList,
  { qty, unitFactor, wholesaleOn }: PricedLine,
): MasterPrice & { isWholesaleQty: boolean } {
  const baseQty = unitFactor.gt(0) ? quotient(qty, unitFactor, 4) : qty;
  const wholesale = wholesaleOn && list.wholesale && baseQty.gte(list.wholesale.minQty) ? list.wholesale : null;
  const isWholesaleQty = wholesale !== null;
  const discountPct = isWholesaleQty ? list.mrpOff?.wholesale : list.mrpOff?.retail;
  if (list.batchMrp && discountPct != null) {
    // An MRP always includes all taxes.
    const price = Pricing.priceFromMrp(toDecimal(list.batchMrp), toDecimal(discountPct || '0')).toFixed();
    return { price, inclusive: true, isWholesaleQty };
  }
  return { ...(list.party ?? wholesale ?? list.retail), isWholesaleQty };
}

/**
 * Converts a price to the price mode of the bill, with or without tax. It keeps ten decimals: with only four, 500
 * screws at ₹2 with tax would not come to exactly ₹1,000.
 */
export function inPriceMode(
  price: Decimal,
  inclusive: boolean,
  bill: Pick<PricedLine, 'inclusive' | 'taxRate'>,
): Decimal {
  if (inclusive === bill.inclusive) return price;
  const tax = taxFactor(bill.taxRate);
  return quotient(bill.inclusive ? price.times(tax) : price, bill.inclusive ? 1 : tax);
}

function onBill({ price, inclusive }: MasterPrice, line: PricedLine): Decimal {
  const amount = inPriceMode(toDecimal(price), inclusive, line);
  return line.unitFactor.gt(0) ? quotient(amount, line.unitFactor) : amount;
}

/**
 * Price of a line for which the user typed none. `isWholesaleQty` tells whether the quantity is enough for the
 * wholesale price.
 */
export function priceOnBill(list: PriceList, line: PricedLine): { unitPrice: Decimal; isWholesaleQty: boolean } {
  const { isWholesaleQty, ...price } = chosenPrice(list, line);
  return { unitPrice: onBill(price, line), isWholesaleQty };
}

/** Converts a discount in rupees per base unit to the discount of the whole line. */
export const offOnBill = (unitOff: MasterPrice, line: PricedLine): Decimal => line.qty.times(onBill(unitOff, line));

/**
 * Reverse of `priceOnBill`: the price to store for an item or a party. Do not round it to paise: ₹10 could become ₹9.99
 * on the next bill.
 */
export function priceInList(unitPrice: Decimal, inclusive: boolean, line: PricedLine): Decimal {
  const price = unitPrice.times(line.unitFactor);
  return inPriceMode(price, line.inclusive, { inclusive, taxRate: line.taxRate });
}
