import { type BarcodeSymbol, encodeBarcode, modulesWithQuiet } from './encodeBarcode';
import { CHAR_WIDTH, type FittedText, fitText } from './fitText';
import { roundedTo, roundMm } from './lengths';

export interface LabelContent {
  readonly header: string;
  readonly code: string;
  readonly lines: readonly string[];
}

/** In millimetres from the label's top left corner. */
export interface LabelBox {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface LabelTextBox extends LabelBox, FittedText {
  readonly kind: 'text';
  readonly role: 'header' | 'code' | 'line';
  readonly bold: boolean;
}

export interface LabelBarcodeBox extends LabelBox {
  readonly kind: 'barcode';
  readonly symbol: BarcodeSymbol;
  readonly moduleMm: number;
}

export interface LabelLayout {
  readonly widthMm: number;
  readonly heightMm: number;
  /** From top to bottom. */
  readonly texts: readonly LabelTextBox[];
  readonly barcode: LabelBarcodeBox | null;
}

const MAX_ROW_MM = 3.5;
/** The largest share of a label's height for its texts. The rest is left for the barcode. */
const TEXT_SHARE = 0.6;
const FONT_SHARE = 0.82;

/** The texts of a label from top to bottom, in full length. Empty texts get no row, except for the code. */
export function labelRows({ header, code, lines }: LabelContent): Pick<LabelTextBox, 'role' | 'text'>[] {
  const row = (role: LabelTextBox['role'], text: string) => ({ role, text: text.trim() });
  const rows = [row('header', header), row('code', code), ...lines.map((line) => row('line', line))];
  return rows.filter(({ role, text }) => text || role === 'code');
}

/** Places the texts and the barcode on a label. Throws for a code that no barcode can hold, e.g. in Hindi letters. */
export function layoutLabel(
  widthMm: number,
  heightMm: number,
  content: LabelContent,
  { ellipsis }: { readonly ellipsis?: string } = {},
): LabelLayout {
  const margin = Math.max(1, 0.04 * Math.min(widthMm, heightMm));
  const [width, height] = [widthMm - 2 * margin, heightMm - 2 * margin];
  const rows = labelRows(content);
  const rowHeight = Math.min(MAX_ROW_MM, (TEXT_SHARE * height) / rows.length);
  const barsHeight = height - rows.length * rowHeight;
  const box = (top: number, h: number) => ({
    x: roundMm(margin),
    y: roundMm(margin + top),
    w: roundMm(width),
    h: roundMm(h),
  });

  const texts = rows.map(({ role, text }, at): LabelTextBox => {
    const bold = role === 'header';
    const fitted = fitText(text, width, FONT_SHARE * rowHeight, CHAR_WIDTH[bold ? 'bold' : 'regular'], ellipsis);
    return { kind: 'text', role, ...box(bold ? 0 : barsHeight + at * rowHeight, rowHeight), ...fitted, bold };
  });

  const code = content.code.trim();
  if (!code) return { widthMm, heightMm, texts, barcode: null };
  const symbol = encodeBarcode(code);
  const moduleMm = roundedTo(4, width / modulesWithQuiet(symbol));
  const area = box(rows[0]?.role === 'header' ? rowHeight : 0, barsHeight);
  return { widthMm, heightMm, texts, barcode: { kind: 'barcode', ...area, symbol, moduleMm } };
}
