/** The row of a transaction list whose menu is open. */
export interface DocRowTarget {
  readonly source: 'invoice' | 'payment';
  /** Id of the document or payment. */
  readonly id: string;
  /** The document's type, or "payment_in" or "payment_out". */
  readonly docType: string;
  readonly number: string;
}
