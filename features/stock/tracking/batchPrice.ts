import { Pricing } from '@/domain/gst/pricing';
import { fixedString, zero } from '@/domain/money/decimal';
import type { MrpPricing } from '../../documents/editor/state/editorLine';
import { parseQty } from '../parseQty';

/** What comes off a batch's MRP when this quantity is sold, and whether the rest includes tax. */
export function batchMrpDiscount(pricing: MrpPricing, qty: string): Omit<MrpPricing, 'wholesale'> {
  const { wholesale } = pricing;
  const reached = (parseQty(qty) ?? zero).gte(parseQty(wholesale?.minQty ?? '') ?? zero);
  const { discPct, inclusive } = wholesale && reached ? wholesale : pricing;
  return { discPct, inclusive };
}

export interface BatchPriceInput {
  readonly mrp: string | null | undefined;
  readonly discPct: string | null;
  readonly itemInclusive: boolean;
  readonly billInclusive: boolean;
  readonly taxed: boolean;
  readonly gstRate: string;
  readonly cessRate: string;
}

/** A line's price from its batch's MRP, with or without tax as the bill has it. Null without an MRP. */
export function batchSalePrice(input: BatchPriceInput): string | null {
  const mrp = parseQty(input.mrp ?? '');
  if (!mrp) return null;
  const price = Pricing.priceFromMrp(mrp, parseQty(input.discPct ?? '') ?? zero);
  if (!input.taxed || input.itemInclusive === input.billInclusive) return fixedString(price, 2);
  const convert = input.billInclusive ? Pricing.addTax : Pricing.removeTax;
  return fixedString(convert(price, parseQty(input.gstRate) ?? zero, parseQty(input.cessRate)), 2);
}
