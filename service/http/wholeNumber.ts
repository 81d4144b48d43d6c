/** A whole number of the query string, or what stands for a missing one. */
export function wholeNumber(text: string | undefined, otherwise: number): number {
  return /^\d{1,15}$/.test(text ?? '') ? Number(text) : otherwise;
}
