const foldNumber = (number: string) => number.toLowerCase().replace(/\s/g, '');

/** The 042 of "INV/25/042a". */
export const lastDigits = (number: string): string | undefined => number.match(/\d+/g)?.at(-1);

/** As text, since a number may be longer than a float can hold. */
const countOf = (number: string) => lastDigits(number)?.replace(/^0+(?=\d)/, '');

/** Those with just this number; where there is none, those whose number ends in the same count. */
export function matchDocNumber<Doc extends { readonly number: string }>(said: string, docs: readonly Doc[]): Doc[] {
  const folded = foldNumber(said);
  const exact = docs.filter(({ number }) => foldNumber(number) === folded);
  const count = countOf(folded);
  return exact.length > 0 || count === undefined ? exact : docs.filter(({ number }) => countOf(number) === count);
}
