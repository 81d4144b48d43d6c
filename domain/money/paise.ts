import type { Decimal } from './decimal';
import { Rounding } from './rounding';

// In the database, rupee amounts are whole paise if the name of their column ends in `_minor`. Prices and the taxes of
// a line are stored as decimal text instead.

export const paiseToRupees = (paise: bigint): Decimal => Rounding.fromMinor(paise, Rounding.minor);

export const rupeesToPaise = (rupees: Decimal): bigint => Rounding.toMinor(rupees, Rounding.minor);

export const roundToPaisa = (rupees: Decimal): Decimal => Rounding.round(rupees, Rounding.minor);
