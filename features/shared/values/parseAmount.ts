import { Decimal, zero } from '@/domain/money/decimal';

const NUMBER = /^[+-]?(\d+\.?\d*|\.\d+)$/;

/** The one reading of a typed amount, rate or quantity; null when blank. Commas may stand anywhere: 1,00,000. */
export function parseAmount(text: string): Decimal | null | 'invalid' {
  const bare = text.trim().replaceAll(',', '');
  if (bare === '') return null;
  return NUMBER.test(bare) ? new Decimal(bare) : 'invalid';
}

/** For what goes on after a form's check, or beside it: a text that is no number counts as blank. */
export function readAmount(text: string): Decimal | null {
  const amount = parseAmount(text);
  return amount === 'invalid' ? null : amount;
}

/** Nothing typed is nothing. */
export const amountOrZero = (text: string): Decimal => readAmount(text) ?? zero;

export const nonZero = (value: Decimal | null | undefined): Decimal | null => (value && !value.isZero() ? value : null);

/** A stored number as its field holds it: without trailing zeros, and empty for 0. */
export const amountFieldText = (value: Decimal | null | undefined): string => nonZero(value)?.toFixed() ?? '';
