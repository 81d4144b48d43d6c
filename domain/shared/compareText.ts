/**
 * Compares by character code. The order of a locale could differ between two devices, which must reach the same result.
 */
export function compareText(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}
