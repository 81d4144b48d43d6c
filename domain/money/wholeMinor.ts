/**
 * The amount in minor units as a bigint. Null unless it is a whole number from 0 to 2^53 - 1, since the database does
 * not store larger ones exactly. Forms and records pass numbers, and the books pass bigints.
 */
export function wholeMinor(amount: bigint | number): bigint | null {
  const exact = Number(amount);
  return Number.isSafeInteger(exact) && exact >= 0 ? BigInt(exact) : null;
}
