import type { ReceiptColumns, ReceiptLine, ReceiptTotal } from './receiptModel';
import { wrap } from './wrap';

/**
 * Replaces control characters. In a name, they would reach the printer as a command, and could open the cash drawer.
 */
const withoutControls = (text: string) => text.replace(/\p{Cc}/gu, ' ');

export const wrapped = (text: string, width: number): string[] =>
  text.split('\n').flatMap((line) => wrap(withoutControls(line), width));

/** Lays out the rows of a receipt for paper that is `width` characters wide. */
export function receiptLayout(width: number) {
  const [qtyWidth, rateWidth, amountWidth] = width >= 48 ? [6, 10, 12] : [4, 7, 9];
  const figuresWidth = qtyWidth + rateWidth + amountWidth + 2;
  const nameWidth = width - figuresWidth - 1;

  const figuresOf = ({ qty, rate, amount }: ReceiptColumns) =>
    withoutControls(`${qty.padStart(qtyWidth)} ${rate.padStart(rateWidth)} ${amount.padStart(amountWidth)}`);

  function row(line: ReceiptColumns): string[] {
    const figures = figuresOf(line);
    if (figures.length > figuresWidth) return [...wrapped(line.name, width), figures.padStart(width)];
    return wrapped(line.name, nameWidth).map((piece, at) => piece.padEnd(nameWidth) + (at === 0 ? ` ${figures}` : ''));
  }

  return {
    captions: (columns: ReceiptColumns): string =>
      `${withoutControls(columns.name).slice(0, nameWidth).padEnd(nameWidth)} ${figuresOf(columns)}`,

    item: (line: ReceiptLine): string[] => [
      ...row(line),
      ...(line.extra ?? []).flatMap((text) => text.split('\n')).map((text) => `  ${text}`),
    ],

    total({ label, value }: ReceiptTotal): string[] {
      const figure = withoutControls(value).padStart(amountWidth);
      const labelWidth = width - figure.length - 1;
      if (labelWidth <= 0) return [...wrapped(label, width), figure.padStart(width)];
      const pieces = wrapped(label, labelWidth);
      const last = pieces.pop() ?? '';
      return [...pieces, `${last.padEnd(labelWidth)} ${figure}`];
    },
  };
}
