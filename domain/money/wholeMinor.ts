/**
 * The amount in minor units, or null when it is not a whole number from 0 to 2^53 - 1: the database would keep a larger
 * one only roughly. Forms and records hand in numbers, the books bigints.
 */
export function wholeMinor(amount: bigint | number): bigint | null {
  const exact = Number(amount);
  return Number.isSafeInteger(exact) && exact >= 0 ? BigInt(exact) : null;
}
