import { esc } from '../html/esc';
import { htmlDocument, markup } from '../html/markup';
import { BOLD_WIDTH, wordWidth } from '../html/textWidth';
import type { PrintSize } from '../model/pageOptions';
import { noRupee } from '../model/printedAmount';
import type { ReceiptTotal } from '../receipts/receiptModel';
import { type ThermalPaper, thermalContentMm } from '../receipts/thermalPaper';

const { div, span } = markup;

export interface ThermalPageOptions {
  readonly paper: ThermalPaper;
  readonly textSize: PrintSize;
}

const textPt = { small: 8.5, medium: 10, large: 11.5 } as const;

/**
 * The HTML page of a receipt. A receipt has no fixed length, so `@page` sets no paper size. Instead, the body has the
 * width of the roll.
 */
export const rollPage = (title: string, body: string, { paper, textSize }: ThermalPageOptions): string =>
  htmlDocument({
    title,
    body,
    css: `@page{margin:0}
*{box-sizing:border-box}
html{margin:0;padding:0}
body{--line:${thermalContentMm(paper)}mm;width:var(--line);margin:0;padding:1mm 0 2mm;font-family:Arial,"Helvetica Neue","Nirmala UI","Noto Sans",sans-serif;font-size:${textPt[textSize]}pt;line-height:1.3;color:#000;background:#fff;overflow-wrap:anywhere;-webkit-print-color-adjust:exact;print-color-adjust:exact}
@media screen{html{padding:${ROLL_EDGE_MM}mm}}
.c{text-align:center}
.r{text-align:right}
.b{font-weight:700}
.i{font-style:italic}
.s{font-size:.9em}
.logo{display:block;max-width:60%;max-height:25mm;margin:0 auto 1mm;filter:grayscale(1)}
.shop{padding-bottom:.1em;font-weight:700}
.rule{margin:1.2mm 0;border-top:1px dashed #000}
.row{display:flex;flex-wrap:wrap;justify-content:space-between;gap:0 2mm}
.row>:first-child,.item>.name{flex:1 1 min-content;min-width:0;overflow-wrap:break-word}
.item,.figures{display:flex;flex-wrap:wrap;justify-content:flex-end}
.item{padding:.3mm 0;break-inside:avoid}
.numbered{display:flex}
.numbered>*{min-width:0}
.number{flex:none;padding-right:.5mm}
.figures{flex:none;max-width:100%}
.row>.r{margin-left:auto}
.sum{display:flex;flex-wrap:wrap;gap:0 2mm}
.sum>.r{white-space:nowrap}
.sum>.r,.sum>*+*{margin-left:auto}
table{width:100%;border-collapse:collapse}
th,td{padding:.3mm 0;vertical-align:top;font-weight:400;text-align:left}
th{font-weight:700}
.n{padding-left:1mm;text-align:right;white-space:nowrap}
th.n{white-space:normal;overflow-wrap:normal}
.kv>div{display:flex;flex-wrap:wrap;justify-content:flex-end;padding:.3mm 0}
.kv .caption{flex:1 1 min-content;min-width:0;white-space:pre-wrap;overflow-wrap:break-word}
.kv .figure{display:flex;justify-content:space-between;gap:1mm;min-width:37%;white-space:nowrap}
.total{font-weight:700}
.qr{display:block;width:28mm;height:28mm;margin:1mm auto}
.feed{height:4mm}`,
  });

/** The blank edge that a preview shows on each side of the print. */
export const ROLL_EDGE_MM = 4;

export const RULE_LINE = div('', 'rule');

export const figureText = (text: string | undefined): string => esc(noRupee(text ?? ''));

/** The shop's name in large type. The type is smaller if the roll is too narrow for the longest word. */
export function shopName(name: string): string {
  const longestWord = (BOLD_WIDTH * wordWidth(name)).toFixed(1);
  return div(esc(name), 'shop', `font-size:clamp(.8em,calc(var(--line)/${longestWord}),1.35em)`);
}

export const twoSided = (left: string, right: string): string => div(span(left) + span(right, 'r'), 'row');

/**
 * Rows of a caption, a colon and an amount. `indent` is the space before the captions. Not a table, so that an amount
 * can move below its caption on narrow paper: otherwise the caption would be broken within a word.
 */
export function keyValueRows(rows: readonly ReceiptTotal[], indent = '0', className = ''): string {
  const lines = rows.map(({ label, value, bold }) =>
    div(
      div(esc(label), 'caption', `padding-left:${indent}`) + div(span(':') + span(figureText(value)), 'figure'),
      bold ? 'total' : '',
    ),
  );
  return div(lines.join(''), `kv ${className}`.trim());
}
