import { exactly, roundMm } from './lengths';

/** The average width of a character, as a share of the font size. */
export const CHAR_WIDTH = { regular: 0.56, bold: 0.62 } as const;

/**
 * The smallest scale to which a text is shrunk. A text that still does not fit is cut, because smaller print is
 * unreadable.
 */
export const MIN_TEXT_SCALE = 0.6;

export interface FittedText {
  readonly text: string;
  readonly sizeMm: number;
}

export function fitText(given: string, widthMm: number, sizeMm: number, charWidth: number, ellipsis = '…'): FittedText {
  const text = given.trim();
  if (!text || widthMm <= 0) return { text: '', sizeMm: roundMm(sizeMm) };
  const fittingSize = exactly(widthMm / (text.length * charWidth));
  if (fittingSize >= exactly(sizeMm)) return { text, sizeMm: roundMm(sizeMm) };
  const smallestSize = exactly(MIN_TEXT_SCALE * sizeMm);
  if (fittingSize >= smallestSize) return { text, sizeMm: Math.floor(exactly(fittingSize * 100)) / 100 };

  const keptLength = Math.max(0, Math.floor(exactly(widthMm / (charWidth * smallestSize))) - ellipsis.length);
  // Drops half an emoji at the cut: it would print as a box.
  const start = text.slice(0, keptLength).replace(/[\ud800-\udbff]$/, '');
  return { text: start.trimEnd() + ellipsis, sizeMm: roundMm(smallestSize) };
}
