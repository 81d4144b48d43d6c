import { isPackOf } from '@/domain/items/packUnits';
import { UnitConversion } from '@/domain/items/unitConversion';
import type { Decimal } from '@/domain/money/decimal';
import { readAmount } from '../../shared/values/parseAmount';
import type { ItemForm } from './itemForm';

type TypedFactor = Pick<ItemForm, 'conversionFactor' | 'factorInverted'>;

/**
 * Converts a stored factor to the form's fields, always as a number of at least 1: 12 pieces in a box, not 0.0833 boxes
 * in a piece.
 */
export const typedFactor = (factor: Decimal): TypedFactor =>
  factor.lt(1)
    ? { conversionFactor: UnitConversion.inverse(factor).toFixed(), factorInverted: true }
    : { conversionFactor: factor.toFixed(), factorInverted: false };

/**
 * How many secondary units one base unit contains. Null if the typed number is not above 0, or if the user still has to
 * choose which unit is the larger.
 */
export function factorOf({ conversionFactor, factorInverted }: TypedFactor): Decimal | null {
  const typed = readAmount(conversionFactor);
  if (!typed?.gt(0) || (factorInverted === null && !typed.eq(1))) return null;
  return factorInverted ? UnitConversion.inverse(typed) : typed;
}

/**
 * The value of `factorInverted` for a pair of units: true if the secondary unit is the larger, as in kg and bag. Null
 * if the codes do not tell, as for pieces and strips, so that the user has to choose.
 */
export const factorInvertedFor = (base: string, secondary: string): boolean | null =>
  isPackOf(secondary, base) || (isPackOf(base, secondary) ? false : null);

/** Both meanings of a typed factor. For pieces and strips, 12 can be the pieces in a strip or the strips in a piece. */
export const bothWays = (factor: Decimal): Decimal[] =>
  factor.eq(1) ? [factor] : [factor, UnitConversion.inverse(factor)];

/**
 * The conversion factors that the form offers. The two meanings of a typed factor (`ways`, see `bothWays`) are sorted,
 * so that they don't swap places when the user taps one.
 */
export const offeredFactors = (ways: readonly Decimal[], saved: readonly Decimal[]): Decimal[] => [
  ...new Map(
    [...[...ways].sort((one, other) => one.cmp(other)), ...saved].map((factor) => [`${factor}`, factor]),
  ).values(),
];
