import { isoDate } from '@/core/calendar/calendar';
import { type ControlChanges, changeControl, noControlChanges } from '@/core/forms/controlChanges';
import type { PlainMessageId } from '@/core/messages/useT';
import type { Item } from '@/data/items/item';
import type { Unit } from '@/data/items/masterRepository';
import type { StockAdjustmentInput } from '@/data/stock/stockRepository';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { isRealDay } from '@/domain/shared/dateShape';
import { serialCount } from '@/domain/stock/serialCapacity';
import { amountFieldText, parseAmount, readAmount } from '../../shared/values/parseAmount';
import { exceedsPlaces } from '../../shared/values/quantities';
import type { BatchPick } from '../../stock/tracking/saveBatchDialog';
import type { Tracking } from '../../stock/tracking/trackingSettings';
import { bookedPrice, type GstScheme, noGst } from '../bookedPrice';

export interface StockAdjustValues {
  /** The quantity, without a sign: `reduce` tells the direction. */
  readonly delta: string;
  readonly reduce: boolean;
  /**
   * How many of the chosen unit make one base unit: "1" for the base unit itself, "6" for the bottles of a six-pack.
   */
  readonly factor: string;
  /** Cost per chosen unit. */
  readonly cost: string;
  readonly reason: string;
  /** The godown's id. Empty for the main godown. */
  readonly branchId: string;
  readonly date: string;
}

/** A stock adjustment while its form is open. */
export interface StockAdjustment {
  readonly values: StockAdjustValues;
  readonly picked: readonly BatchPick[];
  readonly selected: readonly string[];
  /**
   * The quantity as the user typed it. `values.delta` can differ: if the user types 5 and then chooses 7 serial
   * numbers, it becomes 7.
   */
  readonly typed: string;
  /**
   * The batches or serial numbers that were chosen before the user switched between adding and removing stock, with
   * their quantity. Restored when the user switches back.
   */
  readonly other: Chosen | null;
  /** Remembers the cost from before a change of the unit, so that changing the unit back restores the exact cost. */
  readonly controlChanges: ControlChanges<StockAdjustValues>;
}

type Chosen = Pick<StockAdjustment, 'picked' | 'selected' | 'typed'> & { readonly delta: string };

interface AdjustmentUnit {
  readonly code: string;
  readonly decimals: number;
  readonly factor: string;
}

/**
 * The units that a quantity can be typed in. `withSecond` adds the second unit. It must be false for goods with batches
 * or serial numbers, whose adjustments are in the base unit.
 */
export function adjustmentUnits(item: Item | null, units: readonly Unit[], withSecond: boolean): AdjustmentUnit[] {
  const unitOf = (id: string | null | undefined, factor: string | undefined) => {
    const unit = units.find((each) => each.id === id);
    return unit && factor ? [{ code: unit.code, decimals: unit.decimals, factor }] : [];
  };
  const second = withSecond && item?.conversionFactor?.gt(0) ? item.conversionFactor.toFixed() : undefined;
  return [...unitOf(item?.unitId, '1'), ...unitOf(item?.secondaryUnitId, second)];
}

const costOf = (item: Item, shop: GstScheme) =>
  item.purchasePrice && bookedPrice(item.purchasePrice, { ...item, inclusive: item.purchasePriceInclusive }, shop);

export const blankAdjustment = (item: Item | null, today: string, shop = noGst): StockAdjustment => ({
  values: {
    delta: '',
    reduce: false,
    factor: '1',
    cost: amountFieldText(item && costOf(item, shop)),
    reason: '',
    branchId: '',
    date: today,
  },
  picked: [],
  selected: [],
  typed: '',
  other: null,
  controlChanges: noControlChanges(),
});

/** Converts the cost per unit when another unit is chosen, e.g. from a box to a piece. */
function convertedCost({ cost, factor }: StockAdjustValues, newFactor: string): string {
  const price = readAmount(cost);
  return price ? amountFieldText(Rounding.round(price.times(factor).div(newFactor), Rounding.line)) : cost;
}

/**
 * Sets one field. When the user switches between adding and removing stock, the batches or serial numbers that were
 * chosen earlier for that direction are restored.
 */
export function changeAdjustment<Field extends keyof StockAdjustValues>(
  last: StockAdjustment,
  field: Field,
  value: StockAdjustValues[Field],
  tracking: Tracking,
): StockAdjustment {
  if (field === 'factor') {
    const factor = `${value}`;
    const next = changeControl(last.controlChanges, last.values, field, (before) => ({
      ...before,
      factor,
      cost: convertedCost(before, factor),
    }));
    return { ...last, values: next.form, controlChanges: next.controlChanges };
  }
  const values = { ...last.values, [field]: value };
  if (values.reduce === last.values.reduce) {
    return { ...last, values, ...(field === 'delta' && { typed: values.delta }) };
  }
  const { picked, selected, typed } = last;
  const current = { picked, selected, typed, delta: values.delta };
  // If no batches or serial numbers were chosen for this direction yet, the typed quantity stays. For an item with
  // batches, the quantity is cleared instead, because it is the sum of the chosen batches.
  const cleared = { picked: [], selected: [], typed, delta: tracking === 'batch' ? '' : typed };
  const { other } = last;
  const { delta, ...chosen } = other && other.picked.length + other.selected.length > 0 ? other : cleared;
  return { ...last, values: { ...values, delta }, ...chosen, other: current };
}

interface AdjustmentRules {
  /** The number of pieces in the item's base unit, e.g. 12 for a box. */
  readonly itemFactor: string | null;
  /** The number of decimals that a quantity in the chosen unit can have. */
  readonly qtyDecimals?: number;
  readonly lockBefore?: string;
}

function deltaError(
  text: string,
  { picked, selected: serialNos }: Pick<StockAdjustment, 'picked' | 'selected'>,
  { itemFactor, qtyDecimals = Number.POSITIVE_INFINITY }: AdjustmentRules,
): PlainMessageId | null {
  const qty = parseAmount(text);
  if (qty === 'invalid' || qty?.lt(0)) return 'err_numberInvalid';
  if (!qty || qty.isZero()) return 'items_adjustDeltaRequired';
  // The quantity of goods with batches or serial numbers follows from these, e.g. 5 bottles of a box of 12.
  if (picked.length + serialNos.length === 0 && exceedsPlaces(text, qtyDecimals)) return 'xferStock_err_decimals';
  return serialCount(qty.toFixed(), '', serialNos.length, '1', itemFactor).fits ? null : 'bs_err_serialsAboveQty';
}

function costError(text: string): PlainMessageId | null {
  const cost = parseAmount(text);
  if (cost === 'invalid') return 'err_numberInvalid';
  return cost?.lt(0) ? 'err_numberNegative' : null;
}

function dateError(day: string, lockBefore: string): PlainMessageId | null {
  if (!isRealDay(day)) return 'sales_err_dateInvalid';
  return day < lockBefore ? 'err_openingLocked' : null;
}

export const adjustmentErrors = (
  { values: { delta, cost, date }, ...chosen }: Pick<StockAdjustment, 'values' | 'picked' | 'selected'>,
  rules: AdjustmentRules,
) => ({
  deltaError: deltaError(delta, chosen, rules),
  costError: costError(cost),
  dateError: dateError(date.trim(), rules.lockBefore ?? ''),
});

/**
 * The quantity with its sign. 0 unless the typed quantity is positive: a typed minus is an error and must not flip the
 * button from "add" to "reduce".
 */
export function signedDelta({ delta, reduce }: StockAdjustValues): Decimal {
  const qty = readAmount(delta);
  if (!qty?.gt(0)) return zero;
  return reduce ? qty.neg() : qty;
}

/**
 * The record that is written for a valid adjustment. An adjustment for another day than today gets the time 12:00 UTC,
 * which falls on the same day in India.
 */
export function adjustmentToWrite(
  { values, picked, selected }: StockAdjustment,
  tracking: Tracking,
  now: Date,
): Omit<StockAdjustmentInput, 'orgId' | 'companyId' | 'branchId' | 'itemId'> {
  const day = values.date.trim();
  const factor = toDecimal(values.factor);
  return {
    delta: UnitConversion.toBase(signedDelta(values), factor),
    costPerUnit: readAmount(values.cost)?.times(factor) ?? null,
    reason: values.reason.trim(),
    at: day === isoDate(now) ? now : new Date(`${day}T12:00:00Z`),
    ...(tracking === 'batch' &&
      picked.length > 0 && { batches: picked.map(({ batch, qty }) => ({ batch, qty: toDecimal(qty) })) }),
    ...(tracking === 'serial' && selected.length > 0 && { serialNos: [...selected] }),
  };
}
