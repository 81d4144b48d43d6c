/** A figure that is smaller is not read, but guessed. */
export const LEAST_SIZE = 12;

const DIGIT = 8;
const SIGN = 4;

/**
 * The width that a figure takes, at its least size unless another is given. As the least width of a card, with the card's
 * own margins, it sends the cards to a new line before one of them would have to cut its amount.
 */
export function figureRoom(text: string, margins = 0, size = LEAST_SIZE): number {
  const signs = text.match(/[,.\s]/g)?.length ?? 0;
  return margins + (size / LEAST_SIZE) * (DIGIT * (text.length - signs) + SIGN * signs);
}
