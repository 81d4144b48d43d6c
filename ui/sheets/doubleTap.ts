/** Longest time between the two taps of a double tap. */
export const DOUBLE_TAP_MS = 500;

/** Largest distance between the two taps, in points. */
export const REACH = 24;
