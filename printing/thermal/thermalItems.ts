/*
 * Prints the items of a bill on a thermal roll, in one of two layouts chosen by theme. `lineTexts`
 * prepares what both share: the quantity, the amount, the detail lines and the block with discount
 * and tax. Each layout then draws its captions and its items through the same row helpers, which
 * keeps the figures under their captions. Amounts arrive as finished texts and are only placed
 * here, never calculated.
 */
import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import { hasAmount, percentText } from '../model/printedAmount';
import type { PrintLine, PrintModel } from '../model/printModel';
import { captioned, pairText, present } from '../model/printPair';
import type { ReceiptOptions } from '../model/receiptOptions';
import { lineDetails } from '../receipts/buildReceipt';
import { figureText, keyValueRows, RULE_LINE } from './rollPage';

const { div } = markup;

/** Whether the theme prints an item in one row. The other themes give the item's name a line of its own. */
export const isCompactTheme = ({ theme }: ReceiptOptions): boolean => theme === 'theme1' || theme === 'theme2';

/**
 * Returns plain text, so the caller has to escape it. Without a percentage the text stays as it
 * is.
 */
const withPercent = (text: string, percent: string | undefined) =>
  percent ? `${text}(${percentText(percent)})` : text;

/**
 * A share of the whole printing width, not of the parent element, so columns line up even inside
 * an indented block. For 22 it gives `min-width:calc(var(--line)*0.22)`. As a minimum, it lets a
 * long figure grow. `--line` is set by `rollPage`.
 */
const columnWidth = (percent: number) => `min-width:calc(var(--line)*${percent / 100})`;

/**
 * A row with a text, and figures in columns. Not a table, so that wide figures can move below the text on narrow paper.
 */
function itemRow(
  text: string,
  figures: readonly (readonly [figure: string, percent: number] | false)[],
  className = '',
): string {
  // A column given as `false` is left out. Text and figures are inserted as HTML, so they must be
  // escaped before.
  const cells = present(figures).map(([figure, percent]) => div(figure, 'n', columnWidth(percent)));
  return div(div(text, 'name') + div(cells.join(''), 'figures'), `item ${className}`.trim());
}

/** The texts of a line that both layouts use. */
function lineTexts(model: PrintModel, options: ReceiptOptions) {
  const { labels } = model;
  const shows = new Set(options.itemColumns);
  const themeHasBlocks = options.theme !== 'theme2' && options.theme !== 'theme5';
  // Both the amount in the row and the block below it depend on this test, so they switch
  // together. A gross that differs from the amount is enough, even without a discount. Theme5 has
  // a tax row of its own instead.
  const printsBlock = (line: PrintLine) =>
    themeHasBlocks && (hasAmount(line.discount) || (!!line.gross && line.gross !== line.amount));
  return {
    shows,
    // Quantity 3, free 1 and unit BAG give "3 + 1 BAG". The spaces become `&nbsp;` so that the
    // text stays on one line, and only after escaping, which would otherwise spoil the entities.
    qty: ({ qty = '', free_qty: free, unit }: PrintLine) =>
      esc(joined(qty, free && ` + ${free}`, shows.has('unit') && unit && ` ${unit}`).trim()).replaceAll(' ', '&nbsp;'),
    /** If `lineBlock` prints the discount and tax below the row, the row itself shows price times quantity. */
    amount: (line: PrintLine) => figureText((printsBlock(line) && line.gross) || line.amount),

    // `withCodes` is true for the compact layout, which has no other place for HSN and MRP. The
    // spread layout shows them beside the name and in a column, so it passes false to avoid
    // printing them twice.
    detailLine(line: PrintLine, withCodes: boolean): string {
      const { batch, serial } = lineDetails(model, options, line);
      const codes = present([
        withCodes && shows.has('hsn') && captioned(labels.hsn, line.hsn),
        withCodes && shows.has('mrp') && captioned('MRP', line.mrp),
      ]);
      return (
        textLines([line.sub], 's') +
        textLines([shows.has('description') && line.description], 'i s') +
        textLines((line.fields ?? []).map(pairText), 's') +
        textLines([[...codes, ...batch].join(', '), serial], 's')
      );
    },

    // For an item with gross 320.00, discount 20.00 and amount 300.00, the row above shows 320.00,
    // and this block shows -20.00 and ends with 300.00.
    lineBlock(line: PrintLine): string {
      if (!printsBlock(line)) return '';
      const { discount, tax_amount: tax } = line;
      const rows = present([
        hasAmount(discount) && {
          label: withPercent(labels.discountShort ?? labels.discount, line.discount_pct),
          value: `-${discount}`,
        },
        hasAmount(tax) && { label: withPercent(labels.tax ?? labels.rate, line.tax_pct), value: tax },
        { label: labels.finalAmount ?? labels.amount, value: line.amount ?? '' },
      ]);
      return keyValueRows(rows, '12%', 's');
    },
  };
}

function compactItems(model: PrintModel, options: ReceiptOptions): string {
  const { labels } = model;
  const { shows, qty, amount, detailLine, lineBlock } = lineTexts(model, options);
  const numbered = shows.has('sl');
  // Equals the width of the number column, so the details start under the name.
  const indent = numbered ? 'padding-left:6%' : '';
  // Escapes the name itself, but expects the three figures as HTML. The figures take at least 66%
  // of the width.
  const row = (
    number: string,
    name: string,
    [count = '', price = '', total = '']: readonly string[],
    className = '',
  ) => {
    const text = div(joined(numbered && div(number, 'number', columnWidth(6)), div(esc(name))), 'numbered');
    return itemRow(
      text,
      [
        [count, 18],
        [price, 22],
        [total, 26],
      ],
      className,
    );
  };
  const captions = row(
    '#',
    labels.nameLabel,
    [labels.qtyShort, labels.price ?? labels.rate, labels.amount].map(esc),
    'b',
  );
  // Items are numbered by their position; `line.sl` is not read.
  const items = model.lines.map(
    (line, index) =>
      row(`${index + 1}`, line.name ?? '', [qty(line), figureText(line.price), amount(line)]) +
      div(detailLine(line, true), '', indent) +
      lineBlock(line),
  );
  return captions + RULE_LINE + items.join('');
}

function spreadItems(model: PrintModel, options: ReceiptOptions): string {
  const { labels, lines } = model;
  const { shows, qty, amount, detailLine, lineBlock } = lineTexts(model, options);
  const numbered = shows.has('sl');
  const mrp = shows.has('mrp');
  // The HSN caption and codes appear only if at least one line has a code.
  const hsn = shows.has('hsn') && lines.some((line) => line.hsn);
  const taxRow = options.theme === 'theme5';
  const indent = numbered ? 'padding-left:5%' : '';

  // The negative text indent cancels the padding for the first row only, so the number hangs at
  // the left edge and a wrapped name continues under the name's indent.
  const nameLine = (number: string, name: string, code: string | undefined, className = '') =>
    div(
      joined(numbered && `${number}&nbsp;&nbsp;`, esc(name), hsn && code && `(${esc(code)})`),
      className,
      numbered ? `${indent};text-indent:-5%` : '',
    );
  const figures = (count: string, listed: string, price: string, total: string) =>
    itemRow(count, [mrp && [listed, 22], [price, 22], [total, 30]]);
  // The widths repeat the last two columns of `figures`, so tax stands under the price and the
  // final amount under the total. Unlike `figures`, it takes plain texts and escapes them.
  const taxes = (discount: string, tax: string, total: string) =>
    itemRow(esc(discount), [
      [esc(tax), 22],
      [esc(total), 30],
    ]);

  const captions = joined(
    figures(esc(labels.qtyShort), 'MRP', esc(labels.price ?? labels.rate), esc(labels.amount)),
    taxRow && taxes(`${labels.discount}(%)`, `${labels.tax ?? labels.rate}(%)`, labels.finalAmount ?? labels.amount),
  );
  const hasDescriptions = shows.has('description') && lines.some((line) => line.description);
  const items = lines.map((line, index) => {
    const { discount, tax_amount: tax = '' } = line;
    // A taxed line without a discount prints 0.00 in the discount's place, so that the tax row
    // doesn't start with a gap.
    const rows = joined(
      figures(qty(line), figureText(line.mrp || '--'), figureText(line.price), amount(line)),
      taxRow &&
        (hasAmount(discount) || hasAmount(tax)) &&
        taxes(withPercent(discount || '0.00', line.discount_pct), withPercent(tax, line.tax_pct), line.amount ?? ''),
    );
    // The block stays outside the indented part because `keyValueRows` already gives it an indent
    // of 12%.
    return (
      nameLine(`${index + 1}`, line.name ?? '', line.hsn) +
      div(rows + detailLine(line, false), '', indent) +
      lineBlock(line)
    );
  });
  return joined(
    nameLine('#', labels.itemName ?? labels.item, labels.hsn, 'b'),
    div(captions + textLines([hasDescriptions && labels.description]), 'b', indent),
    RULE_LINE,
    items.join(''),
  );
}

/**
 * Neither layout ends with a rule of its own, so it is added here once for both.
 */
export const thermalItems = (model: PrintModel, options: ReceiptOptions): string =>
  (isCompactTheme(options) ? compactItems : spreadItems)(model, options) + RULE_LINE;
