import { isoDate } from '@/core/calendar/calendar';
import { nothingTaken, type Taken, turned } from '@/core/forms/givenBack';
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
import { limitQtyText } from '../../shared/values/quantities';
import type { BatchPick } from '../../stock/tracking/saveBatchDialog';
import type { Tracking } from '../../stock/tracking/trackingSettings';
import { bookedPrice, type GstScheme, noGst } from '../bookedPrice';

export interface StockAdjustValues {
  /** Without a sign: `reduce` gives the direction. */
  readonly delta: string;
  readonly reduce: boolean;
  /** Units of the typed quantity in one base unit: "1" for boxes, "6" for the bottles of a six-pack. */
  readonly factor: string;
  /** Of one such unit. */
  readonly cost: string;
  readonly reason: string;
  /** Empty for the main godown. */
  readonly branchId: string;
  readonly date: string;
}

/** A correction of stock as it is being typed. */
export interface StockAdjustment {
  readonly values: StockAdjustValues;
  readonly picked: readonly BatchPick[];
  readonly selected: readonly string[];
  /** The quantity as it was typed, before serial numbers asked for more. */
  readonly typed: string;
  /** What was chosen for the other direction, until that is tapped again. */
  readonly other: Chosen | null;
  /** What a unit that was tapped by mistake did to the cost. */
  readonly taken: Taken<StockAdjustValues>;
}

type Chosen = Pick<StockAdjustment, 'picked' | 'selected' | 'typed'> & { readonly delta: string };

interface AdjustmentUnit {
  readonly code: string;
  readonly decimals: number;
  readonly factor: string;
}

/** Batches and serial numbers are counted in the base unit alone. */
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
  taken: nothingTaken(),
});

/** The goods cost the same, counted by the box or by the piece. */
function costIn({ cost, factor }: StockAdjustValues, next: string): string {
  const price = readAmount(cost);
  return price ? amountFieldText(Rounding.round(price.times(factor).div(next), Rounding.line)) : cost;
}

/** What was chosen to come in cannot go out: each direction has its own batches and serial numbers. */
export function changeAdjustment<Field extends keyof StockAdjustValues>(
  last: StockAdjustment,
  field: Field,
  value: StockAdjustValues[Field],
  { tracking, qtyDecimals }: { readonly tracking: Tracking; readonly qtyDecimals: number },
): StockAdjustment {
  if (field === 'factor') {
    const factor = `${value}`;
    const next = turned(last.taken, last.values, field, (had) => ({ ...had, factor, cost: costIn(had, factor) }));
    return { ...last, values: next.form, taken: next.taken };
  }
  const values = { ...last.values, [field]: value };
  if (field === 'delta') values.delta = limitQtyText(values.delta, qtyDecimals);
  if (values.reduce === last.values.reduce) {
    return { ...last, values, ...(field === 'delta' && { typed: values.delta }) };
  }
  const { picked, selected, typed } = last;
  const left = { picked, selected, typed, delta: values.delta };
  // A quantity that only serial numbers asked for goes with them.
  const none = { picked: [], selected: [], typed, delta: tracking === 'batch' ? '' : typed };
  const { other } = last;
  const { delta, ...chosen } = other && other.picked.length + other.selected.length > 0 ? other : none;
  return { ...last, values: { ...values, delta }, ...chosen, other: left };
}

function deltaError(text: string, serialNos: readonly string[], itemFactor: string | null): PlainMessageId | null {
  const qty = parseAmount(text);
  if (qty === 'invalid' || qty?.lt(0)) return 'err_numberInvalid';
  if (!qty || qty.isZero()) return 'items_adjustDeltaRequired';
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

/** `itemFactor`: second units in one base unit, each of which has a serial number. */
export const adjustmentErrors = (
  { values: { delta, cost, date }, selected }: Pick<StockAdjustment, 'values' | 'selected'>,
  itemFactor: string | null,
  lockBefore = '',
) => ({
  deltaError: deltaError(delta, selected, itemFactor),
  costError: costError(cost),
  dateError: dateError(date.trim(), lockBefore),
});

/** Zero until a quantity above 0 is typed: a typed minus is refused, and must not turn the button round meanwhile. */
export function signedDelta({ delta, reduce }: StockAdjustValues): Decimal {
  const qty = readAmount(delta);
  if (!qty?.gt(0)) return zero;
  return reduce ? qty.neg() : qty;
}

/** What a checked adjustment writes. Another day than today gets noon UTC, which is that day in India too. */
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
