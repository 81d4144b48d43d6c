import type { TaxChoice } from '@/data/company/taxChoices';
import type { Item, ItemListRow } from '@/data/items/item';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { Party } from '@/data/parties/partyList';
import type { TaxCode } from '@/domain/gst/gstTerms';
import { Pricing } from '@/domain/gst/pricing';
import { type Decimal, zero } from '@/domain/money/decimal';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { type LineTax, lineTaxOf, noTax } from '../../../shared/documents/lineTax';
import { nonZero } from '../../../shared/values/parseAmount';
import { trackingOf } from '../../../stock/tracking/trackingSettings';
import type { EditorLine } from '../state/editorLine';
import { addressText, isIntraState } from '../state/editorRules';

export interface PartyPick extends Pick<Party, 'id' | 'name' | 'phone' | 'stateCode' | 'creditDays' | 'gstType'> {
  readonly billingAddress: string;
  readonly shippingAddress: string;
}

export function partyPick(party: Party): PartyPick {
  const { id, name, phone, stateCode, creditDays, gstType } = party;
  const billingAddress = addressText(party.billingAddress);
  const shippingAddress = addressText(party.shippingAddresses[0]);
  return { id, name, phone, stateCode, creditDays, gstType, billingAddress, shippingAddress };
}

/** An item as it enters a line of one document. */
export interface ItemPick {
  readonly item: Item;
  readonly unitCode: string;
  /** Null for what has no stock. */
  readonly stock: Decimal | null;
  /** Wholesale prices may apply. */
  readonly wholesale: boolean;
  readonly taxCode: TaxCode;
  readonly tax?: LineTax;
  readonly tracking: EditorLine['tracking'];
  readonly serialFactor: string | null;
  readonly unitChoices: UnitChoice | null;
  /** What the party paid or asked last time. */
  readonly partyRate?: { readonly price: Decimal; readonly inclusive: boolean };
}

interface TrackingSwitches {
  readonly batch: boolean;
  readonly serial: boolean;
}

export interface ItemPickOptions {
  readonly taxChoices: readonly TaxChoice[];
  readonly companyState: string;
  readonly placeOfSupply: string;
  readonly itemUnits: boolean;
  readonly wholesale: boolean;
  readonly supplierSide: boolean;
  readonly unitCodeOf: (unitId: string | null) => string;
  /** Absent for documents that carry neither batches nor serial numbers. */
  readonly batchSerial?: TrackingSwitches;
}

export function lineTrackingOf(item: Pick<Item, 'trackBatch' | 'trackSerial'>, switches: TrackingSwitches) {
  const tracking = trackingOf(item, switches);
  return tracking === 'none' ? null : tracking;
}

/** Another device may have deleted the item's tax. Its rate is still written on the item, and still owed. */
function taxOfItem(item: Item, { taxChoices, companyState, placeOfSupply }: ItemPickOptions): LineTax {
  const intra = isIntraState(companyState, placeOfSupply);
  const choice = taxChoices.find(({ id }) => id === (item.taxGroupId || item.taxRateId));
  const rate = choice ? null : nonZero(item.gstRate);
  return rate ? { ...noTax, taxCode: intra ? 'gst' : 'igst', gstRate: rate.toFixed() } : lineTaxOf(choice, intra);
}

export function buildItemPick(item: ItemListRow, options: ItemPickOptions): ItemPick {
  const tax = taxOfItem(item, options);
  const unitCode = item.unitCode || options.unitCodeOf(item.unitId);
  const factor = item.conversionFactor?.gt(0) ? item.conversionFactor.toFixed() : null;
  const secondary = options.itemUnits && item.secondaryUnitId && options.unitCodeOf(item.secondaryUnitId);
  return {
    item,
    unitCode,
    stock: item.trackStock ? item.stock : null,
    wholesale: options.wholesale && !options.supplierSide,
    taxCode: tax.taxCode,
    tax,
    tracking: options.batchSerial ? lineTrackingOf(item, options.batchSerial) : null,
    serialFactor: factor,
    unitChoices: unitCode && secondary && factor ? { base: unitCode, secondary, factor } : null,
  };
}

/** The price before tax that the item list shows beside an item. */
export function pickerPrice(item: Item, qty: Decimal, wholesale: boolean, docType = 'sale'): Decimal {
  const rate = item.gstRate ?? zero;
  if (pricedAtCost(docType)) {
    const cost = item.purchasePrice ?? zero;
    return item.purchasePriceInclusive ? Pricing.removeTax(cost, rate, item.cessRate) : cost;
  }
  const wholesalePrice = wholesale ? item.wholesalePrice : null;
  if (!item.salePrice) return wholesalePrice ?? zero;
  const { salePrice, priceInclusive: salePriceInclusive, wholesalePriceInclusive, wholesaleMinQty } = item;
  const prices = { salePrice, salePriceInclusive, wholesalePrice, wholesalePriceInclusive, wholesaleMinQty };
  return Pricing.effectivePrice({ qty, rate, ...prices }).unitPriceExclusive;
}
