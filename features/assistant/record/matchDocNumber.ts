const foldNumber = (number: string) => number.toLowerCase().replace(/\s/g, '');

/** The last group of digits, e.g. "042" in "INV/25/042a". */
export const lastDigits = (number: string): string | undefined => number.match(/\d+/g)?.at(-1);

/** The last group of digits without leading zeros. It stays a string, since it may be too long for a number. */
const countOf = (number: string) => lastDigits(number)?.replace(/^0+(?=\d)/, '');

/**
 * The documents with this number. If there is none, those with the same last group of digits, e.g. INV/25/042 for "42".
 */
export function matchDocNumber<Doc extends { readonly number: string }>(
  spokenNumber: string,
  docs: readonly Doc[],
): Doc[] {
  const folded = foldNumber(spokenNumber);
  const exact = docs.filter(({ number }) => foldNumber(number) === folded);
  const count = countOf(folded);
  return exact.length > 0 || count === undefined ? exact : docs.filter(({ number }) => countOf(number) === count);
}
