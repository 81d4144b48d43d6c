import { Decimal } from './decimal';
import { Rounding } from './rounding';

/**
 * The change between two amounts in percent, as text without a percent sign. A rise from a loss is positive. If the
 * previous amount is 0, any rise is 100 and any fall is -100.
 */
export function periodChange(current: bigint, previous: bigint): string {
  const [now, before] = [new Decimal(String(current)), new Decimal(String(previous))];
  if (before.isZero()) return String(100 * now.comparedTo(0));
  return String(Rounding.round(now.minus(before).times(100).div(before.abs()), 2));
}
