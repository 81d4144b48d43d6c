import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal, unsignedZero, zero } from '@/domain/money/decimal';

const MOST_PLACES = 4;
const USUAL_PLACES = 2;

const clamped = (places: number) => Math.min(Math.max(Math.trunc(places), 0), MOST_PLACES);

/** The decimals of a quantity: those of the company's setting, or of the item's unit where it has more. */
export const qtyPlaces = (settingPlaces: number, unitPlaces?: number | null): number =>
  clamped(Math.max(settingPlaces, unitPlaces ?? 0));

/** 1.5, not 1.50. */
export const formatQty = (qty: Decimal | null | undefined, places?: number | null): string =>
  unsignedZero(UnitConversion.roundQuantity(qty ?? zero, places ?? USUAL_PLACES)).toFixed();

/** Cuts what is being typed to the decimals allowed. */
export function limitQtyText(text: string, places: number): string {
  const point = text.indexOf('.');
  const kept = clamped(places);
  return point < 0 ? text : text.slice(0, kept === 0 ? point : point + 1 + kept);
}

/** Two units as people say them: a box is twelve pieces, and not a piece 0.0833 boxes. */
export function largerFirst(units: { readonly base: string; readonly secondary: string; readonly factor: string }) {
  const factor = toDecimal(units.factor);
  if (factor.lte(0) || factor.gte(1)) return units;
  return { base: units.secondary, secondary: units.base, factor: UnitConversion.inverse(factor).toFixed() };
}
