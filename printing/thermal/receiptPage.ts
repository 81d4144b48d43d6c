import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import type { ReceiptColumns, ReceiptModel } from '../receipts/receiptModel';
import { figureText, keyValueRows, RULE_LINE, rollPage, shopName, type ThermalPageOptions } from './rollPage';

const { div, table, td, th, tr } = markup;

const widths = { qty: 16, rate: 22, amount: 26 } as const;

function lineTable({ columns, lines }: ReceiptModel): string {
  // Leaves out columns without a value. The bills of a payment have no quantity and no rate, and their numbers need the
  // room.
  const used = (['qty', 'rate', 'amount'] as const).filter((key) => columns?.[key] || lines.some((line) => line[key]));
  const row = (cell: typeof td, texts: ReceiptColumns, under = '') =>
    tr(
      cell(esc(texts.name) + under) +
        used.map((key) => cell(figureText(texts[key]), 'n', `width:${widths[key]}%`)).join(''),
    );
  return table(
    joined(columns && row(th, columns), ...lines.map((line) => row(td, line, textLines(line.extra ?? [], 's')))),
  );
}

/** Draws any receipt as a page of the roll's width. There is one layout for all, without themes. */
export function renderReceiptPageHtml(receipt: ReceiptModel, page: ThermalPageOptions): string {
  const { header, title = '', meta = [], party = [], notes = [], footer = [] } = receipt;
  const body = joined(
    div(header.slice(0, 1).map(shopName).join('') + textLines(header.slice(1)), 'c'),
    RULE_LINE,
    textLines([title], 'c b'),
    textLines([...meta, ...party]),
    RULE_LINE,
    receipt.lines.length > 0 && lineTable(receipt) + RULE_LINE,
    keyValueRows(receipt.totals),
    RULE_LINE,
    textLines(notes, 's'),
    textLines(footer, 'c'),
  );
  return rollPage(title, body, page);
}
