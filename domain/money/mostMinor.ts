/**
 * The largest amount that can be entered: Rs 10,000 crore, in paise. Sums of the books are 64-bit integers. Without
 * this limit, a thousand bills could make a sum overflow, and it could no longer be read.
 */
export const mostMinor = 10_000 * 10_000_000 * 100;
