import type { PrintPair } from '../model/printPair';

/** The most blank lines after a receipt. More would only waste paper. */
export const MAX_FEED_LINES = 10;

export interface ReceiptColumns {
  readonly name: string;
  readonly qty: string;
  readonly rate: string;
  readonly amount: string;
}

export interface ReceiptLine extends ReceiptColumns {
  /** Details, printed indented below the row. */
  readonly extra?: readonly string[];
}

export interface ReceiptTotal extends PrintPair {
  readonly bold?: boolean;
}

export interface ReceiptQr {
  readonly payload: string;
  readonly caption: string;
  /** Printed in place of the QR code by a printer that cannot draw it. */
  readonly fallback: string;
}

/** A thermal receipt as lists of texts, which the renderers wrap to the width of the paper. */
export interface ReceiptModel {
  /** The first line is the shop's name. */
  readonly header: readonly string[];
  readonly title?: string;
  readonly meta?: readonly string[];
  readonly party?: readonly string[];
  readonly columns?: ReceiptColumns;
  readonly lines: readonly ReceiptLine[];
  readonly totals: readonly ReceiptTotal[];
  readonly notes?: readonly string[];
  readonly qr?: ReceiptQr;
  readonly footer?: readonly string[];
  /** The blank lines before the paper is cut. */
  readonly extraLines?: number;
}

/** The lines that mark a document as amended or cancelled. */
export function standingLines(
  doc: { readonly revision: number; readonly cancelled: string | null },
  labels: { readonly revision: string; readonly cancelled: string },
): { revision: string; cancelled: string } {
  return {
    revision: doc.revision > 1 ? `${labels.revision} ${doc.revision}` : '',
    cancelled: doc.cancelled === null ? '' : `*** ${labels.cancelled} ***`,
  };
}
