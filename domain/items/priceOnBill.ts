import { Pricing, taxFactor } from '../gst/pricing';
import { type Decimal, quotient, toDecimal } from '../money/decimal';

/** A price as its master has it, for one base unit. Numbers are text, since a bill's draft is kept with them. */
export interface MasterPrice {
  readonly price: string;
  readonly inclusive: boolean;
}

/** All that may price a line as long as nobody types a price. */
export interface PriceList {
  readonly retail: MasterPrice;
  /** Holds from a least quantity of base units on. */
  readonly wholesale: (MasterPrice & { readonly minQty: string }) | null;
  /** What the bill's party paid or asked last time. */
  readonly party: MasterPrice | null;
  /** Percent off the MRP of a batch; null where the company does not price by it. */
  readonly mrpOff: { readonly retail: string; readonly wholesale: string | null } | null;
  /** The MRP of the line's batch. */
  readonly batchMrp: string | null;
}

/** What of a bill decides the price of one of its lines. */
export interface PricedLine {
  /** In the line's own unit. */
  readonly qty: Decimal;
  /** Units of the line in one base unit. */
  readonly unitFactor: Decimal;
  /** The percent of tax that a price with tax holds on this bill; 0 where the line bears none. */
  readonly taxRate: Decimal;
  /** The bill's prices include tax. */
  readonly inclusive: boolean;
  readonly wholesaleOn: boolean;
}

function chosenPrice(list: PriceList, { qty, unitFactor, wholesaleOn }: PricedLine): MasterPrice & { many: boolean } {
  const baseQty = unitFactor.gt(0) ? quotient(qty, unitFactor, 4) : qty;
  const wholesale = wholesaleOn && list.wholesale && baseQty.gte(list.wholesale.minQty) ? list.wholesale : null;
  const many = wholesale !== null;
  const off = many ? list.mrpOff?.wholesale : list.mrpOff?.retail;
  if (list.batchMrp && off != null) {
    // An MRP holds all taxes, always.
    const price = Pricing.priceFromMrp(toDecimal(list.batchMrp), toDecimal(off || '0')).toFixed();
    return { price, inclusive: true, many };
  }
  return { ...(list.party ?? wholesale ?? list.retail), many };
}

/** With or without tax as the bill has it, to ten decimals: 500 screws at ₹2 with tax come to ₹1,000 by nothing less. */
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

/** The price of a line that nobody typed, and whether it is the one for many. */
export function priceOnBill(list: PriceList, line: PricedLine): { unitPrice: Decimal; many: boolean } {
  const { many, ...price } = chosenPrice(list, line);
  return { unitPrice: onBill(price, line), many };
}

/** What rupees off each base unit take off the whole line. */
export const offOnBill = (unitOff: MasterPrice, line: PricedLine): Decimal => line.qty.times(onBill(unitOff, line));

/**
 * The other way round: what a price on a bill is for one base unit, with or without tax as its master has it. Cut to its
 * paise, what was typed as ₹10 would be asked for as ₹9.99 on the next bill.
 */
export function priceInList(unitPrice: Decimal, inclusive: boolean, line: PricedLine): Decimal {
  const price = unitPrice.times(line.unitFactor);
  return inPriceMode(price, line.inclusive, { inclusive, taxRate: line.taxRate });
}
