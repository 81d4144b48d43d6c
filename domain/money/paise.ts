import type { Decimal } from './decimal';
import { Rounding } from './rounding';

// Money is stored and posted in whole paise, but calculated in rupees.

export const paiseToRupees = (paise: bigint): Decimal => Rounding.fromMinor(paise, Rounding.minor);

export const rupeesToPaise = (rupees: Decimal): bigint => Rounding.toMinor(rupees, Rounding.minor);

export const roundToPaisa = (rupees: Decimal): Decimal => Rounding.round(rupees, Rounding.minor);
