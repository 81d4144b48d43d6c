import { esc } from '../html/esc';
import { markup } from '../html/markup';
import { BOLD_WIDTH, textWidth, wordWidth } from '../html/textWidth';
import { hasAmount } from '../model/printedAmount';
import type { PrintModel, PrintTaxRow } from '../model/printModel';
import { hasTaxSummary, showsCgst, showsIgst } from '../model/totalsRows';
import { taxTableLook, typeThatFits } from './typeThatFits';

const { table, td, th, tr } = markup;

/** Half of a tax rate. It is computed in thousandths of a percent, so that 0.25 gives exactly 0.125. */
export function halfRate(rate: string): string {
  const [whole, fraction = ''] = rate.split('.');
  const half = Math.floor((Number(whole) * 1000 + Number(fraction.padEnd(3, '0').slice(0, 3))) / 2);
  const rest = String(half % 1000)
    .padStart(3, '0')
    .replace(/0+$/, '');
  return `${Math.floor(half / 1000)}${rest && `.${rest}`}`;
}

type Column = readonly [shown: boolean, caption: string, text: (row: PrintTaxRow) => string | false | undefined];

export function taxSummary({ totals, labels, page }: PrintModel): string {
  if (!hasTaxSummary(totals)) return '';
  const rows = totals.taxRows;
  const bearsGst = rows.some(({ kind }) => kind !== 'levy');
  const igst = bearsGst && showsIgst(totals);
  const cgst = bearsGst && showsCgst(totals);
  const levies = [...new Set(rows.flatMap((row) => row.levies ?? []).map(({ label }) => label))];
  const rateOf = (tax: string) => `${tax} ${labels.rate}`;
  const all: readonly Column[] = [
    [true, labels.hsn, (row) => row.hsn],
    [true, labels.taxableAmount, (row) => row.taxable],
    [igst, rateOf(labels.igst), (row) => row.kind === 'igst' && `${row.rate}%`],
    [igst, labels.igst, (row) => row.kind === 'igst' && row.igst],
    [cgst, rateOf(labels.cgst), (row) => row.kind === 'gst' && `${row.cgstRate ?? halfRate(row.rate)}%`],
    [cgst, labels.cgst, (row) => row.kind === 'gst' && row.cgst],
    [cgst, rateOf(labels.sgst), (row) => row.kind === 'gst' && `${row.sgstRate ?? halfRate(row.rate)}%`],
    [cgst, labels.sgst, (row) => row.kind === 'gst' && row.sgst],
    [rows.some((row) => row.kind === 'exempt'), labels.exemptedTax, (row) => row.kind === 'exempt' && '0.00'],
    [rows.some((row) => hasAmount(row.cess)), labels.cess, (row) => row.cess],
    ...levies.map((levy): Column => [true, levy, (row) => row.levies?.find(({ label }) => label === levy)?.value]),
    [true, labels.totalTax, (row) => row.total],
  ];
  const columns = all.filter(([shown]) => shown);
  const head = tr(columns.map(([, caption], at) => th(esc(caption), at > 0 ? 'num' : '')).join(''));
  const body = rows.map((row) =>
    tr(columns.map(([, , text], at) => td(esc(text(row) || ''), at > 0 ? 'num' : '')).join('')),
  );
  const widths = columns.map(([, caption, text], at) =>
    Math.max(BOLD_WIDTH * wordWidth(caption), ...rows.map((row) => (at > 0 ? textWidth : wordWidth)(text(row) || ''))),
  );
  const type = typeThatFits(widths, page, taxTableLook);
  return table(`<thead>${head}</thead><tbody>${body.join('')}</tbody>`, 'tax bordered', type);
}
