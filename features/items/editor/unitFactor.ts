import { isPackOf } from '@/domain/items/packUnits';
import { UnitConversion } from '@/domain/items/unitConversion';
import type { Decimal } from '@/domain/money/decimal';
import { readAmount } from '../../shared/values/parseAmount';
import type { ItemForm } from './itemForm';

type TypedFactor = Pick<ItemForm, 'conversionFactor' | 'factorTurned'>;

/** A factor as people say it: a box is twelve pieces, whichever of the two is counted, and no piece 0.0833 boxes. */
export const typedFactor = (factor: Decimal): TypedFactor =>
  factor.lt(1)
    ? { conversionFactor: UnitConversion.turned(factor).toFixed(), factorTurned: true }
    : { conversionFactor: factor.toFixed(), factorTurned: false };

/** Secondary units in one base unit; null for what is no number above 0, and until it is said which unit holds that many. */
export function factorOf({ conversionFactor, factorTurned }: TypedFactor): Decimal | null {
  const typed = readAmount(conversionFactor);
  if (!typed?.gt(0) || (factorTurned === null && !typed.eq(1))) return null;
  return factorTurned ? UnitConversion.turned(typed) : typed;
}

/**
 * What `factorTurned` is for any number that is typed: 25 for kilos and bags are the kilos in a bag. Null where either unit may
 * be the larger one, so that it has to be said.
 */
export const turnOf = (base: string, secondary: string): boolean | null =>
  isPackOf(secondary, base) || (isPackOf(base, secondary) ? false : null);

/** The ways in which a factor may be meant: whoever counts pieces types 12 for a strip of twelve all the same. */
export const bothWays = (factor: Decimal): Decimal[] =>
  factor.eq(1) ? [factor] : [factor, UnitConversion.turned(factor)];

/** The ways stay where they are when one is tapped, and beside them stands what other items have. */
export const offeredFactors = (ways: readonly Decimal[], saved: readonly Decimal[]): Decimal[] => [
  ...new Map(
    [...[...ways].sort((one, other) => one.cmp(other)), ...saved].map((factor) => [`${factor}`, factor]),
  ).values(),
];
