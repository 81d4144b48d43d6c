import { type Decimal, toDecimal } from './decimal';

/**
 * Reads a number from a text field. Returns null for any other text, and also for "1e3", ".5" and "5.", which are
 * probably typing errors.
 */
export function plainDecimal(text: string): Decimal | null {
  const trimmed = text.trim();
  return /^-?\d+(\.\d+)?$/.test(trimmed) ? toDecimal(trimmed) : null;
}
