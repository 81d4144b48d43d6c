import { type Decimal, fixedString } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';

export interface AmountView {
  /** For display, e.g. "₹1,23,456.50". */
  readonly text: string;
  /** For input boxes and files, e.g. "123456.50". */
  readonly value: string;
  readonly negative: boolean;
}

export function decimalView(amount: Decimal): AmountView {
  const negative = amount.lt(0);
  return { text: `${negative ? '-' : ''}${formatIndian(amount.abs())}`, value: fixedString(amount, 2), negative };
}

export const amountView = (minor: bigint): AmountView => decimalView(paiseToRupees(minor));

/** Returns null for 0 or less, so that a screen can leave the amount out. */
export const amountIfAny = (minor: bigint): AmountView | null => (minor > 0n ? amountView(minor) : null);

/** The amount without sign and commas. */
export const absAmount = (minor: bigint): string => fixedString(paiseToRupees(minor).abs(), Rounding.minor);

/** A stored amount as its input box shows it: with its sign and two decimals, or empty for 0. */
export const minorText = (minor: bigint | number): string =>
  Number(minor) === 0 ? '' : amountView(BigInt(minor)).value;
