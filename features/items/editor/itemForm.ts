import type { Item } from '@/data/items/item';
import type { CustomValues } from '@/data/items/masterRepository';
import type { LineBatch } from '@/data/stock/batches';
import { indiaTime } from '@/data/store/indiaTime';
import { type DiscountType, parseDiscountType } from '@/domain/gst/pricing';
import { Decimal, sum, toDecimal, zero } from '@/domain/money/decimal';
import { serialCount } from '@/domain/stock/serialCapacity';
import { amountFieldText, amountOrZero } from '../../shared/values/parseAmount';
import { type Tracking, trackingOf } from '../../stock/tracking/trackingSettings';
import type { ItemKind } from '../sellKind';
import { factorOf, typedFactor } from './unitFactor';

interface OpeningBatch {
  readonly batch: LineBatch;
  readonly qty: string;
}

/** The values of the item form. Numbers are kept as the user typed them. */
export interface ItemForm {
  readonly kind: ItemKind;
  readonly name: string;
  readonly sku: string;
  readonly hsnSac: string;
  readonly description: string;
  readonly location: string;
  readonly unitId: string | null;
  readonly secondaryUnitId: string | null;
  /**
   * How many of one unit are in the other, as typed, e.g. 12 for the pieces in a box. `factorInverted` tells which unit
   * is the larger.
   */
  readonly conversionFactor: string;
  /**
   * False if `conversionFactor` is the number of secondary units in one base unit. True if it is the number of base
   * units in one secondary unit. Null if the user still has to choose.
   */
  readonly factorInverted: boolean | null;
  /** The main category comes first. */
  readonly categoryIds: readonly string[];
  /** The id of a tax group, or of a single tax rate if `taxIsRate` is set. */
  readonly taxGroupId: string | null;
  readonly taxIsRate: boolean;
  readonly gstRate: string;
  readonly cessRate: string;
  readonly salePrice: string;
  readonly salePriceInclusive: boolean;
  readonly saleDiscount: string;
  readonly saleDiscountType: DiscountType;
  readonly purchasePrice: string;
  readonly purchaseInclusive: boolean;
  readonly mrp: string;
  readonly taxOnMrp: boolean;
  readonly mrpSaleDiscPct: string;
  readonly mrpWholesaleDiscPct: string;
  readonly wholesalePrice: string;
  readonly wholesaleInclusive: boolean;
  readonly wholesaleMinQty: string;
  readonly trackStock: boolean;
  readonly minStock: string;
  readonly openingQty: string;
  readonly openingPrice: string;
  /** YYYY-MM-DD. */
  readonly openingAsOf: string;
  readonly custom: CustomValues;
  readonly tracking: Tracking;
  readonly openingBatches: readonly OpeningBatch[];
  readonly openingSerials: readonly string[];
  /**
   * For each type of tracking: the quantity by which `openingBatches` or `openingSerials` exceed the opening quantity.
   * They can also include goods that came in after the opening stock.
   */
  readonly openingExcess: Readonly<Record<Tracking, string>>;
}

const noExcess = { none: '', batch: '', serial: '' };

interface Start {
  readonly kind?: ItemKind;
  readonly today?: string;
  readonly unitId?: string | null;
}

export function blankItemForm({ kind = 'goods', today = '', unitId = null }: Start = {}): ItemForm {
  return {
    kind,
    name: '',
    sku: '',
    hsnSac: '',
    description: '',
    location: '',
    unitId,
    secondaryUnitId: null,
    conversionFactor: '',
    factorInverted: false,
    categoryIds: [],
    taxGroupId: null,
    taxIsRate: false,
    gstRate: '0',
    cessRate: '0',
    salePrice: '',
    salePriceInclusive: false,
    saleDiscount: '',
    saleDiscountType: 'percent',
    purchasePrice: '',
    purchaseInclusive: false,
    mrp: '',
    taxOnMrp: false,
    mrpSaleDiscPct: '',
    mrpWholesaleDiscPct: '',
    wholesalePrice: '',
    wholesaleInclusive: false,
    wholesaleMinQty: '',
    trackStock: kind === 'goods',
    minStock: '',
    openingQty: '',
    openingPrice: '',
    openingAsOf: today,
    custom: {},
    tracking: 'none',
    openingBatches: [],
    openingSerials: [],
    openingExcess: noExcess,
  };
}

export const kindOfItem = ({ kind }: Pick<Item, 'kind'>): ItemKind => (kind === 'service' ? 'service' : 'goods');

/** Copies only the batch's own details. A stored batch also holds its stock, which would make the form look changed. */
export function openingBatchOf({ batch, qty }: OpeningBatch): OpeningBatch {
  const { id, batchNo, mrp, modelNo, size, mfgDate, expDate } = batch;
  return { batch: { id, batchNo, mrp, modelNo, size, mfgDate, expDate }, qty };
}

export function itemToForm(
  item: Item,
  custom: CustomValues = {},
  categoryIds?: readonly string[],
  opening?: { readonly batches: readonly OpeningBatch[]; readonly serialNos: readonly string[] },
): ItemForm {
  const kind = kindOfItem(item);
  const form: ItemForm = {
    kind,
    name: item.name,
    sku: item.sku ?? '',
    hsnSac: item.hsnSac ?? '',
    description: item.description ?? '',
    location: item.location ?? '',
    unitId: item.unitId,
    secondaryUnitId: item.secondaryUnitId,
    ...(item.secondaryUnitId && item.conversionFactor?.gt(0)
      ? typedFactor(item.conversionFactor)
      : { conversionFactor: '', factorInverted: false }),
    categoryIds: categoryIds ? [...categoryIds] : item.categoryId ? [item.categoryId] : [],
    taxGroupId: item.taxGroupId ?? item.taxRateId,
    taxIsRate: !item.taxGroupId && Boolean(item.taxRateId),
    gstRate: amountFieldText(item.gstRate) || '0',
    cessRate: amountFieldText(item.cessRate) || '0',
    salePrice: amountFieldText(item.salePrice),
    salePriceInclusive: item.priceInclusive,
    saleDiscount: amountFieldText(item.saleDiscount),
    saleDiscountType: parseDiscountType(item.saleDiscountType ?? ''),
    purchasePrice: amountFieldText(item.purchasePrice),
    purchaseInclusive: item.purchasePriceInclusive,
    mrp: amountFieldText(item.mrp),
    taxOnMrp: item.taxOnMrp,
    mrpSaleDiscPct: amountFieldText(item.mrpSaleDiscPct),
    mrpWholesaleDiscPct: amountFieldText(item.mrpWholesaleDiscPct),
    wholesalePrice: amountFieldText(item.wholesalePrice),
    wholesaleInclusive: item.wholesalePriceInclusive,
    wholesaleMinQty: amountFieldText(item.wholesaleMinQty),
    trackStock: kind === 'goods' && item.trackStock,
    minStock: amountFieldText(item.minStock),
    openingQty: amountFieldText(item.openingQty),
    openingPrice: amountFieldText(item.openingPrice),
    // By default, opening stock that is entered later is dated on the day when the item was added.
    openingAsOf: item.openingAsOf ?? indiaTime(item.createdAt).date,
    custom: { ...custom },
    tracking: trackingOf(item),
    openingBatches: opening?.batches.map(openingBatchOf) ?? [],
    openingSerials: [...(opening?.serialNos ?? [])],
    openingExcess: noExcess,
  };
  return withOpeningExcess(withOpeningExcess(form, 'batch'), 'serial');
}

/** Whether stock is tracked for the item. It never is for a service, whatever `trackStock` says. */
export const keepsStock = ({ kind, trackStock }: ItemForm): boolean => kind === 'goods' && trackStock;

/** The conversion between the item's units. Null unless it has two different units and a valid factor. */
export function conversionOf({ unitId, secondaryUnitId, ...form }: ItemForm) {
  const factor = factorOf(form);
  if (!unitId || !secondaryUnitId || unitId === secondaryUnitId || !factor) return null;
  return { baseUnitId: unitId, secondaryUnitId, factor };
}

/**
 * The conversion factor, which tells how many serial numbers one base unit has, e.g. 12 for a box of 12 pieces. Null if
 * the item has no conversion.
 */
export const serialFactorOf = (form: ItemForm): string | null => conversionOf(form)?.factor.toFixed() ?? null;

/** The total quantity of the opening stock's batches or serial numbers, in base units. */
export function namedOpening(form: ItemForm, tracking = form.tracking): Decimal {
  const { openingBatches, openingSerials } = form;
  if (tracking === 'batch') return sum(openingBatches.map(({ qty }) => amountOrZero(qty)));
  const count = tracking === 'serial' ? openingSerials.length : 0;
  return toDecimal(serialCount('0', '', count, '1', serialFactorOf(form)).qty);
}

export function withOpeningExcess(form: ItemForm, tracking = form.tracking): ItemForm {
  const excess = namedOpening(form, tracking).minus(amountOrZero(form.openingQty));
  const entry = { [tracking]: amountFieldText(Decimal.max(excess, zero)) };
  return { ...form, openingExcess: { ...form.openingExcess, ...entry } };
}

/** Raises the opening quantity if it is too small for the batches or serial numbers that belong to it. */
export function withRoomForNames(form: ItemForm): ItemForm {
  const required = namedOpening(form).minus(amountOrZero(form.openingExcess[form.tracking]));
  return required.gt(amountOrZero(form.openingQty)) ? { ...form, openingQty: required.toFixed() } : form;
}

export const secondaryOf = (form: ItemForm): boolean => conversionOf(form) !== null;
