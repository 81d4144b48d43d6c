import type { PlainMessageId } from '@/core/messages/useT';
import { gstStateName } from '@/domain/gst/stateCodes';
import { AmountWords } from '@/domain/money/amountInWords';
import { type Decimal, fixedString } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { unitPricePlaces } from '@/domain/money/unitPrice';
import { isDateShaped } from '@/domain/shared/dateShape';
import { dmyDate } from '../../shared/values/dmyDate';
import type { PrintLayout } from '../settings/printSettings';

export interface AmountStyle {
  readonly grouping: boolean;
  /** Prints ".00" as well. If false, whole amounts have no decimals. */
  readonly decimals: boolean;
  readonly symbol: boolean;
}

export function printDecimal(value: Decimal, { grouping, decimals, symbol }: AmountStyle, fractionDigits = 2): string {
  const rounded = value.toDecimalPlaces(fractionDigits);
  const absolute = rounded.abs();
  const digits = grouping
    ? formatIndian(absolute, { fractionDigits, symbol: false })
    : fixedString(absolute, fractionDigits);
  return `${rounded.lt(0) ? '-' : ''}${symbol ? '₹' : ''}${decimals ? digits : digits.replace(/\.0+$/, '')}`;
}

export const printMinor = (minor: bigint, style: AmountStyle): string => printDecimal(paiseToRupees(minor), style);

/** An amount without rupee sign and commas, e.g. 5784.00, for UPI links and for the amount in words. */
export const rawAmount = (minor: bigint): string => fixedString(paiseToRupees(minor), Rounding.minor);

type AmountLayout = Pick<PrintLayout, 'show' | 'amountWords' | 'wordsLanguage'>;

/**
 * Formats amounts by the company's settings: `money` with the rupee sign, from paise or rupees, and `figure` without
 * it.
 */
export function amountTexts({ show, amountWords, wordsLanguage }: AmountLayout) {
  const plain = { grouping: show.amountGrouping, decimals: show.amountDecimals, symbol: false };
  const withSign = { ...plain, symbol: true };
  return {
    money: (amount: bigint | Decimal) =>
      typeof amount === 'bigint' ? printMinor(amount, withSign) : printDecimal(amount, withSign),
    figure: (amount: Decimal) => printDecimal(amount, plain),
    unitPrice: (price: Decimal, qty: Decimal) => printDecimal(price, plain, unitPricePlaces(price, qty)),
    words: (raw: string) =>
      amountWords === 'none' ? null : AmountWords.inWords(raw, { system: amountWords, language: wordsLanguage }),
  };
}

export const printRate = (rate: Decimal): string => fixedString(rate, rate.isInteger() ? 0 : 2);

export function printDate(text: string | null | undefined): string {
  return text && isDateShaped(text.slice(0, 10)) ? dmyDate(text) : (text ?? '');
}

/** The state's code and name: "33 — Tamil Nadu". An unknown code is printed alone. */
export function printState(code: string | null | undefined): string {
  const name = code && gstStateName(code);
  return name ? `${code} — ${name}` : (code ?? '');
}

export const printedLines = (text: string): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);

/** The label of a bill's payment mode. The mode "bank" includes UPI and cards. */
export function paymentModeLabelId(mode: string): PlainMessageId {
  if (mode === 'cash') return 'print_modeCash';
  return mode === 'bank' ? 'print_modeBank' : 'print_modeCredit';
}
