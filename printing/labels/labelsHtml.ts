import { htmlDocument, markup } from '../html/markup';
import { type LabelSheet, oncePerLabel, type PlacedLabel } from './labelSheet';
import { labelSvg } from './labelSvg';

/**
 * The HTML document that prints the labels. Each of its pages is as large as the paper: an A4 sheet, or one row of a
 * roll.
 */
export function renderLabelsHtml(
  { size, page, pages }: LabelSheet,
  { outline = false, title = 'Labels' }: { readonly outline?: boolean; readonly title?: string } = {},
): string {
  const [width, height] = [`${page.widthMm}mm`, `${page.heightMm}mm`];
  const rules = [
    // `size` must come first, in millimetres: the Android app reads the paper from there (`labelPage` in `platform/`).
    `@page { size: ${width} ${height}; margin: 0; }`,
    'html, body { margin: 0; padding: 0; background: #fff; }',
    `.page { position: relative; width: ${width}; height: ${height}; overflow: hidden; page-break-after: always; break-after: page; }`,
    '.page:last-child { page-break-after: auto; break-after: auto; }',
    '.label { position: absolute; }',
    '.label svg { display: block; }',
    ...(outline ? ['.label { outline: 0.2mm dashed #999; }'] : []),
  ];
  const svgOf = oncePerLabel((content) => labelSvg(size.widthMm, size.heightMm, content));
  const placed = ({ x, y, content }: PlacedLabel) => markup.div(svgOf(content), 'label', `left:${x}mm;top:${y}mm`);
  const body = pages.map((labels) => markup.div(labels.map(placed).join(''), 'page')).join('');
  return htmlDocument({ title, css: rules.join('\n'), body });
}
