/** Limits for the number of characters in a line of a receipt printer. */
export const MIN_PAPER_COLUMNS = 24;
export const MAX_PAPER_COLUMNS = 96;
