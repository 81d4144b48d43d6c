import { nextLineKey } from './lineKey';

/** Money received or paid in one way. */
export interface PaidRow {
  readonly key: string;
  /** Of the stored row, which keeps it when it is saved again. */
  readonly id?: string;
  /** A receipt mode, or the advance of an order. */
  readonly mode: string;
  /** The mode is that of the last document, and nobody has chosen it here. */
  readonly remembered?: boolean;
  /** Rupees as typed. */
  readonly amount: string;
  readonly bankAccountId: string | null;
  readonly reference: string;
  readonly chequeDate: string;
}

/** More than can be saved: a reference that is too long is told, not cut off unseen. */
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
