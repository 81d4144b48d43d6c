/** The widths of characters in Noto Sans, as shares of the type's size. */
const NARROW = 0.29;
const CAPITAL = 0.66;
const USUAL = 0.575;

/** How much wider a text is in bold. */
export const BOLD_WIDTH = 1.07;

/** About the width of a text in one line, as a share of the type's size. */
export function textWidth(text: string): number {
  const count = (characters: RegExp) => text.match(characters)?.length ?? 0;
  const narrow = count(/[ .,:;'|()/\-ijl]/g);
  const capitals = count(/[A-Z%]/g);
  // Signs that are written onto another letter, as in Hindi, need no room of their own.
  const usual = text.length - narrow - capitals - count(/\p{Mn}/gu);
  return narrow * NARROW + capitals * CAPITAL + usual * USUAL;
}

/** The width of a text that wraps at its spaces: that of its longest word. */
export const wordWidth = (text: string): number => Math.max(...text.split(/\s/).map(textWidth));
