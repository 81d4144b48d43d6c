const numberWords = 'zero one two three four five six seven eight nine ten eleven twelve'.split(' ');

// A Map, because a plain object would also find inherited keys such as "constructor".
const spokenWords: ReadonlyMap<string, string> = new Map([
  ...numberWords.map((word, number) => [word, String(number)] as const),
  ...Object.entries({
    fifteen: '15',
    twenty: '20',
    thirty: '30',
    forty: '40',
    fifty: '50',
    hundred: '100',
    arai: 'half',
    aadha: 'half',
    adha: 'half',
    kaal: 'quarter',
    fourth: 'quarter',
    mukkal: '3 quarter',
    paun: '3 quarter',
    inches: 'inch',
    millimeter: 'mm',
    millimetre: 'mm',
    millimeters: 'mm',
    millimetres: 'mm',
  }),
]);

const fractionWords: ReadonlyMap<string, string> = new Map([
  ['1/2', 'half'],
  ['1/4', 'quarter'],
  ['3/4', '3 quarter'],
]);

/** Removes accents from Latin letters only: in Indian scripts, vowel signs are marks as well. */
const withoutLatinAccents = (text: string) =>
  text
    .normalize('NFKD')
    .replace(/(\p{Script=Latin})\p{M}+/gu, '$1')
    .normalize('NFC');

/**
 * Normalizes a name, so that a written and a spoken form can match. Learned names are also stored normalized, so the
 * result for a name must not change.
 */
export const foldName = (text: string): string =>
  withoutLatinAccents(text)
    .toLowerCase()
    .replace(/\b[a-z]+\b/g, (word) => spokenWords.get(word) ?? word)
    .replace(/(\d+) *point *(\d+)/g, '$1.$2')
    .replace(/(\d+)[ -]+(\d+\/\d+)/g, '$1 $2')
    .replace(/\d+\/\d+/g, (fraction) => ` ${fractionWords.get(fraction) ?? fraction} `)
    .replace(/(\d+) and (?:a )?half/g, '$1 half')
    .replace(/(\d|half|quarter) *(?:"|”|'')/g, '$1 inch ')
    .replace(/(\d) *(?:x|\*|by) *(\d)/g, '$1 x $2')
    .replace(/(\d)([a-z])/g, '$1 $2')
    .replace(/([a-z])(\d)/g, '$1 $2')
    .replace(/[^\p{L}\p{M}\p{N}]+/gu, ' ')
    .trim();
