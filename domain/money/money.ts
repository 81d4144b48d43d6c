/*
 * Holds an amount as a bigint of minor units, so that sums and comparisons are exact. Decimal
 * input is rounded once, on the way in, and `amount` converts back without rounding. Operations
 * between two amounts first pass the other one through `same`, which throws on a different
 * currency. The fields are readonly: arithmetic returns a new object with the currency and
 * decimals of the left operand.
 */
import { ArgumentError } from '../shared/argumentError';
import { type Decimal, fixedString, toDecimal } from './decimal';
import { groupIndian, groupWestern } from './indianFormat';
import { Rounding } from './rounding';

/** `minorUnits` is the number of decimals of the currency, 2 by default. */
type MoneyOptions = { minorUnits?: number };

/** An amount as a whole number of minor units (paise) of its currency. */
export class Money {
  readonly minor: bigint;
  readonly currency: string;
  readonly minorUnits: number;

  constructor(minor: bigint, currency: string, { minorUnits = 2 }: MoneyOptions = {}) {
    this.minor = minor;
    this.currency = currency;
    this.minorUnits = minorUnits;
  }

  static parse(text: string, currency: string, options?: MoneyOptions): Money {
    return Money.fromDecimal(toDecimal(text), currency, options);
  }

  static fromDecimal(amount: Decimal, currency: string, { minorUnits = 2 }: MoneyOptions = {}): Money {
    return new Money(Rounding.toMinor(amount, minorUnits), currency, { minorUnits });
  }

  static zero(currency: string, options?: MoneyOptions): Money {
    return new Money(0n, currency, options);
  }

  get amount(): Decimal {
    return Rounding.fromMinor(this.minor, this.minorUnits);
  }

  get isZero(): boolean {
    return this.minor === 0n;
  }

  get isNegative(): boolean {
    return this.minor < 0n;
  }

  plus(other: Money): Money {
    return this.with(this.minor + this.same(other).minor);
  }

  minus(other: Money): Money {
    return this.with(this.minor - this.same(other).minor);
  }

  negate(): Money {
    return this.with(-this.minor);
  }

  lt(other: Money): boolean {
    return this.minor < this.same(other).minor;
  }

  gt(other: Money): boolean {
    return this.minor > this.same(other).minor;
  }

  /**
   * Throws for different currencies, through `lt`, so a list of mixed currencies cannot be sorted
   * with it.
   */
  compareTo(other: Money): -1 | 0 | 1 {
    if (this.lt(other)) return -1;
    return this.gt(other) ? 1 : 0;
  }

  /**
   * Unlike the comparisons above, this returns false for another currency instead of throwing. The
   * number of decimals counts too: 100 units with 2 decimals do not equal 100 units with 0.
   */
  equals(other: Money): boolean {
    return this.minor === other.minor && this.currency === other.currency && this.minorUnits === other.minorUnits;
  }

  /** Text to display. Indian grouping applies to rupees only. */
  format({ symbol = '', indianGrouping = true }: { symbol?: string; indianGrouping?: boolean } = {}): string {
    // The sign is removed before padding, and the padding leaves at least one digit before the
    // point: 5 paise become "005", which is split into "0" and ".05".
    const digits = String(this.isNegative ? -this.minor : this.minor).padStart(this.minorUnits + 1, '0');
    const point = digits.length - this.minorUnits;
    const group = this.currency === 'INR' && indianGrouping ? groupIndian : groupWestern;
    // Without decimals, `point` is the length of the digits and the slice is empty, so the dot has
    // to be left out as well.
    const fraction = this.minorUnits > 0 ? `.${digits.slice(point)}` : '';
    // The minus sign goes before the symbol, as in "-Rs 0.05". Only the whole part is grouped.
    return `${this.isNegative ? '-' : ''}${symbol}${group(digits.slice(0, point))}${fraction}`;
  }

  toString(): string {
    return `${this.currency} ${fixedString(this.amount, this.minorUnits)}`;
  }

  /** Returns `other`. Throws if its currency is different. */
  same(other: Money): Money {
    if (other.currency !== this.currency) {
      throw new ArgumentError(`currency mismatch: ${this.currency} vs ${other.currency}`);
    }
    return other;
  }

  private with(minor: bigint): Money {
    return new Money(minor, this.currency, { minorUnits: this.minorUnits });
  }
}
