/** `Math.max` refuses bigints. */
export function larger(a: bigint, b: bigint): bigint {
  return a > b ? a : b;
}
