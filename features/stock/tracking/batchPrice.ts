import { Pricing } from '@/domain/gst/pricing';
import { priceOnBill } from '@/domain/items/priceOnBill';
import { fixedString, toDecimal, zero } from '@/domain/money/decimal';
import { parseQty } from '../parseQty';

/** A percentage off the MRP, and whether the rest includes tax. */
interface MrpOff {
  readonly discPct: string;
  readonly inclusive: boolean;
}

export interface MrpPricing extends MrpOff {
  readonly wholesale: (MrpOff & { readonly minQty: string | null }) | null;
}

/** What comes off a batch's MRP when this quantity is sold. */
export function batchMrpDiscount(pricing: MrpPricing, qty: string): MrpOff {
  const { wholesale } = pricing;
  const reached = (parseQty(qty) ?? zero).gte(parseQty(wholesale?.minQty ?? '') ?? zero);
  const { discPct, inclusive } = wholesale && reached ? wholesale : pricing;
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

/** The price of one unit from its batch's MRP, with or without tax as the bill has it. Null without an MRP. */
export function batchSalePrice(input: BatchPriceInput): string | null {
  const { itemInclusive, billInclusive, taxed } = input;
  const [mrp, off, gst, cess] = [input.mrp, input.discPct, input.gstRate, input.cessRate].map((text) =>
    parseQty(text ?? ''),
  );
  if (!mrp) return null;
  const retail = { price: Pricing.priceFromMrp(mrp, off ?? zero).toFixed(), inclusive: itemInclusive };
  const taxRate = taxed ? (gst ?? zero).plus(cess ?? zero) : zero;
  const one = toDecimal('1');
  const { unitPrice } = priceOnBill(
    { retail, wholesale: null, party: null, mrpOff: null, batchMrp: null },
    { qty: one, unitFactor: one, taxRate, inclusive: billInclusive, wholesaleOn: false },
  );
  return fixedString(unitPrice, 2);
}
