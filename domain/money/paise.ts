import type { Decimal } from './decimal';
import { Rounding } from './rounding';

// Columns whose names end in `_minor` hold whole paise. Prices and the taxes of a line are stored as decimal text in
// rupees, and documents are calculated in rupees.

export const paiseToRupees = (paise: bigint): Decimal => Rounding.fromMinor(paise, Rounding.minor);

export const rupeesToPaise = (rupees: Decimal): bigint => Rounding.toMinor(rupees, Rounding.minor);

export const roundToPaisa = (rupees: Decimal): Decimal => Rounding.round(rupees, Rounding.minor);
