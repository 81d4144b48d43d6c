import { Pricing } from '@/domain/gst/pricing';
import { priceOnBill } from '@/domain/items/priceOnBill';
import { fixedString, toDecimal, zero } from '@/domain/money/decimal';
import { parseQty } from '../parseQty';

/** A discount on the MRP in percent, and whether the discounted price includes tax. */
interface MrpOff {
  readonly discPct: string;
  readonly inclusive: boolean;
}

export interface MrpPricing extends MrpOff {
  readonly wholesale: (MrpOff & { readonly minQty: string | null }) | null;
}

/** The discount on a batch's MRP for a quantity. Wholesale terms apply from their minimum quantity on. */
export function batchMrpDiscount(pricing: MrpPricing, qty: string): MrpOff {
  const { wholesale } = pricing;
  const isWholesale = (parseQty(qty) ?? zero).gte(parseQty(wholesale?.minQty ?? '') ?? zero);
  const { discPct, inclusive } = wholesale && isWholesale ? wholesale : pricing;
  return { discPct, inclusive };
}

interface BatchPriceInput {
  readonly mrp: string | null | undefined;
  readonly discPct: string | null;
  readonly itemInclusive: boolean;
  readonly billInclusive: boolean;
  readonly taxed: boolean;
  readonly gstRate: string;
  readonly cessRate: string;
}

/**
 * Returns the price of one unit, based on the MRP of its batch, or null without an MRP. The price includes tax if the
 * bill's prices do.
 */
export function batchSalePrice(input: BatchPriceInput): string | null {
  const { itemInclusive, billInclusive, taxed } = input;
  const [mrp, discount, gst, cess] = [input.mrp, input.discPct, input.gstRate, input.cessRate].map((text) =>
    parseQty(text ?? ''),
  );
  if (!mrp) return null;
  const retail = { price: Pricing.priceFromMrp(mrp, discount ?? zero).toFixed(), inclusive: itemInclusive };
  const taxRate = taxed ? (gst ?? zero).plus(cess ?? zero) : zero;
  const one = toDecimal('1');
  const { unitPrice } = priceOnBill(
    { retail, wholesale: null, party: null, mrpOff: null, batchMrp: null },
    { qty: one, unitFactor: one, taxRate, inclusive: billInclusive, wholesaleOn: false },
  );
  return fixedString(unitPrice, 2);
}
