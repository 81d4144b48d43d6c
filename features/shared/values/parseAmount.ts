import { Decimal, zero } from '@/domain/money/decimal';

const NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/**
 * Reads a typed amount, rate or quantity. Returns null if the text is blank. Commas may stand anywhere, e.g. 1,00,000.
 */
export function parseAmount(text: string): Decimal | null | 'invalid' {
  const bare = text.trim().replaceAll(',', '');
  if (bare === '') return null;
  return NUMBER.test(bare) ? new Decimal(bare) : 'invalid';
}

/** Like `parseAmount`, but returns null for invalid text, too. For code that leaves errors to the form's validation. */
export function readAmount(text: string): Decimal | null {
  const amount = parseAmount(text);
  return amount === 'invalid' ? null : amount;
}

/** Blank or invalid text counts as 0. */
export const amountOrZero = (text: string): Decimal => readAmount(text) ?? zero;

export const nonZero = (value: Decimal | null | undefined): Decimal | null => (value && !value.isZero() ? value : null);

/** A stored number as its input box shows it: without trailing zeros, or empty for 0. */
export const amountFieldText = (value: Decimal | null | undefined): string => nonZero(value)?.toFixed() ?? '';
