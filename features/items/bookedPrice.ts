import { Gst } from '@/domain/gst/gst';
import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, zero } from '@/domain/money/decimal';

interface TaxedPrice {
  /** Whether the price includes tax. */
  readonly inclusive: boolean;
  readonly gstRate: Decimal | null;
  readonly cessRate: Decimal | null;
}

/** Whether the shop uses GST, and its registration, from the settings. */
export interface GstScheme {
  readonly gst: boolean;
  readonly registration: string;
}

export const noGst: GstScheme = { gst: false, registration: '' };

/**
 * The price without GST and cess if the shop can claim GST back, since such tax is neither income nor cost. Other shops
 * book the price as it is.
 */
export const bookedPrice = (price: Decimal, { inclusive, gstRate, cessRate }: TaxedPrice, shop: GstScheme) =>
  inclusive && shop.gst && Gst.itcClaimable(shop.registration)
    ? Pricing.removeTax(price, gstRate ?? zero, cessRate)
    : price;
