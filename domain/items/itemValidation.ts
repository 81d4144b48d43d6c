import { DiscountType } from '../gst/pricing';
import type { Decimal } from '../money/decimal';

type ItemProblemCode =
  | 'name_required'
  | 'kind_invalid'
  | 'item_code_invalid'
  | 'sac_invalid'
  | 'hsn_invalid'
  | 'sale_price_negative'
  | 'purchase_price_negative'
  | 'wholesale_price_negative'
  | 'mrp_negative'
  | 'gst_rate_invalid'
  | 'cess_rate_invalid'
  | 'mrp_disc_pct_invalid'
  | 'discount_invalid'
  | 'conversion_unit_missing'
  | 'conversion_invalid'
  | 'wholesale_min_qty_required'
  | 'service_no_stock'
  | 'opening_date_required'
  | 'mrp_below_sale_price';

export class ItemProblem {
  readonly code: ItemProblemCode;
  /** The item column with the problem. */
  readonly field: string;
  /** A warning does not prevent the item from being saved. */
  readonly warning: boolean;

  constructor(code: ItemProblemCode, field: string, warning = false) {
    this.code = code;
    this.field = field;
    this.warning = warning;
  }

  toString(): string {
    return `${this.code}(${this.field})${this.warning ? ' [warning]' : ''}`;
  }
}

/** Fields of an item to check. Only the name is always required. */
export interface ItemFields {
  /** "goods" or "service". Absent means "goods". */
  readonly kind?: string | null;
  readonly name?: string | null;
  /** The item code. */
  readonly sku?: string | null;
  readonly hsnSac?: string | null;
  readonly salePrice?: Decimal | null;
  readonly purchasePrice?: Decimal | null;
  readonly wholesalePrice?: Decimal | null;
  readonly wholesaleMinQty?: Decimal | null;
  readonly mrp?: Decimal | null;
  readonly gstRate?: Decimal | null;
  readonly cessRate?: Decimal | null;
  readonly discountType?: DiscountType | null;
  readonly discount?: Decimal | null;
  readonly mrpSaleDiscPct?: Decimal | null;
  readonly mrpWholesaleDiscPct?: Decimal | null;
  readonly conversionFactor?: Decimal | null;
  readonly secondaryUnitId?: string | null;
  readonly trackStock?: boolean | null;
  readonly openingQty?: Decimal | null;
  readonly openingAsOf?: string | null;
}

type Amount = Decimal | null | undefined;

const isNegative = (value: Amount) => value?.lt(0) ?? false;
const isPositive = (value: Amount) => value?.gt(0) ?? false;
const isNoPercentage = (value: Amount) => value != null && (value.lt(0) || value.gt(100));

/**
 * HSN codes of goods have 4, 6 or 8 digits, and SAC codes of services 6. Shorter codes only name a group of goods or
 * services.
 */
export const isItemCode = (isService: boolean, code: string): boolean =>
  (isService ? /^\d{6}$/ : /^(\d{4}|\d{6}|\d{8})$/).test(code);

function hsnSacProblem(isService: boolean, text: string): 'sac_invalid' | 'hsn_invalid' | false {
  if (text === '') return false;
  return !isItemCode(isService, text) && (isService ? 'sac_invalid' : 'hsn_invalid');
}

function isDiscountInvalid({ discount, discountType, salePrice }: ItemFields): boolean {
  if (discount == null) return false;
  const limit = discountType === DiscountType.amount ? salePrice : 100;
  return discount.lt(0) || (limit != null && discount.gt(limit));
}

/** Returns all problems of an item. A warning comes last. */
function validate(fields: ItemFields): ItemProblem[] {
  const { mrp, salePrice, conversionFactor, openingQty } = fields;
  const isService = fields.kind === 'service';
  const sku = fields.sku?.trim() ?? '';
  const hsnSac = hsnSacProblem(isService, fields.hsnSac?.trim() ?? '');
  const hasFactor = conversionFactor != null;
  const hasSecondUnit = Boolean(fields.secondaryUnitId);

  const checks: [failed: boolean, code: ItemProblemCode, field: string][] = [
    [!fields.name?.trim(), 'name_required', 'name'],
    [Boolean(fields.kind) && fields.kind !== 'goods' && !isService, 'kind_invalid', 'kind'],
    [sku !== '' && !/^[A-Za-z0-9._/-]{1,32}$/.test(sku), 'item_code_invalid', 'sku'],
    [hsnSac !== false, hsnSac || 'hsn_invalid', 'hsn_sac'],
    [isNegative(salePrice), 'sale_price_negative', 'sale_price'],
    [isNegative(fields.purchasePrice), 'purchase_price_negative', 'purchase_price'],
    [isNegative(fields.wholesalePrice), 'wholesale_price_negative', 'wholesale_price'],
    [isNegative(mrp), 'mrp_negative', 'mrp'],
    [isNoPercentage(fields.gstRate), 'gst_rate_invalid', 'gst_rate'],
    [isNoPercentage(fields.cessRate), 'cess_rate_invalid', 'cess_rate'],
    [isNoPercentage(fields.mrpSaleDiscPct), 'mrp_disc_pct_invalid', 'mrp_sale_disc_pct'],
    [isNoPercentage(fields.mrpWholesaleDiscPct), 'mrp_disc_pct_invalid', 'mrp_wholesale_disc_pct'],
    [isDiscountInvalid(fields), 'discount_invalid', 'sale_discount'],
    [hasFactor && !hasSecondUnit, 'conversion_unit_missing', 'secondary_unit_id'],
    [hasFactor && hasSecondUnit && !isPositive(conversionFactor), 'conversion_invalid', 'conversion_factor'],
    [
      isPositive(fields.wholesalePrice) && !isPositive(fields.wholesaleMinQty),
      'wholesale_min_qty_required',
      'wholesale_min_qty',
    ],
    [isService && fields.trackStock === true, 'service_no_stock', 'track_stock'],
    [
      openingQty != null && !openingQty.isZero() && !fields.openingAsOf?.trim(),
      'opening_date_required',
      'opening_as_of',
    ],
  ];
  const problems = checks.filter(([failed]) => failed).map(([, code, field]) => new ItemProblem(code, field));
  if (mrp != null && salePrice != null && mrp.gt(0) && mrp.lt(salePrice)) {
    problems.push(new ItemProblem('mrp_below_sale_price', 'mrp', true));
  }
  return problems;
}

function blocking(problems: readonly ItemProblem[]): boolean {
  return problems.some((problem) => !problem.warning);
}

function forField(problems: readonly ItemProblem[], field: string): ItemProblem | null {
  return problems.find((problem) => problem.field === field) ?? null;
}

export const ItemValidation = { validate, blocking, forField } as const;
