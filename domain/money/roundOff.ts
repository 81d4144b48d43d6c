/*
 * Rounds a total to a multiple of a positive amount, in the direction that the mode names; a
 * multiple of zero or less throws.
 */
import { GstCalculationError } from '../gst/gstCalculationError';
import { memberOf } from '../shared/memberOf';
import { Decimal, unsignedZero } from './decimal';

export const RoundOffMode = { nearest: 'nearest', up: 'up', down: 'down' } as const;
export type RoundOffMode = (typeof RoundOffMode)[keyof typeof RoundOffMode];

export function parseRoundOffMode(text: string | null | undefined): RoundOffMode {
  return memberOf(RoundOffMode, text) ?? 'nearest';
}

/** The multiples of a rupee that a user can choose to round totals to. */
export const roundOffMultiples = ['1', '10', '50', '100', '1000'] as const;

const decimalMode = { nearest: Decimal.ROUND_HALF_UP, up: Decimal.ROUND_CEIL, down: Decimal.ROUND_FLOOR };

export function roundTotal(total: Decimal, mode: RoundOffMode, multiple: Decimal): Decimal {
  if (multiple.lte(0)) throw new GstCalculationError('round_off_multiple');
  // Counts multiples, so 1234 to the nearest 50 is 24.68, then 25, then 1250. Up and down follow
  // the number line, not the size: -1234 goes up to -1200 and down to -1250.
  const multiples = total.div(multiple).toDecimalPlaces(0, decimalMode[mode]);
  return unsignedZero(multiples.times(multiple));
}
