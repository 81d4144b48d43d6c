import { type Decimal, toDecimal } from './decimal';

/** The number that a field holds, or null: "1e3", ".5" and "5." are slips of the finger, not quantities. */
export function plainDecimal(text: string): Decimal | null {
  const trimmed = text.trim();
  return /^-?\d+(\.\d+)?$/.test(trimmed) ? toDecimal(trimmed) : null;
}
