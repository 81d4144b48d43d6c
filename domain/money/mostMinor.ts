/**
 * The largest amount that can be posted at once: Rs 10,000 crore, in paise. Sums of the books are 64-bit integers, and
 * could overflow without this limit.
 */
export const mostMinor = 10_000 * 10_000_000 * 100;
