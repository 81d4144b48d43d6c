import { type Decimal, fixedString, toDecimal } from './decimal';

/** 1234567 becomes 1,234,567. */
export function groupWestern(digits: string): string {
  return digits.replace(/\B(?=(\d{3})+$)/g, ',');
}

/** 1234567 becomes 12,34,567: the last three digits, then pairs. */
export function groupIndian(digits: string): string {
  return digits.replace(/\B(?=(\d{2})*\d{3}$)/g, ',');
}

/** Formats a rupee amount, e.g. as ₹12,34,567.89. */
export function formatIndian(
  value: Decimal | string,
  { fractionDigits = 2, symbol = true }: { fractionDigits?: number; symbol?: boolean } = {},
): string {
  const text = fixedString(toDecimal(value), Math.max(0, Math.trunc(fractionDigits)));
  const negative = text.startsWith('-');
  const [whole = '', fraction] = text.slice(negative ? 1 : 0).split('.');
  return `${negative ? '-' : ''}${symbol ? '₹' : ''}${groupIndian(whole)}${fraction ? `.${fraction}` : ''}`;
}
