// Forms tell a longer text before the save, and the books refuse it.

/** The longest number of a bill that somebody else has written. */
export const SUPPLIER_BILL_NO_MAX = 40;

/** The longest reference of a payment. */
export const REFERENCE_MAX = 40;
