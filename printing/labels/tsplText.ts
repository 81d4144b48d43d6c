const QUOTE = '\\["]';

/**
 * Escapes a text for the quotes of a TSPL command. The printer's fonts have only ASCII: the rupee sign becomes "Rs",
 * and other characters become "?".
 */
export const tsplText = (text: string): string =>
  text
    .replace(/₹\s?/g, 'Rs ')
    .replace(/[^ -~]/g, '?')
    .replaceAll('"', QUOTE);

const smallest = { font: '1', width: 8, height: 12 };

/** The printer's built-in fonts, with the size of one character in dots at 203 dpi. */
const fonts = [
  { font: '5', width: 32, height: 48 },
  { font: '4', width: 24, height: 32 },
  { font: '3', width: 16, height: 24 },
  { font: '2', width: 12, height: 20 },
  smallest,
];

/**
 * The first `length` characters. It never cuts an escaped quote in two, which would end the argument and break the
 * command.
 */
function startOf(text: string, length: number): string {
  const quote = text.lastIndexOf(QUOTE, length - 1);
  return text.slice(0, quote >= 0 && quote + QUOTE.length > length ? quote : length);
}

/**
 * Returns the largest font in which a text from `tsplText` fits its box, together with the text. If no font fits,
 * returns the smallest, and cuts the text to the width of the box. All widths and heights are in dots.
 */
export function fitFont(text: string, boxWidth: number, boxHeight: number, scale: number) {
  const scaled = ({ font, width, height }: typeof smallest) => ({
    font,
    width: Math.round(width * scale),
    height: Math.round(height * scale),
  });
  const fitting = fonts.map(scaled).find(({ width, height }) => height <= boxHeight && width * text.length <= boxWidth);
  const font = fitting ?? scaled(smallest);
  const room = Math.max(0, Math.floor(boxWidth / font.width));
  return { ...font, text: text.length <= room ? text : `${startOf(text, Math.max(0, room - 3)).trimEnd()}...` };
}
