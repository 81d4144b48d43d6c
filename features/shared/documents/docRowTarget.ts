/** The row of a transaction list whose menu is opened. */
export interface DocRowTarget {
  readonly source: 'invoice' | 'payment';
  /** Of the document or the payment. */
  readonly id: string;
  /** A document's type, or "payment_in" or "payment_out". */
  readonly docType: string;
  readonly number: string;
}
