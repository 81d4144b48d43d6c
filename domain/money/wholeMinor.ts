/**
 * Converts an amount in minor units to a bigint. Returns null unless it is a whole number from 0 to 2^53 - 1, since a
 * larger number would not be exact.
 */
export function wholeMinor(amount: bigint | number): bigint | null {
  const exact = Number(amount);
  return Number.isSafeInteger(exact) && exact >= 0 ? BigInt(exact) : null;
}
