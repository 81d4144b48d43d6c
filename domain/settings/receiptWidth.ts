/** The characters to a line that a receipt printer can have. */
export const MIN_PAPER_COLUMNS = 24;
export const MAX_PAPER_COLUMNS = 96;
