/** `Math.max` for bigints, which `Math.max` itself does not accept. */
export function larger(a: bigint, b: bigint): bigint {
  return a > b ? a : b;
}
