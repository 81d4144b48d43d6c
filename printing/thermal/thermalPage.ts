/*
 * Builds the HTML of a receipt for a thermal roll. The model goes through composeReceipt for the
 * totals rows, notes and footer lines, while the head and the items come from their own builders.
 * The totals block sorts the composed rows into tables, and the finished pieces are joined in
 * print order and wrapped by rollPage. Switched-off options and hidden totals leave a falsy piece
 * in that list.
 */
import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import { qrSvg } from '../html/qr';
import { clamp } from '../model/clamp';
import { isZeroAmount, noRupee } from '../model/printedAmount';
import type { PrintLabels } from '../model/printLabels';
import type { PrintModel } from '../model/printModel';
import { captioned, pairText, present } from '../model/printPair';
import type { ReceiptOptions } from '../model/receiptOptions';
import type { TotalsRow } from '../model/totalsRows';
import { composeReceipt } from '../receipts/buildReceipt';
import { MAX_FEED_LINES } from '../receipts/receiptModel';
import { figureText, keyValueRows, RULE_LINE, rollPage, type ThermalPageOptions } from './rollPage';
import { thermalHead } from './thermalHead';
import { isCompactTheme, thermalItems } from './thermalItems';

const { div, span } = markup;

/**
 * The long word is cut off by its length, not by a search, so a discount label has to begin with
 * `discount`. With "Discount" and "Disc", the label "Discount (5%)" becomes "Disc(5%)".
 */
function shortened({ part, label }: TotalsRow, { discount, discountShort }: PrintLabels): string {
  return part === 'discount' && discountShort ? discountShort + label.slice(discount.length).trim() : label;
}

function totalsBlock(
  { totals, lines, labels }: PrintModel,
  options: ReceiptOptions,
  rows: readonly TotalsRow[],
): string {
  const qty = (options.totalQty && totals.totalQty) || '';
  // Counts the lines of the document, not units: two lines of five pieces give 2.
  const itemCount = options.theme === 'theme5' && labels.items && captioned(labels.items, `${lines.length}`);
  const counts = isCompactTheme(options) ? [labels.total, qty] : [captioned(labels.qtyShort, qty), itemCount];
  const sum =
    present(counts)
      .map((text) => span(esc(text)))
      .join('') + span(figureText(totals.itemsTotal ?? totals.subtotal), 'r');

  // Rows without a part match no group, so they cannot be left out below and stay in the main
  // table.
  const rowsOf = (...wanted: readonly TotalsRow['part'][]) => rows.filter(({ part }) => part && wanted.includes(part));
  // Holds the row objects themselves, so the filter below works by identity. Savings and points
  // get their own tables, and without an items total the sum line already prints the subtotal,
  // which theme2 alone repeats as a row. Tax rows go if their amount is zero.
  const leftOut = new Set([
    ...rowsOf('qty', 'saved', 'points'),
    ...(options.theme !== 'theme2' && !totals.itemsTotal ? rowsOf('subtotal') : []),
    ...rowsOf('tax').filter(({ value }) => isZeroAmount(value)),
  ]);
  const mainRows = rows.filter((row) => !leftOut.has(row));
  // Empty groups are dropped first, or they would still add a rule: main rows plus points give two
  // tables and two rules.
  const tables = [mainRows, rowsOf('saved'), rowsOf('points')]
    .filter((group) => group.length > 0)
    .map((group) =>
      keyValueRows(
        group.map((row) => ({ ...row, label: shortened(row, labels) })),
        '20%',
      ),
    );
  return div(sum, 'sum b') + tables.join(RULE_LINE) + RULE_LINE;
}

/**
 * The receipt of a document as a page of the roll's width, in one of five themes. Unlike a plain-text receipt, it can
 * print every script.
 */
export function renderThermalHtml(model: PrintModel, options: ReceiptOptions, page: ThermalPageOptions): string {
  const { footer, labels } = model;
  const receipt = composeReceipt(model, options, noRupee);
  // The custom fields are left out here: this receipt prints them in its head.
  const customFacts = new Set(model.custom.map(pairText));
  const notes = textLines(
    receipt.notes.filter((note) => !customFacts.has(note)),
    's',
  );
  // Replacing a string changes the first match alone, so just the outer tag gets the class. If the
  // option is off or there is no payload, the caption below is left out too.
  const qrCode = options.upiQr && footer.upiPayload && qrSvg(footer.upiPayload).replace('<svg', '<svg class="qr"');
  // The clamp matters for the blank lines at the end, because `repeat` throws on a negative count.
  const body = joined(
    thermalHead(model, options),
    thermalItems(model, options),
    !model.totals.hidden && totalsBlock(model, options, receipt.totals),
    notes && notes + RULE_LINE,
    qrCode && qrCode + textLines([labels.scanToPay], 'c s'),
    div(textLines(receipt.footer.filter((line) => line !== labels.thanks)), isCompactTheme(options) ? '' : 'c'),
    div('', 'feed').repeat(clamp(options.extraLines, 0, MAX_FEED_LINES)),
  );
  return rollPage(model.doc.number, body, page);
}
