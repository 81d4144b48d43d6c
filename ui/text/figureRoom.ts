/** Smallest font size at which digits can still be read reliably. */
export const LEAST_SIZE = 12;

const DIGIT = 8;
const SIGN = 4;

/**
 * Width that an amount needs, by default at the smallest font size. Used as the minimum width of a card, it makes cards
 * wrap before an amount is cut off. `margins` is the card's own padding.
 */
export function figureRoom(text: string, margins = 0, size = LEAST_SIZE): number {
  const signs = text.match(/[,.\s]/g)?.length ?? 0;
  return margins + (size / LEAST_SIZE) * (DIGIT * (text.length - signs) + SIGN * signs);
}
