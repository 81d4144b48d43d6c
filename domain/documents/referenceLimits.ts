// Forms check these limits before a save, and the finalizer refuses longer texts.

/** Maximum length of the supplier's bill number on a purchase, and of the bill number that is typed on a return. */
export const SUPPLIER_BILL_NO_MAX = 40;

/** Maximum length of a payment's reference, e.g. a cheque number. */
export const REFERENCE_MAX = 40;
