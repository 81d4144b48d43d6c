/** Reads a whole number from the query string. Gives `otherwise` if it is missing or invalid. */
export function wholeNumber(text: string | undefined, otherwise: number): number {
  return /^\d{1,15}$/.test(text ?? '') ? Number(text) : otherwise;
}
