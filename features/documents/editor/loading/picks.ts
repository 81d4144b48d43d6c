import type { TaxChoice } from '@/data/company/taxChoices';
import type { Item, ItemListRow } from '@/data/items/item';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { Party } from '@/data/parties/partyList';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { bookedPrice, type GstScheme } from '../../../items/bookedPrice';
import { type LineTax, taxOfItem } from '../../../shared/documents/lineTax';
import { nonZero, readAmount } from '../../../shared/values/parseAmount';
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

/** An item, with the data that a line of the document takes over from it. */
export interface ItemPick {
  readonly item: Item;
  readonly unitCode: string;
  /** Null if the item's stock is not tracked. */
  readonly stock: Decimal | null;
  /** Whether the company has wholesale prices. */
  readonly wholesale: boolean;
  /**
   * Whether lines have discount fields. Without them the item's own discount is left out, since the user could not
   * remove it.
   */
  readonly discounts: boolean;
  /** Cost of one base unit. Null if it is not known, or if the user may not see it. */
  readonly cost: Decimal | null;
  readonly tax: LineTax;
  readonly tracking: EditorLine['tracking'];
  readonly serialFactor: string | null;
  readonly unitChoices: UnitChoice | null;
}

interface TrackingSwitches {
  readonly batch: boolean;
  readonly serial: boolean;
}

export interface ItemPickOptions {
  readonly taxChoices: readonly TaxChoice[];
  readonly companyState: string;
  readonly placeOfSupply: string;
  readonly wholesale: boolean;
  readonly discounts: boolean;
  /** How the document's firm charges GST. */
  readonly scheme: GstScheme;
  readonly unitCodeOf: (unitId: string | null) => string;
  /** Absent for documents without batches and serial numbers. */
  readonly batchSerial?: TrackingSwitches;
}

export function lineTrackingOf(item: Pick<Item, 'trackBatch' | 'trackSerial'>, switches: TrackingSwitches) {
  const tracking = trackingOf(item, switches);
  return tracking === 'none' ? null : tracking;
}

export function buildItemPick(item: ItemListRow, options: ItemPickOptions): ItemPick {
  const unitCode = item.unitCode || options.unitCodeOf(item.unitId);
  const factor = item.conversionFactor?.gt(0) ? item.conversionFactor.toFixed() : null;
  const tax = taxOfItem(item, options.taxChoices, isIntraState(options.companyState, options.placeOfSupply));
  const taxed = {
    inclusive: item.purchasePriceInclusive,
    gstRate: toDecimal(tax.gstRate),
    cessRate: readAmount(tax.cessRate),
  };
  // Goods without a purchase price are stored with 0. If that counted as their cost, the whole price would be profit.
  const cost = item.kind === 'service' ? item.purchasePrice : nonZero(item.purchasePrice);
  const secondary = item.secondaryUnitId && options.unitCodeOf(item.secondaryUnitId);
  return {
    item,
    unitCode,
    stock: item.trackStock ? item.stock : null,
    wholesale: options.wholesale,
    discounts: options.discounts,
    cost: cost && bookedPrice(cost, taxed, options.scheme),
    tax,
    tracking: options.batchSerial ? lineTrackingOf(item, options.batchSerial) : null,
    serialFactor: factor,
    unitChoices: unitCode && secondary && factor ? { base: unitCode, secondary, factor } : null,
  };
}
