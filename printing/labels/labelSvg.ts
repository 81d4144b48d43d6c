import { esc } from '../html/esc';
import { type LabelBarcodeBox, type LabelContent, type LabelTextBox, layoutLabel } from './layoutLabel';
import { roundMm } from './lengths';

function barsOf({ x, y, h, symbol, moduleMm }: LabelBarcodeBox): string {
  const bars = [...symbol.modules.matchAll(/1+/g)].map(({ 0: bar, index }) => {
    // Each position is computed from the start: adding up rounded widths would shift the last bars.
    const left = roundMm(x + (symbol.quiet.left + index) * moduleMm);
    const width = roundMm(bar.length * moduleMm);
    return `M${left} ${y}h${width}v${h}h${-width}z`;
  });
  return `<path fill="#000" d="${bars.join('')}"/>`;
}

/** The approximate width of letters, by group, as a share of the font size. */
const letterWidths = [
  [/[MW@%…]/, 0.95],
  [/[ ijltfI.,:;'!/()-]/, 0.29],
  [/[A-Zmw&]/, 0.72],
] as const;

/**
 * Whether a text is wider than its box. `fitText` assumes letters of average width, but a name in capitals is wider,
 * and both its ends could be cut off.
 */
function overflows({ text, sizeMm, bold, w }: LabelTextBox): boolean {
  const widthOf = (letter: string) => letterWidths.find(([letters]) => letters.test(letter))?.[1] ?? 0.55;
  const letters = [...text].reduce((sum, letter) => sum + widthOf(letter), 0);
  return letters * sizeMm * (bold ? 1.06 : 1) > w;
}

function textOf(box: LabelTextBox): string {
  const position = `x="${roundMm(box.x + box.w / 2)}" y="${roundMm(box.y + 0.8 * box.h)}" text-anchor="middle"`;
  const weight = box.bold ? ' font-weight="700"' : '';
  const squeezed = overflows(box) ? ` textLength="${box.w}" lengthAdjust="spacingAndGlyphs"` : '';
  return `<text ${position} font-size="${box.sizeMm}"${weight}${squeezed}>${esc(box.text)}</text>`;
}

/** Draws one label, in millimetres. Throws for a code that no barcode can hold, e.g. in Hindi letters. */
export function labelSvg(widthMm: number, heightMm: number, content: LabelContent): string {
  const { texts, barcode } = layoutLabel(widthMm, heightMm, content);
  const [w, h] = [roundMm(widthMm), roundMm(heightMm)];
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" width="${w}mm" height="${h}mm" viewBox="0 0 ${w} ${h}"`,
    ` shape-rendering="crispEdges" role="img" aria-label="${esc(content.code)}">`,
    `<rect width="${w}" height="${h}" fill="#fff"/>`,
    barcode ? barsOf(barcode) : '',
    '<g font-family="Arial, Helvetica, sans-serif" fill="#000">',
    ...texts.filter(({ text }) => text).map(textOf),
    '</g></svg>',
  ].join('');
}
