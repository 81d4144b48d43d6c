/** `Math.min` for bigints, which `Math.min` itself does not accept. */
export function smaller(a: bigint, b: bigint): bigint {
  return a < b ? a : b;
}
