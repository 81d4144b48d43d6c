/** `Math.min` refuses bigints. */
export function smaller(a: bigint, b: bigint): bigint {
  return a < b ? a : b;
}
