import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal, unsignedZero, zero } from '@/domain/money/decimal';
import { readAmount } from './parseAmount';

const MOST_PLACES = 4;
const USUAL_PLACES = 2;

const clamped = (places: number) => Math.min(Math.max(Math.trunc(places), 0), MOST_PLACES);

/** The number of decimals of a quantity: as in the company's setting, or more if the item's unit needs them. */
export const qtyPlaces = (settingPlaces: number, unitPlaces?: number | null): number =>
  clamped(Math.max(settingPlaces, unitPlaces ?? 0));

/** Formats a quantity without trailing zeros: "1.5", not "1.50". */
export const formatQty = (qty: Decimal | null | undefined, places?: number | null): string =>
  unsignedZero(UnitConversion.roundQuantity(qty ?? zero, places ?? USUAL_PLACES)).toFixed();

/** Cuts typed text to the allowed number of decimals. Not for text that is still being typed: 2.5 would become 25. */
export function limitQtyText(text: string, places: number): string {
  const point = text.indexOf('.');
  const decimals = clamped(places);
  return point < 0 ? text : text.slice(0, decimals === 0 ? point : point + 1 + decimals);
}

/**
 * Whether a typed quantity has more decimals than allowed, e.g. 2.5 pieces. The text is refused, and never cut while it
 * is typed: without its point, 2.5 would become 25.
 */
export const exceedsPlaces = (text: string, places: number): boolean =>
  (readAmount(text)?.decimalPlaces() ?? 0) > places;

/** Puts the larger of two units first: "1 box = 12 pieces" and not "1 piece = 0.0833 boxes". */
export function largerFirst(units: { readonly base: string; readonly secondary: string; readonly factor: string }) {
  const factor = toDecimal(units.factor);
  if (factor.lte(0) || factor.gte(1)) return units;
  return { base: units.secondary, secondary: units.base, factor: UnitConversion.inverse(factor).toFixed() };
}
