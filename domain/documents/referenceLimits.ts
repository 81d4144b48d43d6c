// Forms check these limits before a save, and the finalizer refuses longer texts.

/** Maximum length of a bill number that another business has issued. */
export const SUPPLIER_BILL_NO_MAX = 40;

/** Maximum length of a payment's reference. */
export const REFERENCE_MAX = 40;
