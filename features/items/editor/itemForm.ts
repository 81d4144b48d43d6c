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

/** An item as it is being typed. Every number stays the text that was typed. */
export interface ItemForm {
  readonly kind: ItemKind;
  readonly name: string;
  /** The item code. */
  readonly sku: string;
  readonly hsnSac: string;
  readonly description: string;
  readonly location: string;
  readonly unitId: string | null;
  readonly secondaryUnitId: string | null;
  /** Secondary units in one base unit, or the other way round. */
  readonly conversionFactor: string;
  /**
   * Whether `conversionFactor` counts base units in one secondary unit, as in 12 pieces a box. Null while the form still
   * has to ask.
   */
  readonly factorTurned: boolean | null;
  /** The first is the main one. */
  readonly categoryIds: readonly string[];
  /** A tax group, or with `taxIsRate` a rate that stands alone. */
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
  /** The part of each that names goods which came in later, and not with the opening quantity. */
  readonly openingBeside: Readonly<Record<Tracking, string>>;
}

const nothingBeside = { none: '', batch: '', serial: '' };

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
    factorTurned: false,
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
    openingBeside: nothingBeside,
  };
}

export const kindOfItem = ({ kind }: Pick<Item, 'kind'>): ItemKind => (kind === 'service' ? 'service' : 'goods');

/** Only what makes the batch: a stored one also carries its stock, which would make the form look changed. */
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
      : { conversionFactor: '', factorTurned: false }),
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
    // Old stock that turns up after the first bills was there when the item was added.
    openingAsOf: item.openingAsOf ?? indiaTime(item.createdAt).date,
    custom: { ...custom },
    tracking: trackingOf(item),
    openingBatches: opening?.batches.map(openingBatchOf) ?? [],
    openingSerials: [...(opening?.serialNos ?? [])],
    openingBeside: nothingBeside,
  };
  return withOpeningBeside(withOpeningBeside(form, 'batch'), 'serial');
}

/** A service keeps none, whatever its switch says. */
export const keepsStock = ({ kind, trackStock }: ItemForm): boolean => kind === 'goods' && trackStock;

/** Null unless there are two different units and a factor above 0. */
export function conversionOf({ unitId, secondaryUnitId, ...form }: ItemForm) {
  const factor = factorOf(form);
  if (!unitId || !secondaryUnitId || unitId === secondaryUnitId || !factor) return null;
  return { baseUnitId: unitId, secondaryUnitId, factor };
}

/** Secondary units in one base unit: each of them carries a serial number of its own. */
export const serialFactorOf = (form: ItemForm): string | null => conversionOf(form)?.factor.toFixed() ?? null;

/** What the batches or serial numbers of the opening stock come to, in base units. */
export function namedOpening(form: ItemForm, tracking = form.tracking): Decimal {
  const { openingBatches, openingSerials } = form;
  if (tracking === 'batch') return sum(openingBatches.map(({ qty }) => amountOrZero(qty)));
  const count = tracking === 'serial' ? openingSerials.length : 0;
  return toDecimal(serialCount('0', '', count, '1', serialFactorOf(form)).qty);
}

export function withOpeningBeside(form: ItemForm, tracking = form.tracking): ItemForm {
  const more = namedOpening(form, tracking).minus(amountOrZero(form.openingQty));
  const beside = { [tracking]: amountFieldText(Decimal.max(more, zero)) };
  return { ...form, openingBeside: { ...form.openingBeside, ...beside } };
}

/** The form with an opening quantity that its batches or serial numbers fit. */
export function withRoomForNames(form: ItemForm): ItemForm {
  const least = namedOpening(form).minus(amountOrZero(form.openingBeside[form.tracking]));
  return least.gt(amountOrZero(form.openingQty)) ? { ...form, openingQty: least.toFixed() } : form;
}

export const secondaryOf = (form: ItemForm): boolean => conversionOf(form) !== null;
