import { UnitConversion } from '@/domain/items/unitConversion';
import type { Decimal } from '@/domain/money/decimal';
import { readAmount } from '../../shared/values/parseAmount';
import type { ItemForm } from './itemForm';

export type TypedFactor = Pick<ItemForm, 'conversionFactor' | 'factorTurned'>;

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

/** The ways in which a factor may be meant: whoever counts pieces types 12 for a box of twelve all the same. */
export const bothWays = (factor: Decimal): Decimal[] =>
  factor.eq(1) ? [factor] : [factor, UnitConversion.turned(factor)];

/** What is offered under a factor that is typed, and stays where it is when it is tapped, and what other items have. */
export function offeredFactors(typed: Decimal | null, saved: readonly Decimal[]): Decimal[] {
  const ways = typed ? bothWays(typed).sort((one, other) => one.cmp(other)) : [];
  return [...new Map([...ways, ...saved].map((factor) => [`${factor}`, factor])).values()];
}
