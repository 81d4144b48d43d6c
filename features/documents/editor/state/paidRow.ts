import { nextLineKey } from './lineKey';

/** A payment that is entered on the document itself, in one payment mode. */
export interface PaidRow {
  readonly key: string;
  /** Id of the stored row. It stays the same when the document is saved again. */
  readonly id?: string;
  /** A receipt mode, or `ADVANCE_MODE` for the advance of an order. */
  readonly mode: string;
  /** Whether the mode was taken from the last document, and not chosen by the user. */
  readonly remembered?: boolean;
  /** Rupees as typed. */
  readonly amount: string;
  readonly bankAccountId: string | null;
  readonly reference: string;
  readonly chequeDate: string;
}

/**
 * Length limit of the input. It is higher than what can be saved, so that a reference that is too long shows an error
 * instead of being cut off unnoticed.
 */
export const TYPED_REFERENCE_MAX = 60;

export const blankPaidRow = (fields: Partial<PaidRow> = {}): PaidRow => ({
  key: nextLineKey(),
  mode: 'cash',
  amount: '',
  bankAccountId: null,
  reference: '',
  chequeDate: '',
  ...fields,
});
