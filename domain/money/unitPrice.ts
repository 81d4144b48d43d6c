import type { Decimal } from './decimal';
import { roundToPaisa } from './paise';
import { Rounding } from './rounding';

/**
 * The decimals that a unit price needs beside its quantity: two, or up to four where its amount would not follow from
 * two. 250 grams at 0.99 are not the 246.25 that stands beside them.
 */
export function unitPricePlaces(price: Decimal, qty: Decimal): number {
  const amount = roundToPaisa(price.times(qty));
  const gives = (places: number) => roundToPaisa(Rounding.round(price, places).times(qty)).eq(amount);
  return [Rounding.minor, Rounding.minor + 1].find(gives) ?? Rounding.line;
}
