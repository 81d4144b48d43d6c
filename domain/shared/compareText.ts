/** Order by character code. A locale's order would differ between two phones that must reach the same result. */
export function compareText(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}
