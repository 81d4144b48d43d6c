import { Pricing } from '@/domain/gst/pricing';
import { zero } from '@/domain/money/decimal';
import { parseAmount, readAmount } from '../../shared/values/parseAmount';
import { limitQtyText } from '../../shared/values/quantities';
import type { Tracking } from '../../stock/tracking/trackingSettings';
import type { ItemKind } from '../sellKind';
import { type ItemForm, withRoomForNames } from './itemForm';
import { turnOf } from './unitFactor';

interface ChangeRules {
  readonly qtyDecimals: number;
  /** The company works its prices out from the MRP. */
  readonly saleFromMrp: boolean;
  readonly allowsKind: (kind: ItemKind) => boolean;
  /** "" for none. */
  readonly unitCode: (unitId: string | null) => string;
}

/** A service keeps no stock and is not bought. */
export const withItemKind = (form: ItemForm, kind: ItemKind): ItemForm =>
  kind === 'goods'
    ? { ...form, kind, trackStock: true }
    : { ...form, kind, trackStock: false, purchasePrice: '', purchaseInclusive: false };

/** Each empties or turns other fields. */
export const turning = ['kind', 'tracking', 'secondaryUnitId', 'conversionFactor'] as const;

/** Together they make the prices of a company that works them out from the MRP. */
export const pricingFromMrp = ['mrp', 'mrpSaleDiscPct', 'mrpWholesaleDiscPct'] as const;

/** An MRP holds all taxes, and so does a price that is worked out from it. */
function withPricesFromMrp(form: ItemForm): ItemForm {
  const mrp = readAmount(form.mrp);
  if (!mrp?.gt(0)) return form;
  const saleOff = parseAmount(form.mrpSaleDiscPct);
  const wholesaleOff = readAmount(form.mrpWholesaleDiscPct);
  return {
    ...form,
    ...(saleOff !== 'invalid' && {
      salePrice: Pricing.priceFromMrp(mrp, saleOff ?? zero).toFixed(),
      salePriceInclusive: true,
    }),
    ...(wholesaleOff && {
      wholesalePrice: Pricing.priceFromMrp(mrp, wholesaleOff).toFixed(),
      wholesaleInclusive: true,
    }),
  };
}

/** A quantity typed while the tracking was off may be too small for the batches or serial numbers that come back. */
export const withTracking = (form: ItemForm, tracking: Tracking): ItemForm =>
  form.tracking === tracking ? form : withRoomForNames({ ...form, tracking });

/** Sets one field, and those that follow from it. */
export function changeItemForm<Field extends keyof ItemForm>(
  form: ItemForm,
  field: Field,
  value: ItemForm[Field],
  rules: ChangeRules,
): ItemForm {
  if (form[field] === value) return form;
  const next: ItemForm = { ...form, [field]: value };
  const changed: keyof ItemForm = field;
  switch (changed) {
    case 'kind':
      return rules.allowsKind(next.kind) ? withItemKind(form, next.kind) : form;
    case 'tracking':
      return withTracking(form, next.tracking);
    case 'secondaryUnitId':
      return { ...next, conversionFactor: '', factorTurned: next.secondaryUnitId ? null : false };
    case 'conversionFactor':
      return { ...next, factorTurned: turnOf(rules.unitCode(next.unitId), rules.unitCode(next.secondaryUnitId)) };
    case 'openingQty':
    case 'minStock':
    case 'wholesaleMinQty':
      return { ...form, [changed]: limitQtyText(next[changed], rules.qtyDecimals) };
    case 'mrp':
    case 'mrpSaleDiscPct':
    case 'mrpWholesaleDiscPct':
      return rules.saleFromMrp ? withPricesFromMrp(next) : next;
    default:
      return next;
  }
}

/** A category that is added goes to the end, so that the main one stays. */
export function withCategory(form: ItemForm, id: string, on: boolean): ItemForm {
  if (form.categoryIds.includes(id) === on) return form;
  return { ...form, categoryIds: on ? [...form.categoryIds, id] : form.categoryIds.filter((other) => other !== id) };
}
