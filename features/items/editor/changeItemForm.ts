import { Pricing } from '@/domain/gst/pricing';
import { zero } from '@/domain/money/decimal';
import { parseAmount, readAmount } from '../../shared/values/parseAmount';
import type { Tracking } from '../../stock/tracking/trackingSettings';
import type { ItemKind } from '../sellKind';
import { type ItemForm, withRoomForNames } from './itemForm';
import { factorInvertedFor } from './unitFactor';

interface ChangeRules {
  /** Whether the company calculates its sale prices from the MRP. */
  readonly saleFromMrp: boolean;
  readonly allowsKind: (kind: ItemKind) => boolean;
  /** The code of a unit. Empty for null. */
  readonly unitCode: (unitId: string | null) => string;
}

/** Changes the kind of item. A service has no stock and no purchase price. */
export const withItemKind = (form: ItemForm, kind: ItemKind): ItemForm =>
  kind === 'goods'
    ? { ...form, kind, trackStock: true }
    : { ...form, kind, trackStock: false, purchasePrice: '', purchaseInclusive: false };

/**
 * Fields that clear or change other fields. When the user changes such a field back, the form restores the other
 * fields.
 */
export const fieldsWithDependents = ['kind', 'tracking', 'secondaryUnitId', 'conversionFactor'] as const;

/** The fields that the sale and wholesale price are calculated from if the company derives them from the MRP. */
export const pricingFromMrp = ['mrp', 'mrpSaleDiscPct', 'mrpWholesaleDiscPct'] as const;

/** The MRP includes all taxes, and so do prices calculated from it. */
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

/**
 * Changes how the item is tracked. Raises the opening quantity if it is too small for the batches or serial numbers
 * that were entered earlier.
 */
export const withTracking = (form: ItemForm, tracking: Tracking): ItemForm =>
  form.tracking === tracking ? form : withRoomForNames({ ...form, tracking });

/** Sets one field and the fields that depend on it. */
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
      return { ...next, conversionFactor: '', factorInverted: next.secondaryUnitId ? null : false };
    case 'conversionFactor':
      return {
        ...next,
        factorInverted: factorInvertedFor(rules.unitCode(next.unitId), rules.unitCode(next.secondaryUnitId)),
      };
    case 'mrp':
    case 'mrpSaleDiscPct':
    case 'mrpWholesaleDiscPct':
      return rules.saleFromMrp ? withPricesFromMrp(next) : next;
    default:
      return next;
  }
}

/** Adds or removes a category. A new category goes to the end, because the first is the main category. */
export function withCategory(form: ItemForm, id: string, on: boolean): ItemForm {
  if (form.categoryIds.includes(id) === on) return form;
  return { ...form, categoryIds: on ? [...form.categoryIds, id] : form.categoryIds.filter((other) => other !== id) };
}
