/**
 * Rs 10,000 crore in paise, the most that any one amount says. The sums of a shop's books are whole numbers of 64 bits: one
 * that overflows can no longer be read, and with larger amounts a thousand bills would do.
 */
export const mostMinor = 10_000 * 10_000_000 * 100;
