import { widthsToModules } from './widthsToModules';

/** The quiet zones (blank margins), in modules. */
export const EAN13_QUIET = { left: 11, right: 7 } as const;

/** The widths of the bars and spaces of each digit in the code sets L and R. Set G has them in reverse order. */
const digitWidths = ['3211', '2221', '2122', '1411', '1132', '1231', '1114', '1312', '1213', '3112'];

/**
 * The code sets of the next six digits, by the first digit. The first digit has no bars of its own: a scanner derives
 * it from these sets.
 */
const leftSets = ['LLLLLL', 'LLGLGG', 'LLGGLG', 'LLGGGL', 'LGLLGG', 'LGGLLG', 'LGGGLL', 'LGLGLG', 'LGLGGL', 'LGGLGL'];

export function ean13CheckDigit(digits: string): number {
  const weighted = [...digits.slice(0, 12)].reduce((sum, digit, at) => sum + Number(digit) * (at % 2 === 0 ? 1 : 3), 0);
  return (10 - (weighted % 10)) % 10;
}

export const isEan13 = (text: string): boolean => /^\d{13}$/.test(text) && Number(text[12]) === ean13CheckDigit(text);

export function ean13Modules(code: string): string {
  if (!isEan13(code)) throw new RangeError(`not an EAN-13 code: ${JSON.stringify(code)}`);
  const sets = leftSets[Number(code[0])];
  const digits = [...code.slice(1)].map((digit, at) => {
    const widths = digitWidths[Number(digit)] ?? '';
    return sets?.[at] === 'G' ? [...widths].reverse().join('') : widths;
  });
  return widthsToModules(['111', ...digits.slice(0, 6), '11111', ...digits.slice(6), '111'].join(''));
}
