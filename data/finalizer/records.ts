/** One part of the money received or paid with a bill or payment, e.g. the cash part if the rest was paid by cheque. */
export interface SplitRow {
  /** The row's id. Absent or empty on a new row, which gets an id when it is written. */
  readonly id?: string;
  /** One of `receiptModes`, or "advance" on a bill. */
  readonly mode: string;
  readonly amountMinor: bigint;
  readonly bankAccountId?: string | null;
  readonly reference?: string;
  /** YYYY-MM-DD or empty. */
  readonly chequeDate?: string;
}

/** A stored money row. It has all fields. */
export type StoredSplitRow = Required<SplitRow>;

/** How a new record gets its number. */
export type NumberIssue =
  /** Handed out by the server from the shared series. */
  | { readonly kind: 'issued'; readonly seriesId: string; readonly n: number; readonly number: string }
  /** The server told this device to use its own letter series. */
  | { readonly kind: 'letter'; readonly letter: string; readonly prefix?: string }
  | { readonly kind: 'offline'; readonly prefix?: string };

/** The firm and document type that a number is for. Each combination has its own series. */
export interface SeriesKey {
  readonly orgId: string;
  readonly companyId: string;
  readonly firmId: string;
  /** A document type, "payment_in" or "payment_out". */
  readonly docType: string;
}

export interface TakenNumber {
  readonly number: string;
  readonly seriesId: string;
}

/** A shared series whose counter this device has raised, and its next number. */
export interface SharedCursor {
  readonly seriesId: string;
  readonly nextNumber: number;
}

export interface NumberPreview {
  /** The fiscal year of the document's date. */
  readonly fy: string;
  readonly prefix: string;
  /** The next counter of the shared series. */
  readonly next: number;
  readonly number: string;
  /** The number that this device would issue offline. Empty if it may not issue any. */
  readonly offline: string;
  readonly offlineMode: 'removed' | 'sole' | 'letter' | 'none';
  /** This device's letter, whatever the mode; empty when it has none. */
  readonly letter: string;
  readonly sole: boolean;
  readonly otherSole: boolean;
  /**
   * For a stored record: its number and firm, and whether it would keep this number with the requested firm and date.
   * Null for a new record.
   */
  readonly own: { readonly number: string; readonly firmId: string; readonly stays: boolean } | null;
}

export interface FinalizeResult {
  readonly invoiceId: string;
  /** Empty for an expense that was entered without a number. */
  readonly number: string;
  readonly grandTotalMinor: bigint;
  /** Pass it as `FilledFrom.version` when the same form saves again. */
  readonly version: string;
  /**
   * Set if the batch details of a purchase were changed, but goods that were already sold stay in the batch with the
   * old details.
   */
  readonly soldStays?: boolean;
}

export interface PaymentResult {
  readonly paymentId: string;
  readonly number: string;
  readonly amountMinor: bigint;
  readonly version: string;
}

/** Creates ids and timestamps for the rows of one operation. */
export interface RowWriter {
  uuid(): string;
  /** The next timestamp of the hybrid logical clock. */
  hlc(): string;
  readonly deviceId: string;
  /** Time of the operation. */
  readonly now: string;
}
