/**
 * The largest amount that can be entered: Rs 10,000 crore, in paise. Sums of the books are 64-bit integers, and a sum
 * that overflows can no longer be read. Without this limit, a thousand bills could be enough for that.
 */
export const mostMinor = 10_000 * 10_000_000 * 100;
