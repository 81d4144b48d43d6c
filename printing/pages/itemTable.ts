import { esc } from '../html/esc';
import { markup, textLines } from '../html/markup';
import { BOLD_WIDTH, textWidth, wordWidth } from '../html/textWidth';
import { numericColumns } from '../model/columns';
import { textPx } from '../model/pageOptions';
import type { PrintColumn, PrintLine, PrintModel } from '../model/printModel';
import { pairText, present } from '../model/printPair';
import { itemTableLook, TEXT_COLUMN_PX, typeThatFits } from './typeThatFits';

const { div, table, td, th, tr } = markup;

/** Upper limit for `minRows`, a synced setting that can hold any number. */
const MAX_MIN_ROWS = 30;

const classOf = ({ key, numeric }: PrintColumn) => (numeric || numericColumns.has(key) ? 'num' : '');

/** Only names and descriptions may break anywhere to leave room for the figures. Codes and units stay whole. */
const breaksAnywhere = ({ key }: PrintColumn) => key === 'name' || key === 'description';

/** The least width of a column's texts, as a share of the type's size. */
function columnWidth(column: PrintColumn, { lines, totals, page }: PrintModel): number {
  const { key, label } = column;
  const heading = BOLD_WIDTH * wordWidth(label);
  if (breaksAnywhere(column)) return Math.max(heading, TEXT_COLUMN_PX / textPx[page.textSize]);
  const widthOf = classOf(column) ? textWidth : wordWidth;
  const total = key === 'amount' ? BOLD_WIDTH * textWidth(totals.itemsTotal ?? totals.subtotal) : 0;
  return lines.reduce((most, line) => Math.max(most, widthOf(line[key] ?? '')), Math.max(heading, total));
}

function cell(line: PrintLine, column: PrintColumn, columns: readonly PrintColumn[]): string {
  const text = esc(line[column.key] ?? '');
  const hasDescriptionColumn = columns.some(({ key }) => key === 'description');
  const below = [
    line.sub,
    !hasDescriptionColumn && line.description,
    ...(line.fields ?? []).map(pairText),
    ...(line.details ?? []),
  ];
  const under = column.key === 'name' ? textLines(below, 'small') : '';
  return td(breaksAnywhere(column) ? div(text + under, 'text') : text, classOf(column));
}

function totalRow({ columns, totals, labels }: PrintModel): string {
  if (totals.totalQty === null && !columns.some(({ key }) => key === 'amount')) return '';
  const cells = columns.map(({ key }, at) => {
    if (at === 0) return td(esc(labels.total), 'bold');
    const total = key === 'qty' ? totals.totalQty : key === 'amount' ? (totals.itemsTotal ?? totals.subtotal) : null;
    // For items in several units, the total quantity is a list, e.g. "3 BAG, 7 PCS". It must wrap, or it could make the
    // table wider than a narrow page.
    return total === null ? td('') : td(esc(total), key === 'qty' ? 'num bold units' : 'num bold');
  });
  return tr(cells.join(''), 'tfoot');
}

export function itemTable(model: PrintModel, { borders }: { readonly borders: boolean }): string {
  const { columns, lines, page } = model;
  const head = tr(columns.map((column) => th(esc(column.label), classOf(column))).join(''));
  const rows = lines.map((line) => tr(columns.map((column) => cell(line, column, columns)).join('')));
  const fillerCount = Math.max(Math.min(page.minRows, MAX_MIN_ROWS) - lines.length, 0);
  const filler = tr(td('&nbsp;').repeat(columns.length), 'pad').repeat(fillerCount);
  return table(
    `<thead>${head}</thead><tbody>${rows.join('')}${filler}</tbody><tfoot>${totalRow(model)}</tfoot>`,
    present(['items', borders && 'bordered', page.expandTable && 'expand']).join(' '),
    typeThatFits(
      columns.map((column) => columnWidth(column, model)),
      page,
      itemTableLook,
    ),
  );
}
