import { rs } from '../model/printedAmount';
import type { ReceiptColumns, ReceiptModel } from './receiptModel';

/**
 * Replaces the characters that a receipt printer does not have. The rupee sign and typographic signs get a plain
 * spelling, and all others become "?".
 */
export const latin = (text: string): string =>
  rs(text)
    .replace(/[\u2012-\u2015]/g, '-')
    .replace(/[\u2018-\u201a]/g, "'")
    .replace(/[\u201c-\u201e]/g, '"')
    .replace(/\u2026/g, '...')
    .replace(/\u00a0/g, ' ')
    .replace(/[\u0100-\uffff]/g, '?');

const foldRow = ({ name, qty, rate, amount }: ReceiptColumns) => ({
  name: latin(name),
  qty: latin(qty),
  rate: latin(rate),
  amount: latin(amount),
});

export function foldReceipt(receipt: ReceiptModel): ReceiptModel {
  const { title, columns, qr } = receipt;
  return {
    header: receipt.header.map(latin),
    title: title && latin(title),
    meta: receipt.meta?.map(latin),
    party: receipt.party?.map(latin),
    ...(columns && { columns: foldRow(columns) }),
    lines: receipt.lines.map((line) => ({ ...foldRow(line), ...(line.extra && { extra: line.extra.map(latin) }) })),
    totals: receipt.totals.map(({ label, value, bold }) => ({
      label: latin(label),
      value: latin(value),
      ...(bold && { bold }),
    })),
    notes: receipt.notes?.map(latin),
    ...(qr && { qr: { payload: qr.payload, caption: latin(qr.caption), fallback: latin(qr.fallback) } }),
    footer: receipt.footer?.map(latin),
    extraLines: receipt.extraLines,
  };
}

/** Whether `foldReceipt` would turn words of this receipt into question marks, e.g. a name in Hindi. */
export const hasOtherScript = (receipt: ReceiptModel): boolean =>
  /(?=[\u0100-\uffff])\p{L}/u.test(JSON.stringify(receipt));
