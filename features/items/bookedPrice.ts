import { Gst } from '@/domain/gst/gst';
import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, zero } from '@/domain/money/decimal';

interface TaxedPrice {
  /** The price includes tax. */
  readonly inclusive: boolean;
  readonly gstRate: Decimal | null;
  readonly cessRate: Decimal | null;
}

/** Whether and how the shop charges GST, as its settings have it. */
export interface GstScheme {
  readonly gst: boolean;
  readonly registration: string;
}

export const noGst: GstScheme = { gst: false, registration: '' };

/** A price as the books count it: tax that a shop only passes on is neither earned nor part of what its goods cost. */
export const bookedPrice = (price: Decimal, { inclusive, gstRate, cessRate }: TaxedPrice, shop: GstScheme) =>
  inclusive && shop.gst && Gst.itcClaimable(shop.registration)
    ? Pricing.removeTax(price, gstRate ?? zero, cessRate)
    : price;
