import type { Decimal } from './decimal';
import { roundToPaisa } from './paise';
import { Rounding } from './rounding';

/**
 * Number of decimals to show for a unit price beside its quantity and amount. Usually two. Up to four if the shown
 * price times the quantity would not give the amount: 250 grams at 0.985 cost 246.25, while 250 times 0.99 is 247.50.
 */
export function unitPricePlaces(price: Decimal, qty: Decimal): number {
  const amount = roundToPaisa(price.times(qty));
  const givesAmount = (places: number) => roundToPaisa(Rounding.round(price, places).times(qty)).eq(amount);
  return [Rounding.minor, Rounding.minor + 1].find(givesAmount) ?? Rounding.line;
}
