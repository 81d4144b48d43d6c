import { Decimal, zero } from '@/domain/money/decimal';

const NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** A number with thousands separators, e.g. 1,000 or 1,00,000.50. Three digits must follow the last comma. */
const GROUPED = /^[+-]?[1-9][\d,]*,\d{3}(\.\d*)?$/;

/**
 * Removes the thousands separators of a typed number. Any other text stays as it is, so that it is refused: a comma may
 * also be typed for the decimal point, and 12,50 must not become 1250.
 */
export function ungrouped(text: string): string {
  const bare = text.trim();
  return GROUPED.test(bare) ? bare.replaceAll(',', '') : bare;
}

/**
 * Reads a typed amount, rate or quantity. Returns null if the text is blank. Commas are only read as thousands
 * separators (see `ungrouped`).
 */
export function parseAmount(text: string): Decimal | null | 'invalid' {
  const bare = ungrouped(text);
  if (bare === '') return null;
  return NUMBER.test(bare) ? new Decimal(bare) : 'invalid';
}

/** Like `parseAmount`, but returns null for invalid text, too. For code that leaves errors to the form's validation. */
export function readAmount(text: string): Decimal | null {
  const amount = parseAmount(text);
  return amount === 'invalid' ? null : amount;
}

/** Whether a text is no valid amount of 0 or more. Blank text is valid. */
export function isBadAmount(text: string, max?: number): boolean {
  const amount = parseAmount(text);
  return amount === 'invalid' || (amount !== null && (amount.lt(0) || (max !== undefined && amount.gt(max))));
}

/** Blank or invalid text counts as 0. */
export const amountOrZero = (text: string): Decimal => readAmount(text) ?? zero;

export const nonZero = (value: Decimal | null | undefined): Decimal | null => (value && !value.isZero() ? value : null);

/** A stored number as its input box shows it: without trailing zeros, or empty for 0. */
export const amountFieldText = (value: Decimal | null | undefined): string => nonZero(value)?.toFixed() ?? '';
