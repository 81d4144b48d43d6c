import type { PlainMessageId } from '@/core/messages/useT';
import { ItemValidation } from '@/domain/items/itemValidation';
import { isRealDay } from '@/domain/shared/dateShape';
import { serialCount } from '@/domain/stock/serialCapacity';
import { type CustomFieldRule, type CustomKey, customFieldErrors } from '../../shared/customFields/customValues';
import { amountOrZero, parseAmount, readAmount } from '../../shared/values/parseAmount';
import { exceedsPlaces } from '../../shared/values/quantities';
import { withoutTax } from './counterPrice';
import { type ItemForm, keepsStock, namedOpening, serialFactorOf } from './itemForm';
import { openingStockToRecord } from './openingStock';
import { factorOf } from './unitFactor';

/** Everything in the form that can have an error: its fields and the custom fields. */
export type ItemFormKey = keyof ItemForm | CustomKey;

type Messages = { [Key in ItemFormKey]?: PlainMessageId };

export interface ItemFormCheck {
  /** In the order in which they were found: a refused save reports the first. */
  readonly errors: Readonly<Messages>;
  readonly warnings: Readonly<Messages>;
  readonly blocking: boolean;
  readonly first: PlainMessageId | null;
}

const numberFields = [
  'gstRate',
  'cessRate',
  'salePrice',
  'saleDiscount',
  'purchasePrice',
  'mrp',
  'mrpSaleDiscPct',
  'mrpWholesaleDiscPct',
  'wholesalePrice',
  'wholesaleMinQty',
  'minStock',
  'openingQty',
  'openingPrice',
] as const;

const priceFields = ['salePrice', 'purchasePrice', 'mrp', 'wholesalePrice', 'openingPrice'] as const;

const fieldOfColumn: Partial<Record<string, keyof ItemForm>> = {
  name: 'name',
  kind: 'kind',
  sku: 'sku',
  hsn_sac: 'hsnSac',
  sale_price: 'salePrice',
  purchase_price: 'purchasePrice',
  wholesale_price: 'wholesalePrice',
  mrp: 'mrp',
  gst_rate: 'gstRate',
  cess_rate: 'cessRate',
  mrp_sale_disc_pct: 'mrpSaleDiscPct',
  mrp_wholesale_disc_pct: 'mrpWholesaleDiscPct',
  sale_discount: 'saleDiscount',
  wholesale_min_qty: 'wholesaleMinQty',
  track_stock: 'trackStock',
  opening_as_of: 'openingAsOf',
};

function domainProblems(form: ItemForm) {
  const stock = keepsStock(form);
  return ItemValidation.validate({
    kind: form.kind,
    name: form.name,
    sku: form.sku,
    hsnSac: form.hsnSac,
    salePrice: readAmount(form.salePrice),
    purchasePrice: readAmount(form.purchasePrice),
    wholesalePrice: readAmount(form.wholesalePrice),
    wholesaleMinQty: readAmount(form.wholesaleMinQty),
    mrp: readAmount(form.mrp),
    gstRate: readAmount(form.gstRate),
    cessRate: readAmount(form.cessRate),
    mrpSaleDiscPct: readAmount(form.mrpSaleDiscPct),
    mrpWholesaleDiscPct: readAmount(form.mrpWholesaleDiscPct),
    discount: readAmount(form.saleDiscount),
    discountType: form.saleDiscountType,
    trackStock: stock,
    openingQty: stock ? readAmount(form.openingQty) : null,
    openingAsOf: form.openingAsOf,
  });
}

/** Whether the opening stock has more serial numbers than pieces, e.g. after the item's second unit was removed. */
function hasSpareSerials(form: ItemForm, filled: ItemForm | null): boolean {
  if (form.tracking !== 'serial') return false;
  const { qty, serialNos = [] } = openingStockToRecord(form, filled) ?? {};
  const capacity = qty?.plus(amountOrZero(form.openingExcess[form.tracking])).toFixed();
  return capacity !== undefined && !serialCount(capacity, '', serialNos.length, '1', serialFactorOf(form)).fits;
}

interface CheckOptions {
  readonly stockLocked?: boolean;
  /**
   * The form as it was loaded or last saved. If the opening stock is unchanged since, its serial numbers are not
   * checked again.
   */
  readonly filled?: ItemForm | null;
  /** The number of decimals that a quantity in the item's unit can have. */
  readonly qtyDecimals?: number;
  /** The largest price that can be typed, in rupees. */
  readonly maxPrice?: number;
}

/** Validates the item form. Each field keeps its first error. Warnings do not prevent a save. */
export function validateItemForm(
  form: ItemForm,
  defs: readonly CustomFieldRule[] = [],
  options: CheckOptions = {},
): ItemFormCheck {
  const { stockLocked = false, filled = null } = options;
  const { qtyDecimals = Number.POSITIVE_INFINITY, maxPrice = Number.POSITIVE_INFINITY } = options;
  const errors: Messages = {};
  const warnings: Messages = {};
  const refuse = (field: keyof ItemForm, failed: boolean | undefined, message: PlainMessageId) => {
    if (failed) errors[field] ??= message;
  };

  for (const field of numberFields) refuse(field, parseAmount(form[field]) === 'invalid', 'err_numberInvalid');
  // A stored price may stay. It may be a purchase price, which the user can neither see nor correct without the right.
  for (const field of priceFields) {
    refuse(field, form[field] !== filled?.[field] && readAmount(form[field])?.gt(maxPrice), 'err_amountTooLarge');
  }
  if (form.secondaryUnitId) {
    refuse('secondaryUnitId', !form.unitId || form.unitId === form.secondaryUnitId, 'items_err_secondaryUnit');
    refuse('conversionFactor', !readAmount(form.conversionFactor)?.gt(0), 'items_err_conversion');
    refuse('conversionFactor', !factorOf(form), 'sales_unitTap');
  }
  // A stored quantity may keep its decimals: the setting or the unit may have changed since. The opening quantity of
  // goods with batches or serial numbers follows from these, e.g. 5 bottles of a box of 12.
  const isTyped = (field: 'openingQty' | 'minStock' | 'wholesaleMinQty') =>
    form[field] !== filled?.[field] && (field !== 'openingQty' || namedOpening(form).isZero());
  for (const field of ['openingQty', 'minStock', 'wholesaleMinQty'] as const) {
    refuse(field, isTyped(field) && exceedsPlaces(form[field], qtyDecimals), 'xferStock_err_decimals');
  }
  if (keepsStock(form)) {
    for (const field of ['openingQty', 'minStock', 'openingPrice'] as const) {
      refuse(field, readAmount(form[field])?.lt(0), 'err_numberNegative');
    }
    const day = form.openingAsOf.trim();
    refuse('openingQty', hasSpareSerials(form, filled), 'bs_err_serialsAboveQty');
    refuse('openingAsOf', day !== '' && !isRealDay(day), 'sales_err_dateInvalid');
  }
  refuse('openingQty', stockLocked, 'err_openingLocked');
  for (const { code, field: column, warning } of domainProblems(form)) {
    const field = fieldOfColumn[column];
    if (field) (warning ? warnings : errors)[field] ??= `itemError_${code}`;
  }
  // Warns if the purchase price is above the sale price. This may be a mistake, e.g. if one price was typed for a dozen
  // and the other for a piece.
  if (withoutTax(form, 'purchasePrice').gt(withoutTax(form, 'salePrice')) && !amountOrZero(form.salePrice).isZero())
    warnings.purchasePrice ??= 'items_aboveSalePrice';
  Object.assign(errors, customFieldErrors(form.custom, defs));

  const first = Object.values(errors)[0] ?? null;
  return { errors, warnings, blocking: first !== null, first };
}
