import { widthsToModules } from './widthsToModules';

/** The quiet zone (blank margin) on either side, in modules. */
export const CODE128_QUIET = 10;

const CODE_C = 99;
const CODE_B = 100;
const START_B = 104;
const START_C = 105;
const STOP = '2331112';

/** The widths of the bars and spaces of each symbol value, from 0 on, ten values to a line. */
const patterns = `
  212222 222122 222221 121223 121322 131222 122213 122312 132212 221213
  221312 231212 112232 122132 122231 113222 123122 123221 223211 221132
  221231 213212 223112 312131 311222 321122 321221 312212 322112 322211
  212123 212321 232121 111323 131123 131321 112313 132113 132311 211313
  231113 231311 112133 112331 132131 113123 113321 133121 313121 211331
  231131 213113 213311 213131 311123 311321 331121 312113 312311 332111
  314111 221411 431111 111224 111422 121124 121421 141122 141221 112214
  112412 122114 122411 142112 142211 241211 221114 413111 241112 134111
  111242 121142 121241 114212 124112 124211 411212 421112 421211 212141
  214121 412121 111143 111341 131141 114113 114311 411113 411311 113141
  114131 311141 411131 211412 211214 211232`
  .trim()
  .split(/\s+/);

export const isCode128Text = (text: string): boolean => /^[ -~]{1,80}$/.test(text);

/**
 * The symbol values of a text: the start code, the data with its switches between the code sets B and C, and the check
 * value.
 */
export function code128Values(text: string): number[] {
  if (!isCode128Text(text)) throw new RangeError(`not a Code 128 text: ${JSON.stringify(text)}`);
  let inPairs = /^\d\d/.test(text);
  const values = [inPairs ? START_C : START_B];
  for (let at = 0; at < text.length; at += inPairs ? 2 : 1) {
    // Set C holds two digits in one value. For fewer than four digits, switching to it would save no room.
    const pairs: boolean = (inPairs ? /^\d\d/ : /^\d{4}/).test(text.slice(at));
    if (pairs !== inPairs) values.push(pairs ? CODE_C : CODE_B);
    inPairs = pairs;
    values.push(inPairs ? Number(text.slice(at, at + 2)) : text.charCodeAt(at) - 32);
  }
  const weighted = values.reduce((sum, value, position) => sum + position * value);
  return [...values, weighted % 103];
}

export const code128Modules = (text: string): string =>
  widthsToModules(
    `${code128Values(text)
      .map((value) => patterns[value])
      .join('')}${STOP}`,
  );
