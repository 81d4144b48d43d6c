import { modulesWithQuiet } from './encodeBarcode';
import { type LabelSheet, oncePerLabel, type PlacedLabel } from './labelSheet';
import { type LabelLayout, labelRows, layoutLabel } from './layoutLabel';
import { roundedTo } from './lengths';
import { fitFont, tsplText } from './tsplText';

const USUAL_DPI = 203;
const LINE_END = '\r\n';

const centred = (room: number, taken: number) => Math.max(0, Math.floor((room - taken) / 2));

/**
 * The TSPL commands for one label. Texts and bars are in the same boxes as in `labelSvg`, but the texts use the
 * printer's own fonts.
 */
function labelCommands(label: PlacedLabel, { texts, barcode }: LabelLayout, dpi: number): string[] {
  const dots = (mm: number) => roundedTo(0, (mm * dpi) / 25.4);
  const rows = labelRows(label.content);
  const commands = texts.flatMap((box, at) => {
    const fullText = tsplText(rows[at]?.text ?? '');
    if (!fullText) return [];
    const { font, width, height, text } = fitFont(fullText, dots(box.w), dots(box.h), dpi / USUAL_DPI);
    const x = dots(label.x + box.x) + centred(dots(box.w), width * text.length);
    const y = dots(label.y + box.y) + centred(dots(box.h), height);
    return `TEXT ${x},${y},"${font}",0,1,1,"${text}"`;
  });
  if (!barcode) return commands;

  const { symbol } = barcode;
  const narrow = Math.max(1, Math.floor(dots(barcode.w) / modulesWithQuiet(symbol)));
  const x = dots(label.x + barcode.x) + centred(dots(barcode.w), narrow * symbol.modules.length);
  const [y, height] = [dots(label.y + barcode.y), Math.max(1, dots(barcode.h))];
  const type = symbol.symbology === 'ean13' ? 'EAN13' : '128';
  return [...commands, `BARCODE ${x},${y},"${type}",${height},0,0,${narrow},${narrow},"${tsplText(symbol.text)}"`];
}

const sameLabels = (one: readonly PlacedLabel[], other: readonly PlacedLabel[]) =>
  one.length === other.length && one.every(({ content }, at) => content === other[at]?.content);

/**
 * The TSPL commands for a label printer. Several equal rows in succession are sent as one row with a number of copies.
 */
export function renderTspl(
  { size, page, pages }: LabelSheet,
  { dpi = USUAL_DPI, autoDetect = false }: { readonly dpi?: number; readonly autoDetect?: boolean } = {},
): string {
  if (size.rows !== null) throw new RangeError('TSPL prints label rolls only (regular printer = A4 sheets)');
  const layoutOf = oncePerLabel((content) => layoutLabel(size.widthMm, size.heightMm, content));
  const commandsOf = (labels: readonly PlacedLabel[]) =>
    labels.flatMap((label) => labelCommands(label, layoutOf(label.content), dpi)).join(LINE_END);

  const runs: { labels: readonly PlacedLabel[]; commands: string; count: number }[] = [];
  for (const labels of pages) {
    const last = runs.at(-1);
    const commands = last && sameLabels(last.labels, labels) ? last.commands : commandsOf(labels);
    if (last?.commands === commands) Object.assign(last, { labels, count: last.count + 1 });
    else runs.push({ labels, commands, count: 1 });
  }

  const lines = [
    `SIZE ${page.widthMm} mm,${page.heightMm} mm`,
    `GAP ${size.rowGapMm} mm,0 mm`,
    'DIRECTION 1',
    'REFERENCE 0,0',
    autoDetect && 'AUTODETECT',
    ...runs.flatMap(({ commands, count }) => ['CLS', commands, `PRINT ${count}`]),
  ];
  return lines.filter(Boolean).join(LINE_END) + LINE_END;
}

export const tsplBytes = (commands: string): Uint8Array =>
  Uint8Array.from({ length: commands.length }, (_, at) => commands.charCodeAt(at) & 0x7f);
