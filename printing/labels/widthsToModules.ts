/**
 * Turns the widths of bars and spaces into modules. "2131" is two modules of bar, one of space, three of bar and one of
 * space: "1101110".
 */
export const widthsToModules = (widths: string): string =>
  [...widths].map((width, at) => (at % 2 === 0 ? '1' : '0').repeat(Number(width))).join('');
